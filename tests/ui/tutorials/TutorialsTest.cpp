/*
 * Tests tutorials from their activation by name to the record that they are finished. Most suites
 * start a stage, set up progress, the clock or the config, activate a tutorial through the
 * TutorialManager or let the game do so, and then let time pass while dialogs and the pointing
 * hand come and go. A Ref to a tutorial turns false once it is gone, and IsTutorialFinished tells
 * whether it may come again; the two differ when it is cut off. The ShippedTutorials tests check
 * the game's own config instead of a made-up one.
 */
#include <fmt/core.h>

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/level/Progress.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/costs/CostHelper.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/crafting/CraftingRecipeConfig.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/startup/GameManager.h"
#include "modes/events/Events.h"
#include "modes/events/home/UserEventsTutorial.h"
#include "platform/LocalPublisher.h"
#include "services/experiments/Experiments.h"
#include "stage/Expect.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/CharacterHomeScreenPanel.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/home/NewAtHomeTutorial.h"
#include "ui/narrator/NarratorDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/GameHelpDialog.h"
#include "ui/tutorials/GameHelpManager.h"
#include "ui/tutorials/PointerGuidedNarratorTutorial.h"
#include "ui/tutorials/RemarkTutorial.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/tutorials/TutorialsConfig.h"

class ErrandTutorial : public PointerGuidedNarratorTutorial {
 public:
  // Static, because the manager creates the tutorial from its type name: a test can set the
  // answers before there is an object, and the running tutorial sees changes at once.
  inline static bool mayBegin = false, done = false;
  inline static Ref<SceneObject> target;

  bool CheckCanInitialize() override { return mayBegin; }
  bool CheckIsFinished() override { return done; }
  SceneObject* GetButtonPointerTarget() override { return target.get(); }

  BOOST_DESCRIBE_CLASS(ErrandTutorial, (PointerGuidedNarratorTutorial), (), (), ())
};
// Lets the config name the class in "typeName"; without it no such tutorial could be created.
REGISTER_TYPE(ErrandTutorial)

class EagerEventsTutorial : public UserEventsTutorial {
  // Takes away the condition that the plain UserEventsTutorial waits for, so the speech itself can
  // be tested without setting up an event.
  bool CheckCanInitialize() override { return true; }

  BOOST_DESCRIBE_CLASS(EagerEventsTutorial, (UserEventsTutorial), (), (), ())
};
REGISTER_TYPE(EagerEventsTutorial)

namespace {

TutorialManager& Tutorials() {
  return TutorialManager::instance();
}

// Counts the published rows about ended tutorial steps that carry this name, which is separate
// from whether the manager holds the tutorial to be finished.
int CountFinishedRows(const std::string& name) {
  return std::ranges::count_if(LocalPublisher::instance().Events("tutorial_step_ends"),
                               [&](const Value& row) { return row["tutorial_type"].ToText() == name; });
}

class Tutoring : public testing::Test {
 protected:
  void SetUp() override {
    // The config has to be amended before the stage starts. "Talk" stands there twice and the
    // first entry is the one that runs. It has three steps but two options, and "Odd" names a type
    // that is no tutorial.
    stage.Amend("data/config/TutorialsConfig.json", R"({ "tutorials": [
      { "name": "Talk", "typeName": "NarratorTutorial", "delay": 1, "narratorSteps": 3,
        "narratorOptions": [ { "narratorName": "Default", "narratorState": "Sad" },
                             { "narratorName": "Default", "narratorState": "Happy" } ] },
      { "name": "Talk", "typeName": "GameHelpTutorial" },
      { "name": "Blitz", "typeName": "GameHelpTutorial", "waitForDialog": "ConfirmDialog" },
      { "name": "Errand", "typeName": "ErrandTutorial", "buttonPointerOffset": [10, -20, 0],
        "narratorSteps": 1, "narratorOptions": [ { "narratorName": "Default" } ] },
      { "name": "Events", "typeName": "UserEventsTutorial",
        "narratorSteps": 1, "narratorOptions": [ { "narratorName": "Default" } ] },
      { "name": "EagerEvents", "typeName": "EagerEventsTutorial",
        "narratorSteps": 1, "narratorOptions": [ { "narratorName": "Default" } ] },
      { "name": "Odd", "typeName": "Label" },
      { "name": "LeagueEnabled", "prereqs": [ { "$type": "DisabledPrerequisite" } ] } ] })");
    stage.Start();
  }

  Stage stage;
};

