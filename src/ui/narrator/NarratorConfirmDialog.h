#pragma once

#include "ui/dialogs/ConfirmDialog.h"
#include "ui/narrator/CommonNarrator.h"
#include "ui/narrator/NarratorPanel.h"

/// A confirmation whose message the narrator speaks, in a bubble. Nobody has to cancel what he only asks.
class NarratorConfirmDialog : public ConfirmDialog {
 public:
  struct Options : ConfirmDialog::Options {
    std::shared_ptr<const NarratorPanel::Options> narratorOptions;  ///< none for the default narrator
  };

  Ref<NarratorPanel> narratorPanel;

  using ConfirmDialog::Populate;
  void Populate(Options newOptions);

  void OnStart() override;
  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(NarratorConfirmDialog, (ConfirmDialog), (narratorPanel), (), ())

 private:
  void UpdateContainerScale(float scale);
};
