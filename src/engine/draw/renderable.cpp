/*
 * Keeps a list of the existing renderables and paints those of one scene in drawing order. The
 * constructor and destructor enter a renderable into a shared list and take it out again. Painting
 * walks a second, sorted list, which is rebuilt when the scene, its tree version or an order has
 * changed. Visibility is checked while painting, so showing or hiding something needs no new sort.
 */
#include "engine/draw/renderable.h"

#include <algorithm>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/core/scene.h"

// All existing renderables in drawing order; sorted again only after a change.
class WorldOrder {
 public:
  static WorldOrder& Instance() {
    static WorldOrder order;
    return order;
  }

  void Join(Renderable& renderable) {
    renderable.listedAt_ = all_.size();
    renderable.number_ = ++lastNumber_;
    all_.push_back(&renderable);
  }
  // The last pointer moves into the gap, so leaving takes constant time and works for the last one
  // too. The sorted entries still hold the leaving pointer, so they must be rebuilt before the
  // next painting.
  void Leave(Renderable& renderable) {
    all_.back()->listedAt_ = renderable.listedAt_;
    std::swap(all_[renderable.listedAt_], all_.back());
    all_.pop_back();
    stale_ = true;
  }
  void Touch() { stale_ = true; }

  void Paint(Scene& scene, Painter& painter) {
    if (stale_ || scene_ != &scene.Root() || treeVersion_ != scene.Root().TreeVersion()) Sort(scene);
    for (const Entry& entry : entries_)
      if (entry.what->visible_ && entry.what->Working()) entry.what->Paint(painter);
  }

 private:
  struct Entry {
    int order, turn;
    uint32_t number;
    const Renderable* what;
    // The creation number decides between components of one object that have the same order, since
    // std::sort promises nothing about equal entries.
    auto Key() const { return std::tie(order, turn, number); }
    bool operator<(const Entry& other) const { return Key() < other.Key(); }
  };

  // Disabled renderables stay listed, so that toggling one needs no sort.
  void Sort(Scene& scene) {
    entries_.clear();
    for (const Renderable* what : all_) {
      if (what->Destroyed() || (what->Enabled() && !what->Working())) continue;
      const SceneObject& object = what->Object();
      if (!object.ActiveInTree() || &object.GetScene() != &scene) continue;
      entries_.push_back({what->order_, object.TreeOrder(), what->number_, what});
    }
    std::sort(entries_.begin(), entries_.end());
    stale_ = false;
    scene_ = &scene.Root();
    treeVersion_ = scene.Root().TreeVersion();
  }

  std::vector<Renderable*> all_;
  std::vector<Entry> entries_;
  Ref<SceneObject> scene_;
  uint32_t treeVersion_ = 0, lastNumber_ = 0;
  bool stale_ = true;
};

Renderable::Renderable(int order) : order_(order) { WorldOrder::Instance().Join(*this); }
Renderable::~Renderable() { WorldOrder::Instance().Leave(*this); }

void Renderable::SetOrder(int order) {
  if (std::exchange(order_, order) != order) WorldOrder::Instance().Touch();
}

const Affine& Renderable::ToWorld() const {
  if (placeVersion_ != Object().PlaceVersion()) {
    placeVersion_ = Object().PlaceVersion();
    toWorld_ = Affine::ToWorld(Object());
  }
  return toWorld_;
}

void PaintWorld(Scene& scene, Painter& painter) { WorldOrder::Instance().Paint(scene, painter); }
