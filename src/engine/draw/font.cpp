/*
 * Finds a Chinese font, measures its characters and draws them as coverage bitmaps through
 * FreeType. Regular and bold are loaded on first use and kept, each with its face and a table of
 * measured widths. Both share one library and one stroker, without a lock. Where no font is found,
 * widths are estimated and bitmaps stay empty.
 */
#include "engine/draw/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <optional>
#include <string>

#include "engine/core/log.h"
#include "engine/data/files.h"

namespace Font {
namespace {

constexpr const char* SystemFolders[] = {
    "/usr/share/fonts/opentype/noto", "/usr/share/fonts/noto-cjk", "/usr/share/fonts/google-noto-cjk",
    "/system/fonts",  // phones
};

std::string systemFolderOverride;

// Roughly the difference between the bold and regular stem widths, as a fraction of the text size.
constexpr float SyntheticBoldStrength = 0.035f;

FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

// A font file holds a face for each language; they differ in the shape of many characters.
FT_Face SimplifiedChineseFace(const std::string& file) {
  constexpr int UsualIndex = 2;
  FT_Face face = nullptr;
  // Tries the usual place of the face first, which spares opening the others.
  if (FT_New_Face(Library(), file.c_str(), UsualIndex, &face) == 0) {
    if (std::strstr(face->family_name, "CJK SC")) return face;
    FT_Done_Face(face);
  }
  // The number of faces is known only once one is open, so `count` starts at 1 and is corrected in
  // the first round.
  for (FT_Long index = 0, count = 1; index < count; ++index) {
    if (FT_New_Face(Library(), file.c_str(), index, &face) != 0) return nullptr;
    count = face->num_faces;
    // A file with a single face is taken whatever its name.
    if (count == 1 || std::strstr(face->family_name, "CJK SC")) return face;
    FT_Done_Face(face);
  }
  return nullptr;
}

FT_Face Load(const std::string& weight) {
  std::error_code ignored;
  // Fonts among the assets come before the system's. The error code keeps a missing folder from
  // throwing; the loop is then simply empty.
  for (const auto& entry : std::filesystem::directory_iterator(Files::Asset("fonts"), ignored))
    if (entry.path().filename().string().find(weight) != std::string::npos)
      if (FT_Face face = SimplifiedChineseFace(entry.path().string())) return face;
  std::vector<std::string> folders(std::begin(SystemFolders), std::end(SystemFolders));
  if (!systemFolderOverride.empty()) folders = {systemFolderOverride};
  for (const std::string& folder : folders)
    if (FT_Face face = SimplifiedChineseFace(folder + "/NotoSansCJK-" + weight + ".ttc")) return face;
  return nullptr;
}

class Weight {
 public:
  // The table has an entry for each character below 0x10000; those above are measured anew each
  // time.
  explicit Weight(bool bold) : face_(bold ? Load("Bold") : nullptr), advances_(0x10000, Unknown) {
    embolden_ = bold && !face_;  // phones ship only the regular face
    if (!face_) face_ = Load("Regular");
    if (!face_)
      Log::Error("Font", "Noto Sans CJK SC is missing: install fonts-noto-cjk or put it into assets/fonts");
  }
  ~Weight() {
    if (face_) FT_Done_Face(face_);
  }
  Weight(const Weight&) = delete;
  Weight& operator=(const Weight&) = delete;

  float Advance(char32_t character) {
    if (character >= advances_.size()) return Measure(character) / 1000.0f;
    int16_t& known = advances_[character];
    if (known == Unknown) known = Measure(character);
    return known / 1000.0f;
  }

