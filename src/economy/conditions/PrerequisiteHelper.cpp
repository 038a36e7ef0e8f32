/*
 * Checks lists of conditions and, for testers, forces them. Checks stop at the first failure. The
 * four forcing functions differ in two choices, which way to force and whether to stop after one
 * success, so they share TryForceAll and TryForceOne and pass a Forcing that holds the direction.
 */
#include "economy/conditions/PrerequisiteHelper.h"

#include <algorithm>
#include <typeindex>

#include "economy/conditions/IValidatable.h"
#include "economy/conditions/time/TimerPrerequisite.h"
#include "engine/core/Log.h"
#include "foundation/util/Lists.h"

namespace PrerequisiteHelper {

namespace {

// One direction of forcing: the IValidatable method to call and the log texts that go with it.
struct Forcing {
  bool (IValidatable::*force)();
  const char* refusal;
  const char* success;
};
constexpr Forcing VALIDATE{&IValidatable::TryValidate, "Cannot validate ", "Validated "};
constexpr Forcing INVALIDATE{&IValidatable::TryInvalidate, "Cannot invalidate ", "Invalidated "};

bool TryForce(const std::shared_ptr<IPrerequisite>& prereq, const Forcing& forcing) {
  if (!prereq) return false;
  // IPrerequisite doesn't derive from IValidatable, so the cast has to look at the object's real
  // class.
  auto* validatable = dynamic_cast<IValidatable*>(prereq.get());
  if (!validatable) {
    Log::Warning(forcing.refusal + ClassName(*prereq));
    return false;
  }
  // False also covers a condition that already gives the wanted answer, so it is not logged as a
  // refusal.
  if (!(validatable->*forcing.force)()) return false;
  Log::Info(forcing.success + ClassName(*prereq));
  return true;
}

// count_if visits the whole list even after a success, which any_of would not. The result tells
// that at least one was forced, not that they all were.
bool TryForceAll(const Prerequisites& prereqs, const Forcing& forcing) {
  return std::ranges::count_if(prereqs, [&](const auto& prereq) { return TryForce(prereq, forcing); }) > 0;
}

// Stops at the first condition that was really rewritten. Those that report false are passed over
// and the next is tried.
bool TryForceOne(const Prerequisites& prereqs, const Forcing& forcing) {
  return std::ranges::any_of(prereqs, [&](const auto& prereq) { return TryForce(prereq, forcing); });
}

}  // namespace

// An empty list passes.
bool CheckPrerequisites(const Prerequisites& prereqs) {
  return std::ranges::all_of(prereqs, [](const auto& prereq) { return !prereq || prereq->Check(); });
}

bool CheckPrerequisites(const Prerequisites& prereqs, const Types& optionalTypes) {
  const auto counts = [&](const IPrerequisite& prereq) {
    // typeid of a reference gives the object's real class, so a class derived from a listed one
    // isn't counted.
    return Contains(optionalTypes, std::type_index(typeid(prereq)));
  };
  return std::ranges::all_of(
      prereqs, [&](const auto& prereq) { return !prereq || !counts(*prereq) || prereq->Check(); });
}

// Timers with another evaluation type are passed over.
std::shared_ptr<TimerPrerequisite> GetTimerPrerequisite(const Prerequisites& prereqs,
                                                        TimerEvaluationType evaluationType) {
  return Entries::FirstOf<TimerPrerequisite>(
      prereqs, [&](const TimerPrerequisite& timer) { return timer.evaluationType == evaluationType; });
}

// Tells whether forcing has something to work on, not whether it would succeed.
bool HasValidatablePrerequisites(const Prerequisites& prereqs) {
  return !Entries::AllOf<IValidatable>(prereqs).empty();
}

bool TryValidateAllPrerequisites(const Prerequisites& prereqs) {
  return TryForceAll(prereqs, VALIDATE);
}

bool TryValidateOnePrerequisite(const Prerequisites& prereqs) {
  return TryForceOne(prereqs, VALIDATE);
}

bool TryInvalidateAllPrerequisites(const Prerequisites& prereqs) {
  return TryForceAll(prereqs, INVALIDATE);
}

bool TryInvalidateOnePrerequisite(const Prerequisites& prereqs) {
  return TryForceOne(prereqs, INVALIDATE);
}

}  // namespace PrerequisiteHelper
