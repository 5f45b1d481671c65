#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/ref.h"
#include "engine/core/routine.h"
#include "engine/core/vec.h"

class Scene;
class SceneObject;

// A piece of behaviour on a scene object. Callbacks in lifecycle order: OnCreate (once, when first active
// in the tree), OnEnable, OnStart (once, before the first update), OnUpdate and OnLateUpdate a frame,
// OnDisable, OnDestroy (only when OnCreate has run).
// An exception in a callback is logged and ends only that callback. Sibling components stay accessible in
// all.
class Component : public RefTarget {
 public:
  Component() = default;
  ~Component() override;

  SceneObject& Object() const { return *object_; }
  Scene& GetScene() const;

  // The component's own flag. Working() means enabled and active in the tree.
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool Working() const { return working_; }

  template <class T>
  T& Get() const;  // on the same object; must exist
  template <class T>
  T* Find() const;

  // Runs at once up to the first wait. Needs an object that is active in the tree; otherwise it is refused
  // with a warning. Ends when the object is deactivated or destroyed, not when the component is disabled.
  RoutineHandle StartRoutine(Routine routine);
  void StopRoutines() { routines_.StopAll(); }

  // Subscribes until the component is disabled, deactivated or destroyed: call it in OnEnable, or in a
  // panel's OnOpen. To receive events while inactive, keep a Subscription member instead.
  template <class... Args>
  void Listen(Event<Args...>& event, typename Event<Args...>::Listener listener) {
    if (!Destroyed()) subscriptions_.push_back(event.Subscribe(std::move(listener)));
  }
  void StopListening() { std::vector<Subscription> dropped = std::exchange(subscriptions_, {}); }

 protected:
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}
  // The defaults switch updates off: overrides must not call them.
  virtual void OnUpdate() { updates_ = false; }
  virtual void OnLateUpdate() { lateUpdates_ = false; }
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  // Also called on inactive objects and before OnCreate. Overrides must not modify the tree.
  virtual void OnParentChanged([[maybe_unused]] bool stayedInWorld) {}
  virtual void OnChildrenChanged() {}  // added, removed, reordered, activated or deactivated
  // When the scene loads, creations run by ascending order.
  virtual int CreationOrder() const { return 0; }

 private:
  friend class SceneObject;
  friend class Scene;
  template <class T>
  friend class Singleton;

  void Call(void (Component::*callback)()) {
    try {
      (this->*callback)();
    } catch (...) {
      LogFailure();
    }
  }
  void LogFailure() const;

  SceneObject* object_ = nullptr;
  int updateSlot_ = -1;  // index in Scene::updated_
  bool enabled_ = true, working_ = false, created_ = false, started_ = false;
  bool updates_ = true, lateUpdates_ = true, listedForRoutines_ = false;
  RoutineRunner routines_;
  std::vector<Subscription> subscriptions_;
};

// A node of the scene tree: name, own active flag, ordered children, transform, components.
class SceneObject : public RefTarget {
 public:
  ~SceneObject() override;

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  int64_t Id() const { return id_; }  // never reused in a run
  Scene& GetScene() const { return *scene_; }

  bool ActiveSelf() const { return activeSelf_; }
  bool ActiveInTree() const { return activeInTree_; }
  void SetActive(bool active);

  // Marks at once: the object has left its parent, every search and every hit test, and reads as missing
  // through every Ref. Callbacks and deallocation wait for the end of the frame; components added until then
  // are never created.
  void Destroy();
  void DestroyChildren();

  // Tree.
  SceneObject* Parent() const { return parent_; }
  int ChildCount() const { return int(children_.size()); }
  SceneObject& Child(int index) const { return *children_[size_t(index)]; }
  // A snapshot, safe to iterate while children change.
  std::vector<SceneObject*> Children() const;
  SceneObject& AddChild(std::string name, Vec2 place = {});
  // Configure the child, then activate it, so that OnCreate sees the complete object.
  SceneObject& AddInactiveChild(std::string name, Vec2 place = {});
  enum class Keep { Local, World };
  void SetParent(SceneObject& parent, Keep keep = Keep::Local);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // clamped
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling();
  bool IsChildOf(const SceneObject& ancestor) const;  // itself included

