/*
 * Keeps a set of sources for each marked item id; an item counts as marked while its id has an
 * entry. Adding the first source or removing the last one changes the marked state and raises an
 * event, while other edits change only the set. Loading replaces everything and raises a single
 * reload event instead.
 */
#include "inventory/item_marks.h"

bool ItemMarks::IsItemMarked(std::string_view itemId) const { return sources_.contains(Trim(itemId)); }

bool ItemMarks::SetItemMarked(std::string_view itemId, bool marked) {
  return SetItemMarkSource(itemId, ManualItemMarkSource, marked);
}

bool ItemMarks::SetItemMarkSource(std::string_view itemId, std::string_view sourceId, bool marked) {
  const std::string id = Trim(itemId), source = Trim(sourceId);
  if (id.empty() || source.empty()) return false;
  const bool wasMarked = IsItemMarked(id);
  if (marked) {
    if (!sources_[id].insert(source).second) return false;
  } else {
    const auto found = sources_.find(id);
    if (found == sources_.end() || !found->second.erase(source)) return false;
    // An empty set would still count as marked, so the entry goes with its last source.
    if (found->second.empty()) sources_.erase(found);
  }
  // With both a manual and a building source set, removing one returns true but raises nothing.
  if (IsItemMarked(id) != wasMarked) OnItemMarkChanged.Raise(id, marked);
  return true;
}

bool ItemMarks::ClearAllItemMarkSources(std::string_view itemId) {
  const std::string id = Trim(itemId);
  if (!sources_.erase(id)) return false;
  OnItemMarkChanged.Raise(id, false);
  return true;
}

std::string ItemMarks::CreateBuildingItemMarkSource(std::string_view buildingId) {
  return IsBlank(buildingId) ? "" : "building:" + Trim(buildingId);
}

std::vector<std::string> ItemMarks::CreateMarkedItemIdSnapshot() const {
  std::vector<std::string> ids;
  for (const auto& [id, sources] : sources_) ids.push_back(id);
  return ids;
}

void ItemMarks::LoadItemMarkSources(const Sources& sources) {
  // Filled apart from `sources_`, as the argument may be the snapshot, which refers to `sources_`
  // itself. Ids that become equal once trimmed are merged.
  Sources loaded;
  for (const auto& [itemId, sourceIds] : sources)
    for (const std::string& sourceId : sourceIds)
      if (!IsBlank(itemId) && !IsBlank(sourceId)) loaded[Trim(itemId)].insert(Trim(sourceId));
  sources_ = std::move(loaded);
  OnMarkedItemsReloaded.Raise();
}

void ItemMarks::LoadMarkedItemIds(const std::vector<std::string>& itemIds) {
  Sources sources;
  // Only the ids are known here, so each mark becomes a manual one.
  for (const std::string& itemId : itemIds) sources[itemId] = {ManualItemMarkSource};
  LoadItemMarkSources(sources);
}
