/*
 * Shows the balance of one resource and follows it through the static amount event of
 * ResourceManager. The balance is not stored here: Refresh reads it anew from the manager. The
 * cell also offers a landing place for flying icons and passes taps to the listener in its data.
 */
#include "economy/display/ResourceCell.h"

#include "content/animation/ParticleSystemGroup.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Button.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"

REGISTER_TYPE(ResourceCell)
REGISTER_TYPE(ResourceCellLayout)

void ResourceCell::OnCreate() {
  ResourceManager::resourceAmountModifiedEvent.Add(*this, &ResourceCell::OnResourceAmountModified);
}

void ResourceCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (data && iconAndAmount) {
    iconAndAmount->SetIconSprite(ResourceManager::instance().LoadResourceIcon(resourceName()));
    SetActive(iconAndAmount->icon, true);
  }
  SetInteractable(button, data && data->clickListener, /*suppressDebugLog=*/true);
  Refresh();
}

void ResourceCell::Refresh() {
  if (iconAndAmount)
    iconAndAmount->RefreshAmount(ResourceManager::instance().GetResourceAmount(resourceName()));
}

void ResourceCell::StopCounting() {
  // Only the event is cut off; a direct Populate or Refresh still reads the current balance.
  ResourceManager::resourceAmountModifiedEvent.Remove(*this);
}

void ResourceCell::OnResourceAmountModified(const std::string& name, int delta) {
  if (name != resourceName()) return;
  // Particles play for gains only, while a loss just updates the number.
  if (delta > 0 && collectionParticles) collectionParticles->Play();
  Refresh();
}

SceneObject* ResourceCell::TryGetDooberTarget(const std::string& dooberName) {
  // The name must be the prefix followed directly by this cell's resource name; for others the
  // answer is null.
  if (dooberName != ResourceManager::DOOBER_PREFIX + resourceName()) return nullptr;
  if (dooberTarget) return dooberTarget.get();
  return iconAndAmount && iconAndAmount->icon ? &iconAndAmount->icon->Owner() : nullptr;
}

void ResourceCell::OnClick() {
  // The copy holds the data while the listener runs, even if that repopulates the cell.
  if (const auto kept = data; kept && kept->clickListener) kept->clickListener(*this);
}

void ResourceCellLayout::PopulateCells(const std::vector<std::string>& resourceNames,
                                       const ResourceCellData::Listener& clickListener) {
  CellDatas cellDatas;
  for (const std::string& name : resourceNames)
    cellDatas.push_back(std::make_shared<ResourceCellData>(name, clickListener));
  PopulateCells(cellDatas);
}