  // Components. Add(…) creates and enables before it returns when the object is active.
  template <class T, class... Args>
  requires std::is_constructible_v<T, Args...> T& Add(Args&&... args) {
    auto component = std::make_unique<T>(std::forward<Args>(args)...);
    T& added = *component;
    Attach(std::move(component));
    return added;
  }
  // Add<Sprite>({.picture = "map/crate"})
  template <class T, class Options = typename T::Options>
  T& Add(std::type_identity_t<Options> options) {
    auto component = std::make_unique<T>(std::move(options));
    T& added = *component;
    Attach(std::move(component));
    return added;
  }
  template <class T>
  T* Find() const {  // the first on this object; T may be a base class or an interface
    for (const auto& component : components_)
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> FindAll() const {
    std::vector<T*> found;
    for (const auto& component : components_)
      if (!component->Destroyed())
        if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    return found;
  }
  template <class T>
  T& Get() const {
    T* found = Find<T>();
    if (!found) MissingComponent(typeid(T));
    return *found;
  }
  template <class T>
  T& FindOrAdd() {
    T* found = Find<T>();
    return found ? *found : Add<T>();
  }
  // Depth first, this object included.
  enum class Which { Active, All };
  template <class T>
  T* FindInChildren(Which which = Which::Active) const {
    if (which == Which::Active && !activeInTree_) return nullptr;
    if (T* found = Find<T>()) return found;
    for (const auto& child : children_)
      if (T* found = child->FindInChildren<T>(which)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> FindAllInChildren(Which which = Which::Active) const {
    std::vector<T*> found;
    CollectInChildren(which, found);
    return found;
  }
  // This object, then its ancestors.
  template <class T>
  T* FindInParents() const {
    for (const SceneObject* at = this; at; at = at->parent_)
      if (T* found = at->Find<T>()) return found;
    return nullptr;
  }
  SceneObject* FindChild(std::string_view path) const;       // "A/B/C" from here; inactive ones too
  SceneObject* FindDescendant(std::string_view name) const;  // depth first, inactive ones too

  // Transform, relative to the parent; rotation in degrees, counter-clockwise.
  Vec2 LocalPosition() const { return position_; }
  void SetLocalPosition(Vec2 position);
  float LocalRotation() const { return rotation_; }
  void SetLocalRotation(float degrees);
  Vec2 LocalScale() const { return scale_; }
  void SetLocalScale(Vec2 scale);
  void SetLocalScale(float scale) { SetLocalScale(Vec2{scale, scale}); }
  Vec2 WorldPosition() const;
  void SetWorldPosition(Vec2 position);
  float WorldRotation() const;
  Vec2 WorldScale() const;
  Vec2 ToWorld(Vec2 local) const;
  Vec2 ToLocal(Vec2 world) const;
  // Incremented when transform, activity or order changes here or in an ancestor. For caches.
  uint32_t PlaceVersion() const { return placeVersion_; }
  // Incremented when an object or component is added, removed, reordered or toggled, here or below.
  uint32_t TreeVersion() const { return treeVersion_; }
  // Index in a pre-order walk of all active objects.
  int TreeOrder() const;

 private:
  friend class Scene;
  friend class Component;
  SceneObject(Scene& scene, std::string name);

  void Attach(std::unique_ptr<Component> component);
  void RefreshActive();  // after a change of flag or parent
  void StartWorking(Component& component);
  void StopWorking(Component& component);
  void MarkTreeDestroyed();
  void StopTreeActivity();
  std::unique_ptr<SceneObject> LeaveParent();
  void TouchPlace();
  int NumberTree(int next);
  void TouchTree();
  void TouchChildren();
  [[noreturn]] void MissingComponent(const std::type_info& type) const;
  template <class T>
  void CollectInChildren(Which which, std::vector<T*>& found) const {
    if (which == Which::Active && !activeInTree_) return;
    for (const auto& component : components_)
      if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    for (const auto& child : children_) child->CollectInChildren(which, found);
  }

  Scene* scene_;
  int64_t id_;
  std::string name_;
  bool activeSelf_ = true, activeInTree_ = false;
  SceneObject* parent_ = nullptr;
  std::vector<std::unique_ptr<SceneObject>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  Vec2 position_, scale_{1, 1};
  float rotation_ = 0;
  uint32_t placeVersion_ = 1, treeVersion_ = 1;
  int treeOrder_ = 0;
};

template <class T>
T& Component::Get() const {
  return object_->Get<T>();
}
template <class T>
T* Component::Find() const {
  return object_->Find<T>();
}

// Adds a root child for a singleton that the scene lacks: "TutorialManager_Auto".
SceneObject& AddSingletonObject(const std::type_info& type);
SceneObject* CurrentRoot();
[[noreturn]] void ThrowMissingSingleton(const std::type_info& type);

// A component of which there is one: a second instance destroys its own object when it is created, and gets
// neither OnCreated nor OnDestroy.
// Derive as `class AudioManager : public Singleton<AudioManager>` and override OnCreated, not OnCreate.
template <class T>
class Singleton : public Component {
 public:
  // Null when there is none: for callers that have a defined behaviour without it.
  static T* Instance() { return Slot().Get(); }
  // For callers that can't work without it. Throws, which is logged and ends only the current callback.
  static T& Require() {
    T* instance = Instance();
    if (!instance) ThrowMissingSingleton(typeid(T));
    return *instance;
  }
  static bool HasInstance() { return Instance() != nullptr; }
  // The instance, else an inactive one in the scene, else null.
  static T* FindInstance() {
    if (T* instance = Instance()) return instance;
    SceneObject* root = CurrentRoot();
    return root ? root->FindInChildren<T>(SceneObject::Which::All) : nullptr;
  }
  // Like FindInstance, but makes a new one when there is none.
  static T& EnsureInstance() {
    T* found = FindInstance();
    return found ? *found : AddSingletonObject(typeid(T)).template Add<T>();
  }

 protected:
  virtual void OnCreated() {}
  bool IsInstance() const { return Slot().Get() == this; }

 private:
  static Ref<T>& Slot() {
    static Ref<T> slot;
    return slot;
  }
  void OnCreate() final {
    if (T* other = Instance(); other && other != this) {
      created_ = false;
      Object().Destroy();
      return;
    }
    Slot() = Ref<T>(static_cast<T*>(this));
    OnCreated();
  }
};
