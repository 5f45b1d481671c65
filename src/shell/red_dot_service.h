#pragma once
#include <map>

#include "engine/core/object.h"
#include "kit/red_dot_view.h"

// Caches the red dots' conditions, and evaluates one again only when a manager that it depends on changes.
class RedDotService : public Singleton<RedDotService>, public IRedDots {
 public:
  bool IsActive(RedDotType type) override;
  void Refresh(RedDotType type);  // raises OnRedDotChanged unless the cached state holds
  void RefreshAll();

 protected:
  void OnCreated() override { Provide(); }
  void OnEnable() override;
  void OnStart() override { RefreshAll(); }

 private:
  std::map<RedDotType, bool> states_;
};
