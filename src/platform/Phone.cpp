#include "platform/Phone.h"

#include "platform/LocalPhone.h"

static std::shared_ptr<Phone> g_phone;

Phone& Phone::Current() {
  if (!g_phone) g_phone = std::make_shared<LocalPhone>();
  return *g_phone;
}

void Phone::Use(std::shared_ptr<Phone> phone) {
  g_phone = std::move(phone);
}
