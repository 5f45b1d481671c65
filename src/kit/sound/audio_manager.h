#pragma once
#include "engine/audio/sound_source.h"
#include "engine/core/object.h"
#include "kit/sound/audio_settings.h"
#include "kit/sound/sfx_channels.h"

// Plays the music, one track at a time, and all short sounds, by their ids in the catalogue.
class AudioManager : public Singleton<AudioManager> {
 public:
  static constexpr const char* MainMenuBgmId = "bgm_main_menu";
  static constexpr const char* MapBgmId = "bgm_map";

  // The current track fades out; after a short silence the new one fades in. False when it has no clip.
  bool PlayBgm(std::string_view id, float fadeDuration);
  void StopBgm(float fadeDuration);
  const std::string& CurrentBgmId() const { return currentBgmId_; }

  // True when the sound started. An id that the catalogue lacks is logged.
  bool PlaySfx(std::string_view id) { return PlayNamed(id, AudioCategory::Sfx); }
  bool PlayUi(std::string_view id) { return PlayNamed(id, AudioCategory::Ui); }
  bool PlayOptionalSfx(std::string_view id);  // an id that may be blank or missing
  void StopAllSfx() { channels_.StopAll(); }

  bool PlayBattleShootSfx() { return PlaySfx("sfx_battle_shoot"); }
  bool PlayBattleMeleeAttackSfx() { return PlayOptionalSfx("sfx_battle_melee"); }
  bool PlaySnipeSkillSfx() { return PlaySfx("sfx_skill_snipe_shot"); }
  bool PlayConditionalMedicDamageImpactSfx() { return PlayOptionalSfx("sfx_skill_p001_impact"); }
  bool PlayAcidBombVolleyImpactSfx() { return PlayOptionalSfx("sfx_skill_p004_impact"); }
  bool PlayExplosiveChargeExplosionSfx() { return PlayOptionalSfx("sfx_skill_p005_explosion"); }
  bool PlayFocusedRhythmLightningSfx() { return PlayOptionalSfx("sfx_skill_p007_lightning"); }
  bool PlayPlayerSummonSpawnSfx() { return PlayOptionalSfx("sfx_player_summon_spawn"); }
  bool PlayEnemySummonSpawnSfx() { return PlayOptionalSfx("sfx_enemy_summon_spawn"); }
  bool PlayFrostbiteFreezeSfx() { return PlayOptionalSfx("sfx_cataclysm_frostbite_freeze"); }

  // The player's settings; each change is saved at once.
  float MasterVolume() const { return settings_.masterVolume; }
  float BgmVolume() const { return settings_.bgmVolume; }
  float SfxVolume() const { return settings_.sfxVolume; }
  bool IsMuted() const { return settings_.muted; }
  bool IsBgmEnabled() const { return settings_.bgmEnabled; }
  bool IsSfxEnabled() const { return settings_.sfxEnabled; }
  void SetMasterVolume(float volume) { Change(settings_.masterVolume, Clamp01(volume)); }
  void SetBgmVolume(float volume) { Change(settings_.bgmVolume, Clamp01(volume)); }
  void SetSfxVolume(float volume) { Change(settings_.sfxVolume, Clamp01(volume)); }
  void SetMuted(bool muted) { Change(settings_.muted, muted); }
  void SetBgmEnabled(bool enabled) { Change(settings_.bgmEnabled, enabled); }
  void SetSfxEnabled(bool enabled);

  const AudioCatalogSO* Catalog() const { return catalog_; }
  void SetCatalog(const AudioCatalogSO* catalog) { catalog_ = catalog; }

 protected:
  int CreationOrder() const override { return -950; }
  void OnCreated() override;

 private:
  const AudioEntry* TryGetEntry(std::string_view id) const;
  bool PlayNamed(std::string_view id, AudioCategory category);
  template <class T>
  void Change(T& setting, T value) {
    setting = value;
    settings_.Save();
    ApplySettings();
  }
  void ApplySettings();

  Routine SwitchBgm(AudioEntry entry, float fadeDuration);
  Routine FadeOutBgm(float duration);
  Routine FadeBgm(float to, float duration);
  void SetBgmFade(float fade);

  const AudioCatalogSO* catalog_ = nullptr;
  AudioSettingsSaveData settings_;
  SfxChannels channels_{6};

  SoundSource bgm_;
  std::string currentBgmId_, wantedBgmId_;  // they differ during a switch
  float bgmBaseVolume_ = 1, bgmFade_ = 1;
  RoutineHandle bgmRoutine_;
};
