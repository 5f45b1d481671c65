#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "characters/cataclysm.h"
#include "characters/damage.h"

// The cataclysm that one character carries, the stacks that it bears, and what they do to it.
class CataclysmStacks {
 public:
  explicit CataclysmStacks(CharacterRuntime& owner);

  // From the vehicle, else inherited from the summoner.
  CataclysmSourceSnapshot EffectiveSource() const;
  void Inherit(const CataclysmSourceSnapshot& source) { inherited_ = source; }

  // Nothing unless active.
  const CataclysmStackRuntime* Find(CataclysmType type) const;
  int ActiveCount(CataclysmType type) const;
  std::vector<const CataclysmStackRuntime*> Active() const;  // in the order of their types
  void Add(CataclysmType type, int stackCount, float durationSeconds, int sourceLevel, Name sourceId,
           const CharacterPtr& sourceRuntime);
  bool TryConsume(CataclysmType type, int stackCount);

  // What a hit on this character adds, to it or to its attacker: once a cast, event or frame.
  void ApplyFromHit(const DamageInfo& info, const DamageResult& result);
  void Update(float deltaTime);
  void RefreshFullStackFeedbacks();
  void Clear();

 private:
  enum class Application { Apply, OssificationAttack, OssificationDefense };
  // One event that has already given its stacks.
  struct EventMark {
    Application application;
    CataclysmType type;
    int source, affected;  // instance numbers
    Name label;            // skill or source of the hit
    int64_t number;        // cast, event or frame
    enum class Kind { Event, Damage, Skill } kind;
    float remaining;
  };
  void ApplyOnce(Application application, const CataclysmSourceSnapshot& source, CharacterRuntime& bearer,
                 CataclysmType defender, const DamageInfo& info);

  void OnCataclysmStacksChanged(CataclysmStackRuntime& stack);
  void TryExplode(CataclysmStackRuntime& pyroErosion);
  void TryFreeze(CataclysmStackRuntime& frostbite);
  void TryArmor(CataclysmStackRuntime& ossification);
  void Burn(CataclysmStackRuntime& radiation, float deltaTime);
  void HitOwner(const CataclysmStackRuntime& cause, float amount, DamageType type, Name sourceId);

  CharacterRuntime& owner_;
  std::array<CataclysmStackRuntime, 6> stacks_;  // by type; effects may change them while they are walked
  std::vector<EventMark> marks_;
  CataclysmSourceSnapshot inherited_;
  float explosionCooldownRemaining_ = 0;
  float freezeRemaining_ = 0, freezeCooldownRemaining_ = 0;
  float armorRemaining_ = 0, armorCooldownRemaining_ = 0;
};
