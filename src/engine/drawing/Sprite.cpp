#include "engine/drawing/Sprite.h"

#include <SDL_image.h>

#include <cstring>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Atlas.h"

REGISTER_TYPE(Sprite)

// --- pictures

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

constexpr uint32_t LONGEST_SIDE = 4096;  // pixels

uint32_t NumberAt(std::string_view bytes, size_t at, size_t length) {
  if (at + length > bytes.size()) throw std::runtime_error("the picture is cut off");
  uint32_t number = 0;
  for (const char byte : bytes.substr(at, length)) number = number << 8 | uint8_t(byte);
  return number;
}

/// As the file's head announces it: a few bytes can ask the decoder for gigabytes.
std::pair<uint32_t, uint32_t> AnnouncedSize(std::string_view bytes) {
  if (bytes.starts_with("\x89PNG")) return {NumberAt(bytes, 16, 4), NumberAt(bytes, 20, 4)};
  if (!bytes.starts_with("\xff\xd8")) throw std::runtime_error("neither PNG nor JPEG");
  for (size_t at = 2;; at += 2 + NumberAt(bytes, at + 2, 2)) {
    const uint32_t marker = NumberAt(bytes, at, 2);
    if (marker >= 0xffc0 && marker <= 0xffc2)  // the frame's head
      return {NumberAt(bytes, at + 7, 2), NumberAt(bytes, at + 5, 2)};
    const bool isSegment = marker == 0xffc4 || (marker >= 0xffdb && marker < 0xffff);
    if (!isSegment) throw std::runtime_error("a JPEG file of an unknown kind");
  }
}

/// The decoder never notices the end of the bytes: it would read the last chunk of a cut-off file for ever.
void RequireWholePng(std::string_view bytes) {
  constexpr size_t SIGNATURE = 8, AROUND_CHUNK = 12;  // length, kind and checksum
  constexpr uint32_t LAST_KIND = 0x49454e44;          // "IEND"
  for (size_t at = SIGNATURE; NumberAt(bytes, at + 4, 4) != LAST_KIND;)
    at += AROUND_CHUNK + NumberAt(bytes, at, 4);
}

Surface DecodeSurface(const std::string& bytes) {
  const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(
      SDL_RWFromConstMem(bytes.data(), int(bytes.size())), SDL_RWclose);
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

/// Keeps the large textures that were asked for last, so that going to and fro between screens decodes
/// nothing.
void NoteUse(const std::shared_ptr<const Texture>& texture) {
  constexpr size_t MOST_PIXELS = 10 << 20;
  static auto& recent =
      *new std::vector<std::shared_ptr<const Texture>>;  // they need the renderer to the end

  std::erase(recent, texture);
  recent.insert(recent.begin(), texture);
  size_t pixels = 0;
  std::erase_if(recent, [&](const auto& kept) {
    return (pixels += size_t(kept->Width()) * kept->Height()) > MOST_PIXELS;
  });
}

// --- as assets

/// What the document "SpriteShapes" says of a picture beyond its pixels. A pack may bring its own.
struct SpriteShape {
  Sides slice, outset;
  Vector2 pivot{0.5f, 0.5f};
  bool isPassing = false;  ///< seen for a while only, so that a place in the atlas would be wasted on it

  BOOST_DESCRIBE_CLASS(SpriteShape, (), (slice, outset, pivot, isPassing), (), ())
};

SpriteShape ShapeOf(const std::string& name) {
  using Shapes = std::map<std::string, SpriteShape>;
  static std::shared_ptr<TextAsset> lastRead;
  static Shapes shapes;
  if (const auto document = Assets::Load<TextAsset>("SpriteShapes"); document != lastRead) {
    Shapes read;
    if (document) CodecFor<Shapes>::Read(JsonDocument(document->text).Root(), read);
    shapes = std::move(read);
    lastRead = document;
  }
  const auto found = shapes.find(name);
  return found == shapes.end() ? SpriteShape() : found->second;
}

std::shared_ptr<Sprite> MakeAsset(const AssetFile& file) {
  const SpriteShape shape = ShapeOf(file.name);
  const auto sprite = std::make_shared<Sprite>();
  sprite->SetPicture(file.read());
  sprite->slice = shape.slice;
  sprite->outset = shape.outset;
  sprite->pivot = shape.pivot;
  return sprite;
}
const Assets::Registration g_png(".png", MakeAsset), g_jpeg(".jpg", MakeAsset);

}  // namespace

REGISTER_TYPE(SpriteShape)

void Sprite::SetPicture(std::string bytes) {
  if (bytes.starts_with("\x89PNG")) RequireWholePng(bytes);
  const auto [width, height] = AnnouncedSize(bytes);
  if (std::max(width, height) > LONGEST_SIDE) throw std::runtime_error("the picture is too large");
  if (std::min(width, height) == 0) throw std::runtime_error("the picture is empty");
  size = {float(width), float(height)};
  m_picture = std::move(bytes);
}

void Sprite::SetTexture(std::shared_ptr<const Texture> texture) {
  m_texture = std::move(texture);
  m_uv = {0, 0, 1, 1};
}

std::shared_ptr<const Texture> Sprite::GetTexture() const {
  if (m_texture || m_picture.empty()) return m_texture;
  if (auto large = m_largeTexture.lock()) return NoteUse(large), large;
  try {
    return MakeTexture(Decode());
  } catch (const std::exception& error) {
    Log::Error("Cannot read the picture " + name + ": " + error.what());
    return m_texture = std::make_shared<Texture>(1, 1);
  }
}

const Rect& Sprite::GetUV() const {
  GetTexture();
  return m_uv;
}

Bitmap Sprite::Decode() const {
  const Surface surface = DecodeSurface(m_picture);
  return {surface->w, surface->h, PremultipliedPixels(*surface)};
}

std::shared_ptr<const Texture> Sprite::MakeTexture(Bitmap bitmap) const {
  if (!Atlas::Takes(bitmap) || ShapeOf(name).isPassing) {
    const auto large = std::make_shared<const Texture>(std::move(bitmap));
    m_largeTexture = large;
    NoteUse(large);
    return large;
  }
  const auto [texture, x, y] = Atlas::Add(bitmap);
  const float pageWidth = float(texture->Width()), pageHeight = float(texture->Height());
  m_uv = {x / pageWidth, y / pageHeight, bitmap.width / pageWidth, bitmap.height / pageHeight};
  return m_texture = texture;
}

std::shared_ptr<Sprite> Sprite::Load(std::string_view name) {
  if (auto sprite = Assets::Require<Sprite>(name)) return sprite;
  return Assets::Load<Sprite>("MissingSprite");
}

std::shared_ptr<Sprite> Sprite::FromPicture(const std::string& bytes, std::string name) {
  try {
    const auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->SetPicture(bytes);
    sprite->MakeTexture(sprite->Decode());
    return sprite;
  } catch (const std::exception& error) {
    Log::Error("Cannot read the picture " + name + ": " + error.what());
    return nullptr;
  }
}