TEST_F(Tutoring, ATutorialRunsOnceForGood) {
  std::vector<std::string> finished;
  TutorialManager::tutorialFinishedEvent.Add(Tutorials(),
                                             [&](const std::string& name) { finished.push_back(name); });
  const Ref<BaseTutorial> tutorial = Tutorials().TryActivateTutorial("Talk");
  ASSERT_TRUE(tutorial);
  // Refused because the first is still running, though it has not yet spoken.
  EXPECT_FALSE(Tutorials().TryActivateTutorial("Talk"));
  // Still within the delay of 1 s, when the player must not be held up yet.
  stage.Wait(0.8f);
  EXPECT_FALSE(Tutorials().IsAnyTutorialInescapable());

  const Ref<NarratorDialog> dialog = stage.WaitFor<NarratorDialog>();
  // Escape must not close the speech: all three steps are still heard after it.
  stage.Key(Key::Escape).Wait(1.5f);
  // Step three has no option of its own and keeps the last one, so "Happy" comes twice.
  for (const char* mood : {"Sad", "Happy", "Happy"}) {
    EXPECT_EQ(dialog->options.narratorOptions->narratorState, mood);
    stage.Tap(*dialog);
  }
  EXPECT_FALSE(tutorial);
  EXPECT_THAT(finished, testing::ElementsAre("Talk"));
  EXPECT_EQ(CountFinishedRows("Talk"), 1);

  // A new session must still know that the tutorial is finished, so this is read from what was
  // saved.
  stage.Quit().Start();
  EXPECT_FALSE(Tutorials().TryActivateTutorial("Talk"));
}

TEST_F(Tutoring, OneThatARestartCutsOffComesAgain) {
  Tutorials().TryActivateTutorial("Talk");
  stage.WaitFor<NarratorDialog>();
  auto& game = GameManager::instance();
  // The restart comes in the middle of the speech. The tutorial must neither count as finished nor
  // go on holding the player, and it can be activated afresh.
  game.StartRoutine(game.SoftRestart(/*resetSession=*/true));
  stage.WaitUntilReady();
  EXPECT_FALSE(Tutorials().IsAnyTutorialInescapable());
  EXPECT_TRUE(Tutorials().TryActivateTutorial("Talk"));
}

TEST_F(Tutoring, OneWhoseSpeechIsClosedOverItsHeadComesAgain) {
  const Ref<BaseTutorial> tutorial = Tutorials().TryActivateTutorial("Talk");
  stage.WaitFor<NarratorDialog>();
  // Closes the dialog without its steps being heard. A frame later the tutorial is gone but not
  // finished, so it can be activated again.
  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  stage.Frame();
  EXPECT_FALSE(tutorial) << "a mode that waits for it would wait for ever";
  EXPECT_TRUE(Tutorials().TryActivateTutorial("Talk"));
}

TEST_F(Tutoring, OneThatThePlayerLeavesBeforeItSpeaksWaitsForTheNextVisit) {
  for (const float secondsUntilLeaving : {0.1f, 0.9f}) {  // the second speaks under the transition
    // In the second round this also shows that leaving in the first neither finished the tutorial
    // nor left it running, as either would make the activation fail.
    ASSERT_TRUE(Tutorials().TryActivateTutorial("Talk"));
    stage.Wait(secondsUntilLeaving);
    ViewManager::instance().LoadScreen<HomeScreen>(nullptr, /*playTransition=*/true,
                                                   /*showTransitionElements=*/false);
    stage.Wait(3);
    EXPECT_FALSE(ViewManager::instance().activeDialog());
  }
  EXPECT_FALSE(Tutorials().IsTutorialFinished("Talk"));
}

