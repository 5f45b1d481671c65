/*
 * Draws small scenes into a real Screen, usually without a window, and reads single pixels back as
 * hex colours. The fixture writes its SVG pictures into a temporary asset folder; an Image refers
 * to one by name, and Draw turns it into pixels. A change to the scene therefore shows in a pixel
 * only after another Draw. Statistics of the last frame reveal what pixels can't: pictures still
 * loading, new ones made, area filled. Asset folder, clock and app state are global, so the
 * fixture restores them.
 */
#include "engine/draw/screen.h"

#include <SDL2/SDL_events.h>
#include <SDL2/SDL_video.h>
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <thread>

#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/data/files.h"
#include "engine/draw/preload_picture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"
#include "support/temp_folder.h"

namespace {

// A screen of 100 × 100 pixels, one unit each, with pictures of its own.
class Rendering : public testing::Test {
 protected:
  Rendering() {
    std::filesystem::create_directory(assets.Path() + "/pictures");
    std::ofstream(assets.Path() + "/pictures/flag.svg")
        << R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 10">)"
           R"(<path d="M0 0H10V10H0Z" fill="#ff0000"/><path d="M10 0H20V10H10Z" fill="#0000ff"/></svg>)";
    Files::SetAssetFolder(assets.Path());
    canvas.Add<Canvas>({.referenceWidth = 100}).Fit();
  }
  ~Rendering() override {
    Files::SetAssetFolder(gameAssets);
    App::Reset();
    Clock::Reset();
  }

  Image& Add(const Image::Options& look, float x, float y, float width, float height) {
    return AddRect(canvas, "Image", RectTransform::At(x, y, width, height)).Add<Image>(look);
  }
  // From the upper left, like the images.
  std::string At(int x, int y) { return screen->Pixel({x, 99 - y}).ToHex(); }

  // Read before the constructor's body switches the asset folder, so the destructor can put the
  // former one back. The order of the members matters below too: the canvas is created in the
  // scene, which has to exist first.
  std::string gameAssets = Files::Asset("");
  TempFolder assets;
  std::unique_ptr<Screen> screen = Screen::Open({.size = {100, 100}, .window = false});
  Scene scene;
  SceneObject& canvas = AddRect(scene.Root(), "Canvas");
};

}  // namespace

TEST_F(Rendering, ShowsPicturesAsTheyAreStyled) {
  // Open gives null where drawing isn't possible, so the test ends here instead of using it.
  ASSERT_TRUE(screen);
  Add({.color = Color::White}, 0, 0, 100, 100);
  Add({.picture = "flag"}, 0, 0, 20, 10);
  // A tint multiplies: red 0xFF times 0x80 gives 0x80.
  Add({.picture = "flag", .color = Color::Hex(0x808080)}, 20, 0, 20, 10);
  // Over white, 0.4 of the background remains: 0.4 × 255 = 102, or 0x66, in green and blue.
  Add({.color = Color::Hex(0xff0000, 0.6f)}, 40, 0, 10, 10);
  Add({.picture = "flag"}, 0, 20, 20, 10).effects.flashStrength = 1;
  // A quarter of 20 pixels is 5, so columns 20 to 24 are filled and 25 is not.
  Add({.picture = "flag", .mode = Image::Mode::Filled, .amount = 0.25f}, 20, 20, 20, 10);
  Add({.picture = "flag", .mode = Image::Mode::Tiled, .tile = {10, 5}}, 40, 20, 20, 10);
  // The borders keep 2 pixels each, and the 16 units between them stretch over 36. The seam
  // between red and blue, 8 units into the middle, thus lies at 60 + 2 + 18 = 80.
  Add({.picture = "flag", .mode = Image::Mode::Sliced, .border = {2, 2, 2, 2}}, 60, 20, 40, 20);
  SceneObject& window = AddRect(canvas, "Window", RectTransform::At(0, 40, 10, 10));
  window.Add<RectMask>();
  // Black at 0.4 over white leaves 0.6 × 255 = 153, or 0x99. The image below is far larger than
  // the window, so column 10 shows whether the mask cuts it.
  window.Add<CanvasGroup>({.alpha = 0.4f});
  AddRect(window, "Image", RectTransform::At(-10, -10, 100, 100)).Add<Image>({.color = Color::Black});

  screen->Draw(scene);
  const struct {
    const char* what;
    int x, y;
    const char* color;
  } cases[] = {
      {"left half", 1, 1, "#FF0000"},
      {"sharp up to its middle", 9, 1, "#FF0000"},
      {"right half", 10, 1, "#0000FF"},
      {"tinted", 21, 1, "#800000"},
      {"translucent", 45, 5, "#FF6666"},
      {"flashed white", 1, 21, "#FFFFFF"},
      {"filled up to here", 24, 25, "#FF0000"},
      {"and no further", 25, 25, "#FFFFFF"},
      {"first tile", 41, 21, "#FF0000"},
      {"last tile", 59, 29, "#0000FF"},
      {"sliced, its middle stretched", 78, 30, "#FF0000"},
      {"sliced, its right border", 99, 39, "#0000FF"},
      {"under a mask and faded", 9, 49, "#999999"},
      {"beside the mask", 10, 49, "#FFFFFF"},
  };
  for (const auto& c : cases) EXPECT_EQ(At(c.x, c.y), c.color) << c.what;
}

