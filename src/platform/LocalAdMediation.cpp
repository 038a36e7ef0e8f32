#include "platform/LocalAdMediation.h"

#include "platform/ServiceSlot.h"

static ServiceSlot<AdMediation, LocalAdMediation> g_slot;

AdMediation& AdMediation::Current() {
  return g_slot.InUse();
}

void AdMediation::Use(std::shared_ptr<AdMediation> mediation) {
  g_slot.Use(std::move(mediation));
}

LocalAdMediation& LocalAdMediation::instance() {
  return g_slot.Local();
}
