#pragma once

#include <climits>
#include <functional>
#include <list>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "platform/StoreBilling.h"
#include "platform/StoreTill.h"

class LocalStoreSheet;

/// A test store on this machine: it asks in a sheet of its own, and nothing costs money. It sells what
/// "data/config/LocalStoreProducts" lists, and keeps its purchases in the data folder. When told so it
/// behaves like a distant one on a bad day:
///
///   auto& store = LocalStore::instance();
///   store.On(LocalStore::Step::Consume).Refuse().Times(1);
///   store.On(LocalStore::Step::Buy).Delay(3).AnswerTwice();
class LocalStore : public StoreBilling {
 public:
  enum class Step { Start, Inventory, Buy, Consume };
  enum ResponseCode { Cancelled = 1, Unavailable, UnknownProduct, AlreadyOwned };

  /// What happens to requests from now on. A purchase meets it once the player has agreed.
  class Mishap {
   public:
    /// Seconds until the answer, whatever the time scale. The work is done at once, and later answers wait.
    Mishap& Delay(float seconds);
    Mishap& OutOfOrder();  ///< the answer waits for no earlier one, and no later one waits for it
    Mishap& Refuse();      ///< the work is not done
    Mishap& Stall();       ///< neither done nor answered, ever
    Mishap& DropAnswer();  ///< done, but never answered
    Mishap& AnswerTwice(float secondsBetween = 0);
    Mishap& Times(int count);  ///< only so many requests meet it

   private:
    friend class LocalStore;
    Step m_step = Step::Start;
    float m_delay = 0;
    bool m_refuses = false, m_dropsAnswer = false, m_keepsOrder = true;
    std::optional<float> m_echoDelay;
    int m_times = INT_MAX;
  };

  /// That of the data folder in use.
  static LocalStore& instance();
  explicit LocalStore(const std::string& folder) : m_till(folder + "/store.json") {}

  void Start() override;
  void QueryInventory(const std::vector<std::string>& productIds) override;
  void Buy(const std::string& productId, const std::string& payload, const std::string& buyerId) override;
  bool IsAskingPlayer() const override;
  void Consume(const std::string& productId, const std::string& orderId) override;
  bool HasSigned(const StorePurchase& purchase) override { return m_till.HasSigned(purchase); }

  void OnFrame();  ///< answers what is due

  StoreTill& Till() { return m_till; }
  Mishap& On(Step step);  ///< a request meets the earliest that fits it and is not used up
  void Recover() { m_mishaps.clear(); }
  int CountRequests(Step step) const { return m_requestCounts[int(step)]; }
  bool IsIdle() const { return m_answers.empty(); }

 private:
  using Answer = std::function<void()>;
  struct Letter {
    Answer answer;
    int sentInFrame;
    double due;
    bool keepsOrder;
    std::optional<float> echoDelay;

    bool IsDue() const;
  };

  /// `work` gives the answer; `refusal` is the one for a store that does not do it.
  void Serve(Step step, const std::function<Answer()>& work, Answer refusal);
  void Post(Answer answer, const Mishap& mishap);
  Mishap MeetMishap(Step step);
  Answer Sell(const std::string& productId, const std::string& payload, const std::string& buyerId);
  Answer FailPurchase(const std::string& productId, std::string error, ResponseCode code);

  StoreTill m_till;
  Ref<LocalStoreSheet> m_sheet;
  std::list<Letter> m_answers;
  std::list<Mishap> m_mishaps;
  int m_requestCounts[4] = {};
};
