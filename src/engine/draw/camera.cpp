/*
 * Converts between world units and screen pixels around the camera's position, and picks the main
 * camera from a list that constructors and destructors keep.
 */
#include "engine/draw/camera.h"

#include <algorithm>
#include <vector>

#include "engine/core/app.h"

namespace {

// Created on first use, so it exists before any camera registers.
std::vector<Camera*>& All() {
  static std::vector<Camera*> cameras;
  return cameras;
}

Vec2 ScreenSize() {
  Vec2Int size = App::ScreenSize();
  // At least 1, because PixelSize divides by it.
  return {float(std::max(size.x, 1)), float(std::max(size.y, 1))};
}

}  // namespace

Camera::Camera() { All().push_back(this); }
Camera::~Camera() { std::erase(All(), this); }

Camera* Camera::Main() {
  Camera* main = nullptr;
  for (Camera* camera : All())
    if (camera->Working() && !camera->Destroyed() && (!main || camera->rank > main->rank)) main = camera;
  return main;
}

// With size 5 and 1000 pixels of height, a pixel is 0.01 units.
float Camera::PixelSize() const { return width > 0 ? width / ScreenSize().x : 2 * size / ScreenSize().y; }

Vec2 Camera::ToScreen(Vec2 world) const {
  return (world - Object().WorldPosition()) / PixelSize() + ScreenSize() / 2;
}

Vec2 Camera::ToWorld(Vec2 screen) const {
  return (screen - ScreenSize() / 2) * PixelSize() + Object().WorldPosition();
}

Rect Camera::Seen() const {
  Vec2 seen = ScreenSize() * PixelSize();
  return {Object().WorldPosition() - seen / 2, seen};
}
