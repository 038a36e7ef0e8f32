#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "economy/Entries.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/util/TypeUtil.h"

/// Shop items and store bundles come alike: in files that a main document lists, each with common values.
namespace CatalogueReading {

using FileNames = OrderedMap<std::string, bool>;

/// `kind` is for the log: "shop item" or "iap bundle".
bool MayRead(const std::string& kind, const std::string& fileName, bool needsAllPacks);

/// Member by member, in the order of their declaration. Says whether it changed anything.
template <class Config>
bool TryApplyCommonValues(Config& config, const Config& common) {
  bool applied = false;
  for (const Member& member : TypeOf<Config>().members) {
    if (member.name != "prereqs") {
      applied |= TypeUtil::FillFrom(member, &config, &common);
    } else if (!common.prereqs.empty()) {
      auto& prereqs = config.GetPrerequisites();
      prereqs.insert(prereqs.begin(), common.prereqs.begin(), common.prereqs.end());
      applied = true;
    }
  }
  return applied;
}

template <class Config>
void ApplyCommonValues(const std::vector<std::shared_ptr<Config>>& configs,
                       const std::shared_ptr<Config>& common) {
  for (const auto& config : configs)
    if (config && common) TryApplyCommonValues(*config, *common);
}

/// What the files list, in their order. One that is missing is left out.
template <class File, class List>
List ReadFiles(const std::string& kind, const FileNames& fileNames, const List& (File::*getList)()) {
  List all;
  for (const auto& [fileName, needsAllPacks] : fileNames) {
    if (!MayRead(kind, fileName, needsAllPacks)) continue;
    if (const auto file = ConfigManager::instance().GetConfig<File>("config", fileName))
      Entries::Append(all, (*file.*getList)());
    else
      Log::Error("Unable to load " + kind + "s config file " + fileName + '.');
  }
  return all;
}

}  // namespace CatalogueReading
