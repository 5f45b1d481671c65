/*
 * Runs the object tree: activity, ownership, order and placement. A change of activity or parent
 * passes through RefreshActive, which walks down the tree and starts or stops components, and
 * these in turn are scheduled with the scene. Destroy marks a whole subtree, hands it to the scene
 * and then stops its activity. Changes are published as version counters: placement counts
 * downwards to all descendants, structure upwards to the root. Callbacks may change the tree in
 * the middle of an operation, so flags are set before calls and checked again after them.
 */
#include "engine/core/object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/scene.h"

namespace {

Vec2 Rotate(Vec2 v, float degrees) {
  if (degrees == 0) return v;
  float radians = Radians(degrees), c = std::cos(radians), s = std::sin(radians);
  return {v.x * c - v.y * s, v.x * s + v.y * c};
}

// A zero scale can't be undone, so that axis becomes 0 instead of infinity.
Vec2 Divide(Vec2 v, Vec2 by) { return {by.x == 0 ? 0 : v.x / by.x, by.y == 0 ? 0 : v.y / by.y}; }

int64_t NextId() {
  static int64_t last = 0;
  return ++last;
}

}  // namespace

Component::~Component() = default;

// Must run while an exception is being handled. typeid of the object itself gives the derived
// class, so the log names the actual component.
void Component::LogFailure() const {
  ::LogFailure(Log::NameOf(typeid(*this)), fmt::format(" (on \"{}\")", object_->Name()));
}

Scene& Component::GetScene() const { return object_->GetScene(); }

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled || Destroyed()) return;
  enabled_ = enabled;
  // The flag is kept, and Attach reads it later through StartWorking.
  if (!object_) return;  // called from a constructor
  if (enabled)
    object_->StartWorking(*this);
  else
    object_->StopWorking(*this);
}

RoutineHandle Component::StartRoutine(Routine routine) {
  if (Destroyed() || !object_->ActiveInTree()) {
    Log::Warning(Log::NameOf(typeid(*this)), "routine not started: \"{}\" is inactive", object_->Name());
    return {};
  }
  // The flag keeps the component from being listed again for each routine.
  if (!listedForRoutines_) {
    listedForRoutines_ = true;
    GetScene().routineOwners_.emplace_back(this);
  }
  return routines_.Start(std::move(routine));
}

SceneObject::SceneObject(Scene& scene, std::string name)
    : scene_(&scene), id_(NextId()), name_(std::move(name)) {
  ++scene.objectCount_;
}

SceneObject::~SceneObject() { --scene_->objectCount_; }

void SceneObject::MissingComponent(const std::type_info& type) const {
  throw std::logic_error("\"" + name_ + "\" has no " + Log::NameOf(type));
}

void SceneObject::SetActive(bool active) {
  if (activeSelf_ == active || Destroyed()) return;
  activeSelf_ = active;
  TouchPlace();
  if (parent_) parent_->TouchChildren();
  RefreshActive();
}

void SceneObject::RefreshActive() {
  // An object is active if its own flag is set and its parent is active in the tree. Without a
  // parent, only the scene's root qualifies, so a detached object is inactive.
  bool active =
      activeSelf_ && !Destroyed() && (parent_ ? parent_->activeInTree_ : scene_->root_.get() == this);
  if (active == activeInTree_) return;
  activeInTree_ = active;
  // Callbacks may modify the tree: iterate over copies and recheck before each step.
  std::vector<Ref<Component>> components;
  components.reserve(components_.size());
  for (const auto& component : components_) components.emplace_back(component.get());
  for (const auto& component : components) {
    // A callback switched the object back, and the nested RefreshActive has already treated the
    // components for the new state.
    if (activeInTree_ != active) return;
    if (!component) continue;
    if (active) {
      StartWorking(*component);
    } else {
      // Done apart from StopWorking, which returns early for a disabled component. Disabling a
      // component alone leaves its routines running; deactivating the object stops them.
      component->routines_.StopAll();
      StopWorking(*component);
    }
  }
  for (SceneObject* child : Children()) {
    if (activeInTree_ != active) return;
    // A callback may have moved or destroyed the child since the copy was made, and then its
    // parent is no longer this object.
    if (child->parent_ == this) child->RefreshActive();
  }
}

void SceneObject::StartWorking(Component& component) {
  // Called on every possible start, so it has to return quietly when the component can't work yet.
  if (scene_->loading_ || !activeInTree_ || component.Destroyed()) return;
  if (!component.created_) {
    // Set before the call, so that a nested start from within OnCreate doesn't create twice. A
    // disabled component on an active object is created too, but not enabled.
    component.created_ = true;
    component.Call(&Component::OnCreate);
  }
  // OnCreate may have disabled or destroyed the component, deactivated the object, or already
  // started the component through a nested call.
  if (!component.enabled_ || component.working_ || !activeInTree_ || component.Destroyed()) return;
  component.working_ = true;
  scene_->Schedule(component);
  component.Call(&Component::OnEnable);
}