TEST_F(Tutoring, WhatHasOpenedBeforeItSpeaksComesFirst) {
  ASSERT_TRUE(Tutorials().TryActivateTutorial("Talk"));
  // Opens during the tutorial's delay of 1 s. After 3 s the speech is long due but still waits;
  // once the gift is closed, all three messages are heard.
  const Ref<ConfirmDialog> gift = DialogHelper::DisplayAlertDialog("Gift", "For you", {});
  stage.Wait(3);
  EXPECT_TRUE(ViewManager::instance().IsActiveDialog(*gift));
  gift->Close(/*skipTween=*/false);
  EXPECT_EQ(Home::HearQuillOut(stage).size(), 3u);
}

TEST_F(Tutoring, NoneStartsThatIsUnknownOrNoTutorialOrSwitchedOff) {
  EXPECT_FALSE(Tutorials().TryActivateTutorial("Nothing"));
  EXPECT_TRUE(HasLogged("missing tutorial config Nothing"));
  EXPECT_FALSE(Tutorials().TryActivateTutorial("Odd"));
  EXPECT_TRUE(HasLogged("invalid tutorial type Label"));

  // Switches off tutorials as a whole. One that never ran then counts as finished, so whatever
  // waits for it is not held up.
  Tutorials().GetConfig()->prereqs = {ReadJson<IPrerequisite>(R"({ "$type": "DisabledPrerequisite" })")};
  EXPECT_FALSE(Tutorials().TryActivateTutorial("Talk"));
  EXPECT_TRUE(Tutorials().IsTutorialFinished("Talk"));
}

TEST_F(Tutoring, AHelpPageWaitsForItsDialogAndIsOverHoweverItIsClosed) {
  Tutorials().TryActivateTutorial("Blitz");
  stage.Wait(1);
  EXPECT_FALSE(ViewManager::instance().activeDialog());

  // The dialog that "Blitz" waits for. The help opens over it at its own page and without the
  // panel for turning pages.
  DialogHelper::DisplayAcceptDialog({}, /*hideCurrentDialog=*/false);
  const auto& help = stage.WaitFor<GameHelpDialog>(0.2f);
  EXPECT_EQ(help.page(), "Blitz");
  EXPECT_FALSE(help.pagePanel->IsActive());
  // Unlike a narrated tutorial, which comes again when its speech is closed early, a help page is
  // finished as soon as it is closed.
  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  EXPECT_TRUE(Tutorials().IsTutorialFinished("Blitz"));
}

TEST_F(Tutoring, NothingIsSaidAboutADialogThatIsClosing) {
  const Ref<BaseDialog> dialog = DialogHelper::DisplayAcceptDialog({}, /*hideCurrentDialog=*/false);
  stage.Wait(0.5f);
  // Closing with its tween leaves the dialog there for a while. The tutorial must not take it for
  // the one it waits for, but stay ready for the next.
  dialog->Close(/*skipTween=*/false);
  Tutorials().TryActivateTutorial("Blitz");
  stage.Wait(1);
  EXPECT_FALSE(ViewManager::instance().activeDialog());

  DialogHelper::DisplayAcceptDialog({}, /*hideCurrentDialog=*/false);
  stage.WaitFor<GameHelpDialog>(0.2f);
}

