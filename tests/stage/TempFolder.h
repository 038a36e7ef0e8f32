#pragma once

#include <string>

/// A folder for one test's files, gone with it.
///
///   TempFolder resources;
///   resources.Write("data/templates/Button.json", R"({ "size": [100, 50] })");
///   Assets::AddFolder(resources.path);
class TempFolder {
 public:
  TempFolder();
  ~TempFolder();
  TempFolder(const TempFolder&) = delete;

  const std::string path;
  /// Makes the folders on the way; gives the file's full path.
  std::string Write(const std::string& file, const std::string& content) const;
};
