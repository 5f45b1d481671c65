#pragma once
#include <chrono>
#include <cstdint>
#include <string>

// Time is constant within a frame. Game time scales (1 to 3, or 0 to pause); real time doesn't.
namespace Clock {

// For comparing summed frame times: ten frames of 0.1 s must count as one second.
inline constexpr double RoundingTolerance = 1e-5;

double Now();   // game time in seconds since the start
float Delta();  // game time of this frame
double RealNow();
float RealDelta();
int64_t Frame();  // number of the frame
// Incremented at the start of a frame, whereas Frame() is incremented at its end.
int64_t FramesBegun();

float Scale();
void SetScale(float scale);  // from the next frame on
float FixedStep();
void SetFixedStep(float seconds);

// Begins a frame that lasts this long in real time. The scene calls it.
void Advance(float realSeconds);
void EndFrame();
void Reset();  // as at the start of the process

// Wall clock. SetWall freezes it at an instant that then moves with real time; for tests and journeys.
using Instant = std::chrono::system_clock::time_point;
Instant Wall();
void SetWall(Instant instant);

int64_t UnixSeconds();
std::string LocalDate();      // "2031-04-09"
std::string LocalDateTime();  // "2031-04-09 21:05:00"
std::string LocalCompact();   // "20310409210500"
std::string UtcStamp();       // "2031-04-09T13:05:00.0000000Z"
std::string LocalDateTime(Instant instant);

}  // namespace Clock
