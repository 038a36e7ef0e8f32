/*
 * Steers the game by touch: it looks up in the scene what the signposts stand for, checks that a
 * finger would hit it, and taps, scrolls or dismisses until a condition holds. Follow is the loop
 * behind the other ways of getting somewhere. In each round it tries a tap through TryTap, and
 * failing that lets MakeWayFor clear a dialog or scroll a list. Swipe works apart from that loop,
 * on the tiles of the plate.
 */
#include "game/Finger.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/drawing/Graphic.h"
#include "engine/widgets/Control.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/startup/GameManager.h"
#include "plate/plate/PlateTilePanel.h"
#include "platform/AdMediation.h"
#include "services/ads/AdPlatformManager.h"
#include "stage/Flaws.h"
#include "stage/Touchable.h"
#include "ui/root/Cover.h"
#include "ui/root/ViewManager.h"

namespace {

// Seconds.
constexpr float LONG_FRAME = 0.1f;
constexpr float GLANCE = 0.2f;
constexpr float PATIENCE = 60;

/// The ways out of a dialog, those that decline first.
constexpr const char* WAYS_OUT[] = {"DeclineButton",  "GiveUpButton",   "CancelButton",
                                    "ContinueButton", "OkButton",       "CloseButton",
                                    "AcceptButton",   "NarratorDialog", "RewardsNarratorDialog"};

// Only the middle counts, since that is where taps land. An object whose middle is off the screen
// or covered by something else is out of reach, even if its edges show.
bool CanReach(const SceneObject& object) {
  const Vector2 middle = MiddleOf(object);
  const Rect screen{0, 0, World::ScreenSize().x, World::ScreenSize().y};
  const Drawing::Item* hit = screen.Contains(middle) ? Drawing::ItemAt(middle) : nullptr;
  return hit && hit->graphic && hit->graphic->Owner().IsChildOf(object);
}

bool IsWithin(const SceneObject& object, const std::string& name) {
  return object.name == name || (object.Parent() && IsWithin(*object.Parent(), name));
}

// An inactive object hides its whole branch, as its children aren't visited either. Parents come
// before their children, which also sets the order of what FindUsable returns.
void VisitActive(const std::vector<std::shared_ptr<SceneObject>>& objects,
                 const std::function<void(SceneObject&)>& visit) {
  for (const auto& object : objects) {
    if (!object->IsActive()) continue;
    visit(*object);
    VisitActive(object->Children(), visit);
  }
}

// Passes over lists that only go sideways and searches on from their owner, because ScrollTowards
// strokes only up and down. Null when there is no vertical one.
const ScrollView* ListAround(const SceneObject& object) {
  const auto* view = object.GetComponentInAncestors<ScrollView>();
  return !view || view->vertical ? view : ListAround(view->Owner());
}

// A locked plate has no tiles to offer, which makes CanSwipe false until it is unlocked.
PlateTiles TilesOf(const std::string& word) {
  const auto* plate = World::Find<PlateTilePanel>();
  return plate && !plate->lockPlate ? plate->GetTilesOfWord(word) : PlateTiles();
}

}  // namespace

// --- signposts

Signpost::Signpost(std::string path) {
  const size_t slash = path.find('/');
  if (slash != path.npos) m_within = path.substr(0, slash);
  // Without a slash, npos + 1 wraps around to 0, so the name is the whole path. The lambda holds
  // its own copy of m_within and not a pointer to this signpost, so signposts can be copied
  // freely.
  m_fits = [name = path.substr(slash + 1), within = m_within](SceneObject& object) {
    return object.name == name && (within.empty() || IsWithin(object, within));
  };
}

// Compares the object itself, so another one of the same name doesn't fit.
Signpost::Signpost(Component& control)
    : m_fits([owner = Ref<SceneObject>(control.Owner())](SceneObject& object) {
        return &object == owner.get();
      }) {}

std::vector<SceneObject*> Signpost::FindUsable() const {
  std::vector<SceneObject*> found;
  VisitActive(World::Roots(), [&](SceneObject& object) {
    if (!m_fits(object)) return;
    // An object without a Control passes too; only a control that is there can rule it out.
    const auto* control = object.GetComponent<Control>();
    if (!control || control->IsInteractable()) found.push_back(&object);
  });
  return found;
}

// A dialog named in the path counts even while its button isn't usable yet. Otherwise MakeWayFor
// would dismiss the dialog that the player is waiting for.
bool Signpost::PointsInto(const SceneObject& dialog) const {
  return dialog.name == m_within || std::ranges::any_of(FindUsable(), [&](const SceneObject* object) {
           return object->IsChildOf(dialog);
         });
}

// --- finding the way

