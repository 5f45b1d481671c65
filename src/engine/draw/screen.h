#pragma once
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
    Vec2Int size{1080, 1920};  // in pixels
    bool window = true;        // false: off screen, no display needed
    const char* title = "Dunrevel";
    const char* icon = nullptr;  // path of a picture
  };
  // Logs the reason and returns null on failure.
  static std::unique_ptr<Screen> Open(const Options& options);
  virtual ~Screen() = default;

  // Draws the scene as it stands.
  virtual void Draw(Scene& scene) = 0;
  virtual void Present() = 0;
  // Feeds the window's events to pointer, keys and the application. False once the player closed it.
  virtual bool PumpEvents() = 0;
  // The last frame drawn, as a PNG.
  virtual bool SavePng(const std::string& path, std::string& failure) = 0;
  virtual Color Pixel(Vec2Int fromLowerLeft) = 0;

  struct Statistics {
    int quads = 0, batches = 0, textures = 0;
    int newPictures = 0;      // rasterised before the frame could be shown
    double paintSeconds = 0;  // our own work of the last frame, without the driver's
  };
  virtual Statistics LastFrame() const = 0;
};
