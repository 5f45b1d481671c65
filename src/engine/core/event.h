#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/guarded.h"

// One listener, shared between its event and its Subscription.
class ListenerSlot {
 public:
  virtual ~ListenerSlot() = default;
  bool Attached() const { return attached_; }
  // Frees the listener's captures: at once, or after the call if it is running.
  void Detach() {
    attached_ = false;
    ReleaseIfUnused();
  }

 protected:
  void ReleaseIfUnused() {
    if (!attached_ && runningCalls_ == 0) Release();
  }
  virtual void Release() = 0;
  int runningCalls_ = 0;

 private:
  bool attached_ = true;
};

// Keeps a listener attached. Dropping it, or assigning another, detaches; it may outlive the event.
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::shared_ptr<ListenerSlot> slot) : slot_(std::move(slot)) {}
  Subscription(Subscription&&) noexcept = default;
  Subscription& operator=(Subscription&& other) noexcept {
    Subscription previous(std::exchange(slot_, std::move(other.slot_)));
    return *this;
  }
  ~Subscription() {
    if (slot_) slot_->Detach();
  }

  explicit operator bool() const { return slot_ != nullptr; }

 private:
  std::shared_ptr<ListenerSlot> slot_;
};

// Raising walks a snapshot: listeners may subscribe, detach, raise again or destroy the sender. A listener
// detached during a raise is not called any more; a new one is called from the next raise. A listener that
// throws is logged, and the others are still called.
template <class... Args>
class Event {
 public:
  using Listener = std::function<void(Args...)>;

  Event() = default;
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;

  [[nodiscard]] Subscription Subscribe(Listener listener) { return Subscription(Add(std::move(listener))); }
  // For listeners that live as long as the event itself.
  void Always(Listener listener) { Add(std::move(listener)); }

  void Raise(Args... args) const {
    if (!slots_) return;
    auto snapshot = slots_;
    for (const auto& slot : *snapshot)
      if (slot->Attached()) slot->Call(args...);
  }
  // Detaches all listeners.
  void Clear() {
    if (auto slots = std::move(slots_))
      for (const auto& slot : *slots) slot->Detach();
  }
  bool Empty() const {
    if (slots_)
      for (const auto& slot : *slots_)
        if (slot->Attached()) return false;
    return true;
  }

 private:
  class Slot final : public ListenerSlot {
   public:
    explicit Slot(Listener listener) : listener_(std::move(listener)) {}
    void Call(Args&... args) {
      ++runningCalls_;
      Guarded("Event", [&] { listener_(args...); });
      --runningCalls_;
      ReleaseIfUnused();
    }

   private:
    // The captures may own the Subscription, so they are destroyed only after the member is empty.
    void Release() override { Listener released = std::exchange(listener_, nullptr); }
    Listener listener_;
  };
  using Slots = std::vector<std::shared_ptr<Slot>>;

  // The list is copied only while a raise walks it, so a raise itself costs no copy.
  std::shared_ptr<Slot> Add(Listener listener) {
    if (!slots_)
      slots_ = std::make_shared<Slots>();
    else if (slots_.use_count() > 1)
      slots_ = std::make_shared<Slots>(*slots_);
    std::erase_if(*slots_, [](const auto& slot) { return !slot->Attached(); });
    return slots_->emplace_back(std::make_shared<Slot>(std::move(listener)));
  }
  std::shared_ptr<Slots> slots_;
};
