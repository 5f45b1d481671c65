/*
 * Answers questions about a loaded definition: its shown name, the maps it may drop on, the raw
 * material it counts for and whether it is a finished reagent. OnLoaded fills blank text fields,
 * which the lookups by id and by string key then use.
 */
#include "items/item_data.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/data/strings.h"

const char* MaterialKindDisplayName(MaterialKind kind) {
  // Indexed by the enum's value, so the entries must keep the order of MaterialKind, and a new
  // kind needs a name here.
  static constexpr const char* Names[] = {"", "铁", "木", "纤维", "化学品"};
  return Names[size_t(kind)];
}

std::string ItemData::DisplayName() const { return Strings::Get("Items", itemNameKey, name); }

bool ItemData::IsRandomDropAllowedOnMap(std::string_view mapId) const {
  switch (randomDropMapRule) {
    case RandomDropMapRule::IncludeOnlyListedMaps:
      return ContainsRandomDropMapId(mapId);
    case RandomDropMapRule::ExcludeListedMaps:
      return !ContainsRandomDropMapId(mapId);
    case RandomDropMapRule::Disabled:
      return false;
    default:
      return true;
  }
}

bool ItemData::ContainsRandomDropMapId(std::string_view mapId) const {
  const std::string wanted = Trim(mapId);
  // A blank map id is in no list, so it fails IncludeOnlyListedMaps and passes ExcludeListedMaps.
  return !wanted.empty() &&
         std::any_of(randomDropMapIds.begin(), randomDropMapIds.end(),
                     [&](const std::string& listed) { return EqualsIgnoreCase(Trim(listed), wanted); });
}

void ItemData::OnLoaded(const std::function<void(std::string complaint)>& complain) {
  // The id must be settled first, because both keys are derived from it.
  if (IsBlank(itemID)) itemID = name;
  if (IsBlank(itemNameKey)) itemNameKey = itemID;
  if (IsBlank(descriptionKey)) descriptionKey = itemID + "_desc";
  if (width < 1 || height < 1) complain("an item covers at least one cell");
}

int MaterialItemData::GetContribution(MaterialKind kind) const {
  if (kind == MaterialKind::None) return 0;
  // Entries of the same kind add up and negative amounts count as 0: amounts of 3, -2 and 4 give
  // 7.
  int sum = 0;
  for (const MaterialContribution& contribution : contributions)
    if (contribution.materialKind == kind) sum = SaturatingAdd(sum, std::max(0, contribution.amount));
  return sum;
}

// A negative bonus is valid too; only one of about 0 is not.
bool ReagentItemData::HasValidStatBonus() const { return !Approximately(statBonus.value, 0); }

const ReagentItemData* AsFinishedReagent(const ItemData* item) {
  const auto* reagent = dynamic_cast<const ReagentItemData*>(item);
  return reagent && reagent->IsFinishedReagent() ? reagent : nullptr;
}
