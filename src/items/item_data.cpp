#include "items/item_data.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool ItemData::IsRandomDropAllowedOnMap(std::string_view mapId) const {
  Unwritten("ItemData::IsRandomDropAllowedOnMap");
}
bool ItemData::ContainsRandomDropMapId(std::string_view mapId) const {
  Unwritten("ItemData::ContainsRandomDropMapId");
}
int MaterialItemData::GetContribution(MaterialKind kind) const {
  Unwritten("MaterialItemData::GetContribution");
}
bool ReagentItemData::HasValidStatBonus() const { Unwritten("ReagentItemData::HasValidStatBonus"); }
