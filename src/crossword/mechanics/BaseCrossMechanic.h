#pragma once

#include <string>

#include "crossword/mechanics/ICrossMechanic.h"

/// A mechanic that does nothing. Its name leads to its icon and its looks in the table of sprites.
class BaseCrossMechanic : public ICrossMechanic {
 public:
  std::string name;

  std::string GetName() const final { return name; }
  bool IsBlocking() const override { return false; }
  std::string GetLockName() const override { return ""; }
  void Pay() const override {}

  std::shared_ptr<Sprite> GetIcon() const override { return LoadIcon(); }
  SceneObject* LoadAsset() const override;
  /// A BaseCrossMechanicApplicator.
  std::shared_ptr<ICrossMechanicApplicator> GetApplicator(std::shared_ptr<ICrossMechanic> mechanic,
                                                          std::shared_ptr<CrossWord> word,
                                                          ICrossSlot& slot) const override;
  Routine TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                        Ref<ILevelScreen> screen) const override;

  BOOST_DESCRIBE_CLASS(BaseCrossMechanic, (ICrossMechanic), (name), (), ())

 protected:
  /// The cell on which an effect takes place; null, with a warning, when the effect lacks what it needs.
  static ICrossSlot* GetSlotOfEffect(const ICrossMechanicApplicator* applicator, const ILevelScreen* screen);
};
