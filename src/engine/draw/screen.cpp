/*
 * Opens a window or an off-screen surface with an OpenGL ES 3.0 context through SDL and draws
 * scenes on it. Start sets up video, window, context and renderer in that order; after that, a
 * frame goes through PumpEvents, Draw and Present. Draw lets the painter build a draw list, and
 * renders it if something changed and the frame isn't held back. Present swaps the buffers if that
 * result hasn't been shown yet. Reading pixels back relies on the size and the draw list that the
 * last Draw left behind.
 */
#include "engine/draw/screen.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <chrono>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/draw/camera.h"
#include "engine/draw/gpu/frame_painter.h"
#include "engine/draw/gpu/gl_renderer.h"
#include "engine/draw/renderable.h"
#include "engine/draw/window_events.h"
#include "engine/ui/canvas.h"

namespace {

constexpr int MostHeldFrames = 20;  // a third of a second
constexpr int TitleBarHeight = 40;

double Seconds() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Without a display SDL silently picks a driver that shows nothing. One chosen by SDL_VIDEODRIVER is
// intended.
bool FellBackToHeadlessDriver() {
  // An off-screen screen sets this hint itself before video starts, so it passes here.
  const char* requested = SDL_GetHint(SDL_HINT_VIDEODRIVER);
  if (requested && *requested) return false;
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return driver == "offscreen" || driver == "dummy" || driver == "evdev";
}

// The surface borrows the pixels.
SDL_Surface* SurfaceOver(std::vector<uint32_t>& pixels, Vec2Int size) {
  // The pitch is in bytes, four a pixel. RGBA32 names the order in memory, red first, which
  // matches what glReadPixels delivers. The vector has to outlive the surface.
  return SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), size.x, size.y, 32, size.x * 4,
                                            SDL_PIXELFORMAT_RGBA32);
}

// Without a window frames are drawn into a texture, whose size follows the application's screen size.
class OffscreenSurface {
 public:
  void Use(Vec2Int size) {
    if (!frame_) glGenFramebuffers(1, &frame_);
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    // Storage is allocated anew just for a new size, but the framebuffer is bound before this
    // check because rendering needs it each time.
    if (size == size_) return;
    if (!color_) glGenRenderbuffers(1, &color_);
    glBindRenderbuffer(GL_RENDERBUFFER, color_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color_);
    size_ = size;
  }

 private:
  GLuint frame_ = 0, color_ = 0;
  Vec2Int size_;
};

class SdlScreen : public Screen {
 public:
  ~SdlScreen() override {
    // The painter and the renderer go before the context that holds their GL objects, and the
    // context before its window. After a failed Start some of these are still null.
    App::ConnectClipboard({});
    painter_.reset();
    renderer_.reset();
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
  }

  bool Start(const Options& options) {
    visible_ = options.window;
    live_ = options.live;
    rendered_ = options.rendered;
    // Hints and GL attributes are read when video or the window is created, so they have to be set
    // before those calls. The override priority also beats a driver named in the environment.
    if (!visible_) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return Fail("no video");
    if (FellBackToHeadlessDriver()) {
      Log::Error("Screen", "no display could be opened: check DISPLAY or WAYLAND_DISPLAY");
      return false;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // The driver stays loaded for the next screen: that saves time, and some leak when they are unloaded.
    if (SDL_GL_LoadLibrary(nullptr) != 0) return Fail("no OpenGL");
    uint32_t flags = SDL_WINDOW_OPENGL;
    if (visible_) flags |= SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    const SDL_Rect place = WindowPlace(options.size);
    window_ = SDL_CreateWindow(options.title, place.x, place.y, place.w, place.h, flags);
    if (!window_) return Fail("no window");
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) return Fail("no OpenGL ES 3.0");
    if (!CreateRenderer()) return false;
    App::SetScreenSize(options.size);
    if (visible_) ConnectWindow();
    if (visible_ && options.icon) SetIcon(options.icon);
    return true;
  }

