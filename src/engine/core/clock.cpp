/*
 * Sums frame lengths into game time and real time, and formats the wall clock. Advance moves both
 * sums at the start of a frame, so they hold still until the next one, while EndFrame only counts.
 * The wall clock is the system's until SetWall ties it to real time.
 */
#include "engine/core/clock.h"

#include <fmt/chrono.h>

#include <optional>

namespace Clock {
namespace {

struct State {
  double now = 0, realNow = 0;
  float delta = 0, realDelta = 0, scale = 1, fixedStep = 0.02f;
  int64_t frame = 0, begun = 0;
  std::optional<Instant> wall;
  double wallSetAt = 0;
};
State state;

std::tm Local(Instant instant) { return fmt::localtime(std::chrono::system_clock::to_time_t(instant)); }

}  // namespace

double Now() { return state.now; }
float Delta() { return state.delta; }
double RealNow() { return state.realNow; }
float RealDelta() { return state.realDelta; }
int64_t Frame() { return state.frame; }
int64_t FramesBegun() { return state.begun; }
float Scale() { return state.scale; }
// A negative scale counts as 0, so it pauses the game instead of turning time back.
void SetScale(float scale) { state.scale = scale < 0 ? 0 : scale; }
float FixedStep() { return state.fixedStep; }
void SetFixedStep(float seconds) { state.fixedStep = seconds; }

void Advance(float realSeconds) {
  ++state.begun;
  state.realDelta = realSeconds;
  // At scale 2, a frame of 0.1 s adds 0.2 s to game time and 0.1 s to real time.
  state.delta = realSeconds * state.scale;
  state.realNow += state.realDelta;
  state.now += state.delta;
}
void EndFrame() { ++state.frame; }
void Reset() { state = {}; }

Instant Wall() {
  if (!state.wall) return std::chrono::system_clock::now();
  // If the wall was set at real time 5, then at real time 8 it reads 3 seconds past the given
  // instant.
  return *state.wall + std::chrono::duration_cast<Instant::duration>(
                           std::chrono::duration<double>(state.realNow - state.wallSetAt));
}
void SetWall(Instant instant) {
  state.wall = instant;
  state.wallSetAt = state.realNow;
}

int64_t UnixSeconds() { return std::chrono::floor<std::chrono::seconds>(Wall()).time_since_epoch().count(); }
std::string LocalDate() { return fmt::format("{:%Y-%m-%d}", Local(Wall())); }
std::string LocalDateTime() { return LocalDateTime(Wall()); }
std::string LocalDateTime(Instant instant) { return fmt::format("{:%Y-%m-%d %H:%M:%S}", Local(instant)); }
std::string LocalCompact() { return fmt::format("{:%Y%m%d%H%M%S}", Local(Wall())); }
std::string UtcStamp() {
  auto wall = Wall();
  auto seconds = std::chrono::floor<std::chrono::seconds>(wall);
  // Counts units of 100 ns to fill seven digits: a quarter of a second gives 2500000. Flooring the
  // seconds keeps the remainder from being negative, even before 1970.
  auto ticks = std::chrono::duration_cast<std::chrono::nanoseconds>(wall - seconds).count() / 100;
  return fmt::format("{:%Y-%m-%dT%H:%M:%S}.{:07}Z",
                     fmt::gmtime(std::chrono::system_clock::to_time_t(seconds)), ticks);
}

}  // namespace Clock
