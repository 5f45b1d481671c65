#include "driver/monkey.h"

#include <algorithm>

#include "characters/player_manager.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "engine/data/records.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"
#include "kit/notification_panel.h"
#include "kit/ui_panel.h"
#include "map/map_controller.h"
#include "persistence/accounts/login_service.h"
#include "persistence/save/save_manager.h"
#include "screens/inventory/item.h"
#include "shell/battle_mode_controller.h"

namespace {

std::string NameOf(const SceneObject& object) {
  return object.Parent() ? object.Parent()->Name() + "/" + object.Name() : object.Name();
}

// Messages come and go by themselves.
std::vector<std::string> OpenScreens() {
  std::vector<std::string> names;
  for (const UIPanel* panel : Scene::Current()->FindAll<UIPanel>())
    if (!dynamic_cast<const NotificationPanel*>(panel)) names.push_back(Log::NameOf(typeid(*panel)));
  return names;
}

// What the result's dialog says: won, lost, or home.
std::string Result() {
  const SceneObject* title = Scene::Current()->FindObject("BattleResultPanel")->FindDescendant("Title");
  return "“" + title->Get<Label>().Text() + "”";
}

}  // namespace

// Its own chance: the game's stays what the journey's seed made it.
Monkey::Monkey(Stage& stage) : stage_(stage), chance_(uint32_t(Random::Range(0, 1 << 30))) {
  tried_ = touchable_ = Clock::RealNow();
}

bool Monkey::Play(int steps, std::string& reason) {
  for (int i = 0; i < steps; ++i) {
    Step();
    reason = Fault();
    if (reason.empty() && i % 100 == 99) reason = SaveAndLoad();
    if (reason.empty() && i % 100 == 49) stage_.Shot(fmt::format("monkey-{}", Clock::Frame()), reason);
    if (reason.empty()) continue;
    reason = fmt::format("after {} steps: {}\n  before: {}", i + 1, reason, Join(lastSteps_, ", "));
    return false;
  }
  return true;
}

std::string Monkey::Story() const {
  std::string story;
  for (const auto& [screen, times] : visits_) story += fmt::format("{} {}×, ", screen, times);
  return story.substr(0, story.size() - std::min<size_t>(story.size(), 2));
}

void Monkey::Step() {
  std::vector<Stage::Target> places = stage_.Touchables();
  std::ranges::shuffle(places, chance_);
  const auto touches = [this](const Stage::Target& target) -> int& {
    return touches_[screens_ + NameOf(*target.object)];
  };
  const auto least = std::ranges::min_element(places, {}, touches);
  if (least != places.end()) {
    ++touches(*least);
    touchable_ = Clock::RealNow();
  }
  if (places.size() * 5 > size_t(++stepsHere_)) tried_ = Clock::RealNow();
  const bool likesDrags =
      least != places.end() && (least->object->Find<IDragHandler>() || least->object->Find<Item>());
  const int mood = Draw(20);
  if (least == places.end() || mood == 0) {
    const Vec2 point = Anywhere();
    Note(fmt::format("tap @{:.0f},{:.0f}", point.x, point.y));
    stage_.Tap(point);
  } else if (mood < (likesDrags ? 14 : 2)) {
    DragFrom(*least, places);
  } else {
    Note("tap " + NameOf(*least->object));
    stage_.Tap(least->point);
    if (mood % 4 == 0) stage_.Tap(least->point);
  }
  // Where little can be done, things take their time.
  if (places.size() < 6 || Draw(8) == 0) stage_.Hold(0.5f);
}

void Monkey::DragFrom(const Stage::Target& start, const std::vector<Stage::Target>& places) {
  const Stage::Target& other = places[size_t(Draw(int(places.size())))];
  const bool toOther = Draw(2);
  const Vec2 end = toOther ? other.point : Anywhere();
  Note(fmt::format("drag {} to {}", NameOf(*start.object),
                   toOther ? NameOf(*other.object) : fmt::format("@{:.0f},{:.0f}", end.x, end.y)));
  stage_.Carry(start.point, end);
  if (Draw(5) == 0) Keys::Press(Key::R);  // turns what is carried
  if (Draw(10) == 0) stage_.CarryOn(Anywhere());
  if (Draw(20) == 0) LeaveAndReturn();
  stage_.Release();
}

void Monkey::LeaveAndReturn() {
  Note("called away");
  App::FocusChanged.Raise(false);
  App::Paused.Raise(true);
  App::Paused.Raise(false);
  App::FocusChanged.Raise(true);
}

std::string Monkey::Fault() {
  if (Log::ErrorCount() > 0) return "the game logged an error";
  if (std::string fault = ledger_.Check(); !fault.empty()) return fault;
  return LookForWayOut();
}

std::string Monkey::LookForWayOut() {
  const double now = Clock::RealNow();
  if (now - touchable_ > 20) return "there is nothing to touch";
  const std::vector<std::string> open = OpenScreens();
  for (const std::string& screen : open)
    if (screens_.find(screen) == std::string::npos)
      ++visits_[screen == "BattleResultPanel" ? Result() : screen];
  screens_ = Join(open, " ");
  const BattleModeController& modes = *BattleModeController::Instance();
  const std::string place = screens_ + (modes.IsInMapMode() ? modes.mapController->CurrentNodeId() : "");
  if (place != place_) stepsHere_ = 0;
  place_ = place;
  // After five touches for each thing there is, and some time for what only takes long.
  return now - tried_ > 300 ? "nothing leads on from " + screens_ : "";
}

// At home, what is saved is all there is.
std::string Monkey::SaveAndLoad() {
  const BattleModeController& modes = *BattleModeController::Instance();
  if (!LoginService::IsLoggedIn() || modes.IsInMapMode() || modes.IsInBattleMode()) return "";
  // A load puts those back on their feet who have no health left.
  for (const CharacterPtr& hero : PlayerManager::Instance()->PlayerCharacterList())
    if (!hero->IsAlive()) return "";
  SaveManager& saves = *SaveManager::Instance();
  const auto content = [&] {
    GameSaveData data = saves.CaptureSaveData("", "");
    data.saveTimeUtc.clear();
    return Records::ToJson(data, true);
  };
  const std::string before = content();
  if (!saves.SaveCurrent() || !saves.LoadCurrent()) return "the game can't be saved and loaded";
  const std::string after = content();
  const auto [left, right] = std::ranges::mismatch(before, after);
  if (left == before.end() && right == after.end()) return "";
  const size_t at = size_t(left - before.begin()), from = at < 200 ? 0 : at - 200;
  return "saving and loading has changed: " + before.substr(from, 300) + "\n  to: " + after.substr(from, 300);
}

Vec2 Monkey::Anywhere() {
  const Vec2Int screen = App::ScreenSize();
  return {float(Draw(screen.x)), float(Draw(screen.y))};
}

void Monkey::Note(std::string what) {
  lastSteps_.push_back(std::move(what));
  if (lastSteps_.size() > 20) lastSteps_.erase(lastSteps_.begin());
}
