/*
 * Converts the player save to text and back in two layouts. Serialize and Deserialize treat it as
 * one JSON text, and Clone copies a save by running it through both. Pack and UnPack use a map
 * with one JSON text for each field. They go by the registered member list, so a field that is not
 * described there is not carried over.
 */
#include "save/user/UserModel.h"

#include "crossword/level/CrossLevelModel.h"
#include "crossword/level/ProgressionModel.h"
#include "engine/core/Describe.h"
#include "foundation/config/JsonUtil.h"
#include "modes/campaign/progress/CampaignProgressModel.h"

REGISTER_TYPE(GameLogModel)
REGISTER_TYPE(UserModel)
REGISTER_TYPE(UserReadOnlyModel)

namespace {

/// A field whose text is empty or unreadable takes its value from `blank`.
template <class Model>
std::shared_ptr<Model> UnPackFields(const UserData& data, const Model& blank) {
  if (data.empty()) return nullptr;
  const Type& type = TypeOf<Model>();
  auto model = std::make_shared<Model>();
  for (const auto& [key, text] : data) {
    const Member* field = type.FindMember(key);
    // A key that names no field is skipped, and a field without a key keeps what the constructor
    // gave it. Only a text that fails takes the blank value.
    if (field && !JsonUtil::DeserializeMember(model.get(), type, *field, text))
      field->codec->copy(field->In(&blank), field->In(model.get()));
  }
  return model;
}

}  // namespace

UserModel::UserModel()
    : progression(std::make_shared<ProgressionModel>()),
      campaignProgress(std::make_shared<CampaignProgressModel>()) {}

std::string UserModel::Serialize(const UserModel& userModel) {
  return JsonUtil::SerializeObject(userModel);
}

std::shared_ptr<UserModel> UserModel::Deserialize(const std::string& serializedUser) {
  return JsonUtil::DeserializeObject<UserModel>(serializedUser);
}

std::shared_ptr<UserModel> UserModel::Clone() const {
  return Deserialize(Serialize(*this));
}

std::shared_ptr<UserModel> UserModel::UnPack(const UserData& data) {
  UserModel blank;
  blank.progression = nullptr;
  blank.campaignProgress = nullptr;
  // An index that is missing from the data stays at -1, while one that cannot be read becomes 0.
  blank.currentAdHocVideoRewardLootOddsIndex = 0;
  return UnPackFields(data, blank);
}

UserData UserModel::Pack(const UserModel* userModel) {
  UserData data;
  // UnPack turns this empty map back into null.
  if (!userModel) return data;
  for (const Member& field : TypeOf<UserModel>().members)
    data[field.name] = JsonUtil::SerializeMember(userModel, field);
  return data;
}

std::string UserModel::GetCoreCrossNotificationHintWord() const {
  return crossLevel ? crossLevel->GetNotificationHintWord() : "";
}

std::shared_ptr<UserReadOnlyModel> UserReadOnlyModel::UnPack(const UserData& data) {
  return UnPackFields(data, UserReadOnlyModel());
}
