#pragma once

#include "ui/narrator/NarratorPanel.h"

/// The stock narrators, shared by all who let them speak.
namespace CommonNarrator {

inline const auto DEFAULT_NEUTRAL =
    std::make_shared<const NarratorPanel::Options>(NarratorPanel::Options{"Default", "Neutral"});

}  // namespace CommonNarrator
