#pragma once

#include <memory>
#include <typeindex>
#include <vector>

#include "economy/Entries.h"
#include "foundation/config/IPrerequisite.h"

class TimerPrerequisite;
enum class TimerEvaluationType;

/// What can be asked of a list of conditions. Empty places in it don't count.
namespace PrerequisiteHelper {

using Types = std::vector<std::type_index>;

/// Whether all hold; none after the first that fails is asked.
bool CheckPrerequisites(const Prerequisites& prereqs);
/// The same of those whose exact class is listed: `CheckPrerequisites(prereqs, {typeid(EndPrerequisite)})`.
bool CheckPrerequisites(const Prerequisites& prereqs, const Types& optionalTypes);

template <class T>
std::vector<std::shared_ptr<T>> GetPrerequisites(const Prerequisites& prereqs) {
  return Entries::AllOf<T>(prereqs);
}
/// The first, with a warning when there are several.
template <class T>
std::shared_ptr<T> GetPrerequisite(const Prerequisites& prereqs) {
  return Entries::SingleOf<T>(prereqs);
}
/// The first whose check gives `valid`.
template <class T>
std::shared_ptr<T> GetFirstPrerequisite(const Prerequisites& prereqs, bool valid) {
  return Entries::FirstOf<T>(prereqs, [valid](const T& prereq) { return prereq.Check() == valid; });
}
std::shared_ptr<TimerPrerequisite> GetTimerPrerequisite(const Prerequisites& prereqs,
                                                        TimerEvaluationType evaluationType);

// --- forcing, for testers; each tells whether any condition was forced
bool HasValidatablePrerequisites(const Prerequisites& prereqs);
bool TryValidateAllPrerequisites(const Prerequisites& prereqs);
bool TryValidateOnePrerequisite(const Prerequisites& prereqs);
bool TryInvalidateAllPrerequisites(const Prerequisites& prereqs);
bool TryInvalidateOnePrerequisite(const Prerequisites& prereqs);

}  // namespace PrerequisiteHelper
