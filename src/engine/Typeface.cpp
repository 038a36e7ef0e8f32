/*
 * Opens one face of a font file in two libraries: HarfBuzz measures and shapes text, FreeType
 * draws the glyphs. Open gives both the same file and face index, so a glyph index from Shape
 * means the same glyph in Draw. Metrics and shaped positions are fractions of the em, for the
 * caller to scale, while Draw takes its sizes in pixels.
 */
#include "engine/Typeface.h"

#include <ft2build.h>
#include <hb-ot.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include "engine/Log.h"

namespace {

// The destroying function is part of the type, so a Handle needs no function pointer of its own.
template <auto destroy>
struct Destroy {
  template <class T>
  void operator()(T* object) const { destroy(object); }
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
  // Goes in as the size of the buffer and comes back as the length of the name without its
  // terminator. Longer names are cut to fit.
  unsigned length = sizeof name;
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

// FreeType counts in 64ths of a pixel: 12.5 becomes 800.
FT_F26Dot6 ToFixed(float pixels) { return FT_F26Dot6(std::lround(pixels * 64)); }

/// The glyph's outline with a border of this width around it. Filling the outer border covers the inside as well.
void Thicken(FT_Glyph& glyph, float width) {
  FT_Stroker stroker = nullptr;
  // A result other than 0 is an error; the glyph then stays without a border.
  if (FT_Stroker_New(FreeType(), &stroker)) return;
  FT_Stroker_Set(stroker, ToFixed(width), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  // False asks for the outer border, true frees the old glyph and puts the stroked one in its
  // place.
  FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
  FT_Stroker_Done(stroker);
}

}  // namespace

struct Typeface::Library {
  Handle<hb_blob_t, hb_blob_destroy> blob;
  Handle<hb_font_t, hb_font_destroy> font;
  Handle<FT_FaceRec_, FT_Done_Face> face;
};

std::shared_ptr<const Typeface> Typeface::Open(const std::string& file, const std::string& name) {
  auto library = std::make_unique<Library>();
  library->blob.reset(hb_blob_create_from_file_or_fail(file.c_str()));
  if (!library->blob) {
    Log::Error("The font file " + file + " is missing; its characters come from other fonts.");
    return nullptr;
  }
  const int index = FindFace(library->blob.get(), name);
  FT_Face face = nullptr;
  // The index is tested first, because FreeType takes a negative one as a request merely to probe
  // the file.
  if (index < 0 || FT_New_Face(FreeType(), file.c_str(), index, &face)) {
    Log::Error("The font file " + file + " has no face \"" + name + "\" that can be read.");
    return nullptr;
  }
  library->face.reset(face);
  // HarfBuzz counts references: the font keeps this face alive after the handle lets go of it.
  const Handle<hb_face_t, hb_face_destroy> shaped(hb_face_create(library->blob.get(), index));
  library->font.reset(hb_font_create(shaped.get()));
  return std::shared_ptr<const Typeface>(new Typeface(std::move(library)));
}

Typeface::Typeface(std::unique_ptr<Library> library) : m_library(std::move(library)) {
  static uint32_t lastId = 0;
  m_id = ++lastId;

  hb_font_t* font = m_library->font.get();
  // A new HarfBuzz font is scaled to its units per em, so dividing by them gives fractions of the
  // em. The descender is negative: 800, -200 and a gap of 100 at 1000 units make a line height of
  // 1.1.
  const float unitsPerEm = float(hb_face_get_upem(hb_font_get_face(font)));
  hb_font_extents_t extents{};
  hb_font_get_h_extents(font, &extents);
  m_lineHeight = float(extents.ascender - extents.descender + extents.line_gap) / unitsPerEm;
  hb_position_t capHeight = 0;
  // Estimates the height when the font doesn't state it.
  hb_ot_metrics_get_position_with_fallback(font, HB_OT_METRICS_TAG_CAP_HEIGHT, &capHeight);
  m_capHeight = float(capHeight) / unitsPerEm;
}

Typeface::~Typeface() = default;

bool Typeface::Has(char32_t character) const {
  hb_codepoint_t glyph = 0;
  return hb_font_get_nominal_glyph(m_library->font.get(), character, &glyph);
}

std::vector<Typeface::Glyph> Typeface::Shape(std::u32string_view text, size_t first, size_t count) const {
  // One buffer serves every call and typeface to save allocations, so Shape must not run on two
  // threads at once.
  static const Handle<hb_buffer_t, hb_buffer_destroy> buffer(hb_buffer_create());
  hb_buffer_t* const shaped = buffer.get();
  hb_buffer_clear_contents(shaped);
  // The whole text goes in, though only the given range becomes glyphs: HarfBuzz sees the
  // neighbours that may change a letter's form. Clusters therefore count from the start of the
  // text, not from `first`.
  hb_buffer_add_codepoints(shaped, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()), unsigned(first),
                           int(count));
  // Script and direction are guessed from the characters, anew for each call.
  hb_buffer_guess_segment_properties(shaped);
  hb_shape(m_library->font.get(), shaped, nullptr, 0);

  unsigned length = 0;
  const hb_glyph_info_t* const infos = hb_buffer_get_glyph_infos(shaped, &length);
  const hb_glyph_position_t* const positions = hb_buffer_get_glyph_positions(shaped, &length);
  const float em = 1.f / float(hb_face_get_upem(hb_font_get_face(m_library->font.get())));
  std::vector<Glyph> glyphs;
  glyphs.reserve(length);
  for (unsigned i = 0; i < length; ++i)
    glyphs.push_back({infos[i].codepoint, infos[i].cluster, float(positions[i].x_advance) * em,
                      {float(positions[i].x_offset) * em, float(positions[i].y_offset) * em}});
  return glyphs;
}

Typeface::Picture Typeface::Draw(uint32_t index, float size, float outline, float shift) const {
  FT_Face face = m_library->face.get();
  // At 72 dots per inch a point is a pixel, so the size is in pixels per em. This changes the
  // shared face, although Draw is const.
  FT_Set_Char_Size(face, 0, ToFixed(size), 72, 72);
  FT_Glyph glyph = nullptr;
  // Embedded bitmaps are refused because the stroker needs an outline. FT_Get_Glyph takes a copy,
  // as the face's slot is overwritten by the next load.
  if (FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &glyph)) return {};

  if (outline > 0) Thicken(glyph, outline);
  // Moves the outline by part of a pixel before it is rendered: 0.25 becomes 16 of 64.
  FT_Vector origin{ToFixed(shift), 0};
  Picture picture;
  // On success the bitmap replaces the outline and frees it; on failure the outline stays. Either
  // way one glyph is left to free below.
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &origin, true)) {
    const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& bitmap = drawn->bitmap;
    picture = {int(bitmap.width), int(bitmap.rows), drawn->left, drawn->top, {}};
    picture.coverage.reserve(bitmap.width * bitmap.rows);
    for (unsigned y = 0; y < bitmap.rows; ++y) {
      // Rows in the bitmap may be padded, so they are found by pitch and copied by width, which
      // leaves the coverage without gaps.
      const uint8_t* row = bitmap.buffer + int(y) * bitmap.pitch;
      picture.coverage.insert(picture.coverage.end(), row, row + bitmap.width);
    }
  }
  FT_Done_Glyph(glyph);
  return picture;
}
