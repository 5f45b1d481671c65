#include "engine/core/scene.h"

#include <algorithm>

#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"

namespace {
Scene* current = nullptr;
}

bool Guarded(std::string_view className, const std::function<void()>& work) {
  try {
    work();
    return true;
  } catch (const std::exception& failure) {
    Log::Error(className, "{}", failure.what());
  } catch (...) {
    Log::Error(className, "unknown failure");
  }
  return false;
}

Scene* Scene::Current() { return current; }

Scene::Scene() {
  current = this;
  root_.reset(new SceneObject(*this, "Scene"));
  root_->activeInTree_ = true;
}

Scene::~Scene() {
  for (SceneObject* child : root_->Children()) child->Destroy();
  FinishDestructions();
  closing_ = true;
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
    component->created_ = true;
    Guarded(component->Object().Name(), [&] { component->OnCreate(); });
  }
  for (const auto& component : fresh)
    if (component && component->created_) component->Object().Wake(*component);
  Loaded.Raise();
}

void Scene::AddStep(FramePhase phase, std::function<void()> step) {
  steps_[size_t(phase)].push_back(std::move(step));
}

void Scene::RunPhase(FramePhase phase) {
  for (const auto& step : steps_[size_t(phase)]) Guarded("Scene", step);
}

void Scene::RunStarts() {
  // Starts may wake others, whose starts belong to the same frame.
  for (size_t i = 0; i < unstarted_.size(); ++i) {
    Component* component = unstarted_[i];
    if (!component || component->started_ || component->Destroyed()) continue;
    component->started_ = true;
    Guarded(component->Object().Name(), [&] { component->OnStart(); });
  }
  unstarted_.clear();
}

void Scene::Step(float realSeconds) {
  Clock::Advance(realSeconds);
  RunPhase(FramePhase::Input);
  RunStarts();

  // Who wakes during the walk has its first update in the next frame; who sleeps leaves a hole.
  size_t count = working_.size();
  for (size_t i = 0; i < count; ++i) {
    Component* component = working_[i];
    if (!component || !component->started_ || !component->updates_ || component->Destroyed()) continue;
    Guarded(component->Object().Name(), [&] { component->OnUpdate(); });
  }
  RunPhase(FramePhase::Routines);
  for (size_t i = 0; i < routineOwners_.size(); ++i)
    if (Component* owner = routineOwners_[i].Get()) owner->routines_.Step();
  std::erase_if(routineOwners_, [](const Ref<Component>& owner) {
    if (owner && !owner->routines_.Empty()) return false;
    if (owner) owner->listedForRoutines_ = false;
    return true;
  });
  RunPhase(FramePhase::Animate);
  count = working_.size();
  for (size_t i = 0; i < count; ++i) {
    Component* component = working_[i];
    if (!component || !component->started_ || !component->lateUpdates_ || component->Destroyed()) continue;
    Guarded(component->Object().Name(), [&] { component->OnLateUpdate(); });
  }
  RunPhase(FramePhase::WorldTaps);
  App::DrainMainThreadQueue();
  RunPhase(FramePhase::Queued);
  RunPhase(FramePhase::Layout);
  RunPhase(FramePhase::Draw);
  FinishDestructions();
  std::erase(working_, nullptr);
  Clock::EndFrame();
}

void Scene::Run(float realSeconds, float frameSeconds) {
  for (float done = 0; done < realSeconds; done += frameSeconds) Step(frameSeconds);
}

void Scene::Destroyed(std::unique_ptr<SceneObject> object) { doomed_.push_back(std::move(object)); }

void Scene::BuryTree(SceneObject& object) {
  for (size_t i = 0; i < object.components_.size(); ++i) Bury(*object.components_[i], object);
  for (size_t i = 0; i < object.children_.size(); ++i) BuryTree(*object.children_[i]);
  object.activeInTree_ = false;
}

void Scene::Bury(Component& component, SceneObject& object) {
  component.routines_.StopAll();
  object.Sleep(component);
  if (!component.created_) return;
  component.created_ = false;
  Guarded(object.Name(), [&] { component.OnDestroy(); });
}

void Scene::FinishDestructions() {
  // A callback may destroy more; that goes with this frame too.
  while (!doomed_.empty() || !doomedComponents_.empty()) {
    auto objects = std::move(doomed_);
    auto components = std::move(doomedComponents_);
    doomed_.clear();
    doomedComponents_.clear();
    for (const auto& component : components) Bury(*component, component->Object());
    for (const auto& object : objects) BuryTree(*object);
    // A removed component's object may be among the objects: components first.
    components.clear();
  }
}
