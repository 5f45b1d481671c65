#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "basics/cataclysm.h"
#include "basics/damage.h"

// One character's cataclysm source, the stacks on it, and their effects.
class CharacterCataclysm {
 public:
  explicit CharacterCataclysm(CharacterRuntime& owner);

  // From the vehicle, else inherited from the summoner.
  CataclysmSourceSnapshot EffectiveSource() const;
  void Inherit(const CataclysmSourceSnapshot& source) { inherited_ = source; }

  // Null unless the stacks are active.
  const CataclysmStackRuntime* Find(CataclysmType type) const;
  int ActiveCount(CataclysmType type) const;
  std::vector<const CataclysmStackRuntime*> Active() const;  // in the order of their types
  void Add(CataclysmType type, int stackCount, float durationSeconds, int sourceLevel, Name sourceId,
           const CharacterPtr& sourceRuntime);
  bool TryConsume(CataclysmType type, int stackCount);

  // Adds the stacks of a hit to this character or its attacker, once per cast, event or frame.
  void ApplyFromHit(const DamageInfo& info, const DamageResult& result);
  void Update(float deltaTime);
  void RefreshFullStackFeedbacks();
  void Clear();

 private:
  enum class Application { Apply, OssificationAttack, OssificationDefense };
  // An event that gives its stacks only once.
  struct EventMark {
    Application application;
    CataclysmType type;
    int source, affected;  // instance numbers
    enum class Kind { Event, Damage, Skill } kind = Kind::Event;
    Name label;          // skill or source of the hit
    int64_t number = 0;  // event, frame or cast
    bool operator==(const EventMark&) const = default;
  };
  struct MarkedEvent {
    EventMark event;
    float remaining;
  };
  static constexpr float EventMarkSeconds = 10;  // outlasts the stacks of any hit

  void ApplyOnce(Application application, const CataclysmSourceSnapshot& source, CharacterRuntime& bearer,
                 CataclysmType defender, const DamageInfo& info);
  bool TryMark(const EventMark& event);

  void OnCataclysmStacksChanged(CataclysmType type);
  void TryExplode();
  void TryFreeze();
  void TryArmor();
  void Burn(float deltaTime);
  void HitOwner(CataclysmType cause, float maxHealthPercent, DamageType type, Name sourceId);

  CharacterRuntime& owner_;
  std::array<CataclysmStackRuntime, 6> stacks_;  // by type; effects may change them while they are walked
  std::vector<MarkedEvent> marks_;
  CataclysmSourceSnapshot inherited_;
  float explosionCooldownRemaining_ = 0;
  float freezeRemaining_ = 0, freezeCooldownRemaining_ = 0;
  float armorRemaining_ = 0, armorCooldownRemaining_ = 0;
};
