#pragma once

#include <memory>
#include <type_traits>

#include "economy/Entries.h"
#include "save/user/UserManager.h"

/// The fields of the player save.
namespace SavedModels {

/// Null without a save. Don't keep it: a restart replaces the save.
template <class Field>
Field* GetField(Field UserModel::*field) {
  const auto& users = UserManager::instance();
  return users.HasUser() ? &(*users.GetUser().*field) : nullptr;
}

/// The model under that key, which is added when it is missing. None without a save.
template <class Key, class Model>
std::shared_ptr<Model> FindOrAdd(OrderedMap<Key, std::shared_ptr<Model>>* models,
                                 const std::type_identity_t<Key>& key) {
  if (!models) return nullptr;
  std::shared_ptr<Model>& model = (*models)[key];
  if (!model) model = std::make_shared<Model>();
  return model;
}

template <class Key, class Model>
std::shared_ptr<Model> Find(OrderedMap<Key, std::shared_ptr<Model>>* models,
                            const std::type_identity_t<Key>& key, bool createIfEmpty) {
  if (createIfEmpty) return FindOrAdd(models, key);
  return models && models->contains(key) ? models->at(key) : nullptr;
}

}  // namespace SavedModels
