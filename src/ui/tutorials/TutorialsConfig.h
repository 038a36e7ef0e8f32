#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "foundation/config/IPrerequisite.h"
#include "ui/narrator/NarratorPanel.h"

class FunnelStepConfig;

struct TutorialConfig {
  static constexpr const char* POINTER_BOTTOM_RIGHT_TEMPLATE_NAME = "TutorialPointerBottomRight";
  static constexpr const char* POINTER_TOP_LEFT_TEMPLATE_NAME = "TutorialPointerTopLeft";

  std::string name;           ///< also the stem of its flag and its texts, or its help page
  std::string typeName;       ///< a subclass of BaseTutorial
  Prerequisites prereqs;      ///< the manager adds one: that it is not finished
  float delay = 0;            ///< seconds of game time
  std::string waitForDialog;  ///< the class of a dialog that has to be on top first
  std::shared_ptr<FunnelStepConfig> funnelStepStart, funnelStepFinish;

  int narratorSteps = 0;  ///< messages, from "TutorialMessage_" + name + "_1" on
  std::vector<std::shared_ptr<NarratorPanel::Options>> narratorOptions;  ///< the last one says the rest

  std::string buttonPointerTemplateName = POINTER_BOTTOM_RIGHT_TEMPLATE_NAME;
  Vector3 buttonPointerOffset;
  Vector3 buttonPointerScale;  ///< all 0 keeps the template's

  BOOST_DESCRIBE_CLASS(TutorialConfig, (),
                       (name, typeName, prereqs, delay, waitForDialog, funnelStepStart, funnelStepFinish,
                        narratorSteps, narratorOptions, buttonPointerTemplateName, buttonPointerOffset,
                        buttonPointerScale),
                       (), ())
};

struct TutorialsConfig {
  Prerequisites prereqs;  ///< unless all hold, no tutorial starts and all count as finished
  std::vector<std::shared_ptr<TutorialConfig>> tutorials;
  Prerequisites ftueEndPrereqs;  ///< when a player is no longer new

  BOOST_DESCRIBE_CLASS(TutorialsConfig, (), (prereqs, tutorials, ftueEndPrereqs), (), ())
};
