#include "engine/draw/picture_files.h"

#include <SDL_image.h>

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

// The head of the file says the size; reading all of it would take a hundred times as long.
bool ReadSize(const std::string& file, Vec2& size) {
  std::FILE* opened = std::fopen(file.c_str(), "rb");
  if (!opened) return false;
  char head[1024];
  head[std::fread(head, 1, sizeof head - 1, opened)] = 0;
  std::fclose(opened);
  const char* box = std::strstr(head, "viewBox=\"");
  return box && std::sscanf(box + 9, "%*f%*[ ,]%*f%*[ ,]%f%*[ ,]%f", &size.x, &size.y) == 2 && size.x > 0 &&
         size.y > 0;
}

// Looking does not log: only who wants to show a missing picture does.
PictureFile& Look(const std::string& path) {
  static std::deque<PictureFile> files;
  static std::unordered_map<std::string_view, PictureFile*> byPath;
  auto known = byPath.find(path);
  if (known != byPath.end()) return *known->second;
  PictureFile& file = files.emplace_back();
  file.path = path;
  file.index = int(files.size()) - 1;
  file.exists = ReadSize(FileOf(path), file.size);
  byPath.emplace(file.path, &file);
  return file;
}

}  // namespace

const PictureFile& FindPicture(const Picture& picture) {
  PictureFile& file = Look(picture.path);
  if (!file.exists && !file.reported) {
    file.reported = true;
    Log::Error("Picture", "\"{}\" is missing: no readable {}", file.path, FileOf(file.path));
  }
  return file;
}

Vec2 PictureSize(const Picture& picture) { return FindPicture(picture).size; }
bool PictureExists(const Picture& picture) { return Look(picture.path).exists; }

Pixels Rasterise(const PictureFile& picture, int width) {
  Pixels pixels;
  SDL_RWops* file = SDL_RWFromFile(FileOf(picture.path).c_str(), "rb");
  SDL_Surface* drawn = file ? IMG_LoadSizedSVG_RW(file, width, 0) : nullptr;
  if (file) SDL_RWclose(file);
  if (!drawn) {
    Log::Error("Picture", "\"{}\" can't be drawn: {}", picture.path, SDL_GetError());
    return pixels;
  }
  pixels.width = drawn->w;
  pixels.height = drawn->h;
  pixels.colors.resize(size_t(drawn->w) * size_t(drawn->h));
  for (int row = 0; row < drawn->h; ++row)
    std::memcpy(pixels.colors.data() + size_t(row) * size_t(drawn->w),
                static_cast<const char*>(drawn->pixels) + row * drawn->pitch, size_t(drawn->w) * 4);
  SDL_FreeSurface(drawn);
  return pixels;
}
