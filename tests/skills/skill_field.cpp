/*
 * Builds small battles for tests. Knows and Has return changes to a character's template; Add
 * applies them and queues the fighter with a damage listener; Begin sorts the queue into teams,
 * starts the battle and holds everyone still. Cast then goes through the unit's own cast component
 * and returns the context that castRecorder stored at wind-up.
 */
#include "skills/skill_field.h"

#include <algorithm>
#include <iterator>

#include "skills/unit_choice.h"

SkillField::SkillField(uint64_t seed) : Arena(seed) {
  skill.name = skill.skillId = "TestSkill";
  skill.baseDamage = 100;
  skill.attackRatio = skill.windupTime = skill.recoverTime = skill.cooldown = 0;
  // Both recorders write through a pointer to this object, so its address must not change while
  // casts can still report.
  castRecorder.records = resultRecorder.records = this;
  resultRecorder.name = resultRecorder.traitId = "ResultRecorder";
}

SkillField::~SkillField() {
  // Stopped before the count, so that errors logged while the battle shuts down fail the test too.
  battle.StopBattle();
  lastCast.reset();
  EXPECT_EQ(log.Count(Log::Level::Error), 0);
}

SkillField::Change SkillField::Knows(std::vector<const SkillModuleSO*> modules,
                                     std::vector<const CharacterTraitDefinitionSO*> traits) {
  // A deque keeps references to its elements valid when it grows at the end, so the pointer in an
  // earlier fighter's template survives later calls.
  SkillDefinitionSO& known = skills.emplace_back(skill);
  known.modules = std::move(modules);
  known.modules.push_back(&castRecorder);
  traits.push_back(&resultRecorder);
  return [&known, traits](CharacterStatTemplateSO& person) {
    person.primarySkillConfig = {.definition = &known, .useSkillLevelManaCost = true};
    person.characterTraits = traits;
  };
}

SkillField::Change SkillField::Has(std::vector<const CharacterTraitDefinitionSO*> traits) {
  // Adds no recorder: casts of such a fighter leave lastCast and castResults alone.
  return [traits](CharacterStatTemplateSO& person) { person.characterTraits = traits; };
}

CharacterPtr SkillField::Add(BattleSide side, Vec2Int cell, const Change& change) {
  const std::string id = fmt::format("{}{}", NameOf(side), fighters_.size());
  return Add(side, cell, Hero(id, [&](CharacterStatTemplateSO& person) {
               // Set before the change runs, so that a change can override it.
               person.baseMaxHealth = 1000;
               if (change) change(person);
             }));
}

CharacterPtr SkillField::Add(BattleSide side, Vec2Int cell, const CharacterPtr& character) {
  fighters_.push_back({character, side, cell});
  listeners_.push_back(character->DamageResolved.Subscribe(
      [this](CharacterRuntime& target, const DamageInfo& info, const DamageResult& result) {
        hits.push_back({target.shared_from_this(), info, result, Clock::Now()});
      }));
  return character;
}

// The queue is kept, so a second call after StopBattle starts another battle with the same
// fighters on the same cells.
void SkillField::Begin() {
  CharacterList players, enemies;
  for (const Fighter& fighter : fighters_)
    (fighter.side == BattleSide::Player ? players : enemies).push_back(fighter.character);
  ASSERT_TRUE(Start(players, enemies));
  for (const Fighter& fighter : fighters_) {
    Move(fighter.character, fighter.cell);
    // Holds the unit back until LetAct sets its ready time to 0.
    UnitOf(fighter.character)->DelayNextAction(TimedState::WholeBattle);
  }
}

std::shared_ptr<SkillContext> SkillField::Cast(const CharacterPtr& caster, CharacterPtr target) {
  const BattleUnitPtr unit = UnitOf(caster);
  if (!target) {
    BattleUnitPtr chosen;
    int range = 0;
    if (!unit->TryResolvePrimarySkillTarget(chosen, range))
      chosen = SelectOpponent(*unit, unit->AttackRange(), caster->GetPrimarySkillTargetPolicy());
    if (chosen) target = chosen->character;
  }
  // Cleared first, so that a cast which never reaches wind-up, or whose caster lacks the recorder,
  // returns null and not the context of an earlier cast.
  lastCast.reset();
  unit->body->cast.Use(target);
  return lastCast;
}

bool SkillField::CanCast(const CharacterPtr& caster) {
  return UnitOf(caster)->CanUsePrimarySkillByModules(caster->Template().primarySkillConfig.definition,
                                                     caster->ResolvePrimarySkill());
}

void SkillField::Move(const CharacterPtr& character, Vec2Int cell) {
  battle.grid.MoveUnitToGridPosition(*UnitOf(character), cell, true);
}

void SkillField::SetHealth(const CharacterPtr& character, float ratio) {
  // Writes the field directly, so nothing is added to `hits`.
  character->Stats().currentHealth = ratio * character->Stats().maxHealth.GetValue();
}

void SkillField::Kill(const CharacterPtr& character) {
  // Goes through the normal damage path, so traits that prevent or undo a death still take part.
  character->ReceiveDamage({.baseDamage = 1e7f, .type = DamageType::True});
}

float SkillField::Lost(const CharacterPtr& character) {
  return character->Stats().maxHealth.GetValue() - character->Stats().currentHealth;
}

std::vector<SkillField::Hit> SkillField::HitsOn(const CharacterPtr& character) const {
  std::vector<Hit> found;
  std::ranges::copy_if(hits, std::back_inserter(found),
                       [&](const Hit& hit) { return hit.target == character; });
  return found;
}