TEST_F(Tutoring, TheHandFollowsItsTargetUntilTheErrandIsDone) {
  // The cast holds because the entry "Errand" names ErrandTutorial as its type.
  const Ref<ErrandTutorial> errand = static_cast<ErrandTutorial*>(Tutorials().TryActivateTutorial("Errand"));
  ErrandTutorial::target = stage.Find("MoreTab");
  // Being active is not enough: until mayBegin is set there is neither a speech nor a hand.
  stage.Wait(1);
  EXPECT_FALSE(errand->buttonPointer());
  ErrandTutorial::mayBegin = true;
  Home::HearQuillOut(stage);
  // After its one step the tutorial lets the player go, as the errand can only be done by using
  // the game.
  EXPECT_FALSE(errand->IsInescapable());

  const Ref<SceneObject> hand = errand->buttonPointer();
  ErrandTutorial::target = stage.Find("ModesTab");
  stage.Wait(0.3f);
  // The same hand moves over to the new target instead of being made anew. It keeps the offset
  // from the config, -20 in y, and its scale.
  EXPECT_EQ(hand->Parent(), ErrandTutorial::target.get());
  EXPECT_NEAR(hand->placement.LocalPosition().y, -20, 0.01f);
  EXPECT_EQ(hand->placement.Scale(), (Vector2{1, 1}));
  stage.Tap("ModesTab");  // through the hand

  ErrandTutorial::done = true;
  stage.Wait(0.3f);
  EXPECT_FALSE(errand || hand);
  EXPECT_EQ(CountFinishedRows("Errand"), 1);
}

TEST_F(Tutoring, AnErrandThatIsDoneAlreadyEndsWithoutAWord) {
  // Done before it was begun: the tutorial is marked finished, yet no dialog opens and no row is
  // published, since no step was ever taken.
  ErrandTutorial::done = true;
  Tutorials().TryActivateTutorial("Errand");
  stage.Wait(0.1f);
  EXPECT_TRUE(Tutorials().IsTutorialFinished("Errand"));
  EXPECT_FALSE(ViewManager::instance().activeDialog());
  EXPECT_EQ(CountFinishedRows("Errand"), 0);
}

TEST_F(Tutoring, ThatOfTheEventsSpeaksOnlyWhenLetAndIsOverOnceHeard) {
  // This entry keeps the real condition, which is not met here, so it waits silently and does not
  // hold the player. "EagerEvents" differs in having that condition lifted.
  Tutorials().TryActivateTutorial("Events");
  stage.Wait(1);
  EXPECT_FALSE(ViewManager::instance().activeDialog() || Tutorials().IsAnyTutorialInescapable());

  Tutorials().TryActivateTutorial("EagerEvents");
  Home::HearQuillOut(stage);
  stage.Wait(0.3f);
  EXPECT_TRUE(Tutorials().IsTutorialFinished("EagerEvents"));
}

TEST(FriendsTutorial, FollowsTheUnlockAndMakesUpWhatTheFirstFriendAsksFor) {
  Stage stage;
  stage.Start();
  Progress::GoToStars(75);
  ResourceManager::instance().SetResourceAmount("CharacterBerry", 2);
  stage.Wait(1.1f);
  // Tapping the lock opens the feature; the speech is still to come 1.9 s later.
  stage.Tap(*Home::Open<CharacterHomeScreenPanel>(stage).featureLockPanel).Wait(1.9f);
  EXPECT_FALSE(ViewManager::instance().activeDialog());

  int berriesWhenSaved = 0;
  TutorialManager::tutorialFinishedEvent.Add(Tutorials(), [&](const std::string&) {
    // Notes the berries at the very moment the tutorial is reported finished. The value is checked
    // before the next speech, whose end could overwrite it.
    berriesWhenSaved = ResourceManager::instance().GetResourceAmount("CharacterBerry");
  });
  EXPECT_EQ(Home::HearQuillOut(stage).size(), 2u);
  EXPECT_GT(berriesWhenSaved, 2) << "whoever is cut off now would never get them";
  EXPECT_THAT(Home::HearQuillOut(stage), testing::ElementsAre(testing::HasSubstr("my bag")));
  auto& crafting = CraftingManager::instance();
  EXPECT_TRUE(crafting.TryCraftRecipe(crafting.GetCraftingRecipeConfig("CharacterRecipe1"), 1));
  // Crafting once uses up everything, so the 2 berries already owned and those given come to
  // exactly the price of the recipe.
  EXPECT_EQ(ResourceManager::instance().GetResourceAmount("CharacterBerry"), 0);
}

