#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>

#include "ui/dialogs/BaseDialog.h"
#include "ui/narrator/CommonNarrator.h"
#include "ui/narrator/NarratorPanel.h"

/// The narrator says one thing after another, each until a tap anywhere. Its template sets `forceClose` and
/// has no close button: only the last tap tells the caller that all was heard.
class NarratorDialog : public BaseDialog {
 public:
  static constexpr float DISMISS_DELAY = 1;             ///< real seconds until the first tap counts
  static constexpr float DISPLAY_MESSAGE_DELAY = 0.3f;  ///< in which the bubble grows

  struct Options {
    std::string message;
    std::shared_ptr<const NarratorPanel::Options> narratorOptions;  ///< none for the default narrator
    bool flipNarrator = false;  ///< mirrors the character, and the bubble's tail with it
    bool pauseGame = false;     ///< game time stands still while the dialog lives
    bool dismissDelay = true;
    bool tween = true;
    std::function<void()> onCloseCallback;  ///< at the last tap, before the dialog closes
  };

  Ref<NarratorPanel> narratorPanel;
  Ref<SceneObject> messageBackground, messageContainer;
  Ref<Label> messageText, continueText;
  Options options;  ///< of the message that is shown

  void Populate(Options newOptions);
  void Queue(std::string message, std::shared_ptr<const NarratorPanel::Options> narratorOptions);
  bool IsEmpty() const { return m_queue.empty(); }  ///< no further message waits

  void OnClick();
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(NarratorDialog, (BaseDialog),
                       (narratorPanel, messageBackground, messageContainer, messageText, continueText,
                        OnClick),
                       (), ())

 private:
  struct Line {
    std::string message;
    std::shared_ptr<const NarratorPanel::Options> speaker;
  };

  void ShowMessage();
  void ShowNextMessage();
  void UpdateBubbleScale(float scale);
  void WaitForTap();
  void ShowPrompt();

  std::deque<Line> m_queue;
  Tween m_pending;  // the bubble's growth, then the wait for the prompt
  bool m_allowClick = false;
  bool m_alignRight = false;
  bool m_pausesGame = false;
};
