/*
 * Does the work of each request at once but answers it later. Start, QueryInventory and Consume go
 * straight to Serve; Buy gets there only after the player has agreed in the sheet. Serve counts
 * the request, looks for a mishap and posts the answer, a closure that OnFrame runs in a later
 * frame, so no event fires inside the call that caused it. Without calls to OnFrame nothing is
 * answered.
 */
#include "platform/LocalStore.h"

#include <algorithm>

#include "engine/assets/Asset.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/system/Device.h"
#include "engine/system/LocalSettings.h"
#include "platform/LocalStoreSheet.h"
#include "platform/ServiceSlot.h"

namespace {

constexpr const char* UNAVAILABLE = "The store is not available.";

ServiceSlot<StoreBilling, LocalStore> g_slot;

/// By their ids: a "title" for each language, a "price" and a "picture".
Value ReadCatalogue() {
  const auto document = Assets::Load<TextAsset>("data/config/LocalStoreProducts");
  try {
    return document ? ReadJsonValue(document->text) : Value();
  } catch (const JsonError& error) {
    Log::Error(std::string("The test store can't read its products: ") + error.what());
    return {};
  }
}

StoreProduct MakeProduct(const std::string& productId, const Value& entry) {
  // The setting in which the game keeps the player's language: the sheet's other words follow it too.
  const Value& title = entry["title"][LocalSettings::GetText("Language", Device::Profile().language)];
  // A language with no title of its own falls back to the English one.
  return {.productId = productId,
          .title = (title.IsNull() ? entry["title"]["English"] : title).ToText(),
          .price = entry["price"].ToText(),
          .description = "",
          .currencyCode = "USD"};
}

}  // namespace

StoreBilling& StoreBilling::Current() {
  return g_slot.InUse();
}

void StoreBilling::Use(std::shared_ptr<StoreBilling> store) {
  g_slot.Use(std::move(store));
}

LocalStore& LocalStore::instance() {
  return g_slot.Local();
}

// --- requests

void LocalStore::Start() {
  Serve(
      Step::Start, [this] { return [this] { billingSupportedEvent(); }; },
      [this] { billingNotSupportedEvent(UNAVAILABLE); });
}

void LocalStore::QueryInventory(const std::vector<std::string>& productIds) {
  // Can capture by reference because Serve runs it before returning; the answer it gives runs
  // later and holds its own values.
  const auto list = [&] {
    const Value catalogue = ReadCatalogue();
    std::vector<StoreProduct> products;
    // Ids that the catalogue lacks are left out without an error.
    for (const std::string& productId : productIds)
      if (catalogue[productId].Map()) products.push_back(MakeProduct(productId, catalogue[productId]));
    return [this, owned = m_till.GetOwned(), products] { inventorySucceededEvent(owned, products); };
  };
  Serve(Step::Inventory, list, [this] { inventoryFailedEvent(UNAVAILABLE); });
}

void LocalStore::Buy(const std::string& productId, const std::string& payload, const std::string& buyerId) {
  const Value entry = ReadCatalogue()[productId];
  // Posted without Serve, so it is not counted and uses up no mishap; a cancelled purchase goes
  // the same way.
  if (!entry.Map())
    return Post(FailPurchase(productId, "The store has no such product.", UnknownProduct), {});

  // Captures by value, since the player answers after Buy has returned and its references may be
  // gone.
  const auto onAnswer = [=, this](bool agrees) {
    if (!agrees) return Post(FailPurchase(productId, "The purchase was cancelled.", Cancelled), {});
    Serve(
        Step::Buy, [&] { return Sell(productId, payload, buyerId); },
        FailPurchase(productId, UNAVAILABLE, Unavailable));
  };
  m_sheet = LocalStoreSheet::Ask(MakeProduct(productId, entry), entry["picture"].ToText(), onAnswer);
}

bool LocalStore::IsAskingPlayer() const {
  return bool(m_sheet);
}

// The sale is in the till before its answer is even queued, so a delayed or dropped answer leaves
// a purchase that the game has not heard of.
auto LocalStore::Sell(const std::string& productId, const std::string& payload, const std::string& buyerId)
    -> Answer {
  if (m_till.Owns(buyerId, productId))
    return FailPurchase(productId, "The product is already owned.", AlreadyOwned);
  const auto purchase = m_till.Sell(productId, payload, buyerId);
  if (!purchase) return FailPurchase(productId, UNAVAILABLE, Unavailable);
  return [this, purchase] { purchaseSucceededEvent(*purchase); };
}

