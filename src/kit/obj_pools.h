#pragma once
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/object.h"
#include "engine/ui/rect_transform.h"

// For components of pooled objects that must reset their state between uses.
class IPooledObjectResettable {
 public:
  virtual ~IPooledObjectResettable() = default;
  virtual void ResetForPool() = 0;     // on return to the pool
  virtual void RestoreFromPool() = 0;  // on being taken from the pool
};

// Keeps short-lived objects for their next use: shots, impacts, rising numbers, units, item views. Each
// folder adds its pools in its scene function, which may run before or after this component's OnCreate:
//
//   ObjPools::EnsureInstance().AddPool({"Shot", BuildShot, 8});
//   SceneObject* shot = ObjPools::Require().GetPooledObject("Shot");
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

  // The object is inactive, a child of the pools, with its initial transform: the caller places, fills and
  // activates it. Null without such a pool.
  SceneObject* GetPooledObject(std::string_view tag);
  // Use the tag it was taken with. Stops its motions; without such a pool the object is destroyed.
  void ReturnToPool(std::string_view tag, SceneObject& object);
  // For objects that return themselves: without pools or a tag the object is only deactivated.
  static void Release(std::string_view tag, SceneObject& object);

 protected:
  void OnCreated() override;

 private:
  struct Queue {
    Pool pool;
    std::deque<Ref<SceneObject>> available;
  };
  void Fill(Queue& queue);
  SceneObject& Make(const Pool& pool);
  std::map<std::string, Queue, std::less<>> queues_;
};

// The initial transform of a pooled object.
class PooledObjectState : public Component {
 public:
  void CaptureInitialState();
  // Also clears the trails and particles of its last use.
  void RestoreInitialState(SceneObject& parent);

  bool inPool = false;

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
