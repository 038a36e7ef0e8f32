/*
 * Plays the game frame by frame on a driven clock, hands it input like that of a finger or a
 * keyboard, and describes what is on the screen. Waits and gestures all come down to Frame, which
 * steps the world and then tells the FrameWatches. Presses and moves first go through Reach, which
 * turns a named object into a point and refuses one that a finger could not touch. A wait that
 * runs out, or a name that is not found, throws a StageError with an outline of the stage.
 */
#include "stage/Stage.h"

#include <fmt/core.h>

#include <cstdlib>

#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/Template.h"
#include "engine/system/App.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "engine/text/Label.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/startup/GameManager.h"
#include "stage/FrameWatch.h"
#include "ui/dialogs/BaseDialog.h"
#include "ui/root/ViewManager.h"

namespace {

constexpr double FRAME = 1.0 / 60;

// Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path comes back.
std::string_view LastName(std::string_view path) {
  return path.substr(path.rfind('/') + 1);
}

/// Whether the names of a path lead down to the object, perhaps with others between them.
bool IsAt(const SceneObject& object, std::string_view path) {
  if (object.name != LastName(path)) return false;
  // For "Dialog/CloseButton" on a button in Dialog/Panel, Panel is passed over and Dialog shortens
  // the path to "Dialog"; no slash is left, so it matches. The slash is tested before the null
  // ancestor, because the last name matched may belong to a root.
  for (const SceneObject* ancestor = object.Parent();; ancestor = ancestor->Parent()) {
    const size_t slash = path.rfind('/');
    if (slash == path.npos) return true;
    if (!ancestor) return false;
    if (ancestor->name == LastName(path.substr(0, slash))) path = path.substr(0, slash);
  }
}

using Objects = std::vector<std::shared_ptr<SceneObject>>;

// Depth first, each object before its children, and the first match wins. Children are searched
// whatever the state of their parent, so an inactive object is found below an active one.
SceneObject* FindAt(std::string_view path, bool active, const Objects& objects = World::Roots()) {
  for (const auto& object : objects) {
    if (object->IsActive() == active && IsAt(*object, path)) return object.get();
    if (SceneObject* found = FindAt(path, active, object->Children())) return found;
  }
  return nullptr;
}

// Takes all four corners, so a rotated object gets the upright rectangle around it.
Rect RectOnScreen(const SceneObject& object) {
  const auto corners = object.placement.WorldCorners();
  Vector2 least = corners.corner[0], most = least;
  for (const Vector2 corner : corners.corner) {
    least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
    most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
  }
  return {least.x, least.y, most.x - least.x, most.y - least.y};
}

std::string Describe(const SceneObject& object) {
  const Rect rect = RectOnScreen(object);
  std::string line =
      fmt::format("{}  {:.0f},{:.0f} {:.0f}x{:.0f} ", object.name, rect.x, rect.y, rect.width, rect.height);
  for (const auto& component : object.Components()) line += ' ' + component->GetType().name;
  return line;
}

// Leaving out an inactive object leaves out all below it. Depth counts from 0, so a deepest of 3
// shows four levels.
void AddTree(const Objects& objects, int depth, int deepest, bool inactive, std::string& text) {
  for (const auto& object : objects) {
    if (!object->IsActive() && !inactive) continue;
    text += std::string(2 * depth, ' ') + Describe(*object) + (object->IsActive() ? "\n" : "  (inactive)\n");
    if (depth < deepest) AddTree(object->Children(), depth + 1, deepest, inactive, text);
  }
}

/// The dialog that is open, if there is one, with all that it says.
std::string DescribeDialog() {
  const BaseDialog* dialog = ViewManager::exists() ? ViewManager::instance().activeDialog() : nullptr;
  if (!dialog) return "";
  std::string text = ClassName(*dialog) + " is open:\n";
  for (const Label* label : dialog->root().GetComponentsInChildren<Label>())
    if (!label->GetText().empty()) text += "  \"" + label->GetText() + "\"\n";
  return text;
}

/// What a person would see at a glance, for messages.
std::string Outline() {
  std::string text;
  AddTree(World::Roots(), 0, 3, false, text);
  return DescribeDialog() + (text.empty() ? "the stage is empty" : "on the stage:\n" + text);
}

// Maps are merged key by key, all else is replaced as a whole, lists included: {"a": {"b": 1, "c":
// 2}} changed by {"a": {"c": 3}} becomes {"a": {"b": 1, "c": 3}}. A null in the changes is stored
// and does not remove the key.
void Merge(Value& document, const Value& changes) {
  if (!document.Map() || !changes.Map()) {
    document = changes;
    return;
  }
  for (const auto& [key, change] : *changes.Map()) Merge((*document.Map())[key], change);
}

}  // namespace

