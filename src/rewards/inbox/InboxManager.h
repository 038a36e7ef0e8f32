#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "foundation/managers/BaseManager.h"
#include "rewards/inbox/InboxItemModel.h"

class UserModel;

enum class InboxType { None = 0, Admin = 1, User = 2 };
BOOST_DESCRIBE_ENUM(InboxType, None, Admin, User)

/// Rewards that the player has been given and has yet to take. The game puts its own into the user inbox, a
/// list in the player save. The studio's gifts come in the admin inbox, a document of the backend in which
/// the game only marks what is claimed.
class InboxManager : public BaseManager<InboxManager> {
 public:
  using Item = std::shared_ptr<InboxItemModel>;
  using Tags = InboxItemModel::Tags;
  using InboxItemDelegate = Event<Item>;

  static constexpr const char* ADMIN_INBOX_KEY = "adminInbox";
  static constexpr InboxType allInboxTypes[] = {InboxType::Admin, InboxType::User};
  static constexpr size_t MOST_USER_ITEMS = 100;  ///< each write of the save carries them all

  inline static InboxItemDelegate inboxItemAddedEvent, inboxItemRemovedEvent, inboxItemClaimedEvent;

  Routine Initialize();
  Routine Reset();

  /// To the user inbox, also before Initialize. False, with a warning, while no save is loaded. Where there
  /// are too many, the oldest pay out by themselves.
  bool AddInboxItem(std::shared_ptr<IReward> reward, std::string customName, std::string customDescription,
                    Tags tags);
  bool AddInboxItem(Item item);
  void RemoveInboxItem(Item item);
  /// Icons fly from `dooberOrigin`, if any. An item whose reward gives nothing at all stays for later.
  bool ClaimInboxItem(Item item, SceneObject* dooberOrigin = nullptr);

  /// Those of the admin inbox first.
  const InboxItems& unclaimedInboxItems() const { return m_unclaimedInboxItems; }
  InboxItems GetUnclaimedInboxItemsWithTag(const std::string& tag) const;
  InboxItems GetUnclaimedInboxItemsWithTags(const Tags& tags) const;
  bool HasClaimableInboxItems() const;
  bool HasUnclaimedInboxItems() const { return !m_unclaimedInboxItems.empty(); }
  bool HasUnclaimedInboxItemsWithTag(const std::string& tag) const;
  bool HasUnclaimedInboxItemsWithTags(const Tags& tags) const;

  InboxItems* GetInbox(InboxType type) const;  ///< null when there is none
  InboxType GetInboxType(const Item& item) const;
  void RefreshCachedData();

  // --- for the session, which keeps what it takes until the backend has it
  bool isAdminInboxDirty() const { return m_isAdminInboxDirty; }
  std::optional<std::string> SerializeAdminInbox() const;
  /// The admin inbox as JSON when it has changed since it was last taken.
  std::optional<std::string> TakeChangedAdminInbox();

  BOOST_DESCRIBE_CLASS(InboxManager, (BaseManager), (Initialize, Reset), (), ())

 private:
  void LoadAdminInbox();
  void ClaimSurplus();
  bool CheckCanClaim(const Item& item) const;
  bool RefuseClaim(const std::string& reason) const;
  void TakeOut(const Item& item, InboxType type);
  void OnUserInboxChanged(InboxItemDelegate& event, const Item& item);

  InboxItems m_unclaimedInboxItems;
  std::shared_ptr<InboxModel> m_adminInbox;  ///< none unless the backend has one
  std::weak_ptr<UserModel> m_save;           ///< with which the admin inbox came
  bool m_isAdminInboxDirty = false;
};