/// One without words or without a speaker would never end, and modes wait for theirs.
TEST(ShippedTutorials, EachCanBeHeardToItsEnd) {
  Stage stage;
  stage.Start();
  const auto& texts = LocalizationManager::instance();
  for (const auto& tutorial : Tutorials().GetTutorialConfigs()) {
    SCOPED_TRACE(tutorial->name);
    const Type* type = Type::Find(tutorial->typeName);
    // Asserted, not expected, because the lines below use the type; an unknown name ends the test
    // here.
    ASSERT_TRUE(type && type->Is(TypeOf<NarratorTutorial>()));
    if (type->Is(TypeOf<NewAtHomeTutorial>())) continue;  // only points
    EXPECT_FALSE(tutorial->narratorOptions.empty());
    // Messages are numbered from 1 and counted up to the first gap: with texts 1, 2 and 4 the
    // count would be 2, and the steps would have to be 2 as well.
    int messages = 0;
    while (texts.HasText(fmt::format("TutorialMessage_{}_{}", tutorial->name, messages + 1))) ++messages;
    EXPECT_GT(messages, 0);
    // A remark is said beside the game: a step would open a dialog.
    const bool isRemark = type->Is(TypeOf<RemarkTutorial>());
    EXPECT_EQ(tutorial->narratorSteps, isRemark ? 0 : messages);
    if (isRemark) EXPECT_EQ(messages, 1);
  }
}

TEST(ShippedTutorials, TellOfTrophiesAndCardsAsSoonAsTheyAreOpen) {
  for (const char* style : {"Combos", "Collect"}) {
    SCOPED_TRACE(style);
    Stage stage;
    // The variant has to be assigned before the start, and each style gets a stage of its own.
    AssignVariant("PlayStyle", style);
    stage.Start();
    for (const char* name : {"TrophiesOpen", "TrophiesAtHome", "DailyScratchOpen", "DailyScratchAtHome"}) {
      const auto canBegin = [&](int level) {
        // Sets the level outright, down as well as up: each name is tried at 5 and then at 10, so
        // the prerequisites must go by the present level.
        Progress::GoToLevel(level);
        return PrerequisiteHelper::CheckPrerequisites(Tutorials().GetTutorialConfig(name)->prereqs);
      };
      EXPECT_FALSE(canBegin(5)) << name;
      EXPECT_TRUE(canBegin(10)) << name;
    }
  }
}

class HandsAtHome : public testing::Test {
 protected:
  /// During an event the player comes home from a mode, to the page of modes: the hand waits for the main
  /// page.
  void SetUp() override {
    // A time at which an event is on, as EventsAreAnnouncedOnlyWhileOneIsOn shows; it is set
    // before the start so that the game begins with it.
    Clock::SetUtcNow({2026, 12, 11, 12});
    stage.Start();
    Progress::GoToLevel(80);
    stage.Wait(1.5f);  // in which the locks are looked at
    Home::Open<FeatureMenuHomeScreenPanel>(stage);
  }

  // Names the tutorials whose hand is there right now. One that is active but waits for its page
  // or for a dialog to close has no hand and is left out.
  std::vector<std::string> Pointing() const {
    std::vector<std::string> names;
    for (const auto* hand : Tutorials().Owner().GetComponentsInChildren<NewAtHomeTutorial>())
      if (hand->buttonPointer()) names.push_back(hand->config()->name);
    return names;
  }

