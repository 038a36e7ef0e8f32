/*
 * Keeps credits in a JSON file that is read anew by each call, with no copy in memory. Complete
 * adds a credit, GetUnconfirmed lists those still open and Confirm closes one. Each change
 * rewrites the whole file through Write, which also clears out old entries.
 */
#include "platform/OfferWallBook.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/system/Files.h"

struct OfferWallBookFile {
  std::vector<OfferWallCredit> credits;

  BOOST_DESCRIBE_CLASS(OfferWallBookFile, (), (credits), (), ())
};

REGISTER_TYPE(OfferWallCredit)
REGISTER_TYPE(OfferWallBookFile)

static int Today() {
  // Whole days in UTC, so offers open again at midnight there: 90,000 seconds give day 1.
  return int(Clock::UnixTime() / 86400);
}

bool OfferWallBook::IsDoneToday(const std::string& player, const std::string& offer) const {
  return std::ranges::any_of(Read(), [&](const OfferWallCredit& credit) {
    return credit.player == player && credit.offer == offer && credit.day == Today();
  });
}

std::optional<OfferWallCredit> OfferWallBook::Complete(const std::string& player, const std::string& offer,
                                                       int credits) {
  if (IsDoneToday(player, offer)) return std::nullopt;
  const OfferWallCredit credit{Random::SecureHex(6), player, offer, credits, Today()};
  auto all = Read();
  all.push_back(credit);
  // A credit that could not be written is not handed out.
  return Write(std::move(all)) ? std::optional(credit) : std::nullopt;
}

std::vector<OfferWallCredit> OfferWallBook::GetUnconfirmed(const std::string& player) const {
  auto credits = Read();
  std::erase_if(credits, [&](const auto& credit) { return credit.isConfirmed || credit.player != player; });
  return credits;
}

void OfferWallBook::Confirm(const std::string& creditId) {
  auto credits = Read();
  const auto credit = std::ranges::find(credits, creditId, &OfferWallCredit::id);
  // An unknown id or a repeated confirmation changes nothing and writes nothing.
  if (credit == credits.end() || credit->isConfirmed) return;
  credit->isConfirmed = true;
  Write(std::move(credits));
}

std::vector<OfferWallCredit> OfferWallBook::Read() const {
  const auto text = Files::Read(m_path);
  if (!text) return {};
  try {
    if (const auto file = ReadJson<OfferWallBookFile>(*text)) return file->credits;
  } catch (const JsonError& error) {
    // A damaged book is reported and then read as empty.
    Files::SetAside(m_path, std::string("The offer wall's book is damaged: ") + error.what());
  }
  return {};
}

bool OfferWallBook::Write(std::vector<OfferWallCredit> credits) const {
  // Unconfirmed credits stay however old they are. Confirmed ones stay until their day is over,
  // because IsDoneToday needs them to refuse the same offer.
  std::erase_if(credits, [](const auto& credit) { return credit.isConfirmed && credit.day < Today(); });
  return Files::Replace(m_path, WriteJson(OfferWallBookFile{std::move(credits)}, /*indented=*/true));
}
