/*
 * Forwards named interface sounds to a connected player function, unless suppressed or
 * unconnected.
 */
#include "shell/ui_audio.h"

#include <utility>

namespace {

// A counter rather than a flag, so an inner Suppress that ends does not lift the outer one.
int suppressed = 0;

// Created on first use, independent of static initialisation order.
std::function<void(std::string_view)>& Player() {
  static std::function<void(std::string_view)> player;
  return player;
}

void Play(std::string_view id) {
  if (suppressed == 0 && Player()) Player()(id);
}

}  // namespace

void UIAudio::PlayClick() { Play("ui_click"); }
void UIAudio::PlayOpenPanel() { Play("ui_open_panel"); }
void UIAudio::PlayClosePanel() { Play("ui_close_panel"); }
void UIAudio::PlayDragDrop() { Play("ui_drag_drop"); }
void UIAudio::PlayDragFail() { Play("ui_drag_fail"); }

UIAudio::Suppress::Suppress() { ++suppressed; }
UIAudio::Suppress::~Suppress() { --suppressed; }

void UIAudio::ConnectPlayer(std::function<void(std::string_view id)> player) { Player() = std::move(player); }