auto LocalStore::FailPurchase(const std::string& productId, std::string error, ResponseCode code) -> Answer {
  return [=, this, error = std::move(error)] { purchaseFailedEvent(productId, error, code); };
}

void LocalStore::Consume(const std::string& productId, const std::string& orderId) {
  const auto consume = [&]() -> Answer {
    const auto purchase = m_till.Consume(productId, orderId);
    if (!purchase) return [=, this] { consumptionFailedEvent(orderId, "The purchase can't be consumed."); };
    return [this, purchase] { consumptionSucceededEvent(*purchase); };
  };
  Serve(Step::Consume, consume, [=, this] { consumptionFailedEvent(orderId, UNAVAILABLE); });
}

// --- answers

void LocalStore::Serve(Step step, const std::function<Answer()>& work, Answer refusal) {
  // Counted before the mishap is known, so refused and dropped requests count too.
  ++m_requestCounts[int(step)];
  const Mishap mishap = MeetMishap(step);
  Post(mishap.m_refuses ? std::move(refusal) : work(), mishap);
}

void LocalStore::Post(Answer answer, const Mishap& mishap) {
  if (mishap.m_dropsAnswer) return;
  m_answers.push_back({std::move(answer), Clock::Frame(), Clock::UnscaledTime() + mishap.m_delay,
                       mishap.m_keepsOrder, mishap.m_echoDelay});
}

bool LocalStore::Letter::IsDue() const {
  return sentInFrame != Clock::Frame() && Clock::UnscaledTime() >= due;
}

void LocalStore::OnFrame() {
  // Set once a letter that keeps order has to wait. With A delayed by 3 seconds and B sent after
  // it without delay, B is due first but stays behind A; a letter that is out of order passes
  // both.
  bool isHeldUp = false;
  for (auto next = m_answers.begin(); next != m_answers.end();) {
    if (!next->IsDue() || (isHeldUp && next->keepsOrder)) {
      isHeldUp |= next->keepsOrder;
      ++next;
      continue;
    }
    // Taken off the list before it is called, as the answer may send new requests. Those land at
    // the end of the list, are reached in this same loop, and wait because they were sent in this
    // frame.
    const Letter letter = std::move(*next);
    next = m_answers.erase(next);
    if (letter.echoDelay)
      m_answers.push_back({letter.answer, Clock::Frame(), Clock::UnscaledTime() + *letter.echoDelay,
                           /*keepsOrder=*/false, std::nullopt});
    letter.answer();
  }
}

// --- mishaps

auto LocalStore::On(Step step) -> Mishap& {
  // A list keeps its elements in place, so the reference stays good for chained calls when more
  // mishaps are added.
  Mishap& mishap = m_mishaps.emplace_back();
  mishap.m_step = step;
  return mishap;
}

auto LocalStore::MeetMishap(Step step) -> Mishap {
  // Used-up mishaps stay in the list but are passed over. With Refuse().Times(1) and then Delay(3)
  // for one step, the first request is refused and the next ones are delayed.
  const auto met = std::ranges::find_if(
      m_mishaps, [step](const Mishap& mishap) { return mishap.m_step == step && mishap.m_times > 0; });
  if (met == m_mishaps.end()) return {};
  --met->m_times;
  return *met;
}

auto LocalStore::Mishap::Delay(float seconds) -> Mishap& {
  m_delay = seconds;
  return *this;
}

auto LocalStore::Mishap::OutOfOrder() -> Mishap& {
  m_keepsOrder = false;
  return *this;
}

auto LocalStore::Mishap::Refuse() -> Mishap& {
  m_refuses = true;
  return *this;
}

auto LocalStore::Mishap::Stall() -> Mishap& {
  return Refuse().DropAnswer();
}

auto LocalStore::Mishap::DropAnswer() -> Mishap& {
  m_dropsAnswer = true;
  return *this;
}

auto LocalStore::Mishap::AnswerTwice(float secondsBetween) -> Mishap& {
  m_echoDelay = secondsBetween;
  return *this;
}

auto LocalStore::Mishap::Times(int count) -> Mishap& {
  m_times = count;
  return *this;
}
