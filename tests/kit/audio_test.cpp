/*
 * Covers the sound code from single channels up to the AudioManager. SfxChannels is driven
 * directly with a controlled clock, whereas the manager runs inside a Scene whose time the tests
 * advance. Refused sounds show up as a false result or as a log line, which the tests capture. A
 * new Scene stands for a restart: its manager reads the stored settings again.
 */
#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/data/files.h"
#include "kit/sound/audio_manager.h"
#include "kit/sound/ui_audio.h"
#include "support/content.h"

namespace {

constexpr auto Low = AudioPlaybackPriority::Low, Medium = AudioPlaybackPriority::Medium,
               High = AudioPlaybackPriority::High;

TEST(SfxChannels, ObeyCooldownLimitAndPriority) {
  Clock::Reset();
  SfxChannels channels(2);
  Sound clip = "sfx/sfx_victory";
  float length = SoundSource::ClipLength(clip);
  // The shots started at 0 and 0.05 must still be playing at 0.2, where the table tests full
  // channels.
  ASSERT_GT(length, 0.5f);

  struct Case {
    const char* what;
    float at;
    const char* id;
    AudioPlaybackPriority priority;
    float cooldown;
    int maxConcurrent;
    bool plays;
  } cases[] = {
      {"a free channel", 0, "shot", Low, 0.05f, 2, true},
      {"cooling down", 0.04f, "shot", Low, 0.05f, 2, false},
      {"cooled down", 0.05f, "shot", Low, 0.05f, 2, true},
      {"at its limit", 0.2f, "shot", High, 0, 2, false},
      {"no lower priority", 0.2f, "hit", Low, 0, 0, false},
      {"takes the older shot", 0.2f, "blast", Medium, 0, 1, true},
      {"and one more shot is allowed again", 0.2f, "shot", High, 0, 2, true},
      {"which took the other shot, not the blast", 0.2f, "blast", High, 0, 1, false},
      {"takes the blast, though the shot began with it", 0.2f, "call", High, 0, 1, true},
      {"all have the same priority", 0.2f, "last", High, 0, 0, false},
      {"all have ended", 0.3f + length, "last", Low, 0, 0, true},
  };
  float now = 0;
  for (const Case& entry : cases) {
    // The table gives absolute times but the clock takes a step, so 0.04 followed by 0.05 advances
    // by 0.01.
    Clock::Advance(entry.at - now);
    now = entry.at;
    AudioEntry sound{.id = entry.id,
                     .clip = clip,
                     .priority = entry.priority,
                     .cooldown = entry.cooldown,
                     .maxConcurrent = entry.maxConcurrent};
    EXPECT_EQ(channels.Play(sound, AudioCategory::Sfx, {}), entry.plays) << entry.what;
  }
}

class AudioTest : public testing::Test {
 protected:
  AudioTest() { LoadContent(); }
  static AudioManager& StartGame(Scene& scene) { return scene.Root().AddChild("Audio").Add<AudioManager>(); }
};

TEST_F(AudioTest, EverySoundThatTheGameAsksForIsInTheCatalogue) {
  Log::Capture log;
  using Play = bool (AudioManager::*)();
  for (Play play :
       {&AudioManager::PlayBattleShootSfx, &AudioManager::PlayBattleMeleeAttackSfx,
        &AudioManager::PlaySnipeSkillSfx, &AudioManager::PlayConditionalMedicDamageImpactSfx,
        &AudioManager::PlayAcidBombVolleyImpactSfx, &AudioManager::PlayExplosiveChargeExplosionSfx,
        &AudioManager::PlayFocusedRhythmLightningSfx, &AudioManager::PlayPlayerSummonSpawnSfx,
        &AudioManager::PlayEnemySummonSpawnSfx, &AudioManager::PlayFrostbiteFreezeSfx}) {
    // Each sound gets a manager that has played nothing yet, so an earlier sound can't be the
    // cause of a refusal.
    Scene scene;
    EXPECT_TRUE((StartGame(scene).*play)());
  }
  Scene scene;
  AudioManager& audio = StartGame(scene);
  for (const char* id : {"ui_click", "ui_open_panel", "ui_close_panel", "ui_drag_drop", "ui_drag_fail"})
    EXPECT_TRUE(audio.PlayUi(id)) << id;
  EXPECT_TRUE(log.Lines().empty());
  // Both calls return false for an unknown id; the optional one does so without logging.
  EXPECT_FALSE(audio.PlayOptionalSfx("sfx_of_another_game"));
  EXPECT_TRUE(log.Lines().empty());
  EXPECT_FALSE(audio.PlaySfx("sfx_of_another_game"));
  EXPECT_TRUE(log.Contains("Audio id not found: sfx_of_another_game"));
}

TEST_F(AudioTest, InterfaceSoundsAreSilentUntilEverySuppressHasEnded) {
  Scene scene;
  StartGame(scene);
  // An unknown id makes the manager log a message, so the message proves that the call got past
  // the suppression.
  const auto reachesTheManager = [] {
    Log::Capture log;
    UIAudio::Play("ui_unknown");
    return log.Contains("Audio id not found");
  };
  // An extra end must not be counted. If it took the depth to -1, the next begin would only bring
  // it back to 0 and sounds would be heard.
  UIAudio::EndSuppress();  // unmatched
  UIAudio::BeginSuppress();
  { UIAudio::Suppress nested; }
  // The nested suppression has ended, but the outer one is still open.
  EXPECT_FALSE(reachesTheManager());
  UIAudio::EndSuppress();
  EXPECT_TRUE(reachesTheManager());
}

TEST(AudioSettings, EachSwitchSilencesItsOwnSounds) {
  const AudioSettingsSaveData noMusic{.bgmEnabled = false}, noEffects{.sfxEnabled = false};
  EXPECT_EQ(noMusic.GetFinalVolume(1, AudioCategory::Bgm), 0);
  EXPECT_GT(noMusic.GetFinalVolume(1, AudioCategory::Sfx), 0);
  EXPECT_GT(noEffects.GetFinalVolume(1, AudioCategory::Bgm), 0);
  EXPECT_EQ(noEffects.GetFinalVolume(1, AudioCategory::Sfx), 0);
}

TEST_F(AudioTest, MusicFollowsTheLastRequest) {
  Scene scene;
  AudioManager& audio = StartGame(scene);
  EXPECT_TRUE(audio.PlayBgm("bgm_main_menu", 0.3f));
  EXPECT_EQ(audio.CurrentBgmId(), "bgm_main_menu");
  scene.Run(1);

  EXPECT_TRUE(audio.PlayBgm("bgm_map", 0.3f));
  // The fade takes 0.3 seconds. At 0.25 the old track is still current, at 0.4 there is none, and
  // by 0.6 the new one has started.
  scene.Run(0.25f);
  EXPECT_EQ(audio.CurrentBgmId(), "bgm_main_menu") << "still fading out";
  scene.Run(0.15f);
  EXPECT_EQ(audio.CurrentBgmId(), "") << "the pause between two tracks";
  scene.Run(0.2f);
  EXPECT_EQ(audio.CurrentBgmId(), "bgm_map");

  // Back to the map while it fades out for the menu.
  EXPECT_TRUE(audio.PlayBgm("bgm_main_menu", 0.3f));
  scene.Run(0.1f);
  // The menu track is still waiting for the fade to finish. This request has to replace it, or the
  // menu would start afterwards.
  EXPECT_TRUE(audio.PlayBgm("bgm_map", 0.3f));
  scene.Run(2);
  EXPECT_EQ(audio.CurrentBgmId(), "bgm_map");

  audio.StopBgm(0.3f);
  scene.Run(0.4f);
  EXPECT_EQ(audio.CurrentBgmId(), "");
}

TEST_F(AudioTest, SettingsOutliveARestart) {
  {
    Scene scene;
    AudioManager& audio = StartGame(scene);
    audio.SetSfxEnabled(false);
    audio.SetBgmVolume(0.25f);
  }
  {
    Scene scene;
    AudioManager& audio = StartGame(scene);
    EXPECT_FALSE(audio.IsSfxEnabled());
    // Interface sounds obey the effects switch as well.
    EXPECT_FALSE(audio.PlayUi("ui_click"));
    EXPECT_EQ(audio.BgmVolume(), 0.25f);
    EXPECT_TRUE(audio.IsBgmEnabled());
  }
  struct Case {
    const char* file;
    float master;
    bool sfxEnabled, muted, warned;
  } cases[] = {
      {R"({"masterVolume":1.5,"muted":true})", 1, true, true, false},
      {R"({"masterVolume":-1,"sfxEnabled":false,"later":{}})", 0, false, false, false},
      {R"({"masterVolume":0.5,"sfxEnab)", 1, true, false, true},
  };
  for (const Case& entry : cases) {
    std::string failure;
    ASSERT_TRUE(Files::Write("settings/audio_settings.json", entry.file, failure)) << failure;
    Log::Capture log;
    // The manager has to start after the file is written and the capture has begun, because it
    // loads the settings and warns at its start.
    Scene scene;
    AudioManager& audio = StartGame(scene);
    EXPECT_EQ(audio.MasterVolume(), entry.master) << entry.file;
    EXPECT_EQ(audio.IsSfxEnabled(), entry.sfxEnabled) << entry.file;
    EXPECT_EQ(audio.IsMuted(), entry.muted) << entry.file;
    EXPECT_EQ(log.Contains("Failed to load audio settings"), entry.warned) << entry.file;
  }
}

}  // namespace
