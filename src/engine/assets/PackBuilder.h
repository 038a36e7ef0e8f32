#pragma once

#include <string>
#include <string_view>

namespace PackBuilder {

/// The manifest's file is called like the folder in which the packs lie, with this extension.
inline constexpr std::string_view MANIFEST_EXTENSION = ".manifest";

/// Packs each sub-folder of a folder into a file of the same name, with their manifest: what the command
/// `pack` does. A pack names the others that it needs in "dependencies.txt", one a line.
/// False, with a line in the log, when there is something wrong.
bool Build(const std::string& folder, const std::string& output);

}  // namespace PackBuilder
