#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>

#include "engine/scene/World.h"
#include "engine/system/Device.h"
#include "engine/widgets/Input.h"
#include "stage/TempFolder.h"

/// Something could not be done on the stage. Thrown out of a test, it fails it and says why.
struct StageError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// Runs the real game without a window, on a clock that the test drives.
///
///   Stage stage;
///   stage.Start();
///   stage.Tap("PlayButton").WaitFor("LevelScreen");
///   stage.Press(tileS).Enter(tileT).Enter("Ring/TileO").Release();
///   stage.Shot("level.png");
///
/// What a finger does takes a frame for each step, and works only where the player's finger would: an object
/// that is hidden, covered or off the screen can't be touched, and the error names what is in the way.
class Stage {
 public:
  /// A phone in portrait; `Stage stage({.screenSize = {540, 960}});` is another device. The player's files
  /// are new and go with the stage.
  explicit Stage(DeviceProfile device = {});
  ~Stage();
  Stage(const Stage&) = delete;

  static void GoWithoutDevices();  ///< this process opens no window, no browser, and makes no sound

  void Use(DeviceProfile device);
  void Resize(Vector2 screen);

  /// Destroys the scene and begins with this template.
  void Load(const std::string& scene);
  /// Adds an object to the scene from a template's text.
  SceneObject& Show(const std::string& json);

  // --- the game
  /// Stands in for a built-in resource, or adds one, as long as the stage lives. Managers keep what they have
  /// read: provide it before the start. An empty document reads as none.
  ///
  ///   stage.Provide("data/config/TimeConfig.json", R"({ "studioTimeOffset": 3600 })");
  Stage& Provide(const std::string& file, const std::string& content);
  /// The same with only these members changed, at any depth; null takes one out.
  ///
  ///   stage.Amend("data/config/environment.json", R"({ "audio": { "muteMusic": true } })");
  Stage& Amend(const std::string& file, const std::string& changes);

  /// Launches the game and leaves it to its start-up. After Quit, this is the same player's next launch.
  Stage& Launch();
  Stage& WaitUntilReady();  ///< until a start-up or a restart has finished
  Stage& Start();           ///< both
  /// The window goes to the background; plays until the game has done what it does then.
  Stage& Pause();
  Stage& Resume();
  /// The window is closed; plays until the game has ended. The player's files stay.
  Stage& Quit();

  // --- time
  void Frame(const std::function<void()>& input = {});  ///< one, with the input that this feeds
  void Wait(float seconds);
  void WaitUntil(const std::function<bool()>& condition, const std::string& what, float limit = LIMIT);
  /// Until there is an active object of that name or path.
  SceneObject& WaitFor(const std::string& path, float limit = LIMIT);
  template <class T>
  T& WaitFor(float limit = LIMIT) {
    WaitUntil([] { return World::Find<T>() != nullptr; }, NameOf<T>(), limit);
    return *World::Find<T>();
  }

  /// The object of that name, wherever it is; of several the first active one. A path like "Ring/TileO" takes
  /// one that has a "Ring" somewhere above it.
  SceneObject& Find(const std::string& path) const;
  template <class T>
  T& Find(const std::string& path) const {
    if (T* found = Find(path).template GetComponent<T>()) return *found;
    throw StageError(path + " has no " + NameOf<T>());
  }

  // --- the player
  /// The middle of an object, or a point on the screen.
  class Spot {
   public:
    Spot(const char* path) : m_path(path) {}
    Spot(std::string path) : m_path(std::move(path)) {}
    Spot(SceneObject& object) : m_object(object) {}
    Spot(Component& component) : m_object(component.Owner()) {}
    Spot(Vector2 point) : m_point(point) {}

   private:
    friend class Stage;
    std::string m_path;
    Ref<SceneObject> m_object;
    Vector2 m_point;
  };
  Stage& Press(const Spot& spot);
  Stage& Enter(const Spot& spot);  ///< moves the finger there, straight and at once
  Stage& Release();
  Stage& Tap(const Spot& spot);
  Stage& Drag(const Spot& from, Vector2 distance, float seconds = 0.25f);
  Stage& Type(const std::string& text);
  Stage& Key(::Key key);

  // --- looking
  void Shot(const std::string& path);  ///< the screen as a PNG file
  std::string Tree() const;  ///< the objects with their rectangles on the screen, and their components

  static constexpr float LIMIT = 30;  ///< seconds of the game's time that a wait may take

 private:
  Vector2 Reach(const Spot& spot) const;

  TempFolder m_files, m_resources;
  Vector2 m_finger;
  int m_taps = 0;
};
