/*
 * Declares the rewards that are worth points or time in a running blitz. The base implements the
 * reward interface with final methods and leaves four things to its subclasses: the amount, its
 * name, a new reward of another amount and the payment into the run. A further kind needs just
 * these overrides and its registration.
 */
#pragma once

#include "economy/rewards/BaseReward.h"

class IBlitzRun;

/// Pays into the running blitz; on any other screen it does nothing.
class BaseBlitzReward : public BaseReward, public ICombinableReward {
 public:
  // The implementation ignores displayMessage.
  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) final;

  std::shared_ptr<Sprite> GetIcon() const final;
  std::string LocalizeAmount(int applicationCount) const final;
  Replacements GetLocalizationReplacements(int applicationCount) const final;
  std::string Summarize() const final;
  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const final;
  int CompareTo(const IReward& other) const final;

  std::string GetCombinableKey() const final;
  std::shared_ptr<IReward> TryCombine(const IReward& reward) const final;

  BOOST_DESCRIBE_CLASS(BaseBlitzReward, (BaseReward), (), (), ())

 protected:
  // It has to be above 0, or Apply refuses to pay.
  virtual int GetAmount() const = 0;
  // It is also the key under which localized texts receive the amount, so a changed name has to be
  // changed in their placeholders too.
  virtual const char* GetAmountName() const = 0;
  virtual std::shared_ptr<IReward> WithAmount(int amount) const = 0;  ///< a new one of its class
  // Apply calls this once, whatever the count, so the count has to be passed on to the run.
  virtual void PayInto(IBlitzRun& run, int applicationCount, SceneObject* dooberOrigin) = 0;

 private:
  // Null if the other reward is of a different class.
  const BaseBlitzReward* OfSameClass(const IReward& other) const;
};

class BlitzPointsReward : public BaseBlitzReward {
 public:
  static constexpr const char* NAME = "BlitzPoint";  ///< in statistics

  int points = 0;

  explicit BlitzPointsReward(int points = 0) : points(points) {}

  BOOST_DESCRIBE_CLASS(BlitzPointsReward, (BaseBlitzReward), (points), (), ())

 private:
  int GetAmount() const override { return points; }
  const char* GetAmountName() const override { return "points"; }
  // Apply and TryCombine build their results with this, so it must keep the class.
  std::shared_ptr<IReward> WithAmount(int amount) const override {
    return std::make_shared<BlitzPointsReward>(amount);
  }
  void PayInto(IBlitzRun& run, int applicationCount, SceneObject* dooberOrigin) override;
};

class BlitzTimeReward : public BaseBlitzReward {
 public:
  // Whole numbers only, since the amount shares the integer sums and products of the base.
  int time = 0;  ///< seconds

  explicit BlitzTimeReward(int time = 0) : time(time) {}

  BOOST_DESCRIBE_CLASS(BlitzTimeReward, (BaseBlitzReward), (time), (), ())

 private:
  int GetAmount() const override { return time; }
  const char* GetAmountName() const override { return "time"; }
  std::shared_ptr<IReward> WithAmount(int amount) const override {
    return std::make_shared<BlitzTimeReward>(amount);
  }
  void PayInto(IBlitzRun& run, int applicationCount, SceneObject* dooberOrigin) override;
};
