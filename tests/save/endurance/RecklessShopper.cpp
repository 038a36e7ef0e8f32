/*
 * Buys one product over and over from a store that is told to misbehave, and checks that each paid
 * order gives its gems once. The constructor listens for gains of resources; one as large as the
 * item's gems goes to OnGranted, which finds the order it belongs to and logs it in the save.
 * Audit later holds that log against what the store has sold. Findings go into the diary, where
 * the ledger takes "wrong" and "missing" for faults.
 */
#include "save/endurance/RecklessShopper.h"

#include <algorithm>

#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/scene/World.h"
#include "platform/LocalStore.h"
#include "platform/LocalStoreSheet.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionLogin.h"
#include "save/user/UserManager.h"
#include "shop/core/IAPManager.h"
#include "shop/core/ShopManager.h"
#include "stage/Stage.h"

namespace {

constexpr const char* ITEM = "GemBarrow";  // nothing else gives as many gems
constexpr const char* PRODUCT = "com.ringspell.game.gem_barrow";
constexpr const char* GRANTS = "grants";
constexpr int MOST_VISITS = 4;
constexpr int LONGEST_DELIVERY = 20;  // seconds of a visit

bool IsPlayer(const std::string& buyerId) {
  return buyerId == PlayFabManager::instance().playFabId;
}

/// A guest who has signed in goes on with another account.
bool IsOrWasPlayer(const std::string& buyerId) {
  return IsPlayer(buyerId) || UserManager::instance().GetFlag(SessionLogin::FORMER_GUEST + buyerId);
}

/// Other things may be bought beside it.
std::vector<std::string> GetOrders(const std::vector<StorePurchase>& purchases,
                                   bool isBuyer(const std::string& buyerId)) {
  // The caller chooses whose orders count: for sold ones only the present player's, for those
  // still held by the store also those of the guest they were.
  std::vector<std::string> orders;
  for (const StorePurchase& purchase : purchases) {
    const auto receipt = StoreReceipt::Read(purchase.purchaseJson);
    if (receipt.productId == PRODUCT && isBuyer(receipt.buyerId)) orders.push_back(receipt.orderId);
  }
  return orders;
}

int CountGemsOfItem() {
  const auto item = ShopManager::instance().GetShopItemConfig(ITEM);
  // Without the item's configuration this is 0, which no gain equals, so no grant is noticed.
  return item ? RewardHelper::GetRewards<ResourceReward>(item->GetRewards()).at(0)->amount : 0;
}

// 0 means that the save never got the order, 1 is right, and more is a double grant.
int CountGrants(const std::string& order) {
  return int(std::ranges::count_if(*UserManager::instance().GetGameLogsByType(GRANTS),
                                   [&](const auto& grant) { return grant->msg == order; }));
}

StoreTill& Till() {
  return LocalStore::instance().Till();
}

}  // namespace

RecklessShopper::RecklessShopper(Dice roll, Diary note) : m_roll(std::move(roll)), m_note(std::move(note)) {
  // A grant is known by its size alone, so nothing else in the trial may give as many gems at
  // once.
  ResourceManager::resourceAmountModifiedEvent.Add(*this, [this](const std::string&, int delta) {
    if (delta > 0 && delta == CountGemsOfItem()) OnGranted();
  });
}

/// Somebody may be owed two: an account's own, and that of the guest who has just signed in to it. The save
/// has marked the one that is being granted.
void RecklessShopper::OnGranted() {
  // Only orders that the store still holds are looked at, so the gems have to be granted before
  // the purchase is consumed. A second grant of the same order finds it logged already and ends up
  // as "wrong".
  const auto owned = GetOrders(Till().GetOwned(), IsOrWasPlayer);
  const auto order = std::ranges::find_if(owned, [](const std::string& candidate) {
    return !UserManager::instance().GetTag("IAPGranted_" + candidate).empty() && CountGrants(candidate) == 0;
  });
  if (order == owned.end())
    return m_note("wrong is granted gems that were not paid for, or for the second time");

  m_note("grant " + *order);
  auto grant = std::make_shared<GameLogModel>();
  grant->msg = *order;
  // No save is asked for here, so the entry waits for the next one just as the gems do.
  UserManager::instance().AddGameLog(GRANTS, grant, /*saveUser=*/false);
}

