/*
 * Queues a toaster for an account, with title and description looked up by the account's name; the
 * two text prefixes differ in letter case.
 */
#include "content/texts/LocalizationManager.h"
#include "economy/bank/BankManager.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ToasterWindow.h"

void BankManager::DisplayToaster(const BankAccountConfig& account) {
  const auto& texts = LocalizationManager::instance();
  ViewManager::instance().EnqueueToaster(
      {.title = texts.GetPrefixedText("ToasterTitle_", account.name),
       .description = texts.GetPrefixedText("toaster_description_", account.name)});
}
