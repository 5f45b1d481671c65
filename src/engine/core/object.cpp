#include "engine/core/object.h"

#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/scene.h"

namespace {

Vec2 Rotate(Vec2 v, float degrees) {
  if (degrees == 0) return v;
  float radians = degrees * 3.14159265f / 180, c = std::cos(radians), s = std::sin(radians);
  return {v.x * c - v.y * s, v.x * s + v.y * c};
}

Vec2 Divide(Vec2 v, Vec2 by) { return {by.x == 0 ? 0 : v.x / by.x, by.y == 0 ? 0 : v.y / by.y}; }

int64_t NextId() {
  static int64_t last = 0;
  return ++last;
}

}  // namespace

Component::~Component() = default;

Scene& Component::GetScene() const { return object_->GetScene(); }

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled || Destroyed()) return;
  enabled_ = enabled;
  if (enabled)
    object_->Wake(*this);
  else
    object_->Sleep(*this);
}

RoutineHandle Component::StartRoutine(Routine routine) {
  if (Destroyed() || !object_->ActiveInTree()) {
    Log::Warning("Routine", "not started: {} is inactive", object_->Name());
    return {};
  }
  if (!listedForRoutines_) {
    listedForRoutines_ = true;
    GetScene().routineOwners_.emplace_back(this);
  }
  return routines_.Start(std::move(routine));
}

void Component::Remove() {
  if (Destroyed()) return;
  routines_.StopAll();
  MarkDestroyed();
  auto& list = object_->components_;
  for (size_t i = 0; i < list.size(); ++i) {
    if (list[i].get() != this) continue;
    auto& doomed = object_->scene_->doomedComponents_;
    doomed.push_back(std::move(list[i]));
    list.erase(list.begin() + std::ptrdiff_t(i));
    return;
  }
}

SceneObject::SceneObject(Scene& scene, std::string name)
    : scene_(&scene), id_(NextId()), name_(std::move(name)) {
  ++scene.objectCount_;
}

SceneObject::~SceneObject() { --scene_->objectCount_; }

void SceneObject::MissingComponent(const char* type) const {
  throw std::logic_error("\"" + name_ + "\" has no " + type);
}

void SceneObject::SetActive(bool active) {
  if (activeSelf_ == active || Destroyed()) return;
  activeSelf_ = active;
  TouchPlace();
  RefreshActive();
}

void SceneObject::RefreshActive() {
  bool active =
      activeSelf_ && !Destroyed() && (parent_ ? parent_->activeInTree_ : scene_->root_.get() == this);
  if (active == activeInTree_) return;
  activeInTree_ = active;
  // Callbacks may add, remove, activate: walk copies and look again before each step.
  std::vector<Component*> components;
  for (const auto& component : components_) components.push_back(component.get());
  std::vector<Ref<Component>> alive(components.begin(), components.end());
  for (const auto& component : alive) {
    if (activeInTree_ != active) return;
    if (!component) continue;
    if (active) {
      Wake(*component);
    } else {
      component->routines_.StopAll();
      Sleep(*component);
    }
  }
  for (SceneObject* child : Children()) {
    if (activeInTree_ != active) return;
    if (child->parent_ == this) child->RefreshActive();
  }
}

void SceneObject::Wake(Component& component) {
  if (scene_->loading_ || !activeInTree_ || component.Destroyed()) return;
  if (!component.created_) {
    component.created_ = true;
    Guarded(name_, [&] { component.OnCreate(); });
  }
  if (!component.enabled_ || component.working_ || !activeInTree_ || component.Destroyed()) return;
  component.working_ = true;
  scene_->working_.push_back(&component);
  if (!component.started_) scene_->unstarted_.push_back(&component);
  Guarded(name_, [&] { component.OnEnable(); });
}

void SceneObject::Sleep(Component& component) {
  if (!component.working_) return;
  component.working_ = false;
  for (Component*& entry : scene_->working_)
    if (entry == &component) entry = nullptr;
  for (Component*& entry : scene_->unstarted_)
    if (entry == &component) entry = nullptr;
  if (!scene_->closing_) Guarded(name_, [&] { component.OnDisable(); });
}

void SceneObject::Attach(std::unique_ptr<Component> component) {
  Component& added = *component;
  added.object_ = this;
  components_.push_back(std::move(component));
  Wake(added);
}

