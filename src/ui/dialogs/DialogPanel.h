#pragma once

#include <vector>

#include "engine/scene/Template.h"

class BaseDialog;
class Group;

/// The canvas's layer of dialogs, which keeps their stack. The game reaches it through the ViewManager.
class DialogPanel : public Component {
 public:
  Ref<SceneObject> dialogContainer;
  Ref<Group> background;  ///< the shade behind the dialogs: comes with the first and goes with the last

  void OnCreate() override;
  void OnFrame() override;
  void OnDeactivated() override;

  BaseDialog* activeDialog() const;  ///< the top
  /// The lowest one of exactly that class.
  BaseDialog* GetDialogInDisplayList(const Type& dialogType) const;

  void PrepareDialog(const Type& dialogType) const;
  BaseDialog* StackDialog(const Type& dialogType, bool hideCurrentDialog);
  /// Makes an open one the top, drawn above the others. The caller shows it.
  void BringToTop(BaseDialog& dialog);
  void CloseDialog(BaseDialog& dialog);
  void CloseAllDialogs(bool escapeKeyForceClose);
  void CloseEscapableDialogs();
  void DiscardAllDialogs();  ///< for a restart: destroys them without running their hooks
  void OnBackgroundClick();

  /// Shows the layer while it has dialogs, and covers those that have to be.
  void Refresh();

  BOOST_DESCRIBE_CLASS(DialogPanel, (Component), (dialogContainer, background, OnBackgroundClick), (), ())

 private:
  BaseDialog* DisplayDialog(const Type& dialogType);
  BaseDialog* CreateDialog(const Type& dialogType);
  Template<BaseDialog> GetDialogTemplate(const Type& dialogType) const;
  void PutInFrame(BaseDialog& dialog);
  void CapSize(BaseDialog& dialog, Axis axis, float limit) const;
  void CloseForBackKey();
  void CloseAtOnce(BaseDialog& dialog);
  void RemoveDialog(BaseDialog& dialog);

  std::vector<Ref<BaseDialog>> m_displayList;  // from the bottom to the top
};