TEST_F(Rendering, DissolvesFromWholeToNothing) {
  ASSERT_TRUE(screen);
  Image& image = Add({.color = Color::Hex(0x00ff00)}, 0, 0, 100, 100);
  image.effects.flashColor = Color::Hex(0x0000ff);
  auto share = [&](float amount, std::string_view color) {
    image.effects.dissolveAmount = amount;
    screen->Draw(scene);
    int count = 0;
    // 37 and 100 share no factor, so the 100 samples touch each column and each row exactly once
    // and don't favour a part of the pattern.
    for (int i = 0; i < 100; ++i) count += At(i * 37 % 100, i) == color;
    return count;
  };
  EXPECT_EQ(share(0, "#00FF00"), 100);
  int half = share(0.5f, "#00FF00");
  EXPECT_GT(half, 15);
  EXPECT_LT(half, 85);
  EXPECT_GT(share(0.5f, "#F2B650"), 0) << "the edge glows";
  image.effects.flashStrength = 1;
  // The full flash turns what is left from green to blue. An equal count means that it doesn't
  // alter which pixels dissolve.
  EXPECT_EQ(share(0.5f, "#0000FF"), half) << "a flash and a dissolve are independent";
  // Nothing lies behind the image, so every sample shows what the screen has where nothing is
  // drawn.
  EXPECT_EQ(share(1, "#0F1114"), 100);
}

TEST_F(Rendering, ShowsThatAPictureIsMissing) {
  ASSERT_TRUE(screen);
  Add({.picture = "people/nobody"}, 0, 0, 100, 100);
  Log::Capture log;
  screen->Draw(scene);
  // The second frame must not log the error again, as the count below proves.
  screen->Draw(scene);
  EXPECT_EQ(At(1, 1), "#FF00FF");
  EXPECT_EQ(log.Count(Log::Level::Error), 1);
  EXPECT_TRUE(log.Contains("people/nobody"));
}

// A growing picture is stretched; rasterising it in every frame would take too long.
TEST_F(Rendering, RasterisesAgainOnceTheSizeIsStable) {
  ASSERT_TRUE(screen);
  Image& image = Add({.picture = "flag"}, 0, 0, 20, 10);
  auto draw = [&](float seconds, float width) {
    RectOf(image.Object()).SetPlace(RectTransform::At(0, 0, width, width / 2));
    Clock::Advance(seconds);
    screen->Draw(scene);
  };
  constexpr float FrameSeconds = 1 / 60.0f;
  draw(FrameSeconds, 20);
  // Twelve frames at one size, 0.2 seconds in all, are enough for the picture to count as stable.
  for (int i = 0; i < 12; ++i) draw(FrameSeconds, 40);
  // At width 40 the seam lies between columns 19 and 20. Pure red and blue on both sides show that
  // the picture is no longer a stretched one of width 20.
  EXPECT_EQ(At(19, 5) + At(20, 5), "#FF0000#0000FF");
  draw(1, 60);
  EXPECT_EQ(At(29, 5) + At(30, 5), "#FF0000#0000FF")
      << "a single frame, such as a screenshot, is sharp at once";
}

