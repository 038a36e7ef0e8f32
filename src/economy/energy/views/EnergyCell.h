/*
 * Declares the cell for one energy and the data that fills it. The data carries the energy's name,
 * which doubles as the cell's id, and an optional click listener. The cell keeps no amount of its
 * own: it asks EnergyManager at each refresh.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "foundation/time/RefreshClock.h"
#include "ui/cells/BaseCell.h"
#include "ui/widgets/IDooberTarget.h"

// Needed ahead of the data struct, whose listener takes the cell by reference.
class EnergyCell;
class IconAndIntegerAmountBehaviour;

struct EnergyCellData : ICellData {
  std::string energyName;
  std::function<void(EnergyCell&)> clickListener;

  std::string GetId() const override { return energyName; }
};

/// The player's amount of an energy, and the time until its next unit. What is given flies to its icon.
class EnergyCell : public BaseCell<EnergyCellData>, public IDooberTarget {
 public:
  using CellData = EnergyCellData;

  Ref<IconAndIntegerAmountBehaviour> iconAndAmount;
  Ref<SceneObject> timerPanel;
  Ref<Label> timerText;

  std::string energyName() const { return GetId(); }

  void OnCreate() override;
  void OnFrame() override;
  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  SceneObject* TryGetDooberTarget(const std::string& dooberName) override;
  void OnClick();
  void OnRefillButtonClick();

  BOOST_DESCRIBE_CLASS(EnergyCell, (BaseCell),
                       (iconAndAmount, timerPanel, timerText, OnClick, OnRefillButtonClick), (), ())

 protected:
  // Virtual, so a derived cell can react to the change itself; the base version ignores delta.
  virtual void OnEnergyAmountModified(const std::string& name, int delta);

 private:
  // Paces the refreshes made from OnFrame.
  RefreshClock m_refreshClock;
};
