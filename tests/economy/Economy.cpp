/*
 * Gives tests short ways to set up and read the economy without a full start-up. LoadResources()
 * puts a configuration and an empty user in place and runs the first step of ResourceManager;
 * ThemeResource() builds on it and adds a running event. The other functions pass straight to the
 * singleton managers and the clock, so they act on whatever state the test has set up by then.
 */
#include "economy/Economy.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/costs/ICost.h"
#include "economy/resources/ResourceManager.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/time/TimeManager.h"
#include "modes/events/Events.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "stage/Stage.h"

namespace {

template <class T>
std::shared_ptr<T> ReadTagged(const std::string& text) {
  // Splits at the first space: ItemReward "name": "Hint" becomes an object whose $type is
  // ItemReward, followed by its name. Without a space, find() returns npos, which is cut down to
  // the length, so the whole text is the class name.
  const size_t end = std::min(text.find(' '), text.size());
  return ReadJson<T>(fmt::format(R"({{ "$type": "{}", {} }})", text.substr(0, end), text.substr(end)));
}

}  // namespace

void LoadResources(Stage& stage, const std::string& resources) {
  // The document and the user have to be in place before the manager's routine starts below.
  stage.Provide("data/config/ResourcesConfig.json", R"({ "resources": )" + resources + " }");
  UserManager::instance().SetUser(std::make_shared<UserModel>());
  ResourceManager::instance().StartRoutine(ResourceManager::instance().PreInitialize());
}

void ThemeResource(Stage& stage, const std::string& resourceName, const std::string& theme) {
  // Loads first, because this replaces the user and every resource; the list then holds this one
  // alone.
  LoadResources(stage, R"([{ "category": "Event", "name": ")" + resourceName + "\" }]");
  Events::Activate(stage, theme);
}

int AmountOf(const std::string& resourceName) {
  return ResourceManager::instance().GetResourceAmount(resourceName);
}

void SetAmount(const std::string& resourceName, int amount) {
  // Passes the difference, not the amount: going from 50 to 30 asks for a change of -20.
  ResourceManager::instance().ModifyResourceAmount(resourceName, amount - AmountOf(resourceName));
}

int64_t ServerTime() {
  return TimeManager::instance().GetServerTime();
}

void SkipSeconds(int64_t seconds) {
  Clock::SetUtcNow(DateTime::FromUnixTime(Clock::UnixTime() + seconds));
}

std::shared_ptr<IPrerequisite> ReadCondition(const std::string& text) {
  return ReadTagged<IPrerequisite>(text);
}

std::shared_ptr<IReward> ReadReward(const std::string& text) {
  return ReadTagged<IReward>(text);
}

std::shared_ptr<ICost> ReadCost(const std::string& text) {
  return ReadTagged<ICost>(text);
}
