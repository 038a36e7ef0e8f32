/*
 * Turns an entry of the backend's product list into a HarbindaProduct, and a product back into a
 * map of texts. The helpers check the kind of each text and of the tags, so an odd one leaves its
 * own field empty and the rest of the product survives.
 */
#include "services/publisher/HarbindaProduct.h"

#include <algorithm>

#include "engine/core/Json.h"

namespace {

std::string ReadText(const Value& value) {
  return value.IsText() ? value.ToText() : "";
}

// All or nothing: ["a", 3] gives nullopt rather than ["a"], while an empty list gives an empty
// vector.
std::optional<std::vector<std::string>> ReadTexts(const Value& value) {
  if (!value.List() || !std::ranges::all_of(*value.List(), &Value::IsText)) return std::nullopt;
  std::vector<std::string> texts;
  for (const Value& entry : *value.List()) texts.push_back(entry.ToText());
  return texts;
}

}  // namespace

// Numbers are written in decimal, so a price of 250 becomes "250", and the tags become a JSON
// list. Absent tags are written as an empty list too, so the two can't be told apart afterwards.
OrderedMap<std::string, std::string> HarbindaProduct::ToDictionary() const {
  return {{"identifier", identifier},
          {"description", description},
          {"name", name},
          {"game_title", game_title},
          {"id", std::to_string(id)},
          {"game_id", std::to_string(game_id)},
          {"image_url", image_url},
          {"price", std::to_string(price)},
          {"tags", WriteJson(Value(tags ? ValueList(tags->begin(), tags->end()) : ValueList()))}};
}

std::shared_ptr<HarbindaProduct> HarbindaProductTypeConverter::Convert(const Value& entry) {
  if (!entry.Map()) return nullptr;
  return std::make_shared<HarbindaProduct>(HarbindaProduct{.name = ReadText(entry["name"]),
                                                           .game_title = ReadText(entry["game_title"]),
                                                           .description = ReadText(entry["description"]),
                                                           .id = entry["id"].ToInt(),
                                                           .game_id = entry["game_id"].ToInt(),
                                                           .identifier = ReadText(entry["identifier"]),
                                                           .image_url = ReadText(entry["image_url"]),
                                                           .price = entry["price"].ToInt(),
                                                           .tags = ReadTexts(entry["tags"])});
}
