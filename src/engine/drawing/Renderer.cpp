#include "engine/drawing/Renderer.h"

#include <SDL.h>
#include <SDL_opengl.h>

#include "engine/core/Log.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/World.h"

namespace {

SDL_Window* g_window = nullptr;
SDL_Renderer* g_renderer = nullptr;
bool g_isVisible = false;

[[noreturn]] void Fail(const std::string& what) {
  throw std::runtime_error(what + ": " + SDL_GetError());
}

/// The driver may be out of memory, or know no texture of that size. It is asked again in each frame, and the
/// log told once.
void ReportMissing() {
  static bool isKnown = false;
  if (!std::exchange(isKnown, true)) Log::Error(std::string("Cannot draw a picture: ") + SDL_GetError());
}

void Make(const std::string& title, int width, int height, Uint32 flags) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("There is no display");
  g_window =
      SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!g_window) Fail("Cannot open a window");

  const Uint32 wait = flags & SDL_WINDOW_HIDDEN ? 0 : SDL_RENDERER_PRESENTVSYNC;
  g_renderer = SDL_CreateRenderer(g_window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE | wait);
  SDL_RendererInfo info{};
  if (g_renderer) SDL_GetRendererInfo(g_renderer, &info);
  // The software renderer has neither our blend modes nor smooth edges.
  if (!g_renderer || info.flags & SDL_RENDERER_SOFTWARE)
    Fail("Cannot draw without OpenGL (libgl1-mesa-dri has one)");
}

void FollowSize() {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(g_renderer, &width, &height);
  if (width > 0 && height > 0) World::SetScreenSize({float(width), float(height)});
}

int WatchSize(void*, SDL_Event* event) {
  if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_SIZE_CHANGED) FollowSize();
  return 0;
}

// --- textures

/// What SDL has no words for: it knows no reduced versions of a texture. Works on the one that is bound.
struct OpenGl {
  template <class Function>
  static Function* Find(const char* name) {
    auto* const function = reinterpret_cast<Function*>(SDL_GL_GetProcAddress(name));
    if (!function) Fail("Cannot draw without OpenGL");
    return function;
  }

  decltype(glTexParameteri)* setParameter = Find<decltype(glTexParameteri)>("glTexParameteri");
  decltype(glTexParameterf)* setNumber = Find<decltype(glTexParameterf)>("glTexParameterf");
  decltype(glPixelStorei)* setLayout = Find<decltype(glPixelStorei)>("glPixelStorei");
  decltype(glTexImage2D)* reserve = Find<decltype(glTexImage2D)>("glTexImage2D");
  decltype(glTexSubImage2D)* write = Find<decltype(glTexSubImage2D)>("glTexSubImage2D");
  decltype(glGetError)* takeError = Find<decltype(glGetError)>("glGetError");
};

/// While it lives, a texture can be changed; what SDL was still to draw with it has been drawn.
class Binding {
 public:
  explicit Binding(SDL_Texture* texture) : m_texture(texture) {
    if (SDL_GL_BindTexture(texture, nullptr, nullptr) != 0) Fail("Cannot draw a picture");
  }
  Binding(const Binding&) = delete;
  ~Binding() { SDL_GL_UnbindTexture(m_texture); }

