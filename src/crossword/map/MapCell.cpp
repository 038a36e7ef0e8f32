/*
 * Fills one world's cell with its title, its map and, for the last world, an end-of-content panel.
 */
#include "crossword/map/MapCell.h"

#include "content/assets/TemplateManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/map/Map.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"

REGISTER_TYPE(MapCell)

void MapCell::Populate(std::shared_ptr<CellData> cellData) {
  // Has to come first: the lines below read the data and the id that it sets, and cellData has
  // been given away by then.
  BaseCell::Populate(std::move(cellData));
  SetText(titleText, LocalizationManager::instance().GetPrefixedText("WorldName_", GetId()));

  auto& templates = TemplateManager::instance();
  // Without a template for this world m_map is not set, so callers of GetMap() must reckon with
  // null.
  if (SceneObject* map = templates.AddChildTemplate(mapContainer.get(),
                                                    templates.GetPrefixedTemplateName("WorldMap_", GetId())))
    m_map = map->GetComponent<Map>();
  if (m_map) m_map->Populate(data->world);

  if (data->world == ProgressionManager::instance().GetWorldCount())
    templates.AddChildTemplate(endOfContentContainer.get(), templates.GetTemplateName("MapEndOfContent"));
}
