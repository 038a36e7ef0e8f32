/*
 * Routes both static functions of Phone to one slot that the program shares.
 */
#include "platform/Phone.h"

#include "platform/LocalPhone.h"
#include "platform/ServiceSlot.h"

static ServiceSlot<Phone, LocalPhone> g_slot;

Phone& Phone::Current() {
  return g_slot.InUse();
}

void Phone::Use(std::shared_ptr<Phone> phone) {
  g_slot.Use(std::move(phone));
}