  void Draw(Scene& scene) override {
    size_ = App::ScreenSize();
    double now = Clock::RealNow(), since = std::exchange(drawnAt_, now);
    // With a new renderer drawnSize_ is zero, so its first frame doesn't count as live and comes
    // out whole.
    const bool live = live_ && drawnSize_ != Vec2Int{};
    // Frames less than a tenth of a second apart count as flowing, even on a screen that isn't
    // live.
    const bool smooth = live || (now > since && now - since < 0.1);

    const double begin = Seconds();
    bool changed =
        painter_->PaintFrame(size_, {++frame_, smooth, live, statistics_.held}, [&] { Paint(scene); });
    statistics_.paintSeconds = Seconds() - begin - painter_->Textures().DriverSeconds();

    // After an exposure or a change of size the old frame can't stay on the screen, so such a
    // frame is never held.
    const bool stale = events_.TakeExposed() || size_ != drawnSize_;
    const bool unready = live && painter_->CrispIncomplete();
    statistics_.held = unready && !stale && heldFrames_ < MostHeldFrames;
    statistics_.unready = unready && !statistics_.held;
    // Held frames were painted but not rendered. The first one after them must be rendered even if
    // it equals the one painted before it.
    changed |= stale || heldFrames_ > 0;
    // Once the limit is reached, the counter stays there while the interface is unready. No new
    // hold begins until a complete frame has set it back to 0.
    heldFrames_ = statistics_.held ? heldFrames_ + 1 : unready ? MostHeldFrames : 0;
    if (changed && !statistics_.held) Render();
    // A swap is due again when Render has just run; a held or unchanged frame leaves the flag as
    // it was.
    shown_ = shown_ && (!changed || statistics_.held);
    const DrawList& list = painter_->List();
    statistics_.quads = int(list.quads.size());
    statistics_.batches = int(list.runs.size());
    statistics_.newPictures = painter_->PicturesWaitedFor();
    statistics_.textureBytes = painter_->Textures().TextureBytes();
    statistics_.incomplete = painter_->Incomplete();
    statistics_.loading = painter_->Loading();
    statistics_.input = events_.HadEvents();
    statistics_.resting = !changed && !statistics_.loading && !statistics_.input;
    statistics_.textures = painter_->Textures().PageCount();
  }

  // An unchanged frame isn't presented again, which saves battery.
  void Present() override {
    if (!visible_) return;
    if (!std::exchange(shown_, true)) SDL_GL_SwapWindow(window_);
  }

  bool PumpEvents() override {
    events_.Pump(visible_ ? window_ : nullptr);
    if (events_.TakeDeviceReset()) {
      // The renderer and the painter's caches belonged to the lost context, so they are built
      // again in the new one. If that fails, nothing can be drawn any more and the application is
      // asked to quit.
      context_ = SDL_GL_GetCurrentContext();  // SDL has already replaced the lost one
      if (!CreateRenderer()) App::RequestQuit();
    }
    return !App::QuitRequested();
  }

  void WaitForEvent(float seconds) override { WindowEvents::Wait(seconds); }

  bool SavePng(const std::string& path, std::string& failure) override {
    std::vector<uint32_t> pixels = ReadPixels();
    SDL_Surface* surface = SurfaceOver(pixels, size_);
    bool saved = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    if (!saved) failure = path + ": " + SDL_GetError();
    SDL_FreeSurface(surface);
    return saved;
  }

  Color Pixel(Vec2Int place) override {
    if (place.x < 0 || place.y < 0 || place.x >= size_.x || place.y >= size_.y) return Color::Clear;
    // ReadPixels puts the top row first while the place counts from the bottom, hence the flipped
    // row. The whole frame is copied for one pixel, so reading many of them this way is slow.
    uint32_t value = ReadPixels()[size_t(size_.y - 1 - place.y) * size_t(size_.x) + size_t(place.x)];
    // Red sits in the lowest byte but Hex takes it in the highest of three: pure red is read as
    // 0xff0000ff and becomes 0xff0000.
    return Color::Hex((value & 255) << 16 | (value & 0xff00) | (value >> 16 & 255));
  }

  Statistics LastFrame() const override { return statistics_; }
  float ScreensFilled() const override { return painter_->List().BlendedPixels() / float(size_.x * size_.y); }

 private:
  static bool Fail(const char* what) {
    Log::Error("Screen", "{}: {}", what, SDL_GetError());
    return false;
  }

  // Desktop window managers take the position as that of the frame, title bar included.
  SDL_Rect WindowPlace(Vec2Int wished) const {
    SDL_Rect display;
    if (!visible_ || SDL_GetDisplayUsableBounds(0, &display) != 0)
      return {int(SDL_WINDOWPOS_CENTERED), int(SDL_WINDOWPOS_CENTERED), wished.x, wished.y};
    // A wish of 1080 × 1920 on a usable area of 1920 × 1000 becomes 540 × 960, placed 690 from the
    // left and 0 from the top.
    const Vec2Int size = Screen::FitWindow(wished, {display.w, display.h});
    return {display.x + (display.w - size.x) / 2,
            display.y + std::max(display.h - TitleBarHeight - size.y, 0) / 2, size.x, size.y};
  }