TEST_F(Rendering, PreloadedPicturesDoNotStallAFrame) {
  ASSERT_TRUE(screen);
  PreloadPicture("flag", 1080);
  // Drawing is part of the loading, so the loop keeps drawing until a texture exists and the
  // picture is no longer pending. The limit on rounds makes a picture that never arrives fail the
  // test instead of hanging it.
  for (int i = 0; i < 10000 && (screen->LastFrame().textures == 0 || IsPictureLoading("flag")); ++i) {
    screen->Draw(scene);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  Add({.picture = "flag"}, 0, 0, 100, 50);
  screen->Draw(scene);
  // The first frame that shows the picture doesn't have to make it.
  EXPECT_EQ(screen->LastFrame().newPictures, 0);
  EXPECT_EQ(At(10, 10), "#FF0000");
}

TEST_F(Rendering, ALiveScreenFillsInALargePictureOverSeveralFrames) {
  // Closes the old screen first; the assignment alone would open the new one while the old one
  // still existed.
  screen.reset();
  screen = Screen::Open({.size = {100, 100}, .window = false, .live = true});
  ASSERT_TRUE(screen);
  screen->Draw(scene);
  Add({.color = Color::White}, 0, 0, 50, 100);
  screen->Draw(scene);
  Add({.color = Color::Hex(0x00ff00)}, 0, 0, 50, 100);
  // Spans columns -950 to 1050, so the seam falls on column 50 and the screen shows a small part
  // of a large picture.
  Add({.picture = "flag"}, -950, -450, 2000, 1000);
  screen->Draw(scene);
  EXPECT_TRUE(screen->LastFrame().incomplete);
  // White, not the green that could have been drawn already: an incomplete frame is held back as a
  // whole.
  EXPECT_EQ(At(10, 10), "#FFFFFF") << "the previous frame stays until the picture is there";
  EXPECT_TRUE(IsPictureLoading("flag"));
  for (int i = 0; i < 10000 && !screen->LastFrame().resting; ++i) {
    screen->Draw(scene);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_FALSE(IsPictureLoading("flag"));
  EXPECT_EQ(At(10, 10) + At(90, 90), "#FF0000#0000FF");
}

TEST_F(Rendering, NeitherEmptyNorCoveredPartsAreBlended) {
  ASSERT_TRUE(screen);
  std::ofstream(assets.Path() + "/pictures/half.svg")
      << R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10"><path d="M0 0H5V10H0Z" fill="#00ff00"/></svg>)";
  Add({.color = Color::White}, 0, 0, 100, 100);
  Add({.picture = "flag"}, 0, 0, 100, 100);
  Add({.picture = "half"}, 0, 0, 100, 100);
  screen->Draw(scene);
  EXPECT_EQ(At(0, 0) + At(49, 99) + At(51, 0) + At(99, 99), "#00FF00#00FF00#0000FF#0000FF");
  // Three layers cover the whole screen, so painting each in full would fill it three times. Close
  // to 1 means that hidden parts and the empty half of the top picture cost next to nothing.
  EXPECT_LT(screen->ScreensFilled(), 1.2);
}

TEST_F(Rendering, WhatLiesBelowShowsWhereverTheCoverIsNotOpaque) {
  ASSERT_TRUE(screen);
  std::ofstream(assets.Path() + "/pictures/pierced.svg")
      << R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 50 50">)"
         R"(<path d="M0 0H50V50H0ZM10 5H11V6H10Z" fill-rule="evenodd"/></svg>)";
  Add({.color = Color::White}, 0, 0, 100, 100);
  Add({.picture = "pierced"}, 0, 0, 50, 50);
  // Mirrored in both directions, the hole at (10, 5) moves to 50 + 49 - 10 = 89 and 49 - 5 = 44.
  Add({.picture = "pierced"}, 50, 0, 50, 50).Object().SetLocalScale({-1, -1});
  Add({.color = Color::Hex(0, 0.6f)}, 0, 50, 30, 50);
  Add({.color = Color::Black}, 31, 51, 28, 48);  // no edge lies on a tile's edge
  SceneObject& window = AddRect(canvas, "Window", RectTransform::At(60, 50, 20, 50));
  window.Add<RectMask>();
  AddRect(window, "Clipped", RectTransform::At(0, 0, 40, 50)).Add<Image>({.color = Color::Black});
  screen->Draw(scene);

  // The holes come first, then pixels just outside the translucent image, the black one and the
  // mask. A cover taken for larger or more solid than it is would leave one of them without the
  // white below.
  for (Vec2Int open : {Vec2Int{10, 5}, {89, 44}, {30, 70}, {59, 70}, {45, 50}, {45, 99}, {80, 70}})
    EXPECT_EQ(At(open.x, open.y), "#FFFFFF") << open.x << ", " << open.y;
  EXPECT_EQ(At(15, 70), "#666666");
  EXPECT_EQ(At(11, 5) + At(31, 51) + At(79, 70), "#000000#000000#000000");
}

TEST_F(Rendering, DegenerateAndHugeImagesDoNotDisturbTheRest) {
  ASSERT_TRUE(screen);
  Add({.color = Color::White}, 0, 0, 100, 100);
  // Sixteen images, each with a zero, tiny, NaN or infinite scale on one axis. None may leave a
  // trace on the white at (10, 10).
  for (float scale : {0.0f, 1e-30f, NAN, INFINITY})
    for (Vec2 stretch : {Vec2{scale, 1}, {1, scale}})
      for (Image::Mode mode : {Image::Mode::Filled, Image::Mode::Sliced})
        Add({.picture = "flag", .mode = mode, .border = {2, 2, 2, 2}}, 0, 0, 100, 100)
            .Object()
            .SetLocalScale(stretch);
  // Reaches 100000 units beyond the screen and still has to cover exactly the right half.
  Add({.color = Color::Black}, 50, -1e5f, 2e5f, 2e5f);
  screen->Draw(scene);
  EXPECT_EQ(At(10, 10) + At(90, 90), "#FFFFFF#000000");
}

TEST_F(Rendering, SavesWhatItDrew) {
  ASSERT_TRUE(screen);
  Add({.picture = "flag"}, 0, 0, 100, 50);
  screen->Draw(scene);
  std::string failure, file = assets.Path() + "/shot.png";
  EXPECT_TRUE(screen->SavePng(file, failure)) << failure;
  EXPECT_GT(std::filesystem::file_size(file), 100u);
  // The folder doesn't exist, and SavePng doesn't create it.
  EXPECT_FALSE(screen->SavePng(assets.Path() + "/nowhere/shot.png", failure));
  EXPECT_FALSE(failure.empty());
}

// On a tablet or desktop, the top edge must stay reachable.
TEST_F(Rendering, AWideWindowCentresTheGame) {
  screen.reset();
  screen = Screen::Open({.size = {290, 160}});
  ASSERT_TRUE(screen);
  // The game keeps a 9:16 shape: 160 high gives 90 wide, which leaves margins of 100 on both
  // sides.
  EXPECT_EQ(App::ScreenSize(), (Vec2Int{90, 160}));
  // The canvas was fitted to the former screen of 100 pixels, so its 100 units have to be mapped
  // to 90 pixels now.
  canvas.Get<Canvas>().Fit();
  Add({.color = Color::White}, 0, 0, 100, 100);
  screen->Draw(scene);
  for (int x : {0, 89}) EXPECT_EQ(screen->Pixel({x, 159}).ToHex(), "#FFFFFF");

  // The left margin of 100 is taken off, and the pointer sits in the middle of its pixel, hence
  // 89.5. SDL counts y from the top and the game from the bottom, so 0 becomes 159.5.
  SDL_Event finger{.motion = {.type = SDL_MOUSEMOTION, .x = 100 + 89, .y = 0}};
  SDL_PushEvent(&finger);
  screen->PumpEvents();
  scene.Step();
  StepPointer(scene);
  EXPECT_EQ(Pointer::Position(), (Vec2{89.5f, 159.5f}));
}

TEST_F(Rendering, AnEventEndsTheWaitOfARestingScreen) {
  ASSERT_TRUE(screen);
  const auto touch = [] {
    SDL_Event finger{.type = SDL_MOUSEMOTION};
    SDL_PushEvent(&finger);
  };
  const auto start = std::chrono::steady_clock::now();
  touch();
  screen->WaitForEvent(60);
  // Takes the first event off the queue, otherwise the second wait would end on it and not on the
  // one from the thread.
  screen->PumpEvents();
  std::thread input([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    touch();
  });
  screen->WaitForEvent(60);
  input.join();
  // Below the length of a single wait, so missing either event fails the test.
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(50));
}

TEST_F(Rendering, RecoversFromALostContext) {
  ASSERT_TRUE(screen);
  Add({.picture = "flag"}, 0, 0, 20, 10);
  screen->Draw(scene);

  // What SDL does on a phone that dropped the context in the background.
  SDL_GLContext lost = SDL_GL_GetCurrentContext();
  // Creating a context makes it current. Deleting the old one then takes its textures along, so
  // the next Draw can't rely on anything made before.
  ASSERT_TRUE(SDL_GL_CreateContext(SDL_GL_GetCurrentWindow()));
  SDL_GL_DeleteContext(lost);
  SDL_Event reset{.type = SDL_RENDER_DEVICE_RESET};
  SDL_PushEvent(&reset);

  // The reset event has to be handled before drawing, since it tells the screen to build its
  // resources anew.
  ASSERT_TRUE(screen->PumpEvents());
  screen->Draw(scene);
  EXPECT_EQ(At(5, 5), "#FF0000");
  EXPECT_EQ(At(15, 5), "#0000FF");
}

TEST(ScreenWindow, ShrinksInProportionWhereTheDisplayIsSmall) {
  // On the 768 high display the window may be 728 high, 40 less, and 540 × 728 / 960 = 409.5 is
  // cut to 409. In the last case the width is the limit: 1000 wide gives 500 high.
  struct Case {
    Vec2Int wished, display, expected;
  } cases[] = {
      {{540, 960}, {1920, 1080}, {540, 960}},
      {{540, 960}, {1366, 768}, {409, 728}},
      {{1080, 540}, {1000, 2000}, {1000, 500}},
  };
  for (const Case& entry : cases)
    EXPECT_EQ(Screen::FitWindow(entry.wished, entry.display), entry.expected) << entry.display.y;
}
