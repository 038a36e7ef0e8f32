#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "stage/Stage.h"

/// Paths with their contents.
using PackFiles = std::vector<std::pair<std::string, std::string>>;

TextAsset Table(std::string text);
/// The bytes of a picture file, which is that of a built-in sprite.
std::string Picture(const std::string& pathBelowArt);
/// Puts a pack in use as a download would, without telling AssetManager.
void LoadPack(const std::string& name, const PackFiles& files);

/// Places a manager as the first scene does, with other values for some members, and plays its Initialize.
template <class Manager>
Manager& Initialized(Stage& stage, const std::string& members = "{}") {
  const std::string& name = NameOf<Manager>();
  stage.Show(R"({ "template": ")" + name + R"(", "components": { ")" + name + R"(": )" + members + " } }");
  Manager& manager = Manager::instance();
  const RoutineHandle step = manager.StartRoutine(manager.Initialize());
  stage.WaitUntil([&] { return !step.IsRunning(); }, name);
  return manager;
}
