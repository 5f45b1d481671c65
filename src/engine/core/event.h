#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/guarded.h"

// Keeps a listener attached. Dropping it, or assigning another, detaches; it may outlive the event.
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::shared_ptr<bool> alive) : alive_(std::move(alive)) {}
  Subscription(Subscription&& other) noexcept : alive_(std::move(other.alive_)) {}
  Subscription& operator=(Subscription&& other) noexcept {
    if (this != &other) {
      Drop();
      alive_ = std::move(other.alive_);
    }
    return *this;
  }
  ~Subscription() { Drop(); }

  explicit operator bool() const { return alive_ != nullptr; }

 private:
  void Drop() {
    if (alive_) *alive_ = false;
    alive_.reset();
  }
  std::shared_ptr<bool> alive_;
};

// Raising walks a snapshot: listeners may subscribe, leave, raise again or destroy the sender. Who leaves
// during a raise is not called any more; who joins is called from the next one. A listener that throws is
// logged and doesn't keep the others from their turn.
template <class... Args>
class Event {
 public:
  using Listener = std::function<void(Args...)>;

  Event() = default;
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;

  [[nodiscard]] Subscription Subscribe(Listener listener) {
    auto alive = std::make_shared<bool>(true);
    Add({alive, std::move(listener)});
    return Subscription(alive);
  }
  // For listeners that live as long as the event itself.
  void Always(Listener listener) { Add({std::make_shared<bool>(true), std::move(listener)}); }

  void Raise(Args... args) const {
    if (!entries_) return;
    auto snapshot = entries_;
    for (const Entry& entry : *snapshot)
      if (*entry.alive) Guarded("Event", [&] { entry.listener(args...); });
  }
  // All leave.
  void Clear() {
    if (entries_)
      for (const Entry& entry : *entries_) *entry.alive = false;
    entries_.reset();
  }
  bool Empty() const {
    if (entries_)
      for (const Entry& entry : *entries_)
        if (*entry.alive) return false;
    return true;
  }

 private:
  struct Entry {
    std::shared_ptr<bool> alive;
    Listener listener;
  };
  // A raise holds on to the list that it walks: only then it is replaced, so that a raise costs no copy.
  void Add(Entry entry) {
    auto left = std::move(entries_);
    if (left && left.use_count() == 1) {
      std::erase_if(*left, [](const Entry& old) { return !*old.alive; });
    } else {
      auto fresh = std::make_shared<std::vector<Entry>>();
      if (left)
        for (const Entry& old : *left)
          if (*old.alive) fresh->push_back(old);
      left = std::move(fresh);
    }
    left->push_back(std::move(entry));
    entries_ = std::move(left);
  }
  std::shared_ptr<std::vector<Entry>> entries_;
};
