#pragma once

#include <string>

#include "economy/conditions/BasePrerequisite.h"

/// Whether the running event is made from this template. While none runs it fails either way.
class ActivatedTemplateFilePrerequisite : public BasePrerequisite {
 public:
  std::string templateFile;
  bool activated = true;

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(ActivatedTemplateFilePrerequisite, (BasePrerequisite), (templateFile, activated), (),
                       ())
};
