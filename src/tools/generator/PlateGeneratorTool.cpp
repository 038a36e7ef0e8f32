/*
 * Runs the generators' work as one step at a time, with the controls off meanwhile. Panels do the
 * work; a failure reaches this class through the event of ToolFiles, which sets the flag that
 * later parts of a step check.
 */
#include "tools/generator/PlateGeneratorTool.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "tools/generator/ToolFiles.h"
#include "tools/generator/ToolPlatePanel.h"
#include "tools/generator/ToolWordPanel.h"

REGISTER_TYPE(PlateGeneratorTool)

void PlateGeneratorTool::OnCreate() {
  BaseViewBehaviour::OnCreate();
  ToolFiles::failedEvent.Add(*this, [this](const std::string& reason) {
    m_hasFailed = true;
    AppendStatusText("\n" + reason + "\n", ToolControls::RED);
  });
}

void PlateGeneratorTool::OnStart() {
  Perform(Initialize());
}

Routine PlateGeneratorTool::Initialize() {
  DisplayStatusText("Initializing...\n\n", ToolControls::RED);
  co_await wordPanel->Initialize();
  co_await platePanel->Initialize();
  if (!m_hasFailed) AppendStatusText("Ready!", ToolControls::GREEN);
}

Routine PlateGeneratorTool::GenerateEverything() {
  co_await wordPanel->GenerateScowlWordDifficulty();
  // A failed part does not stop this routine by itself, so the flag is checked before each further
  // part.
  if (!m_hasFailed) co_await Initialize();
  if (!m_hasFailed) co_await wordPanel->SaveAllWords(/*useEntryLimit=*/false);
  if (!m_hasFailed) co_await platePanel->GenerateAllPlates();
}

// --- steps

void PlateGeneratorTool::Perform(Routine step) {
  // A step that comes while another runs is dropped, not queued.
  if (!IsBusy()) m_step = StartRoutine(RunWithoutControls(std::move(step)));
}

Routine PlateGeneratorTool::RunWithoutControls(Routine step) {
  // Cleared for each step, so HasFailed() speaks of the latest one and an old failure doesn't
  // block it.
  m_hasFailed = false;
  DisableSelectableComponents();
  co_await std::move(step);
  // Reached after a failure too, as the awaiting routine doesn't get the exception.
  ReenableSelectableComponents();
}

// --- the status

void PlateGeneratorTool::DisplayStatusText(std::string text, const Color& color) {
  if (!statusText) return;
  statusText->SetText(std::move(text));
  statusText->SetColor(color);
}

void PlateGeneratorTool::AppendStatusText(const std::string& text, const Color& color) {
  // The colour is passed on for the whole text, old part included.
  if (statusText) DisplayStatusText(statusText->GetText() + text, color);
}

int PlateGeneratorTool::GetInputFieldIntValue(const Ref<TextInput>& inputField) {
  return ToolControls::ReadNumber<int>(inputField);
}
