#pragma once

#include "ui/root/BaseViewBehaviour.h"

class BaseScreen;

/// Changes the level that a screen plays. LevelEditorPanel makes it from the template of its class's name.
class BaseLevelEditor : public BaseViewBehaviour {
 public:
  virtual void Load(BaseScreen& screen) {}
  /// False when its work could not be kept: then it stays open.
  virtual bool Unload() { return true; }

  BOOST_DESCRIBE_CLASS(BaseLevelEditor, (BaseViewBehaviour), (), (), ())
};
