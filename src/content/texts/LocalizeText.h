#pragma once

#include <string>

#include "foundation/managers/BaseBehaviour.h"

/// Gives the label on its object a fixed text, in the player's language.
///
///   "components": { "Label": {}, "LocalizeText": { "localizationKey": "Accept" } }
class LocalizeText : public BaseBehaviour {
 public:
  /// A key with this ending, where there is one, is taken instead on the web.
  static constexpr const char* WEB_SUFFIX = "_web";

  std::string localizationKey;

  void LocalizeTextfield();

  void OnCreate() override;
  void OnStart() override;

  BOOST_DESCRIBE_CLASS(LocalizeText, (BaseBehaviour), (localizationKey), (), ())

 private:
  Ref<Label> m_label;
};