  // Everything that lives in the GL context. The painter's caches refill on demand.
  bool CreateRenderer() {
    // The old objects go first: in a new context, deleting their GL names later would hit the new objects.
    painter_.reset();
    renderer_.reset();
    // Names from a lost context are forgotten rather than deleted, since they went away with it.
    // Use creates new ones.
    surface_ = {};
    // Makes the next frame count as stale, so it is rendered even if its draw list is the same.
    drawnSize_ = {};
    SDL_GL_SetSwapInterval(visible_ ? 1 : 0);
    renderer_ = std::make_unique<GlRenderer>();
    painter_ = std::make_unique<FramePainter>();
    return renderer_->Ready();
  }

  void SetIcon(const Picture& icon) {
    constexpr int IconPixels = 128;
    const PictureFile& file = FindPicture(icon);
    if (!file.exists) return;
    const PictureDrawing drawing(file, IconPixels);
    std::vector<uint32_t> pixels(size_t(drawing.Width()) * size_t(drawing.Height()));
    if (!drawing.RasteriseRows(0, drawing.Height(), pixels.data())) return;
    SDL_Surface* surface = SurfaceOver(pixels, {drawing.Width(), drawing.Height()});
    SDL_SetWindowIcon(window_, surface);
    SDL_FreeSurface(surface);
  }

  void ConnectWindow() {
    events_.Resize(window_);
    App::ConnectClipboard([](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
  }

  void Paint(Scene& scene) {
    if (const Camera* camera = Camera::Main()) {
      // With a PixelSize of 0.01 a world unit covers 100 pixels. The place pushed below also moves
      // the world's origin to where the camera sees it, so renderables can paint in world units.
      const float pixels = 1 / camera->PixelSize();  // a world unit
      painter_->SetCrisp(false);
      painter_->PushPlace({pixels, 0, 0, pixels, camera->ToScreen({})});
      PaintWorld(scene, *painter_);
      painter_->PopPlace();
    }
    // Switched on for the interface alone. Draw holds a frame back for what is crisp, so the world
    // can't cause that.
    painter_->SetCrisp(true);
    PaintInterface(scene, *painter_);
  }

  void Render() {
    // Recorded even when nothing is rendered, because Draw derives live and stale frames from it.
    drawnSize_ = size_;
    if (!rendered_) return;
    if (!visible_) surface_.Use(size_);
    renderer_->Draw(painter_->List(), painter_->Textures(), size_, events_.Margin());
    if (!visible_) glFinish();  // without vsync, queued work would pile up
  }

  // Opaque, rows from the top. A window's back buffer is undefined after a swap, so the frame is rendered
  // again.
  std::vector<uint32_t> ReadPixels() {
    std::vector<uint32_t> pixels(size_t(size_.x) * size_t(size_.y));
    if (pixels.empty()) return pixels;
    if (visible_) Render();
    glReadPixels(events_.Margin(), 0, size_.x, size_.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // OpenGL delivers the bottom row first, so rows are swapped from both ends towards the middle;
    // with an odd height the middle one stays.
    for (int low = 0, high = size_.y - 1; low < high; ++low, --high)
      std::swap_ranges(pixels.begin() + low * size_.x, pixels.begin() + (low + 1) * size_.x,
                       pixels.begin() + high * size_.x);
    for (uint32_t& pixel : pixels) pixel |= 0xff000000u;
    return pixels;
  }

  SDL_Window* window_ = nullptr;
  SDL_GLContext context_ = nullptr;
  std::unique_ptr<GlRenderer> renderer_;
  std::unique_ptr<FramePainter> painter_;
  OffscreenSurface surface_;
  WindowEvents events_;
  Vec2Int size_, drawnSize_;
  Statistics statistics_;
  int64_t frame_ = 0;
  int heldFrames_ = 0;  // in a row
  double drawnAt_ = 0;
  bool visible_ = false, live_ = false, rendered_ = true, shown_ = false;
};

}  // namespace

std::unique_ptr<Screen> Screen::Open(const Options& options) {
  auto screen = std::make_unique<SdlScreen>();
  if (!screen->Start(options)) return nullptr;
  return screen;
}

Vec2Int Screen::FitWindow(Vec2Int wished, Vec2Int display) {
  // The limit of 1 means that a window is never enlarged. For 1080 × 1920 on 1920 × 1000 the title
  // bar leaves a height of 960, so the scale is 0.5.
  const float scale = std::min(
      {1.0f, float(display.x) / float(wished.x), float(display.y - TitleBarHeight) / float(wished.y)});
  return {std::max(int(float(wished.x) * scale), 1), std::max(int(float(wished.y) * scale), 1)};
}

static Screen* currentScreen = nullptr;

Screen* Screen::Current() { return currentScreen; }

Screen::Screen() { currentScreen = this; }

Screen::~Screen() {
  // Closing an older screen leaves a newer one current.
  if (currentScreen == this) currentScreen = nullptr;
}
