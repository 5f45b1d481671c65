#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/guarded.h"
#include "engine/core/object.h"

// Points in a frame where other engine layers add steps. The scene's own steps run between them.
enum class FramePhase {
  Input,      // pointer and keys reach the interface
              //   starts, updates, routines
  Animate,    // value animations, after the routines
              //   late updates
  WorldTaps,  // taps on the world
  //   work queued from other threads
  Layout,        // layout is settled
  Draw,          // only when there is a screen
                 //   destructions
  AfterDestroy,  // after OnDestroy, before deallocation; only in frames that destroy something
                 //   frame counter
  Count
};

// The only scene. Runs frame by frame, with or without a screen.
class Scene {
 public:
  Scene();
  ~Scene();
  Scene(const Scene&) = delete;
  Scene& operator=(const Scene&) = delete;

  // Only one scene exists at a time; each test makes its own.
  static Scene* Current();

  SceneObject& Root() { return *root_; }

  // Builds the tree with all callbacks held back; then all creations by order, all enables, `Loaded`.
  // Starts follow before the first frame's updates. To create a component before all others, add it to Root()
  // before loading.
  void Load(const std::function<void(SceneObject& root)>& build);
  Event<> Loaded;

  // One frame that lasts this long in real time.
  void Step(float realSeconds = 1 / 60.0f);
  // Frames until this much real time has passed.
  void Run(float realSeconds, float frameSeconds = 1 / 60.0f);

  // Steps of other layers, in the order in which they were added.
  void AddStep(FramePhase phase, std::function<void()> step);

  template <class T>
  T* FindAny(SceneObject::Which which = SceneObject::Which::Active) {
    return root_->FindInChildren<T>(which);
  }
  template <class T>
  std::vector<T*> FindAll(SceneObject::Which which = SceneObject::Which::Active) {
    return root_->FindAllInChildren<T>(which);
  }
  SceneObject* FindObject(std::string_view name) { return root_->FindDescendant(name); }

  int ObjectCount() const { return objectCount_; }

 private:
  friend class SceneObject;
  friend class Component;

  // Scheduled components get OnStart and their updates.
  void Schedule(Component& component);
  void Unschedule(Component& component);
  void RunPhase(FramePhase phase);
  void RunStarts();
  void RunUpdates(bool Component::*wanted, void (Component::*callback)());
  void RunRoutines();
  void TidyUpdates();
  void FinishDestructions();
  void FinishDestroyTree(SceneObject& object);

  std::unique_ptr<SceneObject> root_;
  bool loading_ = false;
  std::vector<Ref<Component>> unstarted_;
  std::vector<Component*> updated_;  // in order of enabling; removed slots are null until TidyUpdates
  bool untidy_ = false;
  std::vector<Ref<Component>> routineOwners_;
  std::vector<std::unique_ptr<SceneObject>> destroyedObjects_;
  std::deque<std::function<void()>> steps_[size_t(FramePhase::Count)];  // a step may add others
  int objectCount_ = 0;
  uint32_t numberedVersion_ = 0;  // the TreeVersion for which TreeOrder is valid
};
