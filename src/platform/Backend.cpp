/*
 * Hands out the backend in use: the one last given to Use, which is kept alive here, or else the
 * LocalBackend.
 */
#include "platform/Backend.h"

#include "platform/LocalBackend.h"

namespace {

std::shared_ptr<Backend> g_replacement;

}  // namespace

Backend& Backend::Current() {
  return g_replacement ? *g_replacement : LocalBackend::instance();
}

void Backend::Use(std::shared_ptr<Backend> backend) {
  g_replacement = std::move(backend);
}
