#pragma once
#include <cstddef>
#include <memory>
#include <utility>

// Base of everything a Ref can point to.
class RefTarget {
 public:
  RefTarget() : life_(std::make_shared<bool>(true)) {}
  virtual ~RefTarget() { *life_ = false; }
  RefTarget(const RefTarget&) = delete;
  RefTarget& operator=(const RefTarget&) = delete;

  bool Destroyed() const { return !*life_; }

 protected:
  void MarkDestroyed() { *life_ = false; }

 private:
  template <class T>
  friend class Ref;
  std::shared_ptr<bool> life_;
};

[[noreturn]] void ThrowEmptyRef();

// Points to an object or component and reads as missing once that is destroyed. Keep one over a frame,
// a wait or a callback; within a call a plain pointer is enough.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target) {
    if (target) life_ = target->life_;
  }
  Ref(T& target) : Ref(&target) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.Get()) {}

  T* Get() const { return life_ && *life_ ? target_ : nullptr; }
  // Both throw when the target is missing, which ends only the current callback.
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* target = Get();
    if (!target) ThrowEmptyRef();
    return *target;
  }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }

 private:
  T* target_ = nullptr;
  std::shared_ptr<bool> life_;
};
