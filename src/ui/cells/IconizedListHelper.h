#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"

class IReward;
struct IconizedListCellData;
struct IconizedListItemConfig;

/// Makes the rows of an IconizedListCellLayout. Entries that are none give no row.
namespace IconizedListHelper {

using CellDatas = std::vector<std::shared_ptr<IconizedListCellData>>;

CellDatas GetCellDatas(const std::vector<std::shared_ptr<IconizedListItemConfig>>& configs);
CellDatas GetCellDatas(const std::shared_ptr<IReward>& reward);
CellDatas GetCellDatas(const std::vector<std::shared_ptr<IReward>>& rewards);
CellDatas GetCellDatas(const OrderedMap<std::string, int>& resourceAmounts);

}  // namespace IconizedListHelper
