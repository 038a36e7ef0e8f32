// What the publisher has set for the player, and what it is told of them.
#include "engine/core/Json.h"
#include "services/publisher/HarbindaManager.h"

/// An event of this name goes to attribution instead of a table.
static std::string AttributionEvent(const Value& token) {
  // A token "abc" becomes "adjust.abc".
  return "adjust." + token.ToText();
}

/// As the publisher's reports spell it.
static std::string PropertyText(const Value& value) {
  // Only booleans are respelled, to "True" and "False"; other values keep their usual text.
  if (!std::holds_alternative<bool>(value.GetData())) return value.ToText();
  return value.ToBool() ? "True" : "False";
}

// --- remote resources

Value HarbindaManager::FindResource(const std::string& resourceId, const std::string& attributeId) const {
  // With a pipeline, a parameter it did not send counts as unset, and the getters fall back to
  // their default without asking for the resource. The attribute matters only for a resource.
  if (m_deltaParams.contains(resourceId)) return m_deltaParams.at(resourceId);
  if (m_hasPipeline) return {};
  const auto resource = Publisher::Current().GetResource(resourceId, attributeId);
  return resource ? Value(*resource) : Value();
}

int HarbindaManager::GetResourceAsInt(const std::string& resourceId, const std::string& attributeId,
                                      int defValue) const {
  const Value resource = FindResource(resourceId, attributeId);
  // Only a null gives the default; a value set to 0 is returned as 0.
  return resource.IsNull() ? defValue : resource.ToInt();
}

std::string HarbindaManager::GetResourceAsString(const std::string& resourceId,
                                                 const std::string& attributeId,
                                                 const std::string& defValue) const {
  const Value resource = FindResource(resourceId, attributeId);
  return resource.IsNull() ? defValue : PropertyText(resource);
}

void HarbindaManager::OnSwrveAction(const std::string& action) {
  Log::Info("OnSwrveAction: " + action);
}

// --- analytics

std::string HarbindaManager::adjustOfferwall() const {
  // Null in web mode and until the publisher is started, so callers must expect an empty name.
  return m_adjust.IsNull() ? "" : AttributionEvent(m_adjust["offerwall"]);
}

std::string HarbindaManager::adjustRewardVideo() const {
  return m_adjust.IsNull() ? "" : AttributionEvent(m_adjust["rewardvideo"]);
}

void HarbindaManager::AddAnalyticsEvent(const std::string& collection, const ValueMap& fields) {
  if (initialized) Publisher::Current().AddEvent(collection, fields);
}

void HarbindaManager::AddAnalyticsEvent(const std::string& collection, const std::string& jsonMap) {
  // Empty text, or JSON that is not an object, still sends the event, only without fields. The
  // value is held in a local because the map is reached through a pointer into it.
  const Value fields = jsonMap.empty() ? Value() : ReadJsonValue(jsonMap);
  AddAnalyticsEvent(collection, fields.Map() ? *fields.Map() : ValueMap());
}

void HarbindaManager::SubmitStat(const std::string& name, int64_t value) {
  if (initialized) Publisher::Current().SubmitStat(name, value);
}

void HarbindaManager::AddFilterType(const std::string& filterType) {
  if (initialized && !filterType.empty()) Publisher::Current().AddFilterType(filterType);
}

void HarbindaManager::GameUserUpdate(const ValueMap& props) {
  Publisher::Current().UpdateUser(props);
}

void HarbindaManager::SetUserProp(const std::string& name, const Value& value) {
  // A null is dropped rather than sent, so a property cannot be cleared this way.
  if (!name.empty() && !value.IsNull()) GameUserUpdate({{name, PropertyText(value)}});
}

std::string HarbindaManager::GetSessionId() const {
  return initialized ? Publisher::Current().GetSessionId() : "n/a";
}

std::string HarbindaManager::GetCPETokenForEvent(const std::string& eventName) const {
  // A token with no text must end as an empty name, since the prefix alone would pass for a real
  // event. The settings' first level groups these tokens under "cpe", and the event's name picks
  // one.
  const Value& token = m_adjust["cpe"][eventName];
  return token.ToText().empty() ? "" : AttributionEvent(token);
}
