/*
 * Puts a button in the camp whose click reads the current party and hands a random enemy group of
 * equal size to the battle controller.
 */
#include "devtools/battle_shortcut.h"

#include "characters/enemy_database.h"
#include "characters/player_manager.h"
#include "kit/kit.h"
#include "shell/battle_mode_controller.h"

static void Fight() {
  const CharacterList party = PlayerManager::Require().GetActivePartyCharacters();
  // Enemies take the first member's level; an empty party asks for 0 enemies at level 1.
  const int level = party.empty() ? 1 : party.front()->Level();
  BattleModeController::Require().encounters.StartBattleAgainst(
      EnemyDatabase::Require().CreateRandomRuntimes(int(party.size()), true, level));
}

void BuildBattleShortcut(SceneObject& camp) {
  kit::AddButton(camp, "BattleShortcut", RectTransform::At(40, 330, 200, 88),
                 {.text = "试战", .frame = kit::Frame::ButtonSteel}, Fight);
}
