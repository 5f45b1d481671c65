#pragma once

// An interface that a lower layer declares and a higher one implements, so that includes never point up:
//
//   class IGameProgress : public Service<IGameProgress> { … };
//   class SaveManager : public Singleton<SaveManager>, public IGameProgress { … Provide() when created … };
//
// Current() is null without a provider; the last call to Provide() wins.
template <class T>
class Service {
 public:
  static T* Current() { return static_cast<T*>(Slot()); }
  Service(const Service&) = delete;
  Service& operator=(const Service&) = delete;

 protected:
  Service() = default;
  ~Service() { Withdraw(); }
  void Provide() { Slot() = this; }
  void Withdraw() {
    if (Slot() == this) Slot() = nullptr;
  }

 private:
  static Service*& Slot() {
    static Service* current = nullptr;
    return current;
  }
};
