#include "save/session/GuestId.h"

#include <cstdio>

#include "engine/system/Files.h"
#include "foundation/device/LocalPrefsHelper.h"

namespace GuestId {

namespace {

constexpr const char* SETTING = "guid";

std::string File() {
  return Files::DataFolder() + "/guest.id";
}

/// A line: one without its end was cut off.
std::string ReadFile() {
  const std::string line = Files::Read(File()).value_or("");
  return line.ends_with('\n') ? line.substr(0, line.size() - 1) : "";
}

}  // namespace

/// The file is written first, so it is never the older of the two.
std::string Read() {
  const std::string filed = ReadFile(), setting = LocalPrefsHelper::GetString(SETTING);
  const std::string id = filed.empty() ? setting : filed;
  if (filed != setting) Write(id);
  return id;
}

void Write(const std::string& id) {
  if (id.empty() || (id != ReadFile() && !Files::Replace(File(), id + '\n', Files::Readers::OwnerOnly)))
    std::remove(File().c_str());
  LocalPrefsHelper::SetString(SETTING, id, /*saveImmediately=*/true);
}

}  // namespace GuestId
