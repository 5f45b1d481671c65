#pragma once
#include "basics/damage.h"
#include "engine/core/service.h"

// Characters who take part of a hit in another's place. Without anybody to answer, hits go unshared.
class IDamageSharing : public Service<IDamageSharing> {
 public:
  virtual ~IDamageSharing() = default;
  // The guardian that steps in for this hit, and its share from 0 to 1.
  virtual bool TryResolveDamageShare(CharacterRuntime& target, const DamageInfo& info, CharacterPtr& guardian,
                                     float& ratio) = 0;
  // A guardian's own reduction of what it takes over.
  virtual void ApplySharedDamageReduction(CharacterRuntime& guardian, DamageInfo& info) = 0;
};
