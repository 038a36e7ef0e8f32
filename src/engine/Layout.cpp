/*
 * Both calls are empty here: nothing is marked and nothing settled.
 */
#include "engine/Layout.h"

namespace Layout {

void MarkStale(SceneObject&) {}
void Settle() {}

}  // namespace Layout