/// What the graphics driver keeps for good, and what the sound decoder loses on a damaged file.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libgallium\nleak:_dri.so\nleak:vorbis_info_init";
}

/// The leak checker misjudges the thread-local memory of a driver that is loaded late, and now and then
/// crashes. Freed memory is set aside for as long as a processor's cache can hold it: the usual 256 MB make
/// every test take half as long again.
extern "C" const char* __asan_default_options() {
  return "intercept_tls_get_addr=0:quarantine_size_mb=16";
}

void Stage::GoWithoutDevices() {
  // The false leaves a variable that is already set as it is, so another driver can be chosen from
  // outside.
  setenv("SDL_VIDEODRIVER", "offscreen", false);
  setenv("ALSOFT_DRIVERS", "null", false);
  Http::SetBrowser([](const std::string& url) { Log::Info("Opening " + url); });
}

Stage::Stage(DeviceProfile device) {
  GoWithoutDevices();
  Background::GoWithoutWorkers();
  // Each Stage begins at the same noon, so what depends on the date does not change with the day
  // of the run.
  Clock::Drive(DateTime(2026, 1, 1, 12));
  Files::SetDataFolder(m_files.path);
  Use(std::move(device));
}

Stage::~Stage() {
  // The world goes first, while the folders that its objects may still use exist: members are
  // destroyed only after this body.
  World::Clear();
  Assets::RemoveFolder(m_resources.path);
}

void Stage::Use(DeviceProfile device) {
  // Has to come before the profile is moved from in the next line.
  Resize(device.screenSize);
  Device::Use(std::move(device));
  Quorvane::SystemInfoHelper::ForgetBundle();
}

void Stage::Resize(Vector2 screen) {
  World::SetScreenSize(screen);
}

void Stage::Load(const std::string& scene) {
  App::SetFirstScene(scene);
  World::Reload();
  Frame();
}

SceneObject& Stage::Show(const std::string& json) {
  return SceneObject::Copy(*Templates::Read(json, "Stage::Show"));
}

// --- the game

Stage& Stage::Provide(const std::string& file, const std::string& content) {
  m_resources.Write(file, content);
  Assets::RemoveFolder(m_resources.path);  // a folder knows the files that it had when it was added
  Assets::AddFolder(m_resources.path);
  return *this;
}

Stage& Stage::Amend(const std::string& file, const std::string& changes) {
  // Assets are loaded without their ending, so "levels/One.json" is asked for as "levels/One",
  // while Provide writes the full name.
  const auto original = Assets::Load<TextAsset>(file.substr(0, file.rfind('.')));
  if (!original) throw StageError("there is no document " + file);
  Value document = ReadJsonValue(original->text);
  Merge(document, ReadJsonValue(changes));
  return Provide(file, WriteJson(document));
}

Stage& Stage::Launch() {
  GameManager::quitting = false;  // as in a new process
  Load("Main");
  return *this;
}

Stage& Stage::WaitUntilReady() {
  WaitUntil([] { return GameManager::IsReady(); }, "the game to be ready");
  return *this;
}

Stage& Stage::Start() {
  return Launch().WaitUntilReady();
}

Stage& Stage::Pause() {
  Frame([] { World::Pause(true); });
  // The request alone does not mean that the game sleeps yet, so frames go on until it does.
  WaitUntil(World::IsAsleep, "the game to pause");
  return *this;
}

Stage& Stage::Resume() {
  Frame([] { World::Pause(false); });
  return *this;
}

Stage& Stage::Quit() {
  Frame(World::RequestQuit);
  WaitUntil(World::HasQuit, "the game to quit");
  // Only the world is cleared. The folder of files lives as long as the Stage, so a Launch after
  // this goes on with the same player's files.
  World::Clear();
  return *this;
}

// --- time

void Stage::Frame(const std::function<void()>& input) {
  // The input is given within the step and after BeginFrame, so that it belongs to the frame that
  // is being played.
  World::Step(FRAME, [&] {
    Input::BeginFrame();
    if (input) input();
  });
  // Comes after the step, so a watch that throws leaves a frame that was played to its end.
  FrameWatch::FrameIsOver();
}

void Stage::Wait(float seconds) {
  // Half a frame less keeps rounding from adding a frame: 0.5 s ends at 29.5 frames, so 30 are
  // played. Zero seconds play none.
  const double end = Clock::UnscaledTime() + seconds - FRAME / 2;
  while (Clock::UnscaledTime() < end) Frame();
}

void Stage::WaitUntil(const std::function<bool()>& condition, const std::string& what, float limit) {
  // The condition is asked before the first frame, so one that already holds costs no time, and
  // again after each frame before the limit is looked at.
  for (const double end = Clock::UnscaledTime() + limit; !condition(); Frame())
    if (Clock::UnscaledTime() > end)
      throw StageError(fmt::format("waited {} s for {}; {}", limit, what, Outline()));
}

