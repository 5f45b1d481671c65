/*
 * Finds SVG files by path and rasterises rows of them at a chosen pixel width. FindPicture reads a
 * file's header once and remembers the result in static tables, without a lock. RasteriseRows
 * reads the whole file again in each call and keeps nothing in between, so several threads can
 * draw strips of one PictureDrawing at once.
 */
#include "engine/draw/picture_files.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <deque>
#include <string_view>
#include <unordered_map>

#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/draw/picture_info.h"

namespace {

std::string FileOf(const std::string& path) { return Files::Asset("pictures/" + path + ".svg"); }

constexpr std::string_view ViewBoxMark = "viewBox=\"";

// Reads only the file header; reading the whole file would take a hundred times as long.
bool ReadBox(PictureFile& picture) {
  std::FILE* opened = std::fopen(FileOf(picture.path).c_str(), "rb");
  if (!opened) return false;
  char head[1024];
  // One byte is left for the closing zero that strstr needs.
  head[std::fread(head, 1, sizeof head - 1, opened)] = 0;
  std::fclose(opened);
  const char* box = std::strstr(head, ViewBoxMark.data());
  Vec2 origin, size;
  // Numbers may be separated by spaces or commas. The skipped separators don't count, so a full
  // box gives 4.
  if (!box || std::sscanf(box + ViewBoxMark.size(), "%f%*[ ,]%f%*[ ,]%f%*[ ,]%f", &origin.x, &origin.y,
                          &size.x, &size.y) != 4)
    return false;
  // Written so that a NaN fails as well; later code divides by the size.
  if (!(size.x > 0 && size.y > 0)) return false;
  picture.origin = origin;
  picture.size = size;
  return true;
}

// Alpha is the top byte, and 127 rounds to the nearest value: 200 at alpha 128 becomes 100.
uint32_t Premultiply(uint32_t color) {
  uint32_t alpha = color >> 24;
  if (alpha == 255) return color;
  auto channel = [&](int shift) { return (((color >> shift & 255) * alpha + 127) / 255) << shift; };
  return alpha << 24 | channel(16) | channel(8) | channel(0);
}

}  // namespace

const PictureFile& FindPicture(const Picture& picture) {
  // A deque, because growing it leaves the files in place: callers keep references, and the map
  // keeps pointers and views of the paths.
  static std::deque<PictureFile> files;
  static std::unordered_map<std::string_view, PictureFile*> byPath;
  auto known = byPath.find(picture.path);
  if (known != byPath.end()) return *known->second;
  PictureFile& file = files.emplace_back();
  file.path = picture.path;
  file.index = int(files.size()) - 1;
  // Missing files are remembered too, so each is reported only once.
  file.exists = ReadBox(file);
  if (!file.exists) Log::Error("Picture", "\"{}\" is missing: no readable {}", file.path, FileOf(file.path));
  // The key must view the file's own path, as the caller's string may not last.
  byPath.emplace(file.path, &file);
  return file;
}

Vec2 PictureSize(const Picture& picture) { return FindPicture(picture).size; }

PictureDrawing::PictureDrawing(const PictureFile& picture, int pixelWidth)
    : picture_(&picture), file_(FileOf(picture.path)), width_(pixelWidth) {
  constexpr float Tolerance = 0.01f;
  // The tolerance keeps rounding errors from adding an almost empty row: 50.004 gives 50 rows,
  // 50.02 gives 51.
  height_ = std::max(1, int(std::ceil(picture.size.y * float(width_) / picture.size.x - Tolerance)));
}

// SDL_image only rasterises whole pictures, so the viewBox is narrowed to these rows.
bool PictureDrawing::RasteriseRows(int first, int count, uint32_t* colors) const {
  // Box units per pixel. A box 24 wide drawn at 48 pixels has 0.5, so 20 rows from row 10 become a
  // box that starts 5 units lower and is 10 high.
  float unit = picture_->size.x / float(width_);
  std::string text, failure;
  Files::Read(file_, text, failure);  // an empty text is reported below
  if (size_t box = text.find(ViewBoxMark); box != text.npos) {
    box += ViewBoxMark.size();
    text.replace(box, text.find('"', box) - box,
                 fmt::format("{} {} {} {}", picture_->origin.x, picture_->origin.y + float(first) * unit,
                             picture_->size.x, float(count) * unit));
  }
  SDL_RWops* memory = SDL_RWFromConstMem(text.data(), int(text.size()));
  // Height 0 lets the library derive it from the width and the narrowed box.
  SDL_Surface* drawn = memory ? IMG_LoadSizedSVG_RW(memory, width_, 0) : nullptr;
  if (memory) SDL_RWclose(memory);
  // A narrower surface would be read past the end of its rows below.
  bool fine = drawn && drawn->w >= width_;
  if (!fine) Log::Error("Picture", "\"{}\" can't be drawn: {}", picture_->path, SDL_GetError());
  // The library's height may differ from the count, so only rows that both have are copied; the
  // others keep what the caller put there.
  for (int row = 0; fine && row < std::min(count, drawn->h); ++row) {
    // Rows lie pitch bytes apart, which can be more than their pixels take.
    auto* from =
        reinterpret_cast<const uint32_t*>(static_cast<const char*>(drawn->pixels) + row * drawn->pitch);
    std::transform(from, from + width_, colors + row * width_, Premultiply);
  }
  SDL_FreeSurface(drawn);
  return fine;
}
