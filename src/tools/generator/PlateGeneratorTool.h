#pragma once

#include <string>

#include "tools/ToolControls.h"
#include "ui/root/BaseViewBehaviour.h"

class ToolPlatePanel;
class ToolWordPanel;

/// The scene that makes the game's word and plate files from word lists; see words/README.md.
///
///   ./play --scene PlateGeneratorScene
///
/// A step that can't go on fails: the status then shows why, and the controls come back.
class PlateGeneratorTool : public BaseViewBehaviour {
 public:
  Ref<Label> statusText;
  Ref<ToolWordPanel> wordPanel;
  Ref<ToolPlatePanel> platePanel;

  /// The colour is that of the whole status, so the last call decides it.
  void DisplayStatusText(std::string text, const Color& color = ToolControls::WHITE);
  void AppendStatusText(const std::string& text, const Color& color = ToolControls::WHITE);
  static int GetInputFieldIntValue(const Ref<TextInput>& inputField);  ///< 0 unless it holds a number

  /// Runs a step with the controls off; does nothing while another one runs.
  void Perform(Routine step);
  bool IsBusy() const { return m_step.IsRunning(); }
  bool HasFailed() const { return m_hasFailed; }  ///< the last step

  /// The step from the graded lists all the way to the files that the game loads.
  Routine GenerateEverything();

  void OnCreate() override;
  void OnStart() override;

  BOOST_DESCRIBE_CLASS(PlateGeneratorTool, (BaseViewBehaviour), (statusText, wordPanel, platePanel), (), ())

 private:
  Routine Initialize();
  Routine RunWithoutControls(Routine step);

  RoutineHandle m_step;
  bool m_hasFailed = false;
};
