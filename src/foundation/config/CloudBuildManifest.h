#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Type.h"
#include "engine/core/Value.h"

/// What the build service says about this build: it replaces "data/config/build_manifest" with its own.
class CloudBuildManifest {
 public:
  std::string scmCommitId, scmBranch;
  std::string buildNumber, buildStartTime;
  std::string projectId, bundleId;
  std::string engineVersion, xcodeVersion;
  std::string cloudBuildTargetName;

  /// What the build service may hand over at run time.
  inline static std::optional<ValueMap> buildManifestObject;

  /// Read once a process; that of a local build when there is no document, none when it is unreadable.
  static std::shared_ptr<const CloudBuildManifest> GetLocalManifest();
  /// Version, build number and environment, like "1.4.2b87 staging".
  static std::string GetInfoText();

  static void InitBuildManifestObject(ValueMap object);
  /// False while nothing was handed over.
  static bool TryGetValue(const std::string& key, Value& result);

  BOOST_DESCRIBE_CLASS(CloudBuildManifest, (),
                       (scmCommitId, scmBranch, buildNumber, buildStartTime, projectId, bundleId,
                        engineVersion, xcodeVersion, cloudBuildTargetName),
                       (), ())
};
