#pragma once

/// Whether an ad, the store's question or a window of the publisher lies over the game. Keys and swipes,
/// which no object can catch, then belong to that.
bool IsGameCovered();
