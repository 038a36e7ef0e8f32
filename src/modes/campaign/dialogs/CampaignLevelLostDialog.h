#pragma once

#include <functional>

#include "ui/dialogs/BaseDialog.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"

class EnergyCell;

/// Offers another try. Only its buttons close it: the board behind it is dead.
class CampaignLevelLostDialog : public BaseDialog, public IBlockForceEscapableDialog {
 public:
  Ref<EnergyCell> energyCell;

  void Populate(std::function<void()> onRetryCallback);

  void OnHomeClick();
  void OnRetryClick();                             ///< needs a life
  void OnBackToCampaignClick() { OnHomeClick(); }  ///< the campaign's place is on the page of modes

  BOOST_DESCRIBE_CLASS(CampaignLevelLostDialog, (BaseDialog),
                       (energyCell, OnHomeClick, OnRetryClick, OnBackToCampaignClick), (), ())

 private:
  std::function<void()> m_onRetryCallback;
};
