/*
 * Gives a model as text for the log: its class name, a space, then its JSON.
 */
#include "foundation/managers/BaseModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseModel)

std::string BaseModel::ToString() const {
  return ClassName(*this) + ' ' + WriteJson(*this, true);
}
