/*
 * Offers the crossword helpers to scripts as the commands play, solve and hint. Each one reads its
 * argument as text, puts a default in place of an empty one and hands over to Crossword, which
 * does the waiting. Solve and hint need a crossword that is already open.
 */
#include "crossword/screen/Crossword.h"
#include "stage/Script.h"

namespace {

const ScriptCommand g_play("play [STONE/..N../.NET.]",
                           "opens the core level, or the one drawn here row by row",
                           [](Stage& stage, Arguments arguments) {
                             const std::string picture = arguments.Text();
                             // Has to come before Draw, which looks for a plate in the data of the
                             // running game.
                             stage.WaitUntilReady();
                             if (picture.empty())
                               Crossword::Play(stage);
                             else
                               Crossword::Play(stage, Crossword::Draw(picture));
                           });

const ScriptCommand g_solve("solve [3]", "swipes the words of the open crossword, or that many of them",
                            [](Stage& stage, Arguments arguments) {
                              const std::string count = arguments.Text();
                              // Without a number -1 stands for all words; text that does not begin
                              // with one makes std::stoi throw.
                              Crossword::Solve(stage, count.empty() ? -1 : std::stoi(count));
                            });

const ScriptCommand g_hint("hint [HintAllWords]",
                           "gives the player a hint, and uses it on the open crossword",
                           [](Stage& stage, Arguments arguments) {
                             const std::string item = arguments.Text();
                             Crossword::UseItem(stage, item.empty() ? "Hint" : item);
                           });

}  // namespace
