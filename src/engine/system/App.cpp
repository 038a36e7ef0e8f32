/*
 * Takes the program from its command line to its exit status. Run reads the options, opens the
 * settings, chooses device and first scene, opens the window and then leaves control to Play. Play
 * repeats World::Step until the world has quit; Step calls TakeEvents, which turns what SDL
 * reports into calls of Input and World. After each step Play draws and rests, unless the world
 * sleeps or a start-up hurries. The order in Run matters, as its later steps use the data folder,
 * the device profile and the template that earlier ones have set.
 */
#include "engine/system/App.h"

#include <SDL.h>
#include <fmt/core.h>
#include <getopt.h>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <map>
#include <memory>
#include <optional>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/Image.h"
#include "engine/drawing/Renderer.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/system/Database.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/FramePace.h"
#include "engine/system/LocalSettings.h"
#include "engine/widgets/Input.h"
#include "engine/widgets/TextInput.h"

namespace App {

namespace {

// Holds when the device names no target, that is, when Device::TargetFrameRate() gives 0.
constexpr int MOST_FRAMES = 240;                     // a second
constexpr double HURRIED_PICTURE_PERIOD = 1.0 / 30;  // seconds
constexpr double HURRIED_REST = 0.0002;              // a slow network is not to keep a core busy

// --- the command line

constexpr std::string_view HELP = R"(Ringspell, a word puzzle game.

