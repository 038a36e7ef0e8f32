#include "save/session/GuestId.h"

#include <cstdio>

#include "engine/core/ContentHash.h"
#include "engine/system/Files.h"
#include "foundation/device/LocalPrefsHelper.h"

namespace GuestId {

namespace {

constexpr const char* SETTING = "guid";

std::string File() {
  return Files::DataFolder() + "/guest.id";
}

/// With a digest behind the id: one wrong letter would make the guest a new player.
std::string LineOf(const std::string& id) {
  return id + ' ' + ContentHash::Of(id).ToString() + '\n';
}

}  // namespace

/// The file is written first, so it is never the older of the two. The line of earlier games, an id alone,
/// only counts where the settings are lost.
std::string Read() {
  const std::string line = Files::Read(File()).value_or(""), setting = LocalPrefsHelper::GetString(SETTING);
  const std::string filed = line.substr(0, line.find_first_of(" \n"));
  const bool isSound = line == LineOf(filed), isOfEarlierGame = line == filed + '\n';
  const std::string id = isSound || (isOfEarlierGame && setting.empty()) ? filed : setting;
  if (!id.empty() && !(isSound && id == setting)) Write(id);
  return id;
}

void Write(const std::string& id) {
  const bool isFiled = Files::Read(File()) == LineOf(id);
  if (id.empty() || (!isFiled && !Files::Replace(File(), LineOf(id), Files::Readers::OwnerOnly)))
    std::remove(File().c_str());
  LocalPrefsHelper::SetString(SETTING, id, /*saveImmediately=*/true);
}

}  // namespace GuestId
