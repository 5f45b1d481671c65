/*
 * Renders one character in both weights, then again from a folder with just the regular face, and
 * compares the total coverage.
 */
#include "engine/draw/font.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <numeric>

#include "engine/core/log.h"
#include "support/temp_folder.h"

namespace {

int InkOf(bool bold) {
  const Font::Bitmap bitmap = Font::Rasterise(U'战', bold, 40);
  return std::accumulate(bitmap.coverage.begin(), bitmap.coverage.end(), 0);
}

TEST(Font, SynthesisesBoldWhenOnlyTheRegularFaceExists) {
  const int regular = InkOf(false), bold = InkOf(true);
  TempFolder fonts;
  std::filesystem::create_symlink("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc",
                                  fonts.Path() + "/NotoSansCJK-Regular.ttc");
  Log::Capture log;
  Font::SetSystemFolder(fonts.Path());
  EXPECT_EQ(InkOf(false), regular);
  EXPECT_NE(InkOf(true), bold);
  // The made-up bold may miss the real one by half the gap between the weights: with 100 and 140,
  // it has to lie between 120 and 160.
  EXPECT_NEAR(InkOf(true), bold, (bold - regular) / 2);
  EXPECT_EQ(log.Count(Log::Level::Error), 0);
  Font::SetSystemFolder("");
}

}  // namespace
