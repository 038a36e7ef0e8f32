/*
 * Renders a model as its class name followed by indented JSON.
 */
#include "foundation/BaseModel.h"

#include "engine/Describe.h"

REGISTER_TYPE(BaseModel)

std::string BaseModel::ToString() const {
  return ClassName(*this) + ' ' + WriteJson(*this, true);
}