  --size WIDTHxHEIGHT  the size of the window, in pixels
  --scene NAME         begins with this template instead of the game's first scene: Gallery, or one of
                       the tools PlateGeneratorScene and CrossGeneratorScene
  --device NAME        plays as on another device: iphone, small, web, editor, or a JSON file
  --dev                development mode: the More page has the debug dialogs, and they lead to the
                       campaign, where Ctrl+Enter opens the level editor
  --data FOLDER        keeps settings and progress in this folder
  --set NAME=VALUE     tells a tool's scene something, such as its folders: tool-data, config
  --verbose            prints the whole log, not only errors
  --help               shows this text
)";

struct CommandLine {
  std::optional<Vector2> size;
  std::string scene, device, data;
  bool develops = false, verbose = false, help = false;
};

std::optional<Vector2> ParseSize(const char* text) {
  int width = 0, height = 0, length = 0;
  // Five characters at most for each number keep it within an int. %n tells where reading ended,
  // and anything behind that is refused: "540x960" passes, "540x960px" stops at the "p", and
  // "123456x7" fails at its sixth digit, where an "x" should be.
  if (std::sscanf(text, "%5dx%5d%n", &width, &height, &length) != 2 || text[length]) return {};
  if (width < 1 || height < 1) return {};
  return Vector2{float(width), float(height)};
}

std::map<std::string, std::string> g_parameters;

bool ParseParameter(const std::string& text) {
  // The first "=" divides: "a=b=c" gives the name "a" and the value "b=c". The value may be empty,
  // the name may not. A name that is set twice keeps the last value.
  const size_t equals = text.find('=');
  if (equals == 0 || equals == text.npos) return false;
  g_parameters[text.substr(0, equals)] = text.substr(equals + 1);
  return true;
}

/// None, with a message, when it can't be understood.
std::optional<CommandLine> ReadCommandLine(int argc, char** argv) {
  static constexpr option OPTIONS[] = {{"size", required_argument, nullptr, 's'},
                                       {"scene", required_argument, nullptr, 'c'},
                                       {"device", required_argument, nullptr, 'd'},
                                       {"data", required_argument, nullptr, 'f'},
                                       {"set", required_argument, nullptr, 'p'},
                                       {"dev", no_argument, nullptr, 'e'},
                                       {"verbose", no_argument, nullptr, 'v'},
                                       {"help", no_argument, nullptr, 'h'},
                                       {}};
  CommandLine line;
  // With 0 the GNU getopt starts afresh, whatever it has read before.
  optind = 0;
  for (int option; (option = getopt_long(argc, argv, "", OPTIONS, nullptr)) != -1;) {
    switch (option) {
      case 's':
        line.size = ParseSize(optarg);
        // This leaves the switch alone; the loop goes on with the next option.
        if (line.size) break;
        fmt::print(stderr, "\"{}\" is no size; write it like 540x960.\n", optarg);
        return {};
      case 'c':
        line.scene = optarg;
        break;
      case 'd':
        line.device = optarg;
        break;
      case 'f':
        line.data = optarg;
        break;
      case 'p':
        if (ParseParameter(optarg)) break;
        fmt::print(stderr, "\"{}\" sets nothing; write it like config=/tmp/config.\n", optarg);
        return {};
      case 'e':
        line.develops = true;
        break;
      case 'v':
        line.verbose = true;
        break;
      case 'h':
        line.help = true;
        break;
      default:
        fmt::print(stderr, "--help shows the options.\n");
        return {};
    }
  }
  // getopt_long moves words that are no options to the end, so optind now points to the first of
  // them, if there is one.
  if (optind == argc) return line;
  fmt::print(stderr, "\"{}\" is no option; --help shows them.\n", argv[optind]);
  return {};
}

/// Makes the device speak the first of the player's languages that the game speaks too.
void TakeSystemLanguage(const std::map<std::string, std::string>& languages) {
  // The list ends with an entry without a language, and is null when the system tells none. A
  // player who prefers French, then German, gets "German" from a game that knows "en" and "de";
  // when nothing matches, the profile keeps its language.
  const std::unique_ptr<SDL_Locale, void (*)(void*)> preferred(SDL_GetPreferredLocales(), SDL_free);
  for (const SDL_Locale* locale = preferred.get(); locale && locale->language; ++locale) {
    const auto known = languages.find(locale->language);
    if (known == languages.end()) continue;
    Device::Profile().language = known->second;
    return;
  }
}

/// Without its settings the game would not know its player.
void OpenSettings() {
  try {
    LocalSettings::Open();
  } catch (const DatabaseError& error) {
    const std::string& folder = Files::DataFolder();
    // Run puts this text behind "cannot start:", so it is worded for the player. A locked file
    // gets advice, any other failure the words of SQLite.
    throw std::runtime_error(
        error.isBusy ? fmt::format("another game is using {}; close it, or give this one --data", folder)
                     : fmt::format("the settings in {} cannot be read: {}", folder, error.what()));
  }
}

/// The start touches some 150 MB, and in pages of 4 KB the system takes longer to hand them out than the game
/// to fill them. So all threads share one heap of large pages; what is never touched of it costs nothing.
void ReserveHeap() {
  constexpr int RESERVE = 256 << 20, MORE_THAN_IS_FREE = 16 << 20;
  // One arena for all threads, and no separate mappings for big blocks: both make every allocation
  // come from the one heap that is prepared here. The padding makes that heap grow by 256 MB more
  // than is asked for.
  mallopt(M_ARENA_MAX, 1);
  mallopt(M_MMAP_MAX, 0);
  mallopt(M_TOP_PAD, RESERVE);
  // madvise wants the start of a page, so the address is rounded down: with pages of 4096 bytes,
  // 0x5001234 becomes 0x5001000.
  const auto begin = uintptr_t(sbrk(0)) / getpagesize() * getpagesize();
  // Asking for 16 MB forces the heap to grow now, padding included. The volatile pointer keeps the
  // compiler from dropping the pair of malloc and free.
  void* volatile growth = std::malloc(MORE_THAN_IS_FREE);
  std::free(growth);
  // The end is read again here, after free, which may have given some of the heap back. The call
  // is mere advice: where the system refuses it, the pages stay small.
  madvise(reinterpret_cast<void*>(begin), uintptr_t(sbrk(0)) - begin, MADV_HUGEPAGE);
}

/// A phone has no terminal, nor has who clicks on an icon. From a terminal it may be a script that would
/// wait.
void Complain(const std::string& title, const std::string& message) {
  fmt::print(stderr, "{}\n", message);
  if (isatty(STDIN_FILENO) || isatty(STDERR_FILENO) || !Renderer::HasDisplay()) return;
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), message.c_str(), nullptr);
}