void Finger::Follow(const std::vector<Signpost>& signposts, const std::string& goal,
                    const Condition& isThere) {
  const auto isSteady = [] { return GameManager::IsReady() && !ViewManager::instance().loadingScreen(); };
  // The loop ends only by return or throw. Resting is its step, so that "continue" lets time pass
  // as well.
  for (const double end = Clock::UnscaledTime() + PATIENCE;; Rest(GLANCE)) {
    for (std::string& flaw : FindMissingContent()) m_flawsSeen.insert(std::move(flaw));
    // Stands before the time limit, so a goal reached in the last round still counts. The
    // condition isn't asked while the game is loading.
    if (isSteady() && isThere()) return;
    if (Clock::UnscaledTime() > end)
      throw StageError("there is no way to " + goal + "; " + DescribeTouchables());

    if (!GameManager::IsReady() || IsGameCovered())
      Dismiss();  // a start-up may wait behind an alert
    else if (!isSteady())
      continue;
    else if (TryTap(signposts))
      ++m_signpostsTapped;
    else
      MakeWayFor(signposts);
  }
}

// The count is raised in Follow and not in TryTap, so a button that Dismiss taps on the way
// doesn't pass for the signpost.
void Finger::Tap(const Signpost& signpost) {
  Follow({signpost}, "tap", [this, before = m_signpostsTapped] { return m_signpostsTapped > before; });
}

void Finger::TapWhileUsable(const std::string& path) {
  const Signpost signpost(path);
  Follow({signpost}, "use up " + path, [&] { return signpost.FindUsable().empty(); });
}

// Earlier signposts take precedence. It stops after one tap, since that may change the scene that
// the found pointers lead into.
bool Finger::TryTap(const std::vector<Signpost>& signposts) {
  for (const Signpost& signpost : signposts) {
    for (const SceneObject* object : signpost.FindUsable()) {
      if (!CanReach(*object)) continue;
      m_stage.Tap(MiddleOf(*object));
      return true;
    }
  }
  return false;
}

void Finger::MakeWayFor(const std::vector<Signpost>& signposts) {
  const BaseDialog* dialog = ViewManager::instance().activeDialog();
  const auto pointsIntoIt = [&](const Signpost& signpost) { return signpost.PointsInto(dialog->Owner()); };
  // With no signposts, as in WaitFor, none of them points into the dialog, so whichever is active
  // gets dismissed.
  if (dialog && std::ranges::none_of(signposts, pointsIntoIt)) return Dismiss();
  for (const Signpost& signpost : signposts)
    if (const auto objects = signpost.FindUsable(); !objects.empty()) return ScrollTowards(*objects.front());
}

void Finger::Dismiss() {
  // Of an ad whose end was never reported nothing is left to see, and the game waits for a touch.
  const bool isUnseenAd = AdPlatformManager::exists() && AdPlatformManager::instance().IsAdOpen() &&
                          !AdMediation::Current().CatchesFingers();
  // TryTap stands first so that the ways out are tried with or without an ad; the corner is
  // touched only when none of them could be reached.
  if (!TryTap({std::begin(WAYS_OUT), std::end(WAYS_OUT)}) && isUnseenAd) m_stage.Tap(Vector2{1, 1});
}

void Finger::ScrollTowards(const SceneObject& object) {
  const ScrollView* list = ListAround(object);
  if (!list || !CanReach(list->Owner())) return;

  const Vector2 from = MiddleOf(list->Viewport());
  // On a screen 1000 high a stroke is at most 200. From a middle at 500 to an object at 1100 the
  // distance is -600, cut to -200, so the finger goes from 500 to 300. Follow's next rounds do the
  // rest, and nothing is stroked below 100.
  const float stroke = World::ScreenSize().y / 5, distance = from.y - MiddleOf(object).y;
  if (std::abs(distance) < stroke / 2) return;  // a shorter one could count as a tap

  const Vector2 way{0, std::clamp(distance, -stroke, stroke)};
  m_stage.Press(from).Enter(from + way / 2).Enter(from + way);
  Rest(GLANCE);  // or the list would glide on
  m_stage.Release();
}

// Rounds to whole frames: 0.2 s makes two of 0.1 s, and less than 0.05 s makes none.
void Finger::Rest(float seconds) {
  for (int frames = int(std::lround(seconds / LONG_FRAME)); frames > 0; --frames)
    World::Step(LONG_FRAME, Input::BeginFrame);
}

// --- the plate

bool Finger::CanSwipe(const std::string& word) {
  const PlateTiles tiles = TilesOf(word);
  // The check for emptiness is needed because all_of is true of no tiles, and Swipe takes the
  // first point without asking again.
  return !tiles.empty() &&
         std::ranges::all_of(tiles, [](const auto& tile) { return CanReach(tile->Owner()); });
}

void Finger::Swipe(const std::string& word) {
  if (!CanSwipe(word)) return;
  std::vector<Vector2> points;
  for (const auto& tile : TilesOf(word)) points.push_back(MiddleOf(tile->Owner()));

  m_stage.Press(points.front());
  for (size_t i = 1; i < points.size(); ++i) m_stage.Enter(points[i]);
  m_stage.Release();
}
