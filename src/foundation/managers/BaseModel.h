#pragma once

#include <string>

#include "engine/core/Type.h"

/// What is saved, or configured: plain data.
class BaseModel {
 public:
  virtual ~BaseModel() = default;
  virtual std::string ToString() const;  ///< the class and the indented JSON, for the log

  BOOST_DESCRIBE_CLASS(BaseModel, (), (), (), ())
};
