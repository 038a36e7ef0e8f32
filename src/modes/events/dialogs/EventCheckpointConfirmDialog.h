/*
 * Declares a confirm dialog whose options also carry a price, charged on acceptance.
 */
#pragma once

#include "ui/dialogs/ConfirmDialog.h"

class ResourceCost;

/// A confirmation that is accepted only by paying.
class EventCheckpointConfirmDialog : public ConfirmDialog {
 public:
  struct Options : ConfirmDialog::Options {
    std::shared_ptr<ResourceCost> cost;
  };

  using ConfirmDialog::Populate;
  void Populate(Options newOptions);
  void OnAcceptButtonClick() override;

  BOOST_DESCRIBE_CLASS(EventCheckpointConfirmDialog, (ConfirmDialog), (), (), ())

 private:
  bool TryPurchase();

  // Null until the overload with a cost is used; accepting is then refused.
  std::shared_ptr<ResourceCost> m_cost;
};