// --- what the window reports

Vector2 ToScreen(int x, int y) {
  // Half a pixel more gives the middle of the pixel: the first one reaches from 0 to 1, so its
  // middle is 0.5.
  return Renderer::FromWindow({float(x) + 0.5f, float(y) + 0.5f});
}
Vector2 ToScreen(const SDL_TouchFingerEvent& touch) {
  // SDL gives touches as fractions of the window, counted from the top, while the screen counts
  // from the bottom. On 1080 by 1920 pixels, (0.25, 0.1) becomes (270, 1728).
  return Vector2{touch.x, 1 - touch.y} * World::ScreenSize();
}

/// The lowest free number for each finger: the system's own ids may be anything.
int NumberOf(SDL_FingerID finger, bool lifted) {
  // The place in this list is the number. Fingers A and B get 0 and 1; when A is lifted, its 0 is
  // returned once more and becomes free, so the next finger gets 0 while B keeps 1. The list grows
  // only when no place is free.
  static std::vector<std::optional<SDL_FingerID>> fingers;
  auto it = std::find(fingers.begin(), fingers.end(), finger);
  if (it == fingers.end()) it = std::find(fingers.begin(), fingers.end(), std::nullopt);
  if (it == fingers.end()) it = fingers.emplace(it);
  *it = lifted ? std::nullopt : std::optional(finger);
  return int(it - fingers.begin());
}

// Fingers count from 0 upwards, so the mouse cannot be mistaken for one.
constexpr int MOUSE = -1;

/// The system also reports touches as a mouse: they have been heard already.
template <class MouseEvent>
bool IsMouse(const MouseEvent& event) {
  return event.which != SDL_TOUCH_MOUSEID;
}

// Keys that are not listed give none, and TakeEvent drops them. Letters for text fields come as
// SDL_TEXTINPUT instead.
std::optional<Key> KeyOf(SDL_Keycode code) {
  switch (code) {
    case SDLK_AC_BACK:
    case SDLK_ESCAPE:
      return Key::Escape;
    case SDLK_MENU:
    case SDLK_APPLICATION:
      return Key::Menu;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_SPACE:
      return Key::Space;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    case SDLK_DELETE:
      return Key::Delete;
    case SDLK_HOME:
      return Key::Home;
    case SDLK_END:
      return Key::End;
    case SDLK_TAB:
      return Key::Tab;
    case SDLK_LCTRL:
    case SDLK_RCTRL:  // nobody tells them apart
      return Key::LeftControl;
    case SDLK_y:
      return Key::Y;
    default:
      return {};
  }
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
  // The release of a button or finger may go to another window now, and a press would last
  // forever.
  if (event.event == SDL_WINDOWEVENT_FOCUS_LOST) Input::CancelPointers();

  // The state is read from the window, not from the kind of event, so this runs for all window
  // events. World::Pause ignores a state that it has already.
  const Uint32 state = SDL_GetWindowFlags(SDL_GetWindowFromID(event.windowID));
  World::Pause(state & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void TakeButtonEvent(const SDL_MouseButtonEvent& event) {
  const Vector2 screen = ToScreen(event.x, event.y);
  const bool isDown = event.state == SDL_PRESSED;
  if (event.button == SDL_BUTTON_LEFT) (isDown ? Input::PointerDown : Input::PointerUp)(MOUSE, screen);
  // The right and middle buttons count as one whole click when they are released; their press is
  // ignored.
  if (event.button == SDL_BUTTON_RIGHT && !isDown) Input::ClickWith(PointerButton::Right, screen);
  if (event.button == SDL_BUTTON_MIDDLE && !isDown) Input::ClickWith(PointerButton::Middle, screen);
}

void TakeEvent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      return World::RequestQuit();
    case SDL_WINDOWEVENT:
      return TakeWindowEvent(event.window);

    case SDL_FINGERDOWN:
      return Input::PointerDown(NumberOf(event.tfinger.fingerId, false), ToScreen(event.tfinger));
    case SDL_FINGERMOTION:
      return Input::PointerMove(NumberOf(event.tfinger.fingerId, false), ToScreen(event.tfinger));
    case SDL_FINGERUP:
      return Input::PointerUp(NumberOf(event.tfinger.fingerId, true), ToScreen(event.tfinger));

    case SDL_MOUSEMOTION:
      if (IsMouse(event.motion)) Input::PointerMove(MOUSE, ToScreen(event.motion.x, event.motion.y));
      return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (IsMouse(event.button)) TakeButtonEvent(event.button);
      return;
    case SDL_MOUSEWHEEL:
      return Input::PointerWheel(ToScreen(event.wheel.mouseX, event.wheel.mouseY),
                                 {event.wheel.preciseX, event.wheel.preciseY});

    case SDL_KEYDOWN:
      if (const auto key = KeyOf(event.key.keysym.sym)) Input::KeyDown(*key);
      return;
    case SDL_KEYUP:
      if (const auto key = KeyOf(event.key.keysym.sym)) Input::KeyUp(*key);
      return;
    case SDL_TEXTINPUT:
      return Input::TypeText(event.text.text);
  }
}

