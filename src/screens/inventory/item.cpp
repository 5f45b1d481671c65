#include "screens/inventory/item.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

SceneObject& Item::Build(SceneObject& parent) { Unwritten("Item::Build"); }
Item* Item::Spawn(SceneObject& parent, const ItemPtr& item) { Unwritten("Item::Spawn"); }
void Item::Release() { Unwritten("Item::Release"); }
void Item::Bind(const ItemPtr& item) { Unwritten("Item::Bind"); }
void Item::RefreshVisuals() { Unwritten("Item::RefreshVisuals"); }
void Item::SetRotated(bool rotated) { Unwritten("Item::SetRotated"); }
int Item::Width() const { Unwritten("Item::Width"); }
int Item::Height() const { Unwritten("Item::Height"); }
void Item::SetDetailsVisible(bool visible) { Unwritten("Item::SetDetailsVisible"); }
void Item::SetMultiSelectState(bool visible, bool selected) { Unwritten("Item::SetMultiSelectState"); }
void Item::SetFaded(bool faded) { Unwritten("Item::SetFaded"); }
void Item::ResetForPool() { Unwritten("Item::ResetForPool"); }
void Item::RestoreFromPool() { Unwritten("Item::RestoreFromPool"); }
void Item::OnEnable() { Unwritten("Item::OnEnable"); }
void Item::OnDisable() { Unwritten("Item::OnDisable"); }
void Item::FollowMarks() { Unwritten("Item::FollowMarks"); }
void Item::Layout() { Unwritten("Item::Layout"); }
