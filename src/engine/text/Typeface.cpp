/*
 * Reads one face of a font file with two libraries: HarfBuzz tells the metrics, which characters
 * there are and how text is shaped, and FreeType draws glyphs. Open finds the face and hands both
 * handles to the constructor, which takes the metrics. Shape returns measures in parts of the font
 * size; Draw returns coverage in pixels, thickened along the traced edge when there is an outline.
 * Shape reuses one buffer and Draw sets the size of the shared face, so calls must not overlap in
 * several threads.
 */
#include "engine/text/Typeface.h"

#include <ft2build.h>
#include <hb-ot.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <filesystem>

#include "engine/core/Log.h"

namespace {

// Makes a C library's release function the deleter of a unique_ptr, without a function pointer
// stored in each handle.
template <auto destroy>
struct Destroy {
  template <class T>
  void operator()(T* object) const {
    destroy(object);
  }
};
template <class T, auto destroy>
using Handle = std::unique_ptr<T, Destroy<destroy>>;

/// Never closed: it would take faces with it that other statics still hold.
FT_Library FreeType() {
  static const FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

std::string FamilyName(hb_face_t* face) {
  char name[100];
  unsigned length = sizeof name;
  // `length` goes in as the room in the buffer and comes out as the length of the name.
  hb_ot_name_get_utf8(face, HB_OT_NAME_ID_FONT_FAMILY, HB_LANGUAGE_INVALID, &length, name);
  return {name, length};
}

/// Where the named face stands in a file that holds several; -1 when it isn't there.
int FindFace(hb_blob_t* blob, const std::string& name) {
  if (name.empty()) return 0;
  const int count = int(hb_face_count(blob));
  for (int i = 0; i < count; ++i) {
    const Handle<hb_face_t, hb_face_destroy> face(hb_face_create(blob, i));
    if (FamilyName(face.get()) == name) return i;
  }
  return -1;
}

// FreeType counts in 64ths of a pixel: a shift of 0.25 becomes 16.
FT_F26Dot6 ToFixed(float pixels) {
  return FT_F26Dot6(std::lround(pixels * 64));
}
Vector2 FromFixed(const FT_Vector& point) {
  return Vector2{float(point.x), float(point.y)} / 64;
}

struct Line {
  Vector2 from, to;
};

/// Follows a glyph's edge in short straight lines.
class EdgeTracer {
 public:
  static std::vector<Line> Trace(FT_Outline& outline) {
    static constexpr FT_Outline_Funcs STEPS{MoveTo, LineTo, CurveTo, LongCurveTo, 0, 0};
    EdgeTracer tracer;
    FT_Outline_Decompose(&outline, &STEPS, &tracer);
    return std::move(tracer.m_lines);
  }

 private:
  static int MoveTo(const FT_Vector* to, void* tracer) {
    static_cast<EdgeTracer*>(tracer)->m_at = FromFixed(*to);
    return 0;
  }
  static int LineTo(const FT_Vector* to, void* tracer) {
    static_cast<EdgeTracer*>(tracer)->Add(FromFixed(*to));
    return 0;
  }
  static int CurveTo(const FT_Vector* control, const FT_Vector* to, void* tracer) {
    auto& self = *static_cast<EdgeTracer*>(tracer);
    const Vector2 middle = FromFixed(*control), end = FromFixed(*to);
    // A curve with one control point is turned into one with two, each two thirds of the way to
    // it: from 0 to 6 with control 3, these are 2 and 4.
    self.AddCurve(Lerp(self.m_at, middle, 2 / 3.f), Lerp(end, middle, 2 / 3.f), end);
    return 0;
  }
  static int LongCurveTo(const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* tracer) {
    static_cast<EdgeTracer*>(tracer)->AddCurve(FromFixed(*first), FromFixed(*second), FromFixed(*to));
    return 0;
  }

  void Add(Vector2 to) { m_lines.push_back({std::exchange(m_at, to), to}); }
  void AddCurve(Vector2 first, Vector2 second, Vector2 end) {
    constexpr int PIECES = 8;
    // Kept aside, because Add moves m_at with each piece.
    const Vector2 start = m_at;
    for (int i = 1; i <= PIECES; ++i) {
      const float t = float(i) / PIECES, u = 1 - t;
      Add(start * (u * u * u) + first * (3 * u * u * t) + second * (3 * u * t * t) + end * (t * t * t));
    }
  }

  std::vector<Line> m_lines;
  Vector2 m_at;
};

float SquaredDistance(Vector2 point, const Line& line) {
  const auto dot = [](Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; };
  const Vector2 along = line.to - line.from, away = point - line.from;
  const float length = dot(along, along);
  // The nearest point is clamped to the line's ends; a line without length counts as a point. From
  // a line between (0, 0) and (10, 0) to (13, 4) it is 3 across and 4 up, hence 25.
  const Vector2 shortest = away - along * (length > 0 ? std::clamp(dot(away, along) / length, 0.f, 1.f) : 0);
  return dot(shortest, shortest);
}

/// Covers all pixels that are not farther than `width` from the glyph's edge, on both sides.
Typeface::Picture Thicken(const Typeface::Picture& glyph, const std::vector<Line>& edge, float width) {
  const float reach = width + 0.5f;  // half of a pixel there is still covered
  const int margin = int(std::ceil(reach));
  // `top` grows upward from the baseline, so the margin is added to it but taken from `left`.
  Typeface::Picture thick{
      glyph.width + 2 * margin, glyph.height + 2 * margin, glyph.left - margin, glyph.top + margin, {}};
  thick.coverage.resize(size_t(thick.width) * thick.height);
  for (int y = 0; y < glyph.height; ++y)
    std::copy_n(&glyph.coverage[y * glyph.width], glyph.width,
                &thick.coverage[(y + margin) * thick.width + margin]);

  const Vector2 corner{float(thick.left), float(thick.top)};
  for (const Line& line : edge) {
    const Vector2 from = line.from - corner, to = line.to - corner;  // y still points up
    // Only pixels near this line are visited. Rows count downward, so the highest y gives the top
    // row.
    const int left = std::max(int(std::min(from.x, to.x)) - margin, 0);
    const int right = std::min(int(std::max(from.x, to.x)) + margin, thick.width - 1);
    const int top = std::max(int(-std::max(from.y, to.y)) - margin, 0);
    const int bottom = std::min(int(-std::min(from.y, to.y)) + margin, thick.height - 1);
    for (int y = top; y <= bottom; ++y)
      for (int x = left; x <= right; ++x) {
        uint8_t& pixel = thick.coverage[y * thick.width + x];
        if (pixel == 255) continue;
        const float distance = SquaredDistance({float(x) + 0.5f, -float(y) - 0.5f}, {from, to});
        if (distance >= reach * reach) continue;
        // For a width of 2 the reach is 2.5: full up to 1.5 from the edge, half at 2, nothing at
        // 2.5. The maximum keeps lines that meet from adding up.
        pixel = std::max(pixel, uint8_t(std::min(reach - std::sqrt(distance), 1.f) * 255));
      }
  }
  return thick;
}

Typeface::Picture Render(FT_GlyphSlot glyph) {
  if (FT_Render_Glyph(glyph, FT_RENDER_MODE_NORMAL)) return {};
  const FT_Bitmap& bitmap = glyph->bitmap;
  Typeface::Picture picture{int(bitmap.width), int(bitmap.rows), glyph->bitmap_left, glyph->bitmap_top, {}};
  picture.coverage.reserve(bitmap.width * bitmap.rows);
  for (unsigned y = 0; y < bitmap.rows; ++y) {
    // Rows stand `pitch` bytes apart, which can be more than the width and is negative when they
    // run upward; hence the signed product.
    const uint8_t* row = bitmap.buffer + int(y) * bitmap.pitch;
    picture.coverage.insert(picture.coverage.end(), row, row + bitmap.width);
  }
  return picture;
}

}  // namespace

struct Typeface::Library {
  Handle<hb_blob_t, hb_blob_destroy> blob;
  Handle<hb_font_t, hb_font_destroy> font;
  Handle<FT_FaceRec_, FT_Done_Face> face;
};

std::shared_ptr<const Typeface> Typeface::Open(const std::string& file, const std::string& name) {
  auto library = std::make_unique<Library>();
  std::error_code error;
  if (std::filesystem::is_regular_file(file, error))  // a pipe or a device may have no end
    library->blob.reset(hb_blob_create_from_file_or_fail(file.c_str()));
  if (!library->blob) {
    Log::Error("The font file " + file + " is missing; its characters come from other fonts.");
    return nullptr;
  }
  // HarfBuzz and FreeType get the same index, so shaping and drawing agree on glyph numbers.
  const int index = FindFace(library->blob.get(), name);
  FT_Face face = nullptr;
  if (index < 0 || FT_New_Face(FreeType(), file.c_str(), index, &face)) {
    Log::Error("The font file " + file + " has no face \"" + name + "\" that can be read.");
    return nullptr;
  }
  library->face.reset(face);
  // The font holds a reference of its own, so this handle may go at the end of the function.
  const Handle<hb_face_t, hb_face_destroy> shaped(hb_face_create(library->blob.get(), index));
  library->font.reset(hb_font_create(shaped.get()));
  return std::shared_ptr<const Typeface>(new Typeface(std::move(library)));
}

Typeface::Typeface(std::unique_ptr<Library> library) : m_library(std::move(library)) {
  static uint32_t lastId = 0;
  m_id = ++lastId;

  hb_font_t* font = m_library->font.get();
  const float unitsPerEm = float(hb_face_get_upem(hb_font_get_face(font)));
  hb_font_extents_t extents{};
  hb_font_get_h_extents(font, &extents);
  // The descender is negative below the baseline: 800, -200 and 90 of 1000 units make 1.09.
  m_lineHeight = float(extents.ascender - extents.descender + extents.line_gap) / unitsPerEm;
  hb_position_t capHeight = 0;
  hb_ot_metrics_get_position_with_fallback(font, HB_OT_METRICS_TAG_CAP_HEIGHT, &capHeight);
  m_capHeight = float(capHeight) / unitsPerEm;
}

Typeface::~Typeface() = default;

bool Typeface::Has(char32_t character) const {
  // Fonts with a few Greek letters for formulas leave Greek words to others.
  const bool isGreek = character >= 0x370 && character < 0x400;
  // Alpha answers for the whole range: a font that has pi but no alpha says no to pi.
  hb_codepoint_t glyph = 0;
  return hb_font_get_nominal_glyph(m_library->font.get(), isGreek ? U'α' : character, &glyph);
}

std::vector<Typeface::Glyph> Typeface::Shape(std::u32string_view text, size_t first, size_t count) const {
  static const Handle<hb_buffer_t, hb_buffer_destroy> buffer(hb_buffer_create());
  hb_buffer_t* const shaped = buffer.get();
  hb_buffer_clear_contents(shaped);
  // The whole text goes in, so that neighbours outside the run can affect the shapes, and each
  // glyph's cluster is an index into `text`, not into the run.
  hb_buffer_add_codepoints(shaped, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()),
                           unsigned(first), int(count));
  hb_buffer_guess_segment_properties(shaped);
  // Each letter stays one of its own, for the caret and for letter spacing.
  static constexpr hb_feature_t NO_LIGATURES{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)};
  hb_shape(m_library->font.get(), shaped, &NO_LIGATURES, 1);

  unsigned length = 0;
  const hb_glyph_info_t* const infos = hb_buffer_get_glyph_infos(shaped, &length);
  const hb_glyph_position_t* const positions = hb_buffer_get_glyph_positions(shaped, &length);
  // Positions come in font units; 600 of 1000 becomes 0.6, to be multiplied by a size.
  const float em = 1.f / float(hb_face_get_upem(hb_font_get_face(m_library->font.get())));
  std::vector<Glyph> glyphs;
  glyphs.reserve(length);
  for (unsigned i = 0; i < length; ++i)
    glyphs.push_back({infos[i].codepoint,
                      infos[i].cluster,
                      float(positions[i].x_advance) * em,
                      {float(positions[i].x_offset) * em, float(positions[i].y_offset) * em}});
  return glyphs;
}

Typeface::Picture Typeface::Draw(uint32_t glyph, float size, float outline, float shift) const {
  FT_Face face = m_library->face.get();
  FT_Set_Char_Size(face, 0, ToFixed(size), 72, 72);
  // Unhinted, so that shapes keep their proportions at any size; embedded bitmaps are refused
  // because they have no edge to trace.
  if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
  FT_Outline& edge = face->glyph->outline;
  // Moved before tracing and rendering, so that letter and outline shift together.
  FT_Outline_Translate(&edge, ToFixed(shift), 0);
  if (outline <= 0 || edge.n_points == 0) return Render(face->glyph);

  // Traced first, as rendering turns the slot's outline into a bitmap.
  const std::vector<Line> lines = EdgeTracer::Trace(edge);
  return Thicken(Render(face->glyph), lines, outline);
}
