#include "engine/Asset.h"

#include "engine/Describe.h"
#include "engine/Log.h"

REGISTER_TYPE(Asset)
REGISTER_TYPE(TextAsset)

namespace Assets {

Registration::Registration(std::string_view, Maker) {}
std::shared_ptr<Asset> Load(std::string_view, const Type*) { return nullptr; }

}  // namespace Assets
