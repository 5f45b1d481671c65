#pragma once

// A question that rules ask and a manager above them answers, so that rules never include managers:
//
//   class IGameProgress : public Service<IGameProgress> { … };
//   class SaveManager : public Singleton<SaveManager>, public IGameProgress { … Provide() when created … };
//
// Current() is missing while nobody provides; the last one to provide answers.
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
