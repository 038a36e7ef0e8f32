#pragma once

#include "economy/conditions/BasePrerequisite.h"

/// Whether all content packs are there.
class ContentPacksLoadedPrerequisite : public BasePrerequisite {
 public:
  bool loaded = true;

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(ContentPacksLoadedPrerequisite, (BasePrerequisite), (loaded), (), ())
};
