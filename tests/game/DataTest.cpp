// Follows the names in configuration, templates and tables to their ends.

#include <fmt/core.h>

#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "content/assets/SpriteManager.h"
#include "content/texts/ByteReader.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/level/Progress.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/Crossword.h"
#include "economy/costs/ICost.h"
#include "economy/effects/IEffect.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "economy/rewards/IReward.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Json.h"
#include "engine/core/UnknownMembers.h"
#include "engine/core/Utf8.h"
#include "engine/motion/AnimatorController.h"
#include "engine/scene/Template.h"
#include "engine/system/Files.h"
#include "foundation/config/IPrerequisite.h"
#include "plate/objectives/StatisticObjectives.h"
#include "rewards/trophies/TrophyManager.h"
#include "stage/Expect.h"
#include "stage/Flaws.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/RemarkTutorial.h"

namespace {

namespace fs = std::filesystem;

using testing::AnyOf, testing::Contains, testing::Each, testing::IsEmpty, testing::Not, testing::Truly;

using Names = std::set<std::string>;
using Visit = std::function<void(const std::string& file, const Value& object)>;

/// The files below a folder of the repository, but for the words and plates, which name nothing.
std::vector<fs::path> FilesBelow(const std::string& folder) {
  // Resolves links first, so that the parent is the folder in which src and art lie too.
  const fs::path repository = fs::canonical(Assets::ResourceFolder() + "/data").parent_path();
  std::vector<fs::path> files;
  for (const auto& file : fs::recursive_directory_iterator(repository / folder)) {
    // Only the folder directly around a file counts, not those further up.
    const std::string parent = file.path().parent_path().filename();
    if (file.is_regular_file() && parent != "words" && parent != "plates") files.push_back(file.path());
  }
  return files;
}

// Walks a document depth first: an object is visited before the objects inside it, and lists are
// passed through without a visit of their own. Texts and numbers end the walk.
void VisitObjects(const std::string& file, const Value& value, const Visit& visit) {
  if (value.List())
    for (const Value& entry : *value.List()) VisitObjects(file, entry, visit);
  if (!value.Map()) return;
  visit(file, value);
  for (const auto& [key, member] : *value.Map()) VisitObjects(file, member, visit);
}

/// Every object of every document.
void VisitObjectsBelow(const std::string& folder, const Visit& visit) {
  // Takes the folder relative to data. Visitors get the bare file name, which serves only for
  // messages.
  for (const fs::path& file : FilesBelow("data/" + folder))
    if (file.extension() == ".json") VisitObjects(file.filename(), ReadJsonValue(*Files::Read(file)), visit);
}

// Loads by the name without an extension, as an asset, where VisitObjectsBelow reads the files
// themselves.
Value Config(const std::string& name) {
  return ReadJsonValue(TextAsset::Load("data/config/" + name)->text);
}

// The names in one or more lists of a document, together. An entry is either the name itself or an
// object with a member "name". Each list must be present, since its pointer is followed unchecked.
Names NamesIn(const std::string& config, const std::vector<std::string>& lists) {
  Names names;
  const Value document = Config(config);
  for (const std::string& list : lists)
    for (const Value& entry : *document[list].List())
      names.insert((entry.IsText() ? entry : entry["name"]).ToText());
  return names;
}

// The first column as the key, the second as its value. If a key comes twice, the later row stays.
std::map<std::string, std::string> Table(const std::string& name) {
  std::map<std::string, std::string> entries;
  ByteReader reader(*TextAsset::Load(name));
  while (const auto* row = reader.ReadCSV()) entries[row->at(0)] = row->at(1);
  return entries;
}

/// One text, or a list of them.
std::vector<std::string> TextsOf(const Value& member) {
  std::vector<std::string> texts;
  // A single member is treated as a list of one. A member that is missing is no text and gives
  // nothing, so callers can ask any object for any member; empty texts name nothing either.
  for (const Value& entry : member.List() ? *member.List() : ValueList{member})
    if (entry.IsText() && !entry.ToText().empty()) texts.push_back(entry.ToText());
  return texts;
}

/// Each different object of that family that configuration names by its class.
template <class T>
std::map<std::string, std::shared_ptr<T>> ReadAllConfigured() {
  // Keyed by the object's own JSON, so that equal objects from several files are made and tested
  // once. The text also tells in a failure which object it was.
  std::map<std::string, std::shared_ptr<T>> objectsByText;
  VisitObjectsBelow("config", [&](const std::string&, const Value& object) {
    // Objects without a known class, or with one of another family, are passed over here. That the
    // classes exist is checked by ConfigurationNamesOnlyWhatIsConfigured.
    const Type* type = Type::Find(object["$type"].ToText());
    if (!type || !type->Is(TypeOf<T>())) return;
    const std::string text = WriteJson(object);
    objectsByText[text] = ReadJson<T>(text);
  });
  return objectsByText;
}

/// The class that the game reads a document of configuration into; null for the few without one.
const Type* ClassOf(const fs::path& file) {
  // Documents that are not called like their class. A key is the name of a file or of the folder
  // that holds it.
  static const std::map<std::string, std::string> OTHERS = {
      {"campaign_levels", "PuzzleLevelConfig"}, {"cross_levels", "CrossLevelFile"},
      {"trophies", "TrophyCategoryConfig"},     {"user_events", "BaseUserEventTemplateConfig"},
      {"ShopItems", "ShopItemsConfig"},         {"IAPBundles", "IAPBundlesConfig"},
      {"build_manifest", "CloudBuildManifest"}, {"difficulties", "CrossLevelsDifficultyConfig"}};
  // The file's own name is looked up before its folder. Without an entry for either, the class has
  // to be called like the file.
  std::string name = file.stem();
  // Takes off the seven letters of "Collect", so that CollectShopItems would be read like
  // ShopItems.
  if (name.starts_with("Collect")) name.erase(0, 7);  // a variant
  for (const std::string& key : {name, file.parent_path().filename().string()})
    if (OTHERS.contains(key)) return Type::Find(OTHERS.at(key));
  return Type::Find(name);
}

/// A member that is misspelled would be passed over, and what it says with it.
TEST(GameData, ConfigurationHasOnlyMembersThatTheGameReads) {
  // Gathers the names that no class knows while documents are read. Each file empties it again
  // below, so that it answers for its own members only.
  UnknownMembers unknown;
  Names unread;
  for (const fs::path& file : FilesBelow("data/config")) {
    const Type* type = ClassOf(file);
    if (!type) {
      unread.insert(file.filename());
      continue;
    }
    const JsonDocument document(*Files::Read(file));
    const JsonView root = document.Root();
    // A class with a ReadDocument of its own takes the root as it is; for the others the members
    // are read one by one into a new object.
    if (const Method* read = type->FindMethod("ReadDocument"))
      read->Call(type->make().get(), &root);
    else
      ReadObject(root, *type);
    EXPECT_THAT(std::exchange(unknown.names, {}), IsEmpty()) << file.filename();
  }
  // The set is sorted by character code, where capitals come before small letters. A new document
  // without a class shows up here.
  EXPECT_THAT(unread, testing::ElementsAre("LocalStoreProducts.json", "environment.json"));
}

TEST(GameData, ConfigurationNamesOnlyWhatIsConfigured) {
  // Collected once, since several members below refer to the same names.
  const Names items = NamesIn("ItemsConfig", {"items"}),
              rewardSets = NamesIn("RewardsConfig", {"rewardSets"}),
              lootTables = NamesIn("LootsConfig", {"lootTables"}),
              mechanics = NamesIn("MechanicsConfig",
                                  {"screenMechanics", "blitzWordMechanics", "blitzSlotMechanics",
                                   "puzzleSlotMechanics", "puzzleTileMechanics", "crossMechanics"});
  // Says which member refers to which names. "name" means something else in each class, so it is
  // tied to a type; the other members mean the same wherever they stand.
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
  // One object can match several of the references, and a member can hold one name or a list.
  VisitObjectsBelow("config", [&](const std::string& file, const Value& object) {
    for (const auto& [type, member, known] : references)
      if (type.empty() || object["$type"].ToText() == type)
        for (const std::string& name : TextsOf(object[member]))
          EXPECT_TRUE(known.contains(name)) << file << ": " << member << ' ' << name;
    // Classes are named under these two members, and each must be one that Type::Find knows.
    for (const char* member : {"$type", "typeName"})
      for (const std::string& name : TextsOf(object[member]))
        EXPECT_TRUE(Type::Find(name)) << file << ": " << name;
  });
}

TEST(GameData, AllThatPlayersOwnOrReadHasItsTextsAndPictures) {
  // Only the keys matter in this test. What the texts say and which picture is meant is not looked
  // at.
  const auto texts = Table("DefaultStrings"), sprites = Table("Sprites");
  using Prefixes = std::vector<std::string>;
  // Each name in the list must have an entry under each prefix. An item "Hint" needs the texts
  // ItemName_Hint and ItemDescription_Hint and the picture ItemIcon_Hint. An empty list of
  // prefixes asks for nothing.
  const struct {
    std::string config, list;
    Prefixes texts, sprites;
  } kinds[] = {
      {"ResourcesConfig", "resources", {"ResourceName_", "ResourceDescription_"}, {"ResourceIcon_"}},
      {"ItemsConfig", "items", {"ItemName_", "ItemDescription_"}, {"ItemIcon_"}},
      {"EnergiesConfig", "energies", {"EnergyName_", "EnergyDescription_"}, {"EnergyIcon_"}},
      {"AbilitiesConfig", "abilities", {}, {"AbilityIcon_"}},
      {"BanksConfig", "accounts", {"BankAccountName_"}, {}},
      {"CraftingConfig", "recipes", {"CraftingRecipeName_"}, {"CraftingRecipeIcon_"}},
      {"GachaBoxesConfig", "gachaBoxes", {"GachaBoxName_"}, {}},
      {"ShopItems", "items", {"ShopItemName_", "ShopItemDescription_"}, {"ShopItemIcon_"}},
      {"ShopInterstitialsConfig", "interstitials", {"ShopInterstitialDescription_"}, {}},
      {"CampaignProgressConfig", "worlds", {"CampaignWorldName_"}, {}},
      {"GameHelpConfig", "pages", {"GameHelpTitle_", "GameHelpDescription_"}, {"GameHelpBanner_"}},
      {"GameNewsConfig", "articles", {"GameNewsTitle_", "GameNewsDescription_"}, {}},
      {"MechanicsConfig", "blitzWordMechanics", {}, {"MechanicIcon_"}},
      {"MechanicsConfig", "blitzSlotMechanics", {}, {"MechanicIcon_"}},
      {"MechanicsConfig", "puzzleSlotMechanics", {}, {"MechanicIcon_"}},
      {"MechanicsConfig", "crossMechanics", {}, {"MechanicIcon_"}},
  };
  for (const auto& kind : kinds)
    for (const std::string& name : NamesIn(kind.config, {kind.list})) {
      for (const std::string& prefix : kind.texts)
        EXPECT_TRUE(texts.contains(prefix + name)) << prefix << name;
      for (const std::string& prefix : kind.sprites)
        EXPECT_TRUE(sprites.contains(prefix + name)) << prefix << name;
    }

  // Tutorials do not fit the table above, because the number of their texts depends on their
  // steps.
  const Value tutorials = Config("TutorialsConfig");
  for (const Value& tutorial : *tutorials["tutorials"].List()) {
    const Type* type = Type::Find(tutorial["typeName"].ToText());
    const bool isRemark = type && type->Is(TypeOf<RemarkTutorial>());
    // Steps count from 1. A remark counts as at least one step: with no narratorSteps the larger
    // of 0 and true is 1, while any other tutorial then needs no text.
    for (int step = 1; step <= std::max<int>(tutorial["narratorSteps"].ToInt(), isRemark); ++step) {
      const std::string key = "TutorialMessage_" + tutorial["name"].ToText() + '_' + std::to_string(step);
      EXPECT_TRUE(texts.contains(key)) << key;
    }
  }
}

// Goes by the name of the class. Such rewards need no name of their own, and are not applied by
// the test that pays out the others at home.
bool PaysIntoABlitz(const IReward& reward) {
  return ClassName(reward).starts_with("Blitz");
}

TEST(GameData, EveryRewardAndPriceCanBeShown) {
  Stage stage;
  Home::Start(stage);
  // Works for rewards and prices alike, as both have a name and an icon. The amount in words comes
  // from the caller.
  const auto expectToBeShown = [](const std::string& text, const auto& shown, const std::string& words) {
    // Name and words are searched as one text, so a key left standing in either of them fails.
    EXPECT_THAT(shown.LocalizeName() + words, Not(Truly(HoldsKey))) << text;
    // The substitute for a missing picture is an icon too, so a check for null would not be
    // enough.
    EXPECT_THAT(shown.GetIcon(), Not(AnyOf(nullptr, SpriteManager::instance().missingSprite))) << text;
  };
  for (const auto& [text, reward] : ReadAllConfigured<IReward>()) {
    expectToBeShown(text, *reward, reward->Localize(1));
    if (!PaysIntoABlitz(*reward)) EXPECT_NE(reward->LocalizeName(), "") << text;  // on the card in a chest
  }
  for (const auto& [text, cost] : ReadAllConfigured<ICost>()) expectToBeShown(text, *cost, cost->Localize(1));
  // Showing them all must not have logged a single warning.
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

/// No screen shows these today, but the rules are asked by whatever is configured tomorrow: their texts are
/// not to be taken for leftovers.
TEST(GameData, EveryRuleCanSayWhatItMeans) {
  Stage stage;
  Home::Start(stage);
  // Everything that is said is gathered first and judged in one go at the end.
  std::vector<std::string> sayings;
  // Seven days in a row meet each day of the week once.
  for (int day = 1; day <= 7; ++day)
    sayings.push_back(LocalizationManager::instance().FormatDayAndTime(DateTime(2026, 3, day)));
  for (const auto& [text, effect] : ReadAllConfigured<IEffect>())
    sayings.push_back(effect->GetLocalizedDescription(1));
  // Each line starts with the class and goes on with its members. The format below puts "$type" in
  // front and braces around it, which makes it an object that can be read like a configured one.
  for (const char* condition :
       {R"("ResourceAmountPrerequisite", "resourceName": "Premium", "amount": 100)",
        R"("ItemCountPrerequisite", "name": "Hint", "count": 5)",
        R"("TrophiesClaimedPrerequisite", "count": 3)", R"("StatisticPrerequisite", "name": "X", "value": 1)",
        R"("ProgressionWorldPrerequisite", "world": 2)", R"("ProgressionScenePrerequisite", "scene": 2)",
        R"("ProgressionStagePrerequisite", "stage": 2)", R"("ProgressionMarksPrerequisite", "marks": 5)",
        R"("ProgressionTotalMarksPrerequisite", "marks": 50)",
        R"("ProgressionMaxedPrerequisite", "value": true)"})
    sayings.push_back(ReadJson<IPrerequisite>(fmt::format(R"({{ "$type": {} }})", condition))->Localize());
  // Each mode has words of its own, so the same objective is asked once for each.
  for (const char* mode :
       {StatisticName::ALL_MODES, StatisticName::CORE_CROSS_MODE, StatisticName::LEAGUE_CROSS_MODE,
        StatisticName::TIME_CROSS_MODE, StatisticName::EVENT_CROSS_MODE, StatisticName::BLITZ_MODE,
        StatisticName::DAILY_CHALLENGE_MODE}) {
    ResourceCollectedStatisticObjective objective;
    objective.resourceName = "BlitzPoint";
    objective.gameMode = mode;
    objective.value = 50;
    objective.localizationKey = "ResourceCollectedInMode";
    sayings.push_back(objective.Localize());
  }
  // Asks for these texts directly by prefix and name. All the values that either might want are
  // given to both.
  for (const std::string price : {"ResourceCost", "EnergyCost"})  // of what has no icon for texts
    sayings.push_back(LocalizationManager::instance().GetPrefixedText(
        "CostDescription_", price, {{"amount", "5"}, {"resourceName", "Gems"}, {"energyName", "Lives"}}));
  for (const std::string surprise : {"RewardChest", "Materials"})
    sayings.push_back(LocalizationManager::instance().GetPrefixedText("RewardInfo_", surprise));
  // A text that is empty or still holds a key fails, whichever rule it came from.
  EXPECT_THAT(sayings, Each(Not(AnyOf("", Truly(HoldsKey)))));
}

TEST(GameData, EveryRewardPaysAndEveryConditionAnswers) {
  Stage stage;
  Home::Start(stage);
  // Whether a condition holds does not matter here. It only has to answer without a warning, which
  // the last line checks.
  for (const auto& [text, condition] : ReadAllConfigured<IPrerequisite>()) condition->Check();
  for (const auto& [text, reward] : ReadAllConfigured<IReward>()) {
    if (PaysIntoABlitz(*reward)) continue;
    // Applying must yield something: an empty result would mean that nothing was paid.
    EXPECT_THAT(reward->Apply(1, /*displayMessage=*/true, nullptr), Not(IsEmpty())) << text;
    // The message may have opened a dialog, which must not stay in the way of the next reward.
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  }
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST(GameData, EveryHelperThatIsSoldOrGivenCanBeUsed) {
  Stage stage;
  Home::Start(stage);
  // The level has to be set before Play opens the crossword whose bar is read.
  Progress::GoToLevel(30);
  Names onTheBar;
  for (const auto& button : Crossword::Play(stage).itemButtonPanel()->GetCells())
    onTheBar.insert(button->itemName());
  // Items with a screen mechanic are the ones that need a button; all other items are ignored
  // below.
  Names helpers;
  for (const auto& item : ItemManager::instance().GetItemConfigs())
    if (!item->screenMechanicName.empty()) helpers.insert(item->name);

  // Looks at each place in configuration that gives an item or can let one be drawn. A helper
  // found there must be on the bar.
  VisitObjectsBelow("config", [&](const std::string& file, const Value& object) {
    const std::string type = object["$type"].ToText(), name = object["name"].ToText();
    if ((type == "ItemReward" || type == "ItemLoot") && helpers.contains(name))
      EXPECT_THAT(onTheBar, Contains(name)) << file;
  });
}

// A pack knows its assets by their file names alone, whatever the case.
TEST(GameData, AllOfItCouldComeInContentPacks) {
  // Maps a name in small letters to the file that had it first. Art and data share one map,
  // because the folder does not tell two assets apart.
  std::map<std::string, fs::path> filesByName;
  for (const char* folder : {"/art", "/data"})
    for (const auto& file : fs::recursive_directory_iterator(Assets::ResourceFolder() + folder)) {
      const fs::path& path = file.path();
      const Type* kind = Assets::KindOf(path.string());
      // A folder whose name ends in .csv is a table in pieces, and its files are no assets of
      // their own.
      const bool isPartOfTable = path.parent_path().extension() == ".csv";
      // Animator controllers are left out of the comparison, as are files that are no asset at
      // all.
      if (!kind || kind == &TypeOf<AnimatorController>() || isPartOfTable) continue;
      // The extension is dropped as well: Gem.svg and gem.ogg would clash. An entry that exists is
      // not replaced, so the message can name both files.
      const auto [first, isNew] = filesByName.try_emplace(Utf8::ToLower(path.stem().string()), path);
      EXPECT_TRUE(isNew) << path << " is called like " << first->second;
    }
}

TEST(GameData, EveryStageHasItsComicAndItsMissingThing) {
  const auto texts = Table("DefaultStrings"), sprites = Table("Sprites");
  const Value progression = Config("ProgressionConfig");
  for (const Value& world : *progression["worlds"].List())
    for (size_t scene = 0; scene < world["scenes"].List()->size(); ++scene)
      for (size_t stage = 0; stage < world["scenes"][scene]["stages"].List()->size(); ++stage) {
        // The world has the number that is written in configuration, while scene and stage count
        // by their place, from 1. The third stage of the first scene in world 2 is 2_1_3.
        const std::string key = fmt::format("{}_{}_{}", world["world"].ToInt(), scene + 1, stage + 1);
        EXPECT_TRUE(texts.contains("ComicsPanelText_" + key)) << key;
        EXPECT_TRUE(sprites.contains("ObjectiveMarker_" + key + "_Icon")) << key;
        // Each stage has four pictures, for the example above from ComicStrip_2_1_3_1 to
        // ComicStrip_2_1_3_4.
        for (int picture = 1; picture <= 4; ++picture)
          EXPECT_TRUE(sprites.contains(fmt::format("ComicStrip_{}_{}", key, picture))) << key;
      }
}

TEST(GameData, EveryTrophyCanSayWhatItIs) {
  Stage stage;
  stage.Start();
  // Refuses an empty text as well as one that still holds a key.
  const auto expectWords = [](const std::string& text, const std::string& where) {
    EXPECT_FALSE(text.empty() || HoldsKey(text)) << where << ": " << text;
  };
  auto& trophies = TrophyManager::instance();
  for (const char* category : {"Default", "Daily", "Weekly"})
    for (const auto& [name, trophy] : *trophies.GetTrophyConfigsByNameInCategory(category)) {
      EXPECT_TRUE(trophies.GetTrophyIcon(name)) << name;
      // Tiers count from 1, and the last is included. Name and description can differ from tier to
      // tier, so each is asked for.
      for (int tier = 1; tier <= trophies.GetMaxTier(name); ++tier) {
        expectWords(trophy->LocalizeName(tier), name);
        expectWords(trophy->LocalizeDescription(tier), name);
      }
    }
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

/// Alerts above all are too rare to be met by playing.
TEST(GameData, TheSourcesSpellOutOnlyTextsThatExist) {
  const auto texts = Table("DefaultStrings");
  // What to look for in the sources: a function with its opening bracket, the arguments that are
  // spelled out, and the keys made from them. The comma or bracket at the end of a pattern makes
  // sure that the literal is the whole argument, so a key put together with + is passed over.
  // DisplayAlertDialog("Oops") would need both AlertTitle_Oops and AlertMessage_Oops.
  const struct {
    std::string function;
    std::regex arguments;
    std::vector<std::string> keys;
  } calls[] = {
      {"GetText(", std::regex(R"re(\s*"(\w+_\w+)"[,)])re"), {"$1"}},
      {"GetPrefixedText(", std::regex(R"re(\s*"(\w+)",\s*"(\w+)"[,)])re"), {"$1$2"}},
      {"DisplayAlertDialog(", std::regex(R"re(\s*"(\w+)"[,)])re"), {"AlertTitle_$1", "AlertMessage_$1"}},
  };
  for (const fs::path& file : FilesBelow("src")) {
    // Any other kind of file counts as empty and so has no calls.
    const std::string source = file.extension() == ".cpp" ? *Files::Read(file) : "";
    for (const auto& [function, arguments, keys] : calls)
      for (size_t at = 0; (at = source.find(function, at)) != source.npos;) {
        // Moves past the name, both to reach the arguments and so that the next search does not
        // find the same call again.
        at += function.size();
        std::smatch match;
        // The pattern has to match right here, at the first argument. Without match_continuous it
        // would run on and take the literals of some later call.
        if (std::regex_search(source.begin() + at, source.end(), match, arguments,
                              std::regex_constants::match_continuous))
          for (const std::string& key : keys)
            EXPECT_TRUE(texts.contains(match.format(key))) << file.filename() << ": " << match.format(key);
      }
  }
}

TEST(GameData, NoDrawingOrSoundLiesUnused) {
  // Starts with every drawing and sound and strikes out each name that is met somewhere. What is
  // left is used nowhere.
  Names unused;
  for (const char* folder : {"art", "data/audio"})
    for (const fs::path& file : FilesBelow(folder))
      if (file.extension() == ".svg" || file.extension() == ".ogg") unused.insert(file.stem());

  for (const char* folder : {"src", "data", "art"})
    for (const fs::path& file : FilesBelow(folder)) {
      if (!Names{".cpp", ".h", ".json", ".csv", ".svg"}.contains(file.extension())) continue;
      if (file.filename() == "compose.cpp") continue;  // which makes the sounds
      // A drawing that mentions its own name does not count as used by that. For other files there
      // is no such name.
      const std::string text = *Files::Read(file), own = file.extension() == ".svg" ? file.stem() : "";
      // Takes an unsigned char because isalnum is undefined for negative values, which a plain
      // char can have outside ASCII.
      const auto isOfName = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
      // Cuts the text into whole words of letters, digits and underscores. A word like gem_big
      // therefore does not save a drawing called gem.
      for (auto end = text.begin(); end != text.end();) {
        // After the last word this finds the end of the text. The word is then empty, strikes out
        // nothing, and the loop stops.
        const auto begin = std::find_if(end, text.end(), isOfName);
        end = std::find_if_not(begin, text.end(), isOfName);
        if (const std::string_view name(begin, end); name != own) unused.erase(std::string(name));
      }
    }
  EXPECT_THAT(unused, testing::IsEmpty());
}

TEST(GameData, TemplatesNameOnlyTextsAndSoundsThatExist) {
  const auto texts = Table("DefaultStrings");
  const Names sounds = NamesIn("AudioConfig", {"clips"});
  // Both components are looked for in every object, at any depth of a template. Where one is
  // absent there is nothing to check.
  VisitObjectsBelow("templates", [&](const std::string& file, const Value& object) {
    for (const std::string& key : TextsOf(object["LocalizeText"]["localizationKey"]))
      EXPECT_TRUE(texts.contains(key)) << file << ": " << key;
    // The names of the members do not matter: each text inside is taken for the name of a clip.
    if (const ValueMap* members = object["PressSound"].Map())
      for (const auto& [member, value] : *members)
        for (const std::string& name : TextsOf(value))
          EXPECT_TRUE(sounds.contains(name)) << file << ": " << name;
  });
  // Each entry has to lead to a template that exists, except for values that begin with two square
  // brackets, which are let through unchecked.
  for (const auto& [key, name] : Table("Templates"))
    EXPECT_TRUE(name.starts_with("[[") || Assets::Has(name, &TypeOf<TemplateAsset>())) << key;
}

}  // namespace
