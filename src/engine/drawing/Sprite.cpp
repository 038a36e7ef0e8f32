#include "engine/drawing/Sprite.h"

#include <SDL_image.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Atlas.h"

REGISTER_TYPE(Sprite)

// --- textures

Texture::Texture(int width, int height) : Texture(width, height, std::vector<uint32_t>(width * height)) {}

Texture::Texture(int width, int height, std::vector<uint32_t> pixels)
    : changedRows{0, height}, m_width(width), m_height(height), m_pixels(std::move(pixels)) {
  if (m_pixels.size() != size_t(width) * height)
    throw std::logic_error("a texture's pixels do not match its size");
}

void Texture::Write(int x, int y, int width, int height, std::span<const uint32_t> pixels) {
  if (x < 0 || y < 0 || x + width > m_width || y + height > m_height ||
      pixels.size() != size_t(width) * height)
    throw std::logic_error("a part does not fit its texture");
  for (int row = 0; row < height; ++row)
    std::copy_n(pixels.begin() + row * width, width, m_pixels.begin() + (y + row) * m_width + x);

  if (changedRows.begin == changedRows.end) changedRows = {y, y};
  changedRows = {std::min(changedRows.begin, y), std::max(changedRows.end, y + height)};
}

// --- pictures

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface Decode(const std::string& bytes) {
  const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(
      SDL_RWFromConstMem(bytes.data(), int(bytes.size())), SDL_RWclose);
  if (!source) throw std::runtime_error("an empty picture");
  const Surface decoded(IMG_isPNG(source.get()) ? IMG_LoadPNG_RW(source.get()) : IMG_LoadJPG_RW(source.get()),
                        SDL_FreeSurface);
  Surface surface(decoded ? SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
                  SDL_FreeSurface);
  if (!surface) throw std::runtime_error(SDL_GetError());
  return surface;
}

/// Colours are kept multiplied by their alpha, so that edges blend without dark fringes.
std::vector<uint32_t> PremultipliedPixels(const SDL_Surface& surface) {
  std::vector<uint32_t> pixels(size_t(surface.w) * surface.h);
  for (int y = 0; y < surface.h; ++y)
    std::memcpy(&pixels[size_t(y) * surface.w], static_cast<const char*>(surface.pixels) + y * surface.pitch,
                size_t(surface.w) * 4);
  for (uint32_t& pixel : pixels) {
    uint8_t* const parts = reinterpret_cast<uint8_t*>(&pixel);
    for (int i = 0; i < 3; ++i) parts[i] = uint8_t((parts[i] * parts[3] + 127) / 255);
  }
  return pixels;
}

/// Throws what is wrong with the picture.
std::shared_ptr<Sprite> MakeSprite(const std::string& bytes, std::string name) {
  const Surface surface = Decode(bytes);
  const int width = surface->w, height = surface->h;
  std::vector<uint32_t> pixels = PremultipliedPixels(*surface);

  auto sprite = std::make_shared<Sprite>();
  sprite->name = std::move(name);
  sprite->size = {float(width), float(height)};
  if (std::max(width, height) > Atlas::LARGEST) {
    sprite->texture = std::make_shared<Texture>(width, height, std::move(pixels));
    return sprite;
  }
  const auto [texture, x, y] = Atlas::Add(width, height, pixels);
  const float pageWidth = float(texture->Width()), pageHeight = float(texture->Height());
  sprite->uv = {x / pageWidth, y / pageHeight, width / pageWidth, height / pageHeight};
  sprite->texture = texture;
  return sprite;
}

// --- the built-in ones

/// What art/sprites.json says of a picture beyond its pixels.
struct SpriteShape {
  std::string file;  // below art/
  Sides slice, outset;
  Vector2 pivot{0.5f, 0.5f};

  BOOST_DESCRIBE_CLASS(SpriteShape, (), (file, slice, outset, pivot), (), ())
};
using SpriteShapes = std::map<std::string, SpriteShape>;

std::string ArtFolder() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "resources/art/";
}

SpriteShapes ReadShapes() {
  SpriteShapes shapes;
  std::ifstream file(ArtFolder() + "sprites.json");
  const JsonDocument document(std::string(std::istreambuf_iterator<char>(file), {}));
  CodecFor<SpriteShapes>::Read(document.Root(), shapes);
  return shapes;
}

std::shared_ptr<Sprite> LoadBuiltIn(std::string_view name) {
  static const SpriteShapes& shapes = *new SpriteShapes(ReadShapes());
  static auto& loaded = *new std::map<std::string, std::shared_ptr<Sprite>>;
  const auto shape = shapes.find(std::string(name));
  if (shape == shapes.end()) return nullptr;
  auto& sprite = loaded[shape->first];
  if (sprite) return sprite;
  std::ifstream file(ArtFolder() + "" + shape->second.file);
  sprite = MakeSprite(std::string(std::istreambuf_iterator<char>(file), {}), shape->first);
  sprite->slice = shape->second.slice;
  sprite->outset = shape->second.outset;
  sprite->pivot = shape->second.pivot;
  return sprite;
}

}  // namespace

REGISTER_TYPE(SpriteShape)

std::shared_ptr<Sprite> Sprite::Load(std::string_view name) {
  if (auto sprite = LoadBuiltIn(name)) return sprite;
  Log::Error("There is no sprite \"" + std::string(name) + '"');
  return LoadBuiltIn("MissingSprite");
}

std::shared_ptr<Sprite> Sprite::FromPicture(const std::string& bytes, std::string name) {
  try {
    return MakeSprite(bytes, name);
  } catch (const std::exception& error) {
    Log::Error("Cannot read the picture " + name + ": " + error.what());
    return nullptr;
  }
}
