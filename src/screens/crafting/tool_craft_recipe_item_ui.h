#pragma once
#include <functional>

#include "economy/tools/tool_definition.h"
#include "kit/kit.h"

// One row of the workshop: a tool, how many are owned, its costs and the craft button.
class ToolCraftRecipeItemUI {
 public:
  ToolCraftRecipeItemUI(SceneObject& list, const ToolCraftRecipeSO* recipe, std::function<void()> craft);
  const ToolCraftRecipeSO* Recipe() const { return recipe_; }
  void Refresh(bool confirmationPending) const;

 private:
  const ToolResourceDefinitionSO* Tool() const { return recipe_ ? recipe_->outputTool : nullptr; }

  const ToolCraftRecipeSO* recipe_;
  Ref<Label> ownedCountText_, materialText_;
  Ref<Button> craftButton_;
};