void RecklessShopper::HarmStore() {
  using Step = LocalStore::Step;
  // Repeated steps are hit more often: consuming in three of seven cases, buying in two.
  constexpr Step STEPS[] = {Step::Start,   Step::Inventory, Step::Buy,    Step::Buy,
                            Step::Consume, Step::Consume,   Step::Consume};
  m_note("storeMishap");
  auto& mishap = LocalStore::instance().On(STEPS[m_roll(std::size(STEPS))]).Times(1);
  switch (m_roll(7)) {
    case 0:
      mishap.Stall();
      break;
    case 1:
      mishap.DropAnswer();
      break;
    case 2:
      mishap.Refuse();
      break;
    case 3:
      mishap.AnswerTwice(float(m_roll(30)) / 10);
      break;
    case 4:
      mishap.Delay(float(8 + m_roll(10)));  // the game may have given up by then
      if (m_roll(3) == 0) mishap.Refuse();
      break;
    // Takes 5 and 6, so two in seven mishaps are a mere delay of 0 to 3.9 seconds.
    default:
      mishap.Delay(float(m_roll(40)) / 10);
  }
  if (m_roll(2) == 0) mishap.OutOfOrder();
}

void RecklessShopper::Buy() {
  auto& shop = ShopManager::instance();
  // One purchase at a time; while one is pending, this does nothing.
  if (const auto item = shop.GetShopItemConfig(ITEM); shop.IsShopItemActive(item) && !IsBusy())
    shop.PurchaseShopItem(item, {{"origin", "Endurance"}});
}

void RecklessShopper::AnswerSheet() {
  for (const auto& root : World::Roots())
    if (auto* sheet = root->GetComponent<LocalStoreSheet>())
      m_roll(6) == 0 ? sheet->OnCancelClick() : sheet->OnBuyClick();
}

/// An old request may still have to be given up at the first visit.
void RecklessShopper::AwaitDelivery(Stage& stage) {
  LocalStore::instance().Recover();
  // Not a mere question: each check also answers an open sheet, without which the purchase would
  // stay pending.
  const auto isDelivered = [this] {
    AnswerSheet();
    return !IsBusy() && !IsOwedAnything();
  };
  // Three visits at most begin here, each after a pause and of up to 20 seconds. The wait below is
  // the last chance, and returns at once if all has arrived.
  for (int visit = 1; visit < MOST_VISITS && !isDelivered(); ++visit) {
    stage.Pause().Resume();
    for (int seconds = 0; seconds < LONGEST_DELIVERY && !isDelivered(); ++seconds) stage.Wait(1);
  }
  stage.WaitUntil(isDelivered, "the store to hold nothing more");
}

bool RecklessShopper::IsOwedAnything() {
  return !GetOrders(Till().GetOwned(), IsOrWasPlayer).empty();
}

bool RecklessShopper::IsBusy() {
  return IAPManager::instance().HasPendingPurchase();
}

// Must be noted before the audit, as the ledger excuses a missing order only if it has read that
// it was forgone.
void RecklessShopper::ForgoAll() {
  for (const std::string& order : GetOrders(Till().GetSold(), IsPlayer)) m_note("forgone " + order);
}

void RecklessShopper::Audit() {
  // An order granted twice is noted as missing as well, since only a count of 1 passes.
  for (const std::string& order : GetOrders(Till().GetSold(), IsPlayer))
    m_note((CountGrants(order) == 1 ? "delivered " : "missing ") + order);
  if (IsOwedAnything()) m_note("wrong a purchase is never consumed");
}
