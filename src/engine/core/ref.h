#pragma once
#include <cstddef>
#include <memory>
#include <utility>

// What a Ref watches: something that can be destroyed while others still point at it.
class Mortal {
 public:
  Mortal() : life_(std::make_shared<bool>(true)) {}
  virtual ~Mortal() { *life_ = false; }
  Mortal(const Mortal&) = delete;
  Mortal& operator=(const Mortal&) = delete;

  bool Destroyed() const { return !*life_; }

 protected:
  void MarkDestroyed() { *life_ = false; }

 private:
  template <class T>
  friend class Ref;
  std::shared_ptr<bool> life_;
};

// Points to an object or component and reads as missing once that is destroyed. Keep one over a frame,
// a wait or a callback; within a call a plain pointer does.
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
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }

 private:
  T* target_ = nullptr;
  std::shared_ptr<bool> life_;
};
