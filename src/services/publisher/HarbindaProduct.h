#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Value.h"

/// A product of the publisher's web store; its members are named as the backend's list names them.
struct HarbindaProduct {
  std::string name, game_title, description;
  int id = 0, game_id = 0;
  std::string identifier;  ///< by which products are matched
  std::string image_url;
  int price = 0;  ///< Zorbs
  std::optional<std::vector<std::string>> tags;

  OrderedMap<std::string, std::string> ToDictionary() const;
};

using HarbindaProducts = std::vector<std::shared_ptr<HarbindaProduct>>;

namespace HarbindaProductTypeConverter {

/// None for what is no map. A member that is missing or of another kind stays empty.
std::shared_ptr<HarbindaProduct> Convert(const Value& entry);

}  // namespace HarbindaProductTypeConverter
