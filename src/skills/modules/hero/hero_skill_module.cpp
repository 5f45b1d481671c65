#include "skills/modules/hero/hero_skill_module.h"

#include <utility>

#include "battle/show/battle_show.h"
#include "kit/sound/audio_manager.h"
#include "skills/skill_targets.h"

bool HeroImpactModuleSO::ExecuteImpact(SkillContext& context, DamageResult& result) const {
  const BattleUnitPtr caster = UnitOf(context.caster);
  const bool acted = caster && Act(context, caster);
  result = acted && context.hasExecutedDamageResult ? context.executedDamageResult : DamageResult{};
  return acted;
}

bool HeroSelfCastModuleSO::TryResolveTarget(BattleUnitRuntime& caster, const SkillResolvedData&,
                                            BattleUnitPtr& target, int& requiredRange) const {
  target = caster.shared_from_this();
  requiredRange = 0;
  return true;
}

void HeroSelfCastModuleSO::AimAtCaster(SkillContext& context) {
  context.skipDefaultImpact = true;
  context.target = context.caster;
}

bool PlaySkillSound(const std::string& id) {
  AudioManager* audio = AudioManager::Instance();
  return audio && BattleShow::Watched() && audio->PlayOptionalSfx(id);
}

StatModifier BuffUntilBattleEnd(float value, StatModType type, std::string sourceId) {
  return {.value = value,
          .type = type,
          .sourceType = StatModSourceType::Buff,
          .sourceID = std::move(sourceId),
          .cleanupPolicy = StatModCleanupPolicy::BattleEnd};
}
