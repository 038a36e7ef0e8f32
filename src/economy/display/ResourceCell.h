#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"
#include "ui/widgets/IDooberTarget.h"

class Button;
class IconAndIntegerAmountBehaviour;
class ParticleSystemGroup;
class ResourceCell;

struct ResourceCellData : ICellData {
  using Listener = std::function<void(ResourceCell&)>;

  std::string resourceName;
  Listener clickListener;  ///< without one the cell takes no taps

  ResourceCellData(std::string resourceName = "", Listener clickListener = {})
      : resourceName(std::move(resourceName)), clickListener(std::move(clickListener)) {}
  std::string GetId() const override { return resourceName; }
};

/// The player's balance of a resource. It counts along with every change, and catches the icons that fly.
class ResourceCell : public BaseCell<ResourceCellData>, public IDooberTarget {
 public:
  using CellData = ResourceCellData;

  Ref<IconAndIntegerAmountBehaviour> iconAndAmount;
  Ref<SceneObject> dooberTarget;  ///< without one they land on the icon
  Ref<Button> button;
  Ref<ParticleSystemGroup> collectionParticles;

  std::string resourceName() const { return GetId(); }

  void OnCreate() override;
  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  void StopCounting();  ///< it stays at what it shows
  SceneObject* TryGetDooberTarget(const std::string& dooberName) override;
  void OnClick();

  BOOST_DESCRIBE_CLASS(ResourceCell, (BaseCell),
                       (iconAndAmount, dooberTarget, button, collectionParticles, OnClick), (), ())

 protected:
  virtual void OnResourceAmountModified(const std::string& name, int delta);
};

class ResourceCellLayout : public BaseCellLayout<ResourceCell, ResourceCellData> {
 public:
  using BaseCellLayout::PopulateCells;
  void PopulateCells(const std::vector<std::string>& resourceNames,
                     const ResourceCellData::Listener& clickListener);

  BOOST_DESCRIBE_CLASS(ResourceCellLayout, (BaseCellLayout), (), (), ())
};
