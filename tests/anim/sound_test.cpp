/*
 * Checks, by advancing the clock by hand, that a sound source ends or loops its clip on time, and
 * that an unknown clip gives one warning and no sound.
 */
#include <gtest/gtest.h>

#include "engine/audio/sound_source.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"

// Without a device a sound lasts as long as it would be heard.
TEST(SoundTest, KeepsTimeWithoutADevice) {
  const Sound click = "ui/ui_click";
  float length = SoundSource::ClipLength(click);
  ASSERT_GT(length, 0);

  struct Case {
    const char* what;
    float pitch;
    bool loop;
    float lasts;  // in lengths of the clip
  };
  for (const Case& c : {Case{"plain", 1, false, 1}, {"high", 2, false, 0.5f}, {"looping", 1, true, 100}}) {
    SCOPED_TRACE(c.what);
    SoundSource source;
    source.Play(click, 1, c.pitch, c.loop);
    // Stops just short of the end, then goes past it. At pitch 2 the clip lasts half its length:
    // 0.49 lengths still play, 0.59 don't. The loop still plays after 98 lengths and beyond.
    Clock::Advance(length * c.lasts * 0.98f);
    EXPECT_TRUE(source.IsPlaying());
    Clock::Advance(length * 0.1f);
    EXPECT_EQ(source.IsPlaying(), c.loop);
    source.Stop();
    EXPECT_FALSE(source.IsPlaying());
  }
}

TEST(SoundTest, AMissingClipIsLoggedOnceAndNeverPlays) {
  Log::Capture log;
  SoundSource source;
  source.Play("sfx/nobody_recorded_this");
  source.Play("sfx/nobody_recorded_this");
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_EQ(log.Count(Log::Level::Warning), 1);
  EXPECT_TRUE(log.Contains("nobody_recorded_this"));
}
