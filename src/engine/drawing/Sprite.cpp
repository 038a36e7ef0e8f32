#include "engine/drawing/Sprite.h"

#include <SDL_image.h>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Texture.h"
#include "engine/system/Files.h"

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

/// Each scan of a JPEG file goes over the whole picture, and takes no more than 31 bytes.
void RequireFewScans(std::string_view bytes) {
  constexpr int MOST_SCANS = 30;
  constexpr std::string_view SCAN = "\xff\xda";
  int scans = 0;
  for (size_t at = 0; (at = bytes.find(SCAN, at)) != bytes.npos; at += SCAN.size())
    if (++scans > MOST_SCANS) throw std::runtime_error("the picture has too many scans");
}

/// Throws unless the decoder can be trusted with the file.
Vector2 CheckedSize(std::string_view bytes) {
  (bytes.starts_with("\x89PNG") ? RequireWholePng : RequireFewScans)(bytes);
  const auto [width, height] = AnnouncedSize(bytes);
  if (std::max(width, height) > LONGEST_SIDE) throw std::runtime_error("the picture is too large");
  if (std::min(width, height) == 0) throw std::runtime_error("the picture is empty");
  return {float(width), float(height)};
}

Surface DecodeSurface(const std::string& bytes) {
  [[maybe_unused]] static const int ready = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);  // by one thread only
  const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(
      SDL_RWFromConstMem(bytes.data(), int(bytes.size())), SDL_RWclose);
  Surface surface(IMG_isPNG(source.get()) ? IMG_LoadPNG_RW(source.get()) : IMG_LoadJPG_RW(source.get()),
                  SDL_FreeSurface);
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!surface) throw std::runtime_error(SDL_GetError());
  return surface;
}

/// Colours are kept multiplied by their alpha, so that edges blend without dark fringes.
Bitmap Premultiplied(const SDL_Surface& surface) {
  std::vector<uint32_t> pixels;
  pixels.reserve(size_t(surface.w) * surface.h);
  for (int y = 0; y < surface.h; ++y) {
    const auto* row = static_cast<const uint32_t*>(surface.pixels) + y * surface.pitch / 4;
    pixels.insert(pixels.end(), row, row + surface.w);
  }
  for (uint32_t& pixel : pixels) {
    uint8_t* const parts = reinterpret_cast<uint8_t*>(&pixel);
    if (pixel == 0 || parts[3] == 255) continue;
    for (int i = 0; i < 3; ++i) parts[i] = uint8_t((parts[i] * parts[3] + 127) / 255);
  }
  return {surface.w, surface.h, std::move(pixels)};
}

std::string Unreadable(const std::string& name, const std::exception& error) {
  return "Cannot read the picture " + name + ": " + error.what();
}

/// A picture's file: where it lies on the disk, or else its bytes.
struct PictureFile {
  std::string name, diskPath, bytes;
  Vector2 size;

  /// Touches nothing but the file, so that any thread may do it.
  Bitmap Decode() const try {
    const auto read = diskPath.empty() ? bytes : Files::Read(diskPath);
    if (!read || CheckedSize(*read) != size) throw std::runtime_error("the file has gone or changed");
    return Premultiplied(*DecodeSurface(*read));
  } catch (const std::exception& error) {
    throw std::runtime_error(Unreadable(name, error));
  }
};

// --- as assets

/// What the document "SpriteShapes" says of a picture beyond its pixels. A pack may bring its own.
struct SpriteShape {
  Sides slice, outset;
  Vector2 pivot{0.5f, 0.5f};

  BOOST_DESCRIBE_CLASS(SpriteShape, (), (slice, outset, pivot), (), ())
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
  sprite->SetFile(file);
  sprite->slice = shape.slice;
  sprite->outset = shape.outset;
  sprite->pivot = shape.pivot;
  return sprite;
}
const Assets::Registration g_registration(".png", MakeAsset);

}  // namespace

REGISTER_TYPE(SpriteShape)

struct Sprite::Source {
  std::shared_ptr<const PictureFile> file;
  Atlas::Ticket ticket;
};

void Sprite::SetFile(const AssetFile& file) {
  std::string bytes = file.read();
  size = CheckedSize(bytes);
  if (!file.diskPath.empty()) bytes.clear();
  m_source = std::make_shared<Source>();
  m_source->file =
      std::make_shared<PictureFile>(PictureFile{file.name, file.diskPath, std::move(bytes), size});
}

void Sprite::Prepare() const {
  if (!m_source || m_source->ticket.Renew()) return;
  const auto& file = m_source->file;
  m_source->ticket = Atlas::Add(int(file->size.x), int(file->size.y), std::bind(&PictureFile::Decode, file));
}

Atlas::Picture Sprite::GetPicture() const {
  Prepare();
  return m_source ? m_source->ticket.GetPicture() : Atlas::Picture();
}

Bitmap Sprite::Decode() const {
  if (!m_source) throw std::runtime_error("the sprite has no picture");
  return m_source->file->Decode();
}

std::shared_ptr<Sprite> Sprite::Load(std::string_view name) {
  if (auto sprite = Assets::Require<Sprite>(name)) return sprite;
  return Assets::Load<Sprite>("MissingSprite");
}

std::shared_ptr<Sprite> Sprite::FromPicture(const std::string& bytes, std::string name) {
  try {
    const auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->SetFile({.name = name, .read = [&] { return bytes; }});
    sprite->m_source->ticket = Atlas::Add(Premultiplied(*DecodeSurface(bytes)));
    return sprite;
  } catch (const std::exception& error) {
    Log::Error(Unreadable(name, error));
    return nullptr;
  }
}