void TakeEvents() {
  // Comes before the first event, so that input of the last frame is not mixed with that of this
  // one.
  Input::BeginFrame();
  for (SDL_Event event; SDL_PollEvent(&event);) TakeEvent(event);
}

// --- a phone's keyboard

SDL_Rect GetRectInWindow(const Placement& place) {
  // Corner 1 becomes the origin of the rectangle and corner 3 lies opposite, so their difference
  // is its size.
  const auto [corner] = place.WorldCorners();
  const Vector2 begin = Renderer::ToWindow(corner[1]), end = Renderer::ToWindow(corner[3]);
  return {int(begin.x), int(begin.y), int(end.x - begin.x), int(end.y - begin.y)};
}

/// It comes and goes with the field that is typed into, which the system moves out of its way. Who sends it
/// away leaves the field, so that the next tap there brings it back.
void ShowKeyboard() {
  static Ref<TextInput> field;
  if (!SDL_HasScreenKeyboardSupport()) return;

  // The field was typed into, yet text input has ended: the player has sent the keyboard away.
  if (field && !SDL_IsTextInputActive()) field->Blur();
  const TextInput* before = field.get();
  field = TextInput::Focused();
  if (!field && SDL_IsTextInputActive()) SDL_StopTextInput();
  // Only a change of field goes further. A move from one field to another passes too, and tells
  // the system the new place.
  if (!field || field.get() == before) return;
  const SDL_Rect rect = GetRectInWindow(field->Place());
  SDL_SetTextInputRect(&rect);
  SDL_StartTextInput();
}

// --- the window and its loop

/// The driver gets pictures in the meantime.
void RestUntil(double time) {
  Guarded(Atlas::HandOver);
  // When the time has passed already, the duration is negative and sleep_for returns at once.
  std::this_thread::sleep_for(std::chrono::duration<double>(time - Clock::RealTime()));
}

/// Waits until the next frame is due.
void KeepFrameRate() {
  static FramePace pace;
  const int frames = Device::TargetFrameRate() ? Device::TargetFrameRate() : MOST_FRAMES;
  RestUntil(pace.Next(Clock::RealTime(), frames, Renderer::RefreshRate()));
}

bool g_develops = false;
std::function<bool()> g_isLoading = [] { return false; };

