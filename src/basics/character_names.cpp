/*
 * Looks up class and cataclysm names in tables indexed by enum value, so the tables must keep the
 * order of the enums.
 */
#include "basics/character_names.h"

#include <array>

const char* ClassDisplayName(CharacterClass characterClass, const char* none) {
  static constexpr std::array Names{"医生", "工程师", "狙击手", "拾荒者", "突击者", "重装", "磁暴兵", "护卫"};
  // Doctor becomes index 0, and None becomes -1 and gets `none`.
  const int index = int(characterClass) - int(CharacterClass::Doctor);
  return index >= 0 && index < int(Names.size()) ? Names[size_t(index)] : none;
}

const char* RecoveryStateDisplayName(CharacterRecoveryState state) {
  return state == CharacterRecoveryState::SeriouslyInjured ? "重伤" : "正常";
}

const char* CataclysmDisplayName(CataclysmType type) {
  static constexpr std::array Names{"普通", "辐射", "炎蚀", "极寒", "骨化", "风化"};
  return size_t(type) < Names.size() ? Names[size_t(type)] : Names.front();
}
