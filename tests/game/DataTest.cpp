// Follows the names in configuration, templates and tables to their ends.

#include <filesystem>
#include <map>
#include <set>

#include "content/assets/SpriteManager.h"
#include "content/texts/ByteReader.h"
#include "economy/conditions/IPrerequisite.h"
#include "economy/costs/ICost.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Json.h"
#include "engine/core/Utf8.h"
#include "engine/motion/AnimatorController.h"
#include "engine/scene/Template.h"
#include "engine/system/Files.h"
#include "stage/Expect.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

namespace {

namespace fs = std::filesystem;

using testing::AnyOf, testing::ContainsRegex, testing::IsEmpty, testing::Not;

using Names = std::set<std::string>;
using Visit = std::function<void(const std::string& file, const Value& object)>;

/// As plain maps: with its "$type", an object would be read as one of that class.
Value ReadPlainly(std::string text) {
  for (size_t at = 0; (at = text.find("$type", at)) != text.npos;) text.replace(at, 5, "class");
  return ReadJsonValue(text);
}

void VisitObjects(const std::string& file, const Value& value, const Visit& visit) {
  if (value.List())
    for (const Value& entry : *value.List()) VisitObjects(file, entry, visit);
  if (!value.Map()) return;
  visit(file, value);
  for (const auto& [key, member] : *value.Map()) VisitObjects(file, member, visit);
}

/// Every object of every document, but for the words and plates, which name nothing.
void VisitObjectsBelow(const std::string& folder, const Visit& visit) {
  for (const auto& file : fs::recursive_directory_iterator(Assets::ResourceFolder() + "/data/" + folder)) {
    const std::string parent = file.path().parent_path().filename();
    if (file.path().extension() == ".json" && parent != "words" && parent != "plates")
      VisitObjects(file.path().filename(), ReadPlainly(*Files::Read(file.path())), visit);
  }
}

Value Config(const std::string& name) {
  return ReadPlainly(TextAsset::Load("data/config/" + name)->text);
}

Names NamesIn(const std::string& config, const std::vector<std::string>& lists) {
  Names names;
  const Value document = Config(config);
  for (const std::string& list : lists)
    for (const Value& entry : *document[list].List()) names.insert(entry["name"].ToText());
  return names;
}

std::map<std::string, std::string> Table(const std::string& name) {
  std::map<std::string, std::string> entries;
  ByteReader reader(*TextAsset::Load(name));
  while (const auto* row = reader.ReadCSV()) entries[row->at(0)] = row->at(1);
  return entries;
}

/// One text, or a list of them.
std::vector<std::string> TextsOf(const Value& member) {
  std::vector<std::string> texts;
  for (const Value& entry : member.List() ? *member.List() : ValueList{member})
    if (entry.IsText() && !entry.ToText().empty()) texts.push_back(entry.ToText());
  return texts;
}

/// Each different object of that family that configuration names by its class.
template <class T>
std::map<std::string, std::shared_ptr<T>> ReadAllConfigured() {
  std::map<std::string, std::shared_ptr<T>> objectsByText;
  VisitObjectsBelow("config", [&](const std::string&, const Value& object) {
    const Type* type = Type::Find(object["class"].ToText());
    if (!type || !type->Is(TypeOf<T>())) return;
    std::string text = WriteJson(object);
    for (size_t at = 0; (at = text.find("\"class\"", at)) != text.npos;) text.replace(at + 1, 5, "$type");
    objectsByText[text] = ReadJson<T>(text);
  });
  return objectsByText;
}

TEST(GameData, ConfigurationNamesOnlyWhatIsConfigured) {
  const Names items = NamesIn("ItemsConfig", {"items"}),
              rewardSets = NamesIn("RewardsConfig", {"rewardSets"}),
              lootTables = NamesIn("LootsConfig", {"lootTables"}),
              mechanics = NamesIn("MechanicsConfig",
                                  {"screenMechanics", "blitzWordMechanics", "blitzSlotMechanics",
                                   "puzzleSlotMechanics", "puzzleTileMechanics", "crossMechanics"});
  const struct {
    std::string type, member;  // no type for any
    Names known;
  } references[] = {
      {"", "resourceName", NamesIn("ResourcesConfig", {"resources"})},
      {"ItemReward", "name", items},
      {"ItemLoot", "name", items},
      {"RewardSetReward", "name", rewardSets},
      {"", "rewardSets", rewardSets},
      {"", "milestoneRewardSetNames", rewardSets},
      {"LootTableReward", "name", lootTables},
      {"", "lootTableName", lootTables},
      {"", "lootTableNames", lootTables},
      {"", "mechanicName", mechanics},
      {"", "screenMechanicName", mechanics},
      {"", "screenMechanicNames", mechanics},
      {"", "abilityName", NamesIn("AbilitiesConfig", {"abilities"})},
      {"", "experimentName", NamesIn("ExperimentsConfig", {"experiments"})},
      {"", "shopItemName", NamesIn("ShopItems", {"items"})},
      {"", "progressionTutorialNames", NamesIn("TutorialsConfig", {"tutorials"})},
  };
  VisitObjectsBelow("config", [&](const std::string& file, const Value& object) {
    for (const auto& [type, member, known] : references)
      if (type.empty() || object["class"].ToText() == type)
        for (const std::string& name : TextsOf(object[member]))
          EXPECT_TRUE(known.contains(name)) << file << ": " << member << ' ' << name;
    for (const char* member : {"class", "typeName"})
      for (const std::string& name : TextsOf(object[member]))
        EXPECT_TRUE(Type::Find(name)) << file << ": " << name;
  });
}

TEST(GameData, AllThatPlayersOwnOrReadHasItsTextsAndPictures) {
  const auto texts = Table("DefaultStrings"), sprites = Table("Sprites");
  for (const std::string& name : NamesIn("ResourcesConfig", {"resources"})) {
    EXPECT_TRUE(texts.contains("ResourceName_" + name)) << name;
    EXPECT_TRUE(sprites.contains("ResourceIcon_" + name)) << name;
  }
  for (const std::string& name : NamesIn("ItemsConfig", {"items"})) {
    EXPECT_TRUE(texts.contains("ItemName_" + name) && texts.contains("ItemDescription_" + name)) << name;
    EXPECT_TRUE(sprites.contains("ItemIcon_" + name)) << name;
  }
  const Value tutorials = Config("TutorialsConfig");
  for (const Value& tutorial : *tutorials["tutorials"].List())
    for (int step = 1; step <= tutorial["narratorSteps"].ToInt(); ++step) {
      const std::string key = "TutorialMessage_" + tutorial["name"].ToText() + '_' + std::to_string(step);
      EXPECT_TRUE(texts.contains(key)) << key;
    }
}

TEST(GameData, EveryRewardAndPriceCanBeShown) {
  Stage stage;
  Home::Start(stage);
  const auto expectToBeShown = [](const std::string& text, const auto& shown) {
    EXPECT_THAT(shown.LocalizeName() + shown.Localize(1), Not(ContainsRegex("<[A-Z]|[{][{]"))) << text;
    EXPECT_THAT(shown.GetIcon(), Not(AnyOf(nullptr, SpriteManager::instance().missingSprite))) << text;
  };
  for (const auto& [text, reward] : ReadAllConfigured<IReward>()) expectToBeShown(text, *reward);
  for (const auto& [text, cost] : ReadAllConfigured<ICost>()) expectToBeShown(text, *cost);
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST(GameData, EveryRewardPaysAndEveryConditionAnswers) {
  Stage stage;
  Home::Start(stage);
  for (const auto& [text, condition] : ReadAllConfigured<IPrerequisite>()) condition->Check();
  for (const auto& [text, reward] : ReadAllConfigured<IReward>()) {
    if (ClassName(*reward).starts_with("Blitz")) continue;  // these pay into a run
    EXPECT_THAT(reward->Apply(1, /*displayMessage=*/true, nullptr), Not(IsEmpty())) << text;
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  }
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

// A pack knows its assets by their file names alone, whatever the case.
TEST(GameData, AllOfItCouldComeInContentPacks) {
  std::map<std::string, fs::path> filesByName;
  for (const char* folder : {"/art", "/data"})
    for (const auto& file : fs::recursive_directory_iterator(Assets::ResourceFolder() + folder)) {
      const fs::path& path = file.path();
      const Type* kind = Assets::KindOf(path.string());
      const bool isPartOfTable = path.parent_path().extension() == ".csv";
      if (!kind || kind == &TypeOf<AnimatorController>() || isPartOfTable) continue;
      const auto [first, isNew] = filesByName.try_emplace(Utf8::ToLower(path.stem().string()), path);
      EXPECT_TRUE(isNew) << path << " is called like " << first->second;
    }
}

TEST(GameData, TemplatesNameOnlyTextsAndSoundsThatExist) {
  const auto texts = Table("DefaultStrings");
  const Names sounds = NamesIn("AudioConfig", {"clips"});
  VisitObjectsBelow("templates", [&](const std::string& file, const Value& object) {
    for (const std::string& key : TextsOf(object["LocalizeText"]["localizationKey"]))
      EXPECT_TRUE(texts.contains(key)) << file << ": " << key;
    if (const ValueMap* members = object["PressSound"].Map())
      for (const auto& [member, value] : *members)
        for (const std::string& name : TextsOf(value))
          EXPECT_TRUE(sounds.contains(name)) << file << ": " << name;
  });
  for (const auto& [key, name] : Table("Templates"))
    EXPECT_TRUE(name.starts_with("[[") || Assets::Has(name, &TypeOf<TemplateAsset>())) << key;
}

}  // namespace
