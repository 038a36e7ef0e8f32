#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "platform/LocalPublisher.h"

class Label;
class TextInput;
class Toggle;

/// The local publisher's panel, on a canvas of its own above the game: a guest makes an account or signs in,
/// anybody else signs out. However it goes, the game hears that it has closed. All its texts stand in the
/// template.
class AccountWindow : public Component {
 public:
  static constexpr float FADE_TIME = 0.2f;  ///< seconds

  Ref<SceneObject> guestPage, memberPage;
  Ref<Toggle> newAccountTab;
  Ref<TextInput> nameInput, passwordInput, repeatInput;
  Ref<SceneObject> makeButton, signInButton;
  Ref<Label> memberName;
  Ref<SceneObject> notes;  ///< one of its children is shown: a word of advice, or why something was refused

  void OnTabChanged();
  void OnSubmit();
  void OnSignOutClick();
  void Close();

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(AccountWindow, (Component),
                       (guestPage, memberPage, newAccountTab, nameInput, passwordInput, repeatInput,
                        makeButton, signInButton, memberName, notes, OnTabChanged, OnSubmit, OnSignOutClick,
                        Close),
                       (), ())

 private:
  std::vector<TextInput*> GetFields() const;
  void FocusNextField();
  void Conclude(LocalPublisher::Refusal refusal);
  void ShowNote(const std::string& name);
  void ReportClosed();

  bool m_isOpen = false;
};
