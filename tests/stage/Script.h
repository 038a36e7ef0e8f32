#pragma once

#include <iosfwd>
#include <string>

#include "stage/Stage.h"

/// What the program `stage` understands: a command a line, as ScriptHelp lists them. Empty lines and those
/// that begin with # are skipped. Without a `scene` the game begins as it does for a player. Throws a
/// StageError that begins with the number of the line.
void Perform(std::istream& script, std::ostream& output, Stage& stage);

std::string ScriptHelp();
