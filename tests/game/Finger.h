#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "stage/Stage.h"

/// Something on the screen that leads where the player wants to go.
class Signpost {
 public:
  /// "Play", or "InboxDialog/ClaimAllButton" for one within something else.
  Signpost(const char* path) : Signpost(std::string(path)) {}
  Signpost(std::string path);
  Signpost(Component& control);
  explicit Signpost(std::function<bool(SceneObject&)> fits) : m_fits(std::move(fits)) {}

  /// A cell of any list.
  template <class Cell>
  static Signpost ToCell(const std::string& id) {
    return Signpost([id](SceneObject& object) {
      const Cell* cell = object.GetComponent<Cell>();
      return cell && cell->GetId() == id;
    });
  }

  std::vector<SceneObject*> FindUsable() const;  ///< active and not disabled, in sight or not
  bool PointsInto(const SceneObject& dialog) const;

 private:
  std::function<bool(SceneObject&)> m_fits;
  std::string m_within;
};

/// Finds its way through the game as a person does: it waits for what moves, scrolls to what is out of sight,
/// hears Quill out, and says no to whatever is offered on the way.
///
///   finger.Follow({"Play", "HomeTab"}, "a level", [] { return World::Find<CoreCrossLevelScreen>(); });
class Finger {
 public:
  using Condition = std::function<bool()>;

  explicit Finger(Stage& stage) : m_stage(stage) {}

  /// Taps the first signpost that it can reach, again and again until it is there. A dialog that none of them
  /// points into is sent away, and so is an ad or a window of the store. Throws when that leads nowhere.
  void Follow(const std::vector<Signpost>& signposts, const std::string& goal, const Condition& isThere);
  void WaitFor(const std::string& goal, const Condition& isThere) { Follow({}, goal, isThere); }
  void Tap(const Signpost& signpost);  ///< once
  void TapWhileUsable(const std::string& path);
  /// Does nothing for that long, in few and long frames.
  void Rest(float seconds);

  static bool CanSwipe(const std::string& word);  ///< all its tiles can be reached
  void Swipe(const std::string& word);            ///< as far as they can

  /// Text keys, class names and missing pictures that were on the screen when it looked.
  const std::set<std::string>& flawsSeen() const { return m_flawsSeen; }

 private:
  bool TryTap(const std::vector<Signpost>& signposts);
  void MakeWayFor(const std::vector<Signpost>& signposts);
  void Dismiss();
  void ScrollTowards(const SceneObject& object);

  Stage& m_stage;
  int m_signpostsTapped = 0;
  std::set<std::string> m_flawsSeen;
};
