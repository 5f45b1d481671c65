#pragma once
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/text.h"

// Item marks by item id. A mark has sources (manual, or a building's need) and lasts while one remains. Ids
// are trimmed and case-insensitive.
class ItemMarks {
 public:
  static constexpr const char* ManualItemMarkSource = "manual";
  using SourceSet = std::set<std::string, LessIgnoreCase>;
  using Sources = std::map<std::string, SourceSet, LessIgnoreCase>;  // by item id; never an empty set

  Event<const std::string&, bool> OnItemMarkChanged;  // only when the marked state changes
  Event<> OnMarkedItemsReloaded;

  bool IsItemMarked(std::string_view itemId) const;
  bool SetItemMarked(std::string_view itemId, bool marked);
  bool SetItemMarkSource(std::string_view itemId, std::string_view sourceId, bool marked);
  bool ClearAllItemMarkSources(std::string_view itemId);
  static std::string CreateBuildingItemMarkSource(std::string_view buildingId);

  // For saves. Older saves store only the marked ids.
  const Sources& CreateItemMarkSourceSnapshot() const { return sources_; }
  std::vector<std::string> CreateMarkedItemIdSnapshot() const;
  void LoadItemMarkSources(const Sources& sources);
  void LoadMarkedItemIds(const std::vector<std::string>& itemIds);

 private:
  Sources sources_;
};