  Bitmap Rasterise(char32_t character, float pixelSize, float outline, float shift) {
    Bitmap bitmap;
    if (!face_) return bitmap;
    // Sizes are in 1/64 pixel, since a point is a pixel at 72 dpi: 20 pixels are 1280. The lower
    // limit of 64 is one pixel.
    FT_Set_Char_Size(face_, 0, std::max(64L, std::lround(pixelSize * 64)), 72, 72);
    // Light hinting sharpens horizontal strokes and leaves widths alone; outlines follow the same shape.
    if (FT_Load_Glyph(face_, FT_Get_Char_Index(face_, character), FT_LOAD_TARGET_LIGHT) != 0) return bitmap;
    if (embolden_) Embolden(face_->glyph->outline, pixelSize);
    // A copy of the face's glyph, which can be stroked and must be released below.
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(face_->glyph, &glyph) != 0) return bitmap;
    if (outline > 0) Stroke(glyph, outline);
    FT_Vector origin{std::lround(shift * 64), 0};
    // On success the outline is freed and `glyph` becomes the bitmap; on failure it is still the
    // outline. Either way one FT_Done_Glyph is right.
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &origin, 1) == 0) {
      auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
      bitmap = {drawn->left, drawn->top, int(drawn->bitmap.width), int(drawn->bitmap.rows), {}};
      bitmap.coverage.resize(size_t(bitmap.width) * size_t(bitmap.height));
      // Row by row, because FreeType's rows may be padded beyond the width.
      for (int row = 0; row < bitmap.height; ++row)
        std::copy_n(drawn->bitmap.buffer + row * drawn->bitmap.pitch, bitmap.width,
                    bitmap.coverage.begin() + row * bitmap.width);
    }
    FT_Done_Glyph(glyph);
    return bitmap;
  }

 private:
  static constexpr int16_t Unknown = -1;

  int16_t Measure(char32_t character) {
    FT_Fixed advance = 0;
    // Unscaled font units don't depend on the size that Rasterise has set. An advance of 1024 at
    // 2048 units per em is 500 thousandths.
    if (face_ && FT_Get_Advance(face_, FT_Get_Char_Index(face_, character), FT_LOAD_NO_SCALE, &advance) == 0)
      return int16_t(advance * 1000 / face_->units_per_EM);
    // An estimate without the font: about half an em below U+2E80, a full em from there on, where
    // the CJK blocks begin.
    return character < 0x2e80 ? 550 : 1000;
  }

  // FreeType grows the outline up and to the right; moving it back keeps the glyph centred in its advance.
  static void Embolden(FT_Outline& outline, float pixelSize) {
    // At 40 pixels this is 90, about 1.4 pixels, and the outline moves back by 45.
    const FT_Pos strength = std::lround(pixelSize * SyntheticBoldStrength * 64);
    FT_Outline_Embolden(&outline, strength);
    FT_Outline_Translate(&outline, -strength / 2, -strength / 2);
  }

  static void Stroke(FT_Glyph& glyph, float width) {
    static FT_Stroker stroker = [] {
      FT_Stroker made = nullptr;
      FT_Stroker_New(Library(), &made);
      return made;
    }();
    // Set before each use, because the stroker is shared and widths differ.
    FT_Stroker_Set(stroker, std::lround(width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes the outer border, so the result is the whole glyph grown by `width`, not a hollow
    // line; the old glyph is freed.
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
  }

  FT_Face face_;
  bool embolden_ = false;
  std::vector<int16_t> advances_;  // in thousandths
};

std::optional<Weight> loadedWeights[2];  // regular, bold

Weight& Of(bool bold) {
  std::optional<Weight>& weight = loadedWeights[bold];
  // A weight without a face is kept too, so the search and its error aren't repeated for each
  // character.
  return weight ? *weight : weight.emplace(bold);
}

}  // namespace

// Dropping both weights closes their faces and forgets their widths; the next call loads them from
// the new folder.
void SetSystemFolder(std::string folder) {
  systemFolderOverride = std::move(folder);
  for (std::optional<Weight>& weight : loadedWeights) weight.reset();
}

float Advance(char32_t character, bool bold) { return Of(bold).Advance(character); }

Bitmap Rasterise(char32_t character, bool bold, float pixelSize, float outline, float shift) {
  return Of(bold).Rasterise(character, pixelSize, outline, shift);
}

}  // namespace Font
