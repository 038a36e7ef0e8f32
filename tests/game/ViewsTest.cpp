// Every screen, page and dialog that the stage can open. `./book` takes their pictures.

#include "stage/Expect.h"
#include "stage/Flaws.h"
#include "stage/Script.h"

namespace {

using testing::IsEmpty;

class EveryView : public testing::TestWithParam<std::tuple<std::string, std::string>> {};

TEST_P(EveryView, OpensWithoutAFlaw) {
  const auto& [view, language] = GetParam();
  Stage stage({.language = language, .screenSize = {540, 960}});
  stage.Launch();
  StageView::Open(view, stage);
  stage.Wait(1.5f);
  // What was only passing the screen's edge is gone a moment later.
  if (!FindFlaws().empty()) stage.Wait(0.8f);
  EXPECT_THAT(FindFlaws(), IsEmpty());
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Views, EveryView,
                         testing::Combine(testing::ValuesIn(StageView::GetNames()),
                                          testing::Values("English", "German")),
                         [](const auto& info) {
                           std::string name = std::get<0>(info.param) + '_' + std::get<1>(info.param);
                           std::ranges::replace_if(
                               name, [](unsigned char c) { return !std::isalnum(c); }, '_');
                           return name;
                         });

// The wide canvas is little more than half as high, and these windows are the highest.
class WideView : public testing::TestWithParam<std::string> {};

TEST_P(WideView, FitsWithAllItsButtons) {
  Stage stage({.platform = "WebGLPlayer", .language = "German", .screenSize = {1280, 720}});
  stage.Launch();
  StageView::Open(GetParam(), stage);
  stage.Wait(2.3f);
  EXPECT_THAT(FindFlaws(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Views, WideView,
                         testing::Values("BlitzLevelCompleteDialog_Milestone",
                                         "CrossLevelCompleteDialogChest", "LeagueCrossLevelCompleteDialog"),
                         [](const auto& info) { return info.param; });

}  // namespace
