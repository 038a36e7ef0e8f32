/*
 * Shows the publisher's panel for whoever is signed in and passes the form's contents to
 * LocalPublisher. OnCreate picks the guest's or the member's page; from there submitting and
 * signing out both end in Conclude, which closes the panel on success and otherwise shows the note
 * for the refusal. m_isOpen ties the opening report to a single closing report, whether the panel
 * fades out through Close or is destroyed from outside.
 */
#include "platform/AccountWindow.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/motion/Tween.h"
#include "engine/system/Device.h"
#include "engine/text/Label.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/Toggle.h"

REGISTER_TYPE(AccountWindow)

namespace {

// For a text of blanks alone the first search gives npos, and npos + 1 is 0, so all of it goes.
// Otherwise " Ann " is cut to " Ann" and then to "Ann".
std::string WithoutBlanksAround(std::string text) {
  text.erase(text.find_last_not_of(' ') + 1);
  return text.erase(0, text.find_first_not_of(' '));
}

}  // namespace

void AccountWindow::OnCreate() {
  auto& publisher = LocalPublisher::instance();
  Ref(GetComponent<Canvas>())->landscape = Device::Profile().IsWeb();
  const PublisherIdentity identity = publisher.GetIdentity();
  guestPage->SetActive(identity.isGuest);
  memberPage->SetActive(!identity.isGuest);
  memberName->SetText(identity.username);
  if (identity.isGuest)
    OnTabChanged();
  else
    ShowNote("SignOut");

  // Until this is set, Close does nothing and no closing is reported.
  m_isOpen = true;
  publisher.Report(PublisherEvent::PANEL_OPENING);
}

void AccountWindow::OnFrame() {
  if (Input::WentDown(Key::Tab)) FocusNextField();
  if (Input::WasReleased(Key::Escape)) Close();
}

// --- the form

void AccountWindow::OnTabChanged() {
  const bool isNew = newAccountTab->IsOn();
  repeatInput->Owner().SetActive(isNew);
  makeButton->SetActive(isNew);
  signInButton->SetActive(!isNew);
  ShowNote(isNew ? "NewAccount" : "SignIn");
}

std::vector<TextInput*> AccountWindow::GetFields() const {
  return guestPage->GetComponentsInChildren<TextInput>();
}

void AccountWindow::FocusNextField() {
  const auto fields = GetFields();
  if (fields.empty()) return;
  // From the last field, or when none has the focus, it goes to the first. With three fields the
  // second leads to the third, and the third to the first.
  const auto focused = std::ranges::find_if(fields, &TextInput::HasFocus);
  (focused == fields.end() || *focused == fields.back() ? fields.front() : focused[1])->Focus();
}

void AccountWindow::OnSubmit() {
  auto& publisher = LocalPublisher::instance();
  // Only the name loses its blanks: in a password they count.
  const std::string name = WithoutBlanksAround(nameInput->GetText()), password = passwordInput->GetText();
  if (!newAccountTab->IsOn()) return Conclude(publisher.SignInWithPassword(name, password));
  if (password != repeatInput->GetText()) return ShowNote("PasswordsDiffer");
  Conclude(publisher.MakeAccount(name, password));
}

void AccountWindow::OnSignOutClick() {
  Conclude(LocalPublisher::instance().SignOut());
}

// The enumerator's own name picks the note, so each refusal needs a child of that name under notes
// in the template.
void AccountWindow::Conclude(LocalPublisher::Refusal refusal) {
  if (refusal == LocalPublisher::Refusal::None) return Close();
  ShowNote(boost::describe::enum_to_string(refusal, ""));
}

/// Switched off first, so that a note which is shown again pops up again.
void AccountWindow::ShowNote(const std::string& name) {
  for (const auto& note : notes->Children()) note->SetActive(false);
  notes->Find(name)->SetActive(true);
}

// --- closing

void AccountWindow::Close() {
  // Also stops a second call during the fade, such as another Escape, from starting another tween.
  if (!m_isOpen) return;
  ReportClosed();
  Group& group = *Ref(GetComponent<Group>());
  group.interactable = false;
  Tween::Alpha(group, 0, FADE_TIME).OnComplete([this] { Owner().Destroy(); });
}

// Covers a panel that goes without Close. After a fade it reports nothing more.
void AccountWindow::OnDestroyed() {
  ReportClosed();
}

void AccountWindow::ReportClosed() {
  // The flag is cleared before the report goes out, so a listener that calls Close in response
  // changes nothing.
  if (std::exchange(m_isOpen, false)) LocalPublisher::instance().Report(PublisherEvent::PANEL_CLOSED);
}
