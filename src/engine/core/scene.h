#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/guarded.h"
#include "engine/core/object.h"

// Places in a frame where other layers of the engine hook in. Between them the scene runs its own steps.
enum class FramePhase {
  Input,         // pointer and keys reach the interface
                 //   starts, updates
  Routines,      // before the routines of this frame
  Animate,       // value animations, after the routines
                 //   late updates
  WorldTaps,     // taps on the world
  Queued,        // work queued from other threads
  Layout,        // layout is settled
  Draw,          // only when there is something to draw on
                 //   destructions
  AfterDestroy,  // the destroyed had their callbacks, their memory is still there; only when there are any
                 //   frame counter
  Count
};

// The one scene. Steps frame by frame, with or without anybody looking.
class Scene {
 public:
  Scene();
  ~Scene();
  Scene(const Scene&) = delete;
  Scene& operator=(const Scene&) = delete;

  // The scene that lives now; tests make one each, one at a time.
  static Scene* Current();

  SceneObject& Root() { return *root_; }

  // Builds the tree with all callbacks held back; then all creations by order, all enables, `Loaded`.
  // Starts follow before the first frame's updates. What must live before all others is added to Root()
  // first.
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

  // Who is listed has its start and its updates.
  void List(Component& component);
  void Unlist(Component& component);
  void RunPhase(FramePhase phase);
  void RunStarts();
  void RunUpdates(bool Component::*wanted, void (Component::*callback)());
  void RunRoutines();
  void TidyUpdates();
  void FinishDestructions();
  void BuryTree(SceneObject& object);
  void FinishDestroy(Component& component, SceneObject& object);

  std::unique_ptr<SceneObject> root_;
  bool loading_ = false;
  std::vector<Ref<Component>> unstarted_;
  std::vector<Component*> updated_;  // in the order of their enabling; holes are null until the frame's end
  bool untidy_ = false;
  std::vector<Ref<Component>> routineOwners_;
  std::vector<std::unique_ptr<SceneObject>> doomed_;
  std::vector<std::unique_ptr<Component>> doomedComponents_;
  std::deque<std::function<void()>> steps_[size_t(FramePhase::Count)];  // a step may add others
  int objectCount_ = 0;
  uint32_t numberedVersion_ = 0;  // of the tree when its objects were numbered
};