void SceneObject::StopWorking(Component& component) {
  if (!component.working_) return;
  // Cleared first, so that a nested stop from OnDisable returns at once.
  component.working_ = false;
  scene_->Unschedule(component);
  component.StopListening();
  component.Call(&Component::OnDisable);
}

void SceneObject::Attach(std::unique_ptr<Component> component) {
  Component& added = *component;
  added.object_ = this;
  // A destroyed object still takes ownership, so the caller's reference is valid, but the mark
  // keeps the component from starting.
  if (Destroyed()) added.MarkDestroyed();
  components_.push_back(std::move(component));
  TouchTree();
  StartWorking(added);
}

void SceneObject::MarkTreeDestroyed() {
  MarkDestroyed();
  for (const auto& component : components_) {
    component->MarkDestroyed();
    scene_->Unschedule(*component);
  }
  for (const auto& child : children_) child->MarkTreeDestroyed();
}

// Stopping a routine runs its locals' destructors, which may modify the tree. So iterate by index, and only
// after the whole tree is marked.
void SceneObject::StopTreeActivity() {
  for (size_t i = 0; i < components_.size(); ++i) {
    Component& component = *components_[i];
    component.StopListening();
    component.routines_.StopAll();
  }
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->StopTreeActivity();
}

void SceneObject::Destroy() {
  // The root has no parent, so it can't be destroyed this way.
  if (Destroyed() || !parent_) return;
  MarkTreeDestroyed();
  parent_->TouchPlace();
  // Ownership passes to the scene, so leaving the parent doesn't free this object while
  // StopTreeActivity still has to run on it.
  scene_->destroyedObjects_.push_back(LeaveParent());
  StopTreeActivity();
}

// Needs a parent. The caller receives ownership and must store it, or the object is freed.
std::unique_ptr<SceneObject> SceneObject::LeaveParent() {
  auto& siblings = parent_->children_;
  auto at = siblings.begin() + SiblingIndex();
  std::unique_ptr<SceneObject> self = std::move(*at);
  siblings.erase(at);
  parent_->TouchChildren();
  parent_ = nullptr;
  return self;
}

void SceneObject::DestroyChildren() {
  // Destroy removes the child from children_, so the loop needs the copy that Children returns.
  for (SceneObject* child : Children()) child->Destroy();
}

std::vector<SceneObject*> SceneObject::Children() const {
  std::vector<SceneObject*> list;
  list.reserve(children_.size());
  for (const auto& child : children_) list.push_back(child.get());
  return list;
}

SceneObject& SceneObject::AddChild(std::string name, Vec2 place) {
  SceneObject& child = AddInactiveChild(std::move(name), place);
  // Activated only once it is in the tree, so that its activity follows from its parent's.
  child.SetActive(true);
  return child;
}

SceneObject& SceneObject::AddInactiveChild(std::string name, Vec2 place) {
  auto child = std::unique_ptr<SceneObject>(new SceneObject(*scene_, std::move(name)));
  child->activeSelf_ = false;
  child->parent_ = this;
  child->position_ = place;
  // The mark makes a later SetActive do nothing, so a child added to a destroyed object never
  // becomes active.
  if (Destroyed()) child->MarkDestroyed();
  children_.push_back(std::move(child));
  TouchChildren();
  return *children_.back();
}

void SceneObject::SetParent(SceneObject& parent, Keep keep) {
  // IsChildOf counts the object itself, so this refuses both itself and its descendants as the new
  // parent; either would close a cycle. The root can't be moved.
  if (&parent == parent_ || !parent_ || parent.IsChildOf(*this) || Destroyed()) return;
  if (parent.Destroyed()) return Destroy();
  // World values are read before the parent changes, as they are computed through it.
  Vec2 place = WorldPosition(), scale = WorldScale();
  float rotation = WorldRotation();
  parent_->TouchPlace();
  parent.children_.push_back(LeaveParent());
  parent_ = &parent;
  if (keep == Keep::World) {
    // Takes the new parent's share out again: a world scale of 2 under a parent of world scale 4
    // becomes 0.5, and a world rotation of 90 under one of 30 becomes 60.
    scale_ = Divide(scale, parent.WorldScale());
    rotation_ = rotation - parent.WorldRotation();
    position_ = parent.ToLocal(place);
  }
  TouchPlace();
  parent.TouchChildren();
  // By index, because a callback may attach components and so reallocate the list.
  for (size_t i = 0; i < components_.size(); ++i) components_[i]->OnParentChanged(keep == Keep::World);
  // Between two active parents nothing changes here, so components see no OnDisable or OnEnable.
  RefreshActive();
}

int SceneObject::SiblingIndex() const {
  if (!parent_) return 0;
  for (size_t i = 0; i < parent_->children_.size(); ++i)
    if (parent_->children_[i].get() == this) return int(i);
  return 0;
}

