/*
 * Takes the scene through each frame: Step runs the phases of other layers, starts, updates,
 * routines and destructions in a fixed order. Components enter by Schedule, which lists them for
 * OnStart and updates, and leave by Unschedule, which only nulls their slot. Callbacks may add or
 * remove components while a list is being walked, so the loops go by index and tidying comes
 * afterwards. Destroyed objects wait in destroyedObjects_ until the end of the frame.
 */
#include "engine/core/scene.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/app.h"
#include "engine/core/clock.h"

namespace {
Scene* current = nullptr;
}

Scene* Scene::Current() { return current; }

Scene::Scene() {
  current = this;
  root_.reset(new SceneObject(*this, "Scene"));
  root_->activeInTree_ = true;
}

Scene::~Scene() {
  FinishDestructions();
  // Mark first, so that callbacks find no other objects and whatever they add is never created.
  root_->MarkTreeDestroyed();
  root_->StopTreeActivity();
  FinishDestroyTree(*root_);
  // FinishDestroyTree runs no steps itself, so the root's teardown runs AfterDestroy here; the
  // next call finishes whatever these callbacks queued.
  RunPhase(FramePhase::AfterDestroy);
  FinishDestructions();
  // `current` still points here while the tree is freed, so destructors can call Scene::Current().
  root_.reset();
  if (current == this) current = nullptr;
}

void Scene::Load(const std::function<void(SceneObject& root)>& build) {
  loading_ = true;
  Guarded("Scene", [&] { build(*root_); });
  loading_ = false;

  std::vector<Ref<Component>> fresh;
  for (Component* component : root_->FindAllInChildren<Component>())
    if (!component->created_) fresh.emplace_back(component);
  std::stable_sort(fresh.begin(), fresh.end(),
                   [](const auto& a, const auto& b) { return a->CreationOrder() < b->CreationOrder(); });
  for (const auto& component : fresh) {
    // An earlier creation may have destroyed, deactivated or already created it.
    if (!component || component->created_ || !component->Object().ActiveInTree()) continue;
    // Set before the call, so a nested attempt finds the component already created;
    // FinishDestroyTree calls OnDestroy only where this flag is set.
    component->created_ = true;
    component->Call(&Component::OnCreate);
  }
  // A second pass, so that the whole list has had its OnCreate before the first component starts
  // working.
  for (const auto& component : fresh)
    if (component && component->created_) component->Object().StartWorking(*component);
  Loaded.Raise();
}

void Scene::AddStep(FramePhase phase, std::function<void()> step) {
  // RunPhase may be inside a step of this very phase: push_back on a deque leaves references to
  // its elements valid.
  steps_[size_t(phase)].push_back(std::move(step));
}

void Scene::Schedule(Component& component) {
  // A component that is disabled and enabled again before its start is listed twice; RunStarts
  // skips the second entry because started_ is set by then.
  if (!component.started_) unstarted_.emplace_back(component);
  if (!component.updates_ && !component.lateUpdates_) return;
  component.updateSlot_ = int(updated_.size());
  updated_.push_back(&component);
}

void Scene::Unschedule(Component& component) {
  if (component.updateSlot_ < 0) return;
  // Not erased: other components hold their slots as indices, and RunUpdates may be walking the
  // list.
  updated_[size_t(component.updateSlot_)] = nullptr;
  component.updateSlot_ = -1;
  untidy_ = true;
}

void Scene::RunPhase(FramePhase phase) {
  auto& steps = steps_[size_t(phase)];
  for (size_t i = 0; i < steps.size(); ++i) Guarded("Scene", steps[i]);
}

void Scene::RunStarts() {
  if (unstarted_.empty()) return;
  // OnStart may enable more components, which start in the same frame.
  for (size_t i = 0; i < unstarted_.size(); ++i) {
    Component* component = unstarted_[i].Get();
    if (!component || component->started_ || !component->working_) continue;
    component->started_ = true;
    component->Call(&Component::OnStart);
  }
  unstarted_.clear();
  untidy_ = true;
}

void Scene::RunUpdates(bool Component::*wanted, void (Component::*callback)()) {
  // A component enabled during the loop first updates in the next frame. A disabled component's slot is null
  // until TidyUpdates.
  for (size_t i = 0, count = updated_.size(); i < count; ++i) {
    Component* component = updated_[i];
    if (component && component->started_ && component->*wanted) component->Call(callback);
  }
}

void Scene::RunRoutines() {
  for (size_t i = 0; i < routineOwners_.size(); ++i)
    if (Component* owner = routineOwners_[i].Get()) owner->routines_.Step();
  // Owners are removed only after the loop, so no index shifts during it. Clearing the flag lets a
  // component be listed again.
  std::erase_if(routineOwners_, [](const Ref<Component>& owner) {
    if (owner && !owner->routines_.Empty()) return false;
    if (owner) owner->listedForRoutines_ = false;
    return true;
  });
}

// Removes null slots and components that override neither update callback.
void Scene::TidyUpdates() {
  if (!untidy_) return;
  untidy_ = false;
  size_t kept = 0;
  // Packs in place, since `kept` never passes the read position: [A, null, B] becomes [A, B], and
  // B's slot changes from 2 to 1.
  for (Component* component : updated_) {
    if (!component) continue;
    bool wanted = component->updates_ || component->lateUpdates_;
    component->updateSlot_ = wanted ? int(kept) : -1;
    if (wanted) updated_[kept++] = component;
  }
  updated_.resize(kept);
}

void Scene::Step(float realSeconds) {
  Clock::Advance(realSeconds);
  RunPhase(FramePhase::Input);
  RunStarts();
  RunUpdates(&Component::updates_, &Component::OnUpdate);
  RunRoutines();
  RunPhase(FramePhase::Animate);
  RunUpdates(&Component::lateUpdates_, &Component::OnLateUpdate);
  RunPhase(FramePhase::WorldTaps);
  App::DrainMainThreadQueue();
  RunPhase(FramePhase::Layout);
  RunPhase(FramePhase::Draw);
  FinishDestructions();
  TidyUpdates();
  Clock::EndFrame();
}

// Rounds up to whole frames: 0.11 s at 1/60 s gives 6.6, so 7 frames; 0 s gives none.
void Scene::Run(float realSeconds, float frameSeconds) {
  // The tolerance keeps rounding from adding a frame.
  int frames = int(std::ceil(realSeconds / frameSeconds - 1e-3f));
  for (int i = 0; i < frames; ++i) Step(frameSeconds);
}

void Scene::FinishDestroyTree(SceneObject& object) {
  for (size_t i = 0; i < object.components_.size(); ++i) {
    Component& component = *object.components_[i];
    component.routines_.StopAll();
    object.StopWorking(component);
    // The exchange lets OnDestroy run at most once per creation, and not for a component that was
    // never created.
    if (std::exchange(component.created_, false)) component.Call(&Component::OnDestroy);
  }
  for (size_t i = 0; i < object.children_.size(); ++i) FinishDestroyTree(*object.children_[i]);
  object.activeInTree_ = false;
}

void Scene::FinishDestructions() {
  // Objects destroyed by these callbacks are finished in this frame too.
  while (!destroyedObjects_.empty()) {
    // The batch is moved out, so callbacks queue into an empty list. Its objects are freed at the
    // end of this pass, after the AfterDestroy steps.
    const auto objects = std::exchange(destroyedObjects_, {});
    for (const auto& object : objects) FinishDestroyTree(*object);
    RunPhase(FramePhase::AfterDestroy);
  }
}
