/*
 * Queues toasts and feeds them one at a time to a single window, which is copied from a template
 * when the first toast arrives. A toast goes straight in if the window is Ready. Otherwise it
 * waits for the window's readyEvent, on which the queue is weeded and its front is shown. For a
 * window in state None, OnFrame polls the active screen instead and restarts that same path. Gains
 * of one resource are turned into toasts here as well.
 */
#include "ui/widgets/ToasterPanel.h"

#include "content/assets/SpriteManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ToasterPanel)

using enum ToasterWindow::ToasterState;

static constexpr float RESUME_DELAY = 1;  // seconds

void ToasterPanel::OnCreate() {
  ResourceManager::resourceAmountModifiedEvent.Add(*this, &ToasterPanel::OnResourceAmountModified);
}

/// A window that a screen has held back raises no event: it is woken here.
void ToasterPanel::OnFrame() {
  if (!HasQueueToasts() || !m_toasterWindow || m_toasterWindow->GetState() != None) return;
  if (!m_toasterWindow->CanActiveScreenDisplayToaster()) return;

  Log::Warning("Remaining toasts " + std::to_string(m_toasterQueue.size()), this);
  m_updateIntervalTimer += Clock::Delta();
  if (m_updateIntervalTimer <= RESUME_DELAY) return;
  m_updateIntervalTimer = 0;
  // Ready has to be set before the queue is asked, because the window takes a toast only in that
  // state and would hand it back from None.
  m_toasterWindow->SetState(Ready);
  OnToasterReadyEvent();
}

void ToasterPanel::EnqueueToaster(ToasterWindow::Options options) {
  TryCreateToasterWindow();
  if (!m_toasterWindow) return Log::Warning("Toaster window is null!", this);
  if (!m_toasterWindow->IsToasterEnabled()) return;

  if (m_toasterWindow->GetState() == Ready)
    ShowToaster(std::move(options));
  else
    m_toasterQueue.push_back(std::move(options));
}

void ToasterPanel::TryCreateToasterWindow() {
  if (m_toasterWindow) return;
  if (!toasterWindowTemplate) return Log::Warning("Toaster window template is null!", this);
  m_toasterWindow = toasterWindowTemplate.Copy(&Owner());
  m_toasterWindow->readyEvent.Add(*this, &ToasterPanel::OnToasterReadyEvent);
}

void ToasterPanel::ShowToaster(ToasterWindow::Options options) {
  m_toasterWindow->ShowToaster(std::move(options));
  // The window may have refused the toast and sent it back to the queue. Only one that is really
  // sliding in gets the sound.
  if (m_toasterWindow->GetState() == TweeningIn) AudioManager::instance().PlayEffect("Toaster");
}

void ToasterPanel::OnToasterReadyEvent() {
  // All of them: those left behind would turn up, stale, after the next toast.
  if (!m_toasterWindow->IsToasterEnabled()) m_toasterQueue.clear();
  if (!HasQueueToasts()) return;
  // Only now may they be asked: during a restart there is nothing that could answer.
  if (!m_toasterWindow->CanActiveScreenDisplayToaster()) return m_toasterWindow->SetState(None);
  // Toasts without a check of their own stay in the queue.
  std::erase_if(m_toasterQueue, [](const auto& toast) { return toast.isStillTrue && !toast.isStillTrue(); });
  if (!HasQueueToasts()) return;

  // The toast leaves the queue before it is shown, since a window that refuses it sends it to the
  // back of the line.
  ToasterWindow::Options next = std::move(m_toasterQueue.front());
  m_toasterQueue.pop_front();
  ShowToaster(std::move(next));
}

void ToasterPanel::OnResourceAmountModified(const std::string& resourceName, int delta) {
  if (resourceName != "TimedCrossToken" || delta <= 0) return;
  const auto& texts = LocalizationManager::instance();
  const LocalizationManager::Replacements replacements{
      {"resourceName", ResourceManager::instance().LocalizeResourceName(resourceName)},
      {"amount", std::to_string(delta)}};
  EnqueueToaster({.title = texts.GetPrefixedText("ToasterTitle_", resourceName, replacements),
                  .description = texts.GetPrefixedText("ToasterDescription_", resourceName, replacements),
                  .sprite = SpriteManager::instance().LoadPrefixedSprite("ToasterIcon_", resourceName),
                  .isStillTrue = [resourceName] {
                    // If 3 tokens come in while another toast stands and all are spent before this
                    // one's turn, the amount is 0 and the toast is dropped.
                    return ResourceManager::instance().GetResourceAmount(resourceName) > 0;
                  }});
}
