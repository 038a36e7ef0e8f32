#pragma once

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Ref.h"
#include "save/user/UserData.h"
#include "stage/FrameWatch.h"

class UserModel;

/// Writes down, account by account, what the player has and what they have reached, and finds it again in
/// each save that the game loads. A difference fails the test.
class Bookkeeper : public Object {
 public:
  Bookkeeper();

  /// At what is there now. Often: nobody tells of what has been reached.
  void Look(const std::string& changed = "");
  /// The game is about to be killed, and may lose what it has not put on the disk yet.
  void ExpectToForget();
  /// Another device may have played on, and has left this save. The next one that is loaded continues it.
  void HearOf(const std::string& playFabId, const UserModel& save);

 private:
  using Counts = std::map<std::string, int>;
  struct Page {
    double since;       // real time
    UserData data;      // as the backend would have them
    Counts belongings;  // balances and items: each change is heard of
    Counts records;     // they only grow
  };
  struct Book {
    std::deque<Page> pages;  // the last is what is there now
    bool mayLackEnd = false;
    std::optional<Page> elsewhere;  // what another device has left
  };

  static Page Read(const UserModel& user);
  static bool Continues(const Page& page, const Page& found);
  void LookAtNewSave();
  void Open(Page found, const std::string& changed);
  void Write(Page page);
  Book& CurrentBook();

  std::map<std::string, Book> m_books;  // by account
  std::shared_ptr<UserModel> m_user;    // the save that was seen last
  double m_lastUnsaved = 0;             // real time, of what is put on the disk only with its end
  FrameWatch m_watch{[this] { LookAtNewSave(); }};
};
