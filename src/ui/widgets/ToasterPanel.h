#pragma once

#include <deque>
#include <string>

#include "engine/scene/Template.h"
#include "ui/widgets/ToasterWindow.h"

/// The canvas's layer of toasts, which keeps those that wait for the window.
class ToasterPanel : public Component {
 public:
  Template<ToasterWindow> toasterWindowTemplate;

  void OnCreate() override;
  void OnFrame() override;

  void EnqueueToaster(ToasterWindow::Options options);  ///< dropped while toasts are disabled
  bool HasQueueToasts() const { return !m_toasterQueue.empty(); }

  BOOST_DESCRIBE_CLASS(ToasterPanel, (Component), (toasterWindowTemplate), (), ())

 private:
  void TryCreateToasterWindow();
  void ShowToaster(ToasterWindow::Options options);
  void OnToasterReadyEvent();
  void OnResourceAmountModified(const std::string& resourceName, int delta);

  std::deque<ToasterWindow::Options> m_toasterQueue;
  Ref<ToasterWindow> m_toasterWindow;
  float m_updateIntervalTimer = 0;  // since a screen has come on which the waiting toasts may show
};
