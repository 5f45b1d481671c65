/*
 * Builds an item's description by putting what the item gives into its text template.
 */
#include "items/item_description.h"

#include <fmt/format.h>

#include "engine/core/text.h"
#include "engine/data/strings.h"
#include "items/equipment/equipment_text.h"

static std::string GivenText(const ItemData& item) {
  // A reagent that is only an ingredient fails this test and isn't a material by class either, so
  // it leaves shares empty, as do other items that give nothing.
  if (const auto* reagent = AsFinishedReagent(&item))
    return EquipmentTextFormatter::FormatBonusValue(reagent->statBonus);
  std::vector<std::string> shares;
  if (const auto* material = dynamic_cast<const MaterialItemData*>(&item))
    for (const auto& [kind, amount] : material->contributions)
      shares.push_back(fmt::format("{}份{}", amount, MaterialKindDisplayName(kind)));
  return Join(shares, "和");
}

std::string ItemDescription(const ItemData& item) {
  return FillTemplate(Strings::Get("Items", item.descriptionKey, ""), {GivenText(item)});
}
