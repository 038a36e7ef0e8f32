#pragma once

#include <memory>
#include <string>

#include "stage/Stage.h"

class CrossLevelConfig;
class EventCrossLevelScreen;
class UserEventFeatureMenuCell;
class UserEventRageModeLevelModel;

/// Events on the stage.
///
///   Events::GoTo(stage, Events::KITES);
///   Events::Run()->accumulatedMeterValue = 95;
///   Events::Play(stage, Crossword::Draw("STONE/..N../.NET."));
namespace Events {

// Times on the studio's clock in the game's own calendar.
inline constexpr char FIREFLIES[] = "2026-12-04 12:00:00";
inline constexpr char BETWEEN[] = "2026-12-08 09:30:00";
inline constexpr char KITES[] = "2026-12-11 12:00:00";
inline constexpr char STANDING[] =
    "2028-12-01 12:00:00";  ///< the last one is over, and one without an end begun

inline constexpr int STARS = 120;  ///< that a player has who meets events

/// Moves the clocks to that time on the studio's clock. No frame is played.
void SetTime(const std::string& studioTime);
/// For a game that is ready: a player who begins at that time, with events open and no tutorial to come.
void GoTo(Stage& stage, const std::string& studioTime);

/// Opens the page of modes, and scrolls to the event's card.
UserEventFeatureMenuCell& ShowCard(Stage& stage);

/// The player's run in the activated event, as it is in the save now.
std::shared_ptr<UserEventRageModeLevelModel> Run();
/// Loads the event's screen and waits until it can be played; with a level, that one is in progress.
EventCrossLevelScreen& Play(Stage& stage, std::shared_ptr<CrossLevelConfig> level = nullptr);
/// Swipes three letters that are no word.
void Miss(Stage& stage);

/// These need no start-up. A calendar of one endless event whose template and theme have that name; an empty
/// one.
void Activate(Stage& stage, const std::string& theme);
void Deactivate(Stage& stage);

}  // namespace Events