  /// False when the driver has no room for that.
  bool SetSize(int width, int height) const {
    Gl().takeError();  // it keeps only the first
    const int reductions = Texture::ReductionsOf(width, height);
    Gl().setParameter(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    Gl().setParameter(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, reductions);
    // Always the smallest version that is not smaller than what is drawn: any share of the next one blurs
    // icons. At -0.5 the two would take turns along an edge that is drawn at exactly half its size, as all
    // are in a window of 540 x 960.
    Gl().setNumber(GL_TEXTURE_2D, GL_TEXTURE_LOD_BIAS, -0.55f);
    for (int level = 0; level <= reductions; ++level)
      Gl().reserve(GL_TEXTURE_2D, level, GL_RGBA, std::max(width >> level, 1), std::max(height >> level, 1),
                   0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    return Gl().takeError() == GL_NO_ERROR;
  }

  /// The next rows, and tells how many pixels they have. With the picture's own reduced versions: the driver
  /// would reduce the whole atlas for each new letter.
  size_t WriteMoreOf(Texture::Patch& patch) const {
    constexpr int PIXELS = 1 << 18, ROWS_OF_ONE_REDUCED = 1 << Texture::REDUCTIONS;
    const auto& [width, height, pixels] = patch.versions[0];
    const int rows = (PIXELS / width / ROWS_OF_ONE_REDUCED + 1) * ROWS_OF_ONE_REDUCED;
    const int begin = patch.rowsDone, end = std::min(begin + rows, height);

    Gl().setLayout(GL_UNPACK_ROW_LENGTH, 0);
    int level = 0;
    for (const Bitmap& version : patch.versions) {
      const int first = begin >> level, beyond = end == height ? version.height : end >> level;
      Gl().write(GL_TEXTURE_2D, level, patch.x >> level, (patch.y >> level) + first, version.width,
                 beyond - first, GL_RGBA, GL_UNSIGNED_BYTE,
                 version.pixels.data() + size_t(first) * version.width);
      ++level;
    }
    patch.rowsDone = end;
    return size_t(end - begin) * width;
  }

 private:
  static const OpenGl& Gl() {
    static const OpenGl gl;
    return gl;
  }

  SDL_Texture* m_texture;
};

/// SDL is told of a single pixel: it draws triangles without regard to the size, and the driver would reserve
/// all of it once without the reduced versions and once with them.
std::shared_ptr<void> MakeHandle(const Texture& texture) {
  SDL_Texture* made =
      SDL_CreateTexture(Renderer::Get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 1, 1);
  if (!made) return nullptr;
  const std::shared_ptr<SDL_Texture> handle(made, SDL_DestroyTexture);
  SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
  if (Binding(made).SetSize(texture.Width(), texture.Height())) return handle;
  SDL_SetError("there is no room for %d x %d pixels", texture.Width(), texture.Height());
  return nullptr;
}

/// Null, with an error in the log, when the driver has no room for it.
SDL_Texture* HandleOf(Texture& texture) {
  if (!texture.handle) texture.handle = MakeHandle(texture);
  if (!texture.handle) ReportMissing();
  return static_cast<SDL_Texture*>(texture.handle.get());
}

}  // namespace

bool Renderer::HasDisplay() {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return driver != "offscreen" && driver != "dummy";
}

void Renderer::OpenWindow(const std::string& title, Vector2 size) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("There is no display");
  // SDL would play on unseen, with the player's folder locked.
  if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && !HasDisplay()) throw std::runtime_error("There is no display");
  SDL_Rect room{0, 0, int(size.x), int(size.y)};
  SDL_GetDisplayUsableBounds(0, &room);
  const float scale = std::min({1.f, 0.9f * room.w / size.x, 0.9f * room.h / size.y});
  Make(title, int(size.x * scale), int(size.y * scale), SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  g_isVisible = true;
  FollowSize();
  SDL_AddEventWatch(WatchSize, nullptr);
}

void Renderer::SetIcon(const Sprite& sprite) {
  Bitmap picture = sprite.Decode();
  SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), picture.width, picture.height,
                                                         32, picture.width * 4, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(g_window, icon);
  SDL_FreeSurface(icon);
}

bool Renderer::HasWindow() {
  return g_isVisible;
}

/// Screen pixels that one of the window's own units has.
static Vector2 GetDensity() {
  int width = 1, height = 1;
  if (g_window) SDL_GetWindowSize(g_window, &width, &height);
  const Vector2 screen = World::ScreenSize();
  return {screen.x / float(width), screen.y / float(height)};
}

Vector2 Renderer::FromWindow(Vector2 point) {
  const Vector2 density = GetDensity();
  return {point.x * density.x, World::ScreenSize().y - point.y * density.y};
}

Vector2 Renderer::ToWindow(Vector2 screen) {
  const Vector2 density = GetDensity();
  return {screen.x / density.x, (World::ScreenSize().y - screen.y) / density.y};
}

int Renderer::RefreshRate() {
  SDL_DisplayMode mode{};
  if (!g_window || SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(g_window), &mode) != 0) return 0;
  return mode.refresh_rate;
}

SDL_Renderer* Renderer::Get() {
  if (!g_renderer) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // Nobody asks SDL here whether the process was told to end.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    Make("Ringspell", 64, 64, SDL_WINDOW_HIDDEN);
  }
  return g_renderer;
}

Renderer::Target Renderer::MakeTarget(int width, int height) {
  Target target(SDL_CreateTexture(Get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height),
                SDL_DestroyTexture);
  if (!target) ReportMissing();
  return target;
}

SDL_Texture* Renderer::Upload(Texture& texture) {
  SDL_Texture* const handle = HandleOf(texture);
  if (handle) Upload(texture, SIZE_MAX);
  return handle;
}

size_t Renderer::Upload(Texture& texture, size_t mostPixels) {
  auto& patches = texture.patches;
  if (patches.empty()) return 0;
  SDL_Texture* const handle = HandleOf(texture);
  if (!handle) return 0;

  const Binding binding(handle);
  size_t pixels = 0;
  auto patch = patches.begin();
  while (patch != patches.end() && pixels < mostPixels) {
    pixels += binding.WriteMoreOf(*patch);
    if (patch->rowsDone == patch->versions[0].height) ++patch;
  }
  patches.erase(patches.begin(), patch);
  return pixels;
}