  void TurnToMainPage() {
    HomeScreen::GetActive()->ShowPanel(&TypeOf<MainHomeScreenPanel>(), /*animate=*/true);
    // Time for the page to slide in and for the hand to come.
    stage.Wait(1);
  }

  Stage stage;
};

TEST_F(HandsAtHome, OnlyTheLatestNewsIsPointedAt) {
  Home::Open<FeatureMenuHomeScreenPanel>(stage);
  TurnToMainPage();
  // Just one hand may point at a time, even though a player at level 80 has several features open.
  EXPECT_THAT(Pointing(), testing::ElementsAre("EventsAtHome"));
}

TEST_F(HandsAtHome, EventsAreAnnouncedOnlyWhileOneIsOn) {
  for (const auto& [date, isOn] : {std::pair{"2026-12-08 12:00:00", false}, {"2026-12-11 12:00:00", true}}) {
    // Moves the time while the game runs, so the prerequisites have to follow the calendar and not
    // the state at the start.
    Events::SetTime(date);
    for (const char* name : {"EventsOpen", "EventsAtHome"})
      EXPECT_EQ(PrerequisiteHelper::CheckPrerequisites(Tutorials().GetTutorialConfig(name)->prereqs), isOn)
          << name << ' ' << date;
  }
}

TEST_F(HandsAtHome, NothingIsPointedAtThatWasOpenedMeanwhile) {
  // With this flag set the player counts as having opened the event already, and the hand that
  // otherwise points for "EventsAtHome" does not come.
  Tutorials().SetTutorialFlag(*Tutorials().GetTutorialConfig("RageEvent"), true);
  TurnToMainPage();
  EXPECT_THAT(Pointing(), testing::IsEmpty());
}

/// Cards and offers open by themselves, often just when the hand has come.
TEST_F(HandsAtHome, TheHandStandsBackForADialogAndStaysUntilThePlayerGoesOn) {
  TurnToMainPage();
  const Ref<BaseDialog> offer = DialogHelper::DisplayAcceptDialog({}, /*hideCurrentDialog=*/false);
  stage.Wait(0.5f);
  EXPECT_THAT(Pointing(), testing::IsEmpty());
  offer->Close(/*skipTween=*/true);
  stage.Wait(0.5f);
  // The dialog merely hides the hand: had it finished the tutorial, nothing would be pointed at
  // here. Going to another tab is what finishes it.
  EXPECT_THAT(Pointing(), testing::ElementsAre("EventsAtHome"));

  stage.Tap("MoreTab").Wait(0.5f);
  EXPECT_THAT(Pointing(), testing::IsEmpty());
  EXPECT_TRUE(Tutorials().IsTutorialFinished("EventsAtHome"));
}

TEST(HelpBook, ItsPagesGoRoundBothWays) {
  Stage stage;
  stage.Amend("data/config/GameHelpConfig.json", R"({ "pages": ["Spelling", "Unillustrated", "Blitz"] })")
      .Start();
  const Ref<GameHelpDialog> help = DialogHelper::DisplayGameHelpDialog("", /*disablePagination=*/false);
  stage.Wait(0.5f);
  // The turns follow one another from the first page: back goes round to 3, on goes round to 1,
  // and on again reaches "Unillustrated", which has no banner to show.
  const std::tuple<const char*, const char*, bool> turns[] = {
      {"PreviousButton", "3 / 3", true}, {"NextButton", "1 / 3", true}, {"NextButton", "2 / 3", false}};
  for (const auto& [button, counter, hasBanner] : turns) {
    stage.Tap(std::string("GameHelpDialog/") + button);
    EXPECT_EQ(help->pageText->GetText(), counter);
    EXPECT_EQ(help->bannerPanel->IsActive(), hasBanner);
  }
  // A page that is not in the book leads to the first one.
  EXPECT_EQ(GameHelpManager::instance().GetPreviousPage("Lost"), "Spelling");
}

}  // namespace
