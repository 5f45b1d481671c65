/*
 * Checks that an Event survives whatever its listeners do while it is being raised, and that a
 * Subscription controls how long one listener and its captures live. The listeners write to
 * strings and counters, whose final values show who was called and in what order.
 */
#include <gtest/gtest.h>

#include "engine/core/event.h"
#include "engine/core/log.h"

namespace {

TEST(Event, ListenersMaySubscribeDetachThrowAndDestroyDuringARaise) {
  auto sender = std::make_unique<Event<int>>();
  std::string heard;
  Subscription leaver, joiner;
  Log::Capture log;

  Subscription first = sender->Subscribe([&](int depth) {
    heard += "a" + std::to_string(depth);
    // Keeps the nested raise from subscribing and raising again without end.
    if (depth > 0) return;
    leaver = {};
    joiner = sender->Subscribe([&](int inner) { heard += "j" + std::to_string(inner); });
    sender->Raise(1);
  });
  leaver = sender->Subscribe([&](int) { heard += "!"; });
  Subscription thrower = sender->Subscribe([](int) { throw std::runtime_error("not my day"); });
  Subscription destroyer = sender->Subscribe([&](int depth) {
    heard += "d" + std::to_string(depth);
    // Destroys the event while its own raise is running; the listener after this one is still
    // called.
    if (depth == 0) sender.reset();
  });
  Subscription last = sender->Subscribe([&](int depth) { heard += "z" + std::to_string(depth); });

  sender->Raise(0);
  EXPECT_EQ(heard, "a0a1d1z1j1d0z0") << "a new listener is called from the next raise, here the nested one";
  // The thrower fails once in the nested raise and once in the outer one, and the listeners after
  // it run both times.
  EXPECT_EQ(log.Count(Log::Level::Error), 2);
  EXPECT_FALSE(sender);
}

TEST(Event, OneSubscriptionHoldsOneListener) {
  Event<> event;
  int calls = 0;
  Subscription subscription;
  // Each assignment ends the subscription held before.
  for (int i = 0; i < 3; ++i) subscription = event.Subscribe([&] { ++calls; });
  event.Raise();
  EXPECT_EQ(calls, 1);
  subscription = {};
  EXPECT_TRUE(event.Empty());
  event.Always([&] {
    ++calls;
    // Also stops the raise in progress: the count goes from 1 to 2, not to 102.
    event.Clear();
  });
  event.Always([&] { calls += 100; });
  event.Raise();
  EXPECT_EQ(calls, 2);
}

TEST(Event, UnsubscribingFreesTheListenersCaptures) {
  Event<> event;
  // The listener owns the model and the model owns the subscription, a cycle that only
  // unsubscribing can break.
  auto model = std::make_shared<Subscription>();
  std::weak_ptr<Subscription> watched = model;
  *model = event.Subscribe([model] {});
  *model = {};
  model.reset();
  EXPECT_TRUE(watched.expired());

  watched = model = std::make_shared<Subscription>();
  *model = event.Subscribe([model, &watched] {
    *model = {};
    EXPECT_FALSE(watched.expired()) << "a running listener keeps its captures";
  });
  model.reset();
  event.Raise();
  EXPECT_TRUE(watched.expired());
}

}  // namespace
