#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/color.h"
#include "engine/core/vec.h"

class Scene;

// The window, or a surface without one, on which frames are drawn: first the world through the main camera,
// then the overlay canvases by their order.
class Screen {
 public:
  struct Options {
    Vec2Int size{1080, 1920};  // in pixels; a window is made smaller where the display lacks the space
    bool window = true;        // false: off screen, no display needed
    // Frames must be on time: what isn't rasterised yet appears a few frames later. While that would show in
    // the interface, the previous frame stays, but only for a moment. The first frame is whole.
    bool live = false;
    bool rendered = true;  // false: frames are only painted, for measurements without the driver
    const char* title = "Dunrevel";
    const char* icon = nullptr;  // path of a picture
  };
  // Logs the reason and returns null on failure.
  static std::unique_ptr<Screen> Open(const Options& options);
  // The wished size, shrunk in proportion until the window and its title bar fit the display.
  static Vec2Int FitWindow(Vec2Int wished, Vec2Int display);
  static Screen* Current();  // the one opened last; null when that is closed
  Screen();
  virtual ~Screen();

  // Draws the scene as it stands.
  virtual void Draw(Scene& scene) = 0;
  virtual void Present() = 0;
  // Feeds the window's events to pointer, keys and the application. False once the player closed it.
  virtual bool PumpEvents() = 0;
  virtual void WaitForEvent(float seconds) = 0;  // at most this long
  // The last frame drawn, as a PNG.
  virtual bool SavePng(const std::string& path, std::string& failure) = 0;
  virtual Color Pixel(Vec2Int fromLowerLeft) = 0;

  struct Statistics {
    int quads = 0, batches = 0, textures = 0;
    int newPictures = 0;      // that the frame needed and the atlas lacked
    double paintSeconds = 0;  // our own work of the last frame, rasterising included, without the driver's
    int64_t textureBytes = 0;
    bool incomplete = false;  // a live frame lacks pictures or glyphs
    bool held = false;        // the interface lacks some, so the previous frame stays on the screen
    bool unready = false;     // the same, but it was shown without them
    bool loading = false;     // pictures are being rasterised or uploaded
    bool input = false;       // since the previous frame
    bool resting = false;     // the frame equals the previous one, and there was no input
  };
  virtual Statistics LastFrame() const = 0;
  virtual float ScreensFilled() const = 0;  // how often the last frame blends each pixel, on average
};