SceneObject& Stage::WaitFor(const std::string& path, float limit) {
  WaitUntil([&] { return FindAt(path, true) != nullptr; }, path, limit);
  // No frame passes between the last check and this lookup, so the object is still there.
  return *FindAt(path, true);
}

SceneObject& Stage::Find(const std::string& path) const {
  // An active object is preferred wherever it stands; an inactive one is returned only when there
  // is no other.
  if (SceneObject* found = FindAt(path, true)) return *found;
  if (SceneObject* found = FindAt(path, false)) return *found;
  throw StageError("there is no " + path + "; " + Outline());
}

// --- the player

/// Of a phone's screen, 65 wide and as large as the window has room for it.
static float Millimetre() {
  // At 540x960 both terms are 540, which makes about 8.3 pixels. At 1920x1080 the height decides:
  // 607.5 / 65, about 9.3.
  return std::min(World::ScreenSize().x, World::ScreenSize().y * 9 / 16) / 65;
}

Vector2 Stage::Reach(const Spot& spot) const {
  // A bare point is taken as it is, with none of the checks below. Drag relies on this for the
  // points on its way.
  if (spot.m_path.empty() && !spot.m_object) return spot.m_point;
  SceneObject& object = spot.m_object ? *spot.m_object : Find(spot.m_path);
  const std::string path = object.Path();
  if (!object.IsActive()) throw StageError(path + " is inactive");

  const Vector2 middle = object.placement.ToWorld(object.placement.GetRect().Center());
  if (!Rect{0, 0, World::ScreenSize().x, World::ScreenSize().y}.Contains(middle))
    throw StageError(fmt::format("{} is off the screen, at {:.0f},{:.0f}", path, middle.x, middle.y));

  // Asks what would really get the tap at the middle. It has to be a part of the wanted object,
  // since anything else there would take the tap in its place.
  const Drawing::Item* hit = Drawing::ItemAt(middle);
  if (!hit || !hit->graphic) throw StageError(path + " catches no taps");
  const SceneObject& touched = hit->graphic->Owner();
  if (!touched.IsChildOf(object)) throw StageError(path + " is covered by " + touched.Path());
  return middle;
}

Stage& Stage::Press(const Spot& spot) {
  // Remembered, because Release lifts the finger wherever the last Press or Enter has put it.
  m_finger = Reach(spot);
  Frame([&] { Input::PointerDown(0, m_finger); });
  return *this;
}

Stage& Stage::Enter(const Spot& spot) {
  m_finger = Reach(spot);
  Frame([&] { Input::PointerMove(0, m_finger); });
  return *this;
}

Stage& Stage::Release() {
  Frame([&] { Input::PointerUp(0, m_finger); });
  return *this;
}

/// As real fingers do, every other one rolls by a millimetre as it is lifted, and each another way.
Stage& Stage::Tap(const Spot& spot) {
  Press(spot);
  // Odd counts roll, even ones do not. The turn is 70 at a count of 1 and 210 at 3, so the
  // direction keeps changing but is the same in every run.
  if (++m_taps % 2) {
    m_finger += Matrix::Of({}, float(m_taps) * 70, {1, 1}) * Vector2{Millimetre(), 0};
    // Near an edge the roll could leave the screen; on one 540 wide, x ends at 539.
    m_finger.x = std::clamp(m_finger.x, 0.f, World::ScreenSize().x - 1);
    m_finger.y = std::clamp(m_finger.y, 0.f, World::ScreenSize().y - 1);
  }
  return Release();
}

Stage& Stage::Drag(const Spot& from, Vector2 distance, float seconds) {
  Press(from);
  const Vector2 start = m_finger;
  // Half a second makes 30 moves, a frame each, and a duration of 0 still makes one. The last step
  // has the factor 1, so the finger ends exactly at the full distance.
  const int steps = std::max(1, int(std::lround(seconds / FRAME)));
  for (int step = 1; step <= steps; ++step) Enter(start + distance * (float(step) / float(steps)));
  return Release();
}

Stage& Stage::Type(const std::string& text) {
  Frame([&] { Input::TypeText(text); });
  return *this;
}

Stage& Stage::Key(::Key key) {
  // Down and up come in frames of their own, so the game sees the key held for one.
  Frame([&] { Input::KeyDown(key); });
  Frame([&] { Input::KeyUp(key); });
  return *this;
}

// --- looking

void Stage::Shot(const std::string& path) {
  Drawing::SavePicture(path);
}

std::string Stage::Tree() const {
  std::string text;
  // Unlike Outline, this includes inactive objects and goes practically all the way down.
  AddTree(World::Roots(), 0, 1000, true, text);
  return text;
}
