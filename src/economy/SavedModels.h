#pragma once

#include <memory>
#include <string>

#include "economy/Entries.h"
#include "save/user/UserManager.h"

/// The economy's fields of the player save.
namespace SavedModels {

/// Null without a save. Don't keep it: a restart replaces the save.
template <class Field>
Field* GetField(Field UserModel::*field) {
  const auto& users = UserManager::instance();
  return users.HasUser() ? &(*users.GetUser().*field) : nullptr;
}

/// The model of that name, which is added when it is missing. None without a save.
template <class Model>
std::shared_ptr<Model> FindOrAdd(UserModel::Models<Model>* models, const std::string& name) {
  if (!models) return nullptr;
  std::shared_ptr<Model>& model = (*models)[name];
  if (!model) model = std::make_shared<Model>();
  return model;
}

template <class Model>
std::shared_ptr<Model> Find(UserModel::Models<Model>* models, const std::string& name, bool createIfEmpty) {
  if (createIfEmpty) return FindOrAdd(models, name);
  return models ? Entries::Find(*models, name) : nullptr;
}

}  // namespace SavedModels
