#pragma once

#include <functional>
#include <string>

#include "ui/dialogs/BaseDialog.h"

/// One page of the help, perhaps with the way to the others.
class GameHelpDialog : public BaseDialog {
 public:
  Ref<SceneObject> bannerPanel;
  Ref<Image> bannerImage;
  Ref<Label> descriptionText;
  Ref<SceneObject> pagePanel;
  Ref<Label> pageText;

  /// An empty page stands for the first. The callback runs however the dialog is closed.
  void Populate(const std::string& page, bool disablePagination, std::function<void()> closeCallback = {});
  const std::string& page() const { return m_page; }

  void OnPreviousButtonClick();
  void OnNextButtonClick();

  BOOST_DESCRIBE_CLASS(GameHelpDialog, (BaseDialog),
                       (bannerPanel, bannerImage, descriptionText, pagePanel, pageText, OnPreviousButtonClick,
                        OnNextButtonClick),
                       (), ())

 private:
  void Refresh();

  std::string m_page;
  bool m_disablePagination = false;
};