void SceneObject::MarkTreeDestroyed() {
  MarkDestroyed();
  for (const auto& component : components_) {
    component->MarkDestroyed();
    component->routines_.StopAll();
  }
  for (const auto& child : children_) child->MarkTreeDestroyed();
}

void SceneObject::Destroy() {
  if (Destroyed() || !parent_) return;
  MarkTreeDestroyed();
  auto& siblings = parent_->children_;
  parent_->TouchPlace();
  for (size_t i = 0; i < siblings.size(); ++i) {
    if (siblings[i].get() != this) continue;
    std::unique_ptr<SceneObject> self = std::move(siblings[i]);
    siblings.erase(siblings.begin() + std::ptrdiff_t(i));
    parent_ = nullptr;
    scene_->Destroyed(std::move(self));
    return;
  }
}

void SceneObject::DestroyChildren() {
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
  child.SetActive(true);
  return child;
}

SceneObject& SceneObject::AddInactiveChild(std::string name, Vec2 place) {
  auto child = std::unique_ptr<SceneObject>(new SceneObject(*scene_, std::move(name)));
  child->activeSelf_ = false;
  child->parent_ = this;
  child->position_ = place;
  children_.push_back(std::move(child));
  return *children_.back();
}

SceneObject& SceneObject::AddCopy(const SceneObject& original, std::string name) {
  SceneObject& copy = AddInactiveChild(std::move(name), original.position_);
  copy.rotation_ = original.rotation_;
  copy.scale_ = original.scale_;
  for (const auto& component : original.components_) {
    if (component->Destroyed()) continue;
    if (auto twin = component->Copy()) {
      twin->enabled_ = component->enabled_;
      copy.Attach(std::move(twin));
    }
  }
  for (const auto& child : original.children_) copy.AddCopy(*child, child->name_);
  copy.SetActive(original.activeSelf_);
  return copy;
}

void SceneObject::SetParent(SceneObject& parent, Keep keep) {
  if (&parent == parent_ || !parent_ || parent.IsChildOf(*this) || Destroyed()) return;
  Vec2 place = WorldPosition(), scale = WorldScale();
  float rotation = WorldRotation();
  auto& siblings = parent_->children_;
  size_t index = size_t(SiblingIndex());
  std::unique_ptr<SceneObject> self = std::move(siblings[index]);
  siblings.erase(siblings.begin() + std::ptrdiff_t(index));
  parent_->TouchPlace();
  parent_ = &parent;
  parent.children_.push_back(std::move(self));
  if (keep == Keep::World) {
    scale_ = Divide(scale, parent.WorldScale());
    rotation_ = rotation - parent.WorldRotation();
    position_ = parent.ToLocal(place);
  }
  TouchPlace();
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
  size_t from = size_t(SiblingIndex()), to = size_t(std::clamp(index, 0, int(siblings.size()) - 1));
  if (from == to) return;
  auto begin = siblings.begin();
  if (from < to)
    std::rotate(begin + std::ptrdiff_t(from), begin + std::ptrdiff_t(from) + 1,
                begin + std::ptrdiff_t(to) + 1);
  else
    std::rotate(begin + std::ptrdiff_t(to), begin + std::ptrdiff_t(from), begin + std::ptrdiff_t(from) + 1);
  parent_->TouchPlace();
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
    if (SceneObject* found = child->FindChild(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

SceneObject* SceneObject::FindDescendant(std::string_view name) const {
  for (const auto& child : children_) {
    if (child->name_ == name) return child.get();
    if (SceneObject* found = child->FindDescendant(name)) return found;
  }
  return nullptr;
}

void SceneObject::TouchPlace() {
  ++placeVersion_;
  for (const auto& child : children_) child->TouchPlace();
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
  for (const SceneObject* at = this; at; at = at->parent_)
    local = Rotate(local * at->scale_, at->rotation_) + at->position_;
  return local;
}

Vec2 SceneObject::ToLocal(Vec2 world) const {
  if (parent_) world = parent_->ToLocal(world);
  return Divide(Rotate(world - position_, -rotation_), scale_);
}

Vec2 SceneObject::WorldPosition() const { return parent_ ? parent_->ToWorld(position_) : position_; }

void SceneObject::SetWorldPosition(Vec2 position) {
  SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

float SceneObject::WorldRotation() const { return rotation_ + (parent_ ? parent_->WorldRotation() : 0); }

Vec2 SceneObject::WorldScale() const { return parent_ ? scale_ * parent_->WorldScale() : scale_; }
