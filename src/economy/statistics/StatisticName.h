/*
 * Fixed texts from which statistic names are made, either whole or joined from a prefix, a
 * variable part and a suffix. StatisticManager finds saved counts by these exact texts, so
 * changing one leaves the counts stored under the old text unread.
 */
#pragma once

/// The names of statistics, and the parts from which features put names together.
namespace StatisticName {

// Prefixes carry their own trailing underscore, and the suffixes below their leading one, so the
// part between needs none: PRE_RESOURCE, "Coins" and SUF_EARNED make "Resource_Coins_Earned".
inline constexpr char PRE_CRAFTED_CATEGORY[] = "CraftedCategory_";
inline constexpr char PRE_CRAFTED_NAME[] = "CraftedName_";
inline constexpr char PRE_ENERGY[] = "Energy_";
inline constexpr char PRE_RESOURCE[] = "Resource_";
inline constexpr char PRE_BONUS_WORD_SPELLED[] = "BonusWordSpelled_";
inline constexpr char PRE_CHALLENGE_WORD_SPELLED[] = "ChallengeWordSpelled_";
inline constexpr char PRE_PLAY[] = "Play_";
inline constexpr char PREF_SPELL_WORD_PATTERN[] = "SpellWordPattern_";

// These are char arrays, and two of them can't be joined with +; one side has to be a std::string.
inline constexpr char SUF_EARNED[] = "_Earned";
inline constexpr char SUF_BOUGHT[] = "_Bought";
inline constexpr char SUF_SPENT[] = "_Spent";
inline constexpr char SUF_COLLECTED[] = "_Collected";
inline constexpr char SUF_LEVEL_STARTED[] = "_LevelStarted";
inline constexpr char SUF_MECHANIC_USED[] = "_MechanicUsed";
inline constexpr char SUF_LEADERBOARDS_GRANTED[] = "_LeaderboardsGranted";
inline constexpr char SUF_LETTER_SET_USAGE[] = "_LetterSetUsage";

inline constexpr char HINT[] = "Hint";
inline constexpr char SPELL_WORD_COUNT[] = "SpellWordCount";
// Unlike its neighbours this one ends in an underscore and so takes a further part, as in
// "SpellWordLength_5".
inline constexpr char SPELL_WORD_LENGTH[] = "SpellWordLength_";
inline constexpr char COLLECT_GOALS[] = "CollectGoals";
inline constexpr char COLLECT_GOOD_BALLOONS[] = "CollectGoodBalloons";
inline constexpr char COLLECT_BAD_BALLOONS[] = "CollectBadBalloons";
inline constexpr char COLLECT_CRATES[] = "CollectCrates";
inline constexpr char COLLECT_STONES[] = "CollectStones";
inline constexpr char COLLECT_POINT_GATES[] = "CollectPointGates";
inline constexpr char AD_STACKABLE[] = "AdStackable";
inline constexpr char GACHA_PULL[] = "GachaPull";
inline constexpr char CROSS_LEVELS_COMPLETED[] = "CrossLevelsCompleted";
inline constexpr char CROSS_OBJECTIVE[] = "CrossObjective";
// The same text as CROSS_OBJECTIVE followed by SUF_COLLECTED, so both ways of writing it reach one
// statistic.
inline constexpr char CROSS_OBJECTIVE_COLLECTED[] = "CrossObjective_Collected";
inline constexpr char ALL_MODES[] = "AllModes";
inline constexpr char CORE_CROSS_MODE[] = "CoreCrossMode";
inline constexpr char EVENT_CROSS_MODE[] = "EventCrossMode";
// No underscore before "Completed" here, so this name can't be had by adding a suffix that starts
// with one.
inline constexpr char EVENT_CROSS_MODE_COMPLETED[] = "EventCrossModeCompleted";
inline constexpr char DAILY_CHALLENGE_MODE[] = "DailyChallengeMode";
inline constexpr char DAILY_CHALLENGE_LEVELS_COUNT[] = "DailyChallengeLevelsCount";
inline constexpr char DAILY_CHALLENGE_COMPLETED[] = "DailyChallengeCompleted";
inline constexpr char BLITZ_MODE[] = "BlitzMode";
inline constexpr char BLITZ_LEVELS_COUNT[] = "BlitzLevelsCount";
inline constexpr char BLITZ_COMPLETED[] = "BlitzCompleted";
inline constexpr char DAILY_SCRATCHER_COMPLETED[] = "DailyScratcherCompleted";
inline constexpr char TIME_CROSS_MODE[] = "TimeCrossMode";
inline constexpr char LEAGUE_CROSS_MODE[] = "LeagueCrossMode";
inline constexpr char LEAGUE_LEVELS_COMPLETED[] = "LeagueLevelsCompleted";

}  // namespace StatisticName
