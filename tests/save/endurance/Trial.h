#pragma once

#include <map>
#include <string>

class Pursuit;

/// Plays that many lives of the game (or RINGSPELL_LIVES), each a process of its own, eight to a device. A
/// fault fails the test. Prints and gives how often each kind of line stood in the diaries.
std::map<std::string, int> RunTrial(int lives, Pursuit* pursuit = nullptr);
