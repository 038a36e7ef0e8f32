/*
 * Turns the user's save data into models and back, in two forms: one JSON text for the whole
 * model, or a map with one JSON text for each field. Both work from the described members, so a
 * member that is not described is not in the map. UnPack is made to tolerate bad data: a field
 * that cannot be read falls back alone and the others still load.
 */
#include "save/UserModel.h"

#include <fmt/core.h>

#include "crossword/ProgressionModel.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/FeatureHooks.h"
#include "foundation/JsonUtil.h"
#include "modes/CampaignProgressModel.h"

REGISTER_TYPE(GameLogModel)
REGISTER_TYPE(UserModel)
REGISTER_TYPE(UserReadOnlyModel)

namespace {

/// The field takes the value only when all of the text can be read; else it is what it is in `blank`.
void ReadField(const Type& type, const Member& field, const std::string& text, void* model,
               const void* blank) {
  // Starts from the blank value, so empty text and a JSON null both end up as that.
  field.codec->copy(field.In(blank), field.In(model));
  if (text.empty()) return;
  try {
    const JsonDocument document(text);
    if (!document.Root().IsNull()) field.codec->read(document.Root(), field.In(model));
  } catch (const std::exception& error) {
    Log::Error(fmt::format("Failed to deserialize {}.{}! {}", type.name, field.name, error.what()));
    // The codec may have written part of the value before it threw, so the field is set back a
    // second time.
    field.codec->copy(field.In(blank), field.In(model));
  }
}

template <class Model>
std::shared_ptr<Model> UnPackFields(const UserData& data, const Model& blank) {
  if (data.empty()) return nullptr;
  const Type& type = TypeOf<Model>();
  auto model = std::make_shared<Model>();
  // Keys that match no member are skipped. A member without a key keeps what the model's
  // constructor gave it, which can differ from `blank`: a user without "progression" gets a new
  // ProgressionModel, one whose "progression" is unreadable gets null.
  for (const auto& [key, text] : data)
    if (const Member* field = type.FindMember(key)) ReadField(type, *field, text, model.get(), &blank);
  return model;
}

}  // namespace

UserModel::UserModel()
    : progression(std::make_shared<ProgressionModel>()),
      campaignProgress(std::make_shared<CampaignProgressModel>()) {}

std::string UserModel::Serialize(const UserModel& userModel) {
  return WriteJson(userModel);
}

std::shared_ptr<UserModel> UserModel::Deserialize(const std::string& serializedUser) {
  return JsonUtil::DeserializeObject<UserModel>(serializedUser);
}

// Goes through JSON, so the nested models are made anew and not shared with the original.
std::shared_ptr<UserModel> UserModel::Clone() const {
  return Deserialize(Serialize(*this));
}

std::shared_ptr<UserModel> UserModel::UnPack(const UserData& data) {
  UserModel blank;
  blank.progression = nullptr;
  blank.campaignProgress = nullptr;
  blank.currentAdHocVideoRewardLootOddsIndex = 0;
  return UnPackFields(data, blank);
}

UserData UserModel::Pack(const UserModel* userModel) {
  UserData data;
  // An empty map stands for no user, and UnPack turns it back into null.
  if (!userModel) return data;
  for (const Member& field : TypeOf<UserModel>().members) {
    JsonWriter json;
    field.codec->write(json, field.In(userModel));
    data[field.name] = json.Take();
  }
  return data;
}

std::string UserModel::GetCoreCrossNotificationHintWord() const {
  return crossLevel ? FeatureHooks::getNotificationHintWord(*crossLevel) : "";
}

std::shared_ptr<UserReadOnlyModel> UserReadOnlyModel::UnPack(const UserData& data) {
  return UnPackFields(data, UserReadOnlyModel());
}