void Play() {
  double lastFrame = Clock::RealTime(), nextPicture = 0;
  while (!World::HasQuit()) {
    const double now = Clock::RealTime();
    // The exchange gives the time of the last frame and stores the present one: from 10.000 to
    // 10.016 the world moves by 0.016 seconds.
    World::Step(now - std::exchange(lastFrame, now), TakeEvents);
    if (World::IsAsleep()) {
      // Without a place to put it, the event stays in the queue, and TakeEvents gets it in the
      // next step.
      SDL_WaitEvent(nullptr);
      lastFrame = Clock::RealTime();  // hours in the background are no frame, for game time or the frame rate
      continue;
    }
    ShowKeyboard();
    const bool hurries = g_isLoading();
    // During a start-up most steps end here without a picture. After one finished at second 2.000,
    // the next is drawn from about 2.033 on.
    if (hurries && Clock::RealTime() < nextPicture) {
      RestUntil(Clock::RealTime() + HURRIED_REST);
      continue;
    }
    Guarded(Drawing::DrawFrame);
    nextPicture = Clock::RealTime() + HURRIED_PICTURE_PERIOD;
    if (!hurries) KeepFrameRate();
  }
  // The scene goes down here, while the globals that its hooks may use still exist; at the
  // program's exit their order would be uncertain.
  World::Clear();
}

}  // namespace

int Run(int argc, char** argv, Options options) {
  const auto line = ReadCommandLine(argc, argv);
  if (!line) return 2;
  if (line->help) {
    fmt::print("{}", HELP);
    return 0;
  }
  Log::SetQuiet(!line->verbose);
  ReserveHeap();
  try {
    // Must come before OpenSettings, which reads from this folder.
    if (!line->data.empty()) Files::SetDataFolder(line->data);
    OpenSettings();
    if (line->device.empty())
      TakeSystemLanguage(options.languages);
    else
      Device::Use(Device::ReadProfile(line->device));
    // Comes after the device is chosen, as it marks the profile that is then in use.
    if (line->develops) EnterDevelopmentMode();
    const std::string& firstScene = line->scene.empty() ? options.firstScene : line->scene;
    // Throws for an unknown template, so the one looked up in the next line exists.
    SetFirstScene(firstScene);
    Image::PrepareAll(*Templates::Find(firstScene));  // while the window opens
  } catch (const std::exception& error) {
    Complain(options.title, fmt::format("{} cannot start: {}.", options.title, error.what()));
    return 1;
  }
  try {
    Renderer::OpenWindow(options.title, line->size.value_or(Device::Profile().screenSize));
  } catch (const std::exception& error) {
    Complain(options.title, fmt::format("{} cannot open a window here: {}.", options.title, error.what()));
    return 1;
  }
  Renderer::SetIcon(*Sprite::Load(options.icon));
  // Only asks for the scene: the first step of Play makes it, at its end.
  World::Reload();
  Play();
  return 0;
}

void Quit() {
  World::RequestQuit();
}

void EnterDevelopmentMode() {
  g_develops = Device::Profile().isEditor = true;
}

bool IsInDevelopmentMode() {
  return g_develops;
}

void HurryWhile(std::function<bool()> isLoading) {
  // Play calls this after each step that leaves the world awake, so it must be quick and must not
  // be an empty function.
  g_isLoading = std::move(isLoading);
}

std::string GetParameter(const std::string& name, std::string fallback) {
  const auto found = g_parameters.find(name);
  return found == g_parameters.end() ? fallback : found->second;
}

void SetParameter(const std::string& name, std::string value) {
  g_parameters[name] = std::move(value);
}

void SetFirstScene(const std::string& name) {
  if (!Templates::Find(name)) throw std::runtime_error("there is no template \"" + name + '"');
  // The name is captured as a copy, for the function is called again at each reload, long after
  // this call.
  World::SetFirstScene([name] { Template<>(name).Copy(); });
}

}  // namespace App
