#pragma once
#include <optional>
#include <string_view>
#include <utility>

#include "engine/ui/pointer.h"
#include "kit/notification_panel.h"

// A tap that would lose something first says what, and the next tap on the same button does it. Every command
// of the screen calls BeginCommand, so that any other one withdraws the question. Call Withdraw when what the
// question was about has changed.
template <class Action>
class Confirmation {
 public:
  void BeginCommand() { confirmed_ = std::exchange(asked_, {}); }
  void Withdraw() { asked_ = {}; }

  // True on the second tap; the first shows the warning.
  bool Confirm(Action action, std::string_view warning) {
    if (IsConfirmed(action)) return true;
    Ask(action);
    NotificationPanel::Push(warning);
    return false;
  }
  // For a command that does the harmless part first, and then asks in its own report.
  bool IsConfirmed(Action action) const { return confirmed_ == action; }
  void Ask(Action action) {
    asked_ = action;
    Pointer::RenewClicked();  // a slow double tap isn't an answer
  }

  bool IsAsking(Action action) const { return asked_ == action; }  // for the button's text

 private:
  std::optional<Action> asked_, confirmed_;
};
