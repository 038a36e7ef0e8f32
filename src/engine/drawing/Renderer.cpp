#include "engine/drawing/Renderer.h"

#include <SDL.h>
#include <SDL_opengl.h>

#include <cstring>

#include "engine/scene/World.h"

namespace {

SDL_Window* g_window = nullptr;
SDL_Renderer* g_renderer = nullptr;
bool g_isVisible = false;

[[noreturn]] void Fail(const std::string& what) {
  throw std::runtime_error(what + ": " + SDL_GetError());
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

/// Makes smaller versions of a texture, which SDL itself never does: pictures much reduced would flicker and
/// fray.
void MakeReducedVersions(SDL_Texture* texture) {
  static const auto generate = PFNGLGENERATEMIPMAPPROC(SDL_GL_GetProcAddress("glGenerateMipmap"));
  static const auto setParameter =
      reinterpret_cast<void(APIENTRY*)(GLenum, GLenum, GLint)>(SDL_GL_GetProcAddress("glTexParameteri"));
  static const auto setNumber =
      reinterpret_cast<void(APIENTRY*)(GLenum, GLenum, GLfloat)>(SDL_GL_GetProcAddress("glTexParameterf"));
  if (!generate || !setParameter || !setNumber || SDL_GL_BindTexture(texture, nullptr, nullptr) != 0) return;
  setParameter(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  // Always the smallest version that is not smaller than what is drawn: any share of the next one blurs
  // icons.
  setNumber(GL_TEXTURE_2D, GL_TEXTURE_LOD_BIAS, -0.5f);
  setParameter(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 3);  // in smaller ones the atlas's pictures would mix
  generate(GL_TEXTURE_2D);
  SDL_GL_UnbindTexture(texture);
}

}  // namespace

void Renderer::OpenWindow(const std::string& title, Vector2 size) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("There is no display");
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

Vector2 Renderer::FromWindow(Vector2 point) {
  int width = 1, height = 1;
  if (g_window) SDL_GetWindowSize(g_window, &width, &height);
  const Vector2 screen = World::ScreenSize();
  return {point.x * screen.x / width, screen.y - point.y * screen.y / height};
}

SDL_Renderer* Renderer::Get() {
  if (!g_renderer) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    Make("Ringspell", 64, 64, SDL_WINDOW_HIDDEN);
  }
  return g_renderer;
}

Renderer::Target Renderer::MakeTarget(int width, int height) {
  Target target(SDL_CreateTexture(Get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height),
                SDL_DestroyTexture);
  if (!target) Fail("Cannot draw a picture");
  return target;
}

static void Update(SDL_Texture* texture, const Texture::Patch& patch) {
  const SDL_Rect place{patch.x, patch.y, patch.bitmap.width, patch.bitmap.height};
  SDL_UpdateTexture(texture, &place, patch.bitmap.pixels.data(), place.w * 4);
}

SDL_Texture* Renderer::Upload(const Texture& texture) {
  const int width = texture.Width(), height = texture.Height();
  const std::vector<Texture::Patch> patches = texture.TakePatches();
  if (!texture.handle) {
    SDL_Texture* made =
        SDL_CreateTexture(Get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
    if (!made) Fail("Cannot draw a picture");
    SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
    texture.handle = std::shared_ptr<void>(
        made, [](void* handle) { SDL_DestroyTexture(static_cast<SDL_Texture*>(handle)); });
    const size_t pixels = size_t(width) * height;
    if (patches.empty() || patches.front().bitmap.pixels.size() < pixels)
      Update(made, {0, 0, {width, height, std::vector<uint32_t>(pixels)}});
  }
  auto* const handle = static_cast<SDL_Texture*>(texture.handle.get());
  for (const Texture::Patch& patch : patches) Update(handle, patch);
  if (!patches.empty()) MakeReducedVersions(handle);
  return handle;
}
