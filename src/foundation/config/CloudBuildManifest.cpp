/*
 * Supplies the facts about the running build, read from a JSON document on first request and
 * shared from then on, and condenses them into a line of text. A map handed over at run time is
 * kept apart from them and has its own lookup.
 */
#include "foundation/config/CloudBuildManifest.h"

#include "engine/assets/Asset.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/device/SystemInfoHelper.h"

REGISTER_TYPE(CloudBuildManifest)

static std::shared_ptr<const CloudBuildManifest> ReadManifest() {
  const auto document = Assets::Load<TextAsset>("data/config/build_manifest");
  // A missing document yields these placeholders; null is left for one that is there but empty or
  // unreadable.
  if (!document)
    return std::make_shared<CloudBuildManifest>(CloudBuildManifest{.scmCommitId = "BuildCommitId",
                                                                   .scmBranch = "LocalBranch",
                                                                   .buildNumber = "0",
                                                                   .projectId = "local-build",
                                                                   .cloudBuildTargetName = "local-target"});
  Log::Info("MANIFEST CREATED: " + document->text);
  return JsonUtil::DeserializeObject<CloudBuildManifest>(document->text);
}

std::shared_ptr<const CloudBuildManifest> CloudBuildManifest::GetLocalManifest() {
  // Marked before it is read: the error about an unreadable one makes the remote log ask for it.
  static bool isRead = false;
  static std::shared_ptr<const CloudBuildManifest> manifest;
  // The flag is set before ReadManifest runs, so a call that arrives from inside it returns the
  // still empty pointer instead of reading again.
  if (!std::exchange(isRead, true)) manifest = ReadManifest();
  return manifest;
}

std::string CloudBuildManifest::GetInfoText() {
  const auto manifest = GetLocalManifest();
  if (!manifest) return "Unable to get build manifest";
  // The letter appears only with a number: "87" gives "b87", an empty one adds nothing.
  const std::string build = manifest->buildNumber.empty() ? "" : 'b' + manifest->buildNumber;
  return Quorvane::SystemInfoHelper::bundleVersion() + build + ' ' +
         EnvironmentManager::instance().environmentName();
}

void CloudBuildManifest::InitBuildManifestObject(ValueMap object) {
  buildManifestObject = std::move(object);
}

bool CloudBuildManifest::TryGetValue(const std::string& key, Value& result) {
  // The result is overwritten in either case. True means that a map exists, not that it holds the
  // key.
  result = buildManifestObject ? Value(*buildManifestObject)[key] : Value();
  return buildManifestObject.has_value();
}
