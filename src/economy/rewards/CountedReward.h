#pragma once

#include <fmt/format.h>

#include "economy/Amounts.h"
#include "economy/rewards/BaseReward.h"
#include "foundation/text/StringUtil.h"

/// So many of one thing, on any base. Those of the same thing merge, and the more are listed first. T is made
/// of both, like ItemReward("Hint", 3), and tells them by GetThing() and GetNumber().
template <class T, class TBase = BaseReward>
class CountedReward : public TBase, public ICombinableReward {
 public:
  std::string LocalizeAmount(int applicationCount) const override {
    return Quorvane::StringUtil::FormatInt(Amounts::Product(Self().GetNumber(), applicationCount));
  }
  std::string Summarize() const override {
    return fmt::format("+{} {}", Self().GetNumber(), Self().GetThing());
  }
  int CompareTo(const IReward& other) const override {
    const auto* alike = dynamic_cast<const T*>(&other);
    return alike ? this->LargerFirst(Self().GetNumber(), alike->GetNumber()) : 0;
  }
  std::shared_ptr<IReward> TryCombine(const IReward& reward) const override {
    const auto* alike = dynamic_cast<const T*>(&reward);
    if (!alike || alike->GetThing() != Self().GetThing()) return nullptr;
    return std::make_shared<T>(Self().GetThing(), Amounts::Sum(Self().GetNumber(), alike->GetNumber()));
  }

 private:
  const T& Self() const { return static_cast<const T&>(*this); }
};