void SceneObject::SetSiblingIndex(int index) {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  // The list holds at least this object, so the upper bound is never below 0.
  size_t from = size_t(SiblingIndex()), to = size_t(std::clamp(index, 0, int(siblings.size()) - 1));
  if (from == to) return;
  auto begin = siblings.begin();
  // Moves one entry and shifts those between by one place: in A B C D, moving A to index 2 gives B
  // C A D.
  if (from < to)
    std::rotate(begin + std::ptrdiff_t(from), begin + std::ptrdiff_t(from) + 1,
                begin + std::ptrdiff_t(to) + 1);
  else
    std::rotate(begin + std::ptrdiff_t(to), begin + std::ptrdiff_t(from), begin + std::ptrdiff_t(from) + 1);
  parent_->TouchPlace();
  parent_->TouchChildren();
}

void SceneObject::SetAsLastSibling() {
  if (parent_) SetSiblingIndex(parent_->ChildCount() - 1);
}

bool SceneObject::IsChildOf(const SceneObject& ancestor) const {
  for (const SceneObject* at = this; at; at = at->parent_)
    if (at == &ancestor) return true;
  return false;
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
  size_t slash = path.find('/');
  std::string_view first = path.substr(0, slash);
  for (const auto& child : children_) {
    if (child->name_ != first) continue;
    if (slash == std::string_view::npos) return child.get();
    // Siblings may share a name. If the rest of the path isn't found under this one, the search
    // goes on with the next.
    if (SceneObject* found = child->FindChild(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

// Searches depth first, so a match deep under the first child wins over the second child itself.
SceneObject* SceneObject::FindDescendant(std::string_view name) const {
  for (const auto& child : children_) {
    if (child->name_ == name) return child.get();
    if (SceneObject* found = child->FindDescendant(name)) return found;
  }
  return nullptr;
}

// Descendants are touched as well, since their world placement depends on this object.
void SceneObject::TouchPlace() {
  ++placeVersion_;
  for (const auto& child : children_) child->TouchPlace();
}

int SceneObject::TreeOrder() const {
  SceneObject& root = *scene_->root_;
  // Numbers are renewed only when asked for after a change. TouchTree raises the root's version
  // for a change at any depth.
  if (scene_->numberedVersion_ != root.treeVersion_) {
    scene_->numberedVersion_ = root.treeVersion_;
    root.NumberTree(0);
  }
  return treeOrder_;
}

int SceneObject::NumberTree(int next) {
  treeOrder_ = next++;
  // A parent comes before its children, and an earlier sibling's whole subtree before the next
  // sibling: root 0, first child 1, its child 2, second child 3. Inactive subtrees are skipped and
  // keep their old numbers.
  for (const auto& child : children_)
    if (child->activeInTree_) next = child->NumberTree(next);
  return next;
}

void SceneObject::TouchTree() {
  for (SceneObject* at = this; at; at = at->parent_) ++at->treeVersion_;
}

void SceneObject::TouchChildren() {
  for (size_t i = 0; i < components_.size(); ++i) components_[i]->OnChildrenChanged();
  TouchTree();
}

void SceneObject::SetLocalPosition(Vec2 position) {
  if (position_ == position) return;
  position_ = position;
  TouchPlace();
}

void SceneObject::SetLocalRotation(float degrees) {
  if (rotation_ == degrees) return;
  rotation_ = degrees;
  TouchPlace();
}

void SceneObject::SetLocalScale(Vec2 scale) {
  if (scale_ == scale) return;
  scale_ = scale;
  TouchPlace();
}

Vec2 SceneObject::ToWorld(Vec2 local) const {
  // Each level scales, then rotates, then moves. With scale 2, rotation 90 and position (5, 0),
  // the point (1, 0) becomes (2, 0), (0, 2) and finally (5, 2).
  for (const SceneObject* at = this; at; at = at->parent_)
    local = Rotate(local * at->scale_, at->rotation_) + at->position_;
  return local;
}

Vec2 SceneObject::ToLocal(Vec2 world) const {
  // Undoes ToWorld in reverse: the outermost level first, and within a level the move, the
  // rotation, then the scale.
  if (parent_) world = parent_->ToLocal(world);
  return Divide(Rotate(world - position_, -rotation_), scale_);
}

// The position is already in the parent's space, so the conversion starts at the parent.
Vec2 SceneObject::WorldPosition() const { return parent_ ? parent_->ToWorld(position_) : position_; }

void SceneObject::SetWorldPosition(Vec2 position) {
  SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

SceneObject* CurrentRoot() { return Scene::Current() ? &Scene::Current()->Root() : nullptr; }

SceneObject& AddSingletonObject(const std::type_info& type) {
  if (!CurrentRoot()) throw std::logic_error(Log::NameOf(type) + " needs a scene");
  return CurrentRoot()->AddChild(Log::NameOf(type) + "_Auto");
}

void ThrowMissingSingleton(const std::type_info& type) {
  throw std::logic_error("the scene has no " + Log::NameOf(type));
}

float SceneObject::WorldRotation() const { return rotation_ + (parent_ ? parent_->WorldRotation() : 0); }

// Multiplies axis by axis without regard to rotations in between, unlike Affine::ToWorld.
Vec2 SceneObject::WorldScale() const { return parent_ ? scale_ * parent_->WorldScale() : scale_; }
