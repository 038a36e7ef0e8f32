#include <cstdio>

#include "engine/assets/PackBuilder.h"

/// Makes content packs: `pack FOLDER OUTPUT` packs each sub-folder of FOLDER into a file in OUTPUT, with
/// their manifest.
int main(int argc, char** argv) {
  if (argc != 3) {
    std::fputs("usage: pack FOLDER OUTPUT\n", stderr);
    return 2;
  }
  return PackBuilder::Build(argv[1], argv[2]) ? 0 : 1;
}
