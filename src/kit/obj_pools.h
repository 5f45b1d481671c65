#pragma once
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/object.h"
#include "engine/ui/rect_transform.h"

// For components of pooled objects that have something to forget.
class IPooledObjectResettable {
 public:
  virtual ~IPooledObjectResettable() = default;
  virtual void ResetForPool() = 0;     // it goes back
  virtual void RestoreFromPool() = 0;  // it comes out
};

// Keeps short-lived objects for their next use: shots, impacts, rising numbers, units, item views. Each room
// adds its own in its scene function, which may come before or after the pools are created:
//
//   ObjPools::EnsureInstance().AddPool({"Shot", BuildShot, 8});
//   if (SceneObject* shot = ObjPools::Instance()->GetPooledObject("Shot")) { place it; shot->SetActive(true);
//   }
class ObjPools : public Singleton<ObjPools> {
 public:
  // Adds one active object to the parent it is given and returns it.
  using Template = std::function<SceneObject&(SceneObject& parent)>;
  struct Pool {
    std::string tag;
    Template build;
    int size = 0;  // made ahead; more are made when they are needed
  };
  void AddPool(Pool pool);

  // Inactive, in its first place, below the pools: the caller places, fills and activates it. Null without
  // such a pool.
  SceneObject* GetPooledObject(std::string_view tag);
  // Under the tag that it was taken with. Without such a pool the object is destroyed.
  void ReturnToPool(std::string_view tag, SceneObject& object);
  // The same for an object whose use is over by itself: without pools or a tag it is only deactivated.
  static void Release(std::string_view tag, SceneObject& object);

 protected:
  void OnCreated() override;

 private:
  struct Queue {
    Pool pool;
    std::deque<Ref<SceneObject>> resting;
  };
  void Fill(Queue& queue);
  SceneObject& Make(const Pool& pool);
  std::map<std::string, Queue, std::less<>> queues_;
};

// Remembers where a pooled object stood at first.
class PooledObjectState : public Component {
 public:
  void CaptureInitialState();
  // Under this parent, as at first, without trails and particles of its last use.
  void RestoreInitialState(SceneObject& parent);

  bool resting = false;  // in its pool

 private:
  void ResetRuntimeState();
  Vec2 position_, scale_{1, 1};
  float rotation_ = 0;
  RectTransform::Options rectangle_;
};

// Plays a pooled particle effect and returns it once the last particle has died.
class PooledParticleAutoReturn : public Component {
 public:
  void Begin(std::string returnPoolTag);

 private:
  void OnDisable() override { wait_.Stop(); }
  Routine ReturnWhenOver(std::string tag);
  RoutineHandle wait_;
};
