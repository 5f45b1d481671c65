#pragma once
#include "basics/damage.h"
#include "engine/core/service.h"

// Redirects part of a hit to a guardian. Without a provider, hits are not shared.
class IDamageSharing : public Service<IDamageSharing> {
 public:
  virtual ~IDamageSharing() = default;
  // The guardian for this hit, and its share from 0 to 1.
  virtual bool TryResolveDamageShare(CharacterRuntime& target, const DamageInfo& info, CharacterPtr& guardian,
                                     float& ratio) = 0;
  // The guardian's damage reduction on its share.
  virtual void ApplySharedDamageReduction(CharacterRuntime& guardian, DamageInfo& info) = 0;
};
