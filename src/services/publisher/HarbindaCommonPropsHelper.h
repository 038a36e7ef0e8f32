#pragma once

#include "engine/core/Value.h"

/// What the publisher adds to every analytics event: who plays, and how they stand.
namespace HarbindaCommonPropsHelper {

inline constexpr const char* COMMON_PROPS_KEY = "CommonProps";  ///< a local setting

/// Until the game is ready, those of the last moment at which it was, in whichever run.
ValueMap GetCommonProps();
void RefreshCommonPropsInLocalPrefs();
/// For reports on the bank; it is not among the common ones.
void AddBankAccountProps(ValueMap& props);

}  // namespace HarbindaCommonPropsHelper
