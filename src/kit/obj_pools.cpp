/*
 * Hands out objects by tag and takes them back, so that short-lived ones are reused instead of
 * being built each time. Every tag has a queue of waiting objects: AddPool registers it, Fill
 * stocks it ahead, GetPooledObject takes from its front and ReturnToPool puts back at its end.
 * PooledObjectState travels with each object; it holds the transform to go back to and the inPool
 * flag, which keeps one object from being queued twice. PooledParticleAutoReturn returns its own
 * object through Release when its particles have died.
 */
#include "kit/obj_pools.h"

#include <algorithm>

#include "engine/anim/motion.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/draw/line.h"
#include "engine/draw/particles.h"

void ObjPools::AddPool(Pool pool) {
  if (IsBlank(pool.tag) || !pool.build) {
    Log::Error("ObjPools", "pool \"{}\" has no name or no template", pool.tag);
    return;
  }
  auto [place, added] = queues_.try_emplace(pool.tag);
  if (!added) {
    Log::Error("ObjPools", "there is another pool \"{}\"", pool.tag);
    return;
  }
  place->second.pool = std::move(pool);
  // Before this component is the instance the pool is only registered, and OnCreated fills it.
  if (IsInstance()) Fill(place->second);
}

void ObjPools::OnCreated() {
  for (auto& [tag, queue] : queues_) Fill(queue);
}

void ObjPools::Fill(Queue& queue) {
  for (int i = 0; i < queue.pool.size; ++i) {
    SceneObject& object = Make(queue.pool);
    object.Get<PooledObjectState>().inPool = true;
    queue.available.emplace_back(object);
  }
}

SceneObject& ObjPools::Make(const Pool& pool) {
  SceneObject& object = pool.build(Object());
  // Captured straight after the build, before a caller can move the object, because every later
  // take and return goes back to this state.
  object.Add<PooledObjectState>().CaptureInitialState();
  object.SetActive(false);
  return object;
}

SceneObject* ObjPools::GetPooledObject(std::string_view tag) {
  auto found = queues_.find(tag);
  if (found == queues_.end()) return nullptr;
  Queue& queue = found->second;
  SceneObject* object = nullptr;
  // References that have become null while waiting are dropped. With three entries of which the
  // first two are null, the third is returned and the queue is left empty.
  while (!object && !queue.available.empty()) {
    object = queue.available.front().Get();
    queue.available.pop_front();
  }
  if (!object) object = &Make(queue.pool);

  auto& state = object->Get<PooledObjectState>();
  state.inPool = false;
  // Goes before the RestoreFromPool callbacks, so that the components find the initial transform
  // and may change it.
  state.RestoreInitialState(Object());
  for (auto* part : object->FindAllInChildren<IPooledObjectResettable>(SceneObject::Which::All))
    part->RestoreFromPool();
  return object;
}

void ObjPools::ReturnToPool(std::string_view tag, SceneObject& object) {
  auto found = queues_.find(tag);
  if (found == queues_.end()) {
    object.Destroy();
    return;
  }
  auto* state = object.Find<PooledObjectState>();
  if (object.Destroyed() || (state && state->inPool)) return;
  // An object that no pool made is accepted too. Its transform at this first return becomes its
  // initial one.
  if (!state) {
    state = &object.Add<PooledObjectState>();
    state->CaptureInitialState();
  }
  state->inPool = true;  // first: the callbacks below may return the object again
  for (auto* part : object.FindAllInChildren<IPooledObjectResettable>(SceneObject::Which::All))
    part->ResetForPool();
  // Motions end before the transform is restored, since one still running could move the object
  // away again.
  Motions::StopWithin(object);
  state->RestoreInitialState(Object());
  object.SetActive(false);
  found->second.available.emplace_back(object);
}

void ObjPools::Release(std::string_view tag, SceneObject& object) {
  if (HasInstance() && !IsBlank(tag))
    Instance()->ReturnToPool(tag, object);
  else
    object.SetActive(false);
}

void PooledObjectState::CaptureInitialState() {
  position_ = Object().LocalPosition();
  rotation_ = Object().LocalRotation();
  scale_ = Object().LocalScale();
  if (auto* rectangle = Find<RectTransform>()) rectangle_ = rectangle->Place();
}

void PooledObjectState::RestoreInitialState(SceneObject& parent) {
  // The parent comes first, because the local values set below are relative to it.
  Object().SetParent(parent);
  Object().SetLocalRotation(rotation_);
  Object().SetLocalScale(scale_);
  if (auto* rectangle = Find<RectTransform>())
    rectangle->SetPlace(rectangle_);
  else
    Object().SetLocalPosition(position_);
  ResetRuntimeState();
}

void PooledObjectState::ResetRuntimeState() {
  for (Trail* trail : Object().FindAllInChildren<Trail>(SceneObject::Which::All)) trail->Clear();
  for (Particles* effect : Object().FindAllInChildren<Particles>(SceneObject::Which::All))
    effect->StopAndClear();
}

void PooledParticleAutoReturn::Begin(std::string returnPoolTag) {
  // A second Begin replaces the earlier wait, so that only the latest tag is used and the object
  // is returned once.
  wait_.Stop();
  for (Particles* effect : Object().FindAllInChildren<Particles>()) effect->Play();
  wait_ = StartRoutine(ReturnWhenOver(std::move(returnPoolTag)));
}

Routine PooledParticleAutoReturn::ReturnWhenOver(std::string tag) {
  auto alive = [this] {
    auto effects = Object().FindAllInChildren<Particles>();
    return std::ranges::any_of(effects, [](const Particles* effect) { return effect->AnyAlive(false); });
  };
  // Waits a frame before the first check, so that effects which have only just been started are
  // not taken for finished.
  do co_await NextFrame();
  while (alive());
  ObjPools::Release(tag, Object());
}
