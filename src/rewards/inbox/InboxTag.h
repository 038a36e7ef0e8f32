#pragma once

/// What an inbox item can be marked with. Tags choose its texts, and badges count by them.
namespace InboxTag {

inline constexpr char ADMIN_GRANT[] = "AdminGrant";
inline constexpr char GRANT_TO_EVENT[] = "GrantToEvent";  ///< beside ADMIN_GRANT
inline constexpr char EVENT_REWARD[] = "EventReward";
inline constexpr char RESOURCE[] = "Resource";
inline constexpr char ITEM[] = "Item";
inline constexpr char BANK_ACCOUNT_DEPOSIT[] = "BankAccountDeposit";
inline constexpr char PERIODIC_BLITZ_REWARD[] = "PeriodicBlitzReward";
inline constexpr char TROPHY[] = "trophy";
inline constexpr char OFFERWALL_CREDIT_REWARD[] = "OfferWallCreditReward";

}  // namespace InboxTag
