#include "driver/monkey.h"

#include <algorithm>
#include <utility>

#include "driver/panel_rules.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "engine/draw/window_events.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"
#include "kit/ui_panel.h"
#include "map/map_controller.h"
#include "persistence/accounts/login_service.h"
#include "persistence/save/save_manager.h"
#include "screens/inventory/item.h"
#include "screens/inventory/item_grid.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

constexpr float NormalFrameSeconds = 1 / 60.0f;
constexpr float HitchSeconds = 0.1f;   // the longest step that the main loop makes
constexpr int LongestTapGap = 30;      // frames; a slide takes 21, a slow double tap up to 30
constexpr float DoubleTapRadius = 60;  // units of a canvas that is 1080 wide
constexpr Vec2Int DisplaySizes[] = {{1080, 1920}, {1080, 2400}, {720, 1560}, {540, 960}, {1600, 2560}};

// What closes a panel or ends something, by a part of its name, and how rarely a lingering monkey sees it.
constexpr struct {
  std::string_view name;
  int oneStepIn;
} Exits[] = {{"Close", 12}, {"Back", 12}, {"Escape", 50}, {"ExitTutorial", 200}};

std::string PanelOf(const SceneObject& object) {
  for (const SceneObject* at = &object; at; at = at->Parent())
    if (at->Find<UIPanel>()) return at->Name();
  return "";
}

// What a click there would reach; null in the world.
SceneObject* ClickedAt(Vec2 point) {
  const auto hits = Pointer::HitsAt(point);
  SceneObject* at = hits.empty() ? nullptr : hits.front();
  while (at && !at->Find<IPointerClick>()) at = at->Parent();
  return at;
}

std::string PathOf(const SceneObject& object) {
  return object.Parent() ? object.Parent()->Name() + "/" + object.Name() : object.Name();
}

// One dialog serves victory, defeat, evacuation and more; its title tells them apart.
std::string StoryName(const std::string& panel) {
  if (panel != "BattleResultPanel") return panel;
  return "“" + Scene::Current()->FindObject(panel)->FindDescendant("Title")->Get<Label>().Text() + "”";
}

}  // namespace

// It has a random source of its own, so its choices don't shift the game's sequence.
Monkey::Monkey(Stage& stage, std::function<Stage&()> startAgain)
    : stage_(&stage), startAgain_(std::move(startAgain)), chance_(uint32_t(Random::Range(0, 1 << 30))) {
  Attach();
}

void Monkey::Attach() {
  tried_ = touchable_ = Clock::RealNow();
  lastClick_ = {};
  saveAudit_.Attach();
  ledger_.Forget();
  Report(ledger_.Check());
  loaded_ = SaveManager::Require().LoadCompleted.Subscribe([this] { ledger_.Forget(); });
}

bool Monkey::Play(int steps, std::string& reason) {
  const Vec2Int size = App::ScreenSize();
  for (; steps_ < steps && fault_.empty(); ++steps_) {
    if (steps_ % 50 == 0) lingering_ = steps_ < 100 || Draw(4) != 0;
    // The journey's gifts get time to be saved, and its next step finds the player logged in.
    Step(steps_ >= 100 && steps_ < steps - 50);
    if (steps_ % 100 == 99 && !Stopped()) Report(saveAudit_.CheckRoundTrip());
    if (steps_ % 100 == 49 && App::ScreenSize() == size)
      stage_->Shot(fmt::format("monkey-{}", Clock::Frame()), fault_);
  }
  App::SetScreenSize(size);
  stage_->Frame();
  if (fault_.empty()) return true;
  reason = fmt::format("after {} steps: {}\n  before: {}", steps_, fault_, Join(lastSteps_, ", "));
  return false;
}

std::string Monkey::Story() const {
  std::vector<std::string> parts;
  for (const auto& [what, times] : counts_) parts.push_back(fmt::format("{} {}×", what, times));
  return Join(parts, ", ");
}

void Monkey::PrintCounts() const {
  fmt::print("monkey\tsteps\t{}\n", steps_);
  auto panels = stepsByPanel_;
  for (const std::string& panel : PanelRules::AllPanels()) panels.try_emplace(panel);
  for (const auto& [panel, steps] : panels)
    fmt::print("monkey\tpanel\t{}\t{}\t{}\n", panel.empty() ? "(no panel)" : panel, steps.open,
               steps.touched);
}

// Gestures.

void Monkey::Step(bool mayKill) {
  std::vector<Spot> spots = Spots();
  if (!spots.empty()) touchable_ = Clock::RealNow();
  if (spots.size() * 5 > size_t(++stepsHere_)) tried_ = Clock::RealNow();
  PlanInterruption(mayKill);
  const bool littleToDo = spots.size() < 6;
  spots = WithoutMostExits(std::move(spots));
  const Spot spot = Draw(20) == 0 ? Anywhere() : LeastTouched(spots);
  for (const std::string& panel : PanelRules::OpenPanels()) ++stepsByPanel_[panel].open;
  ++stepsByPanel_[spot.panel].touched;
  if (Draw(20) < (spot.draggable ? 13 : 1)) {
    Drag(spot, Draw(2) ? AnyOf(spots) : Anywhere());
  } else {
    Tap(spot);
    if (Draw(3) == 0) TapAgain(spot, spots);
  }
  // Walks and battles take time; without long waits most steps would be spent on them.
  Frames(littleToDo && Draw(2) ? 45 : Draw(8));
  if (!Stopped()) Report(ledger_.Check());
  if (!Stopped()) LookForDeadEnd();
  if (!std::exchange(killed_, false)) return;
  stage_ = &startAgain_();
  Attach();
}

std::vector<Monkey::Spot> Monkey::Spots() const {
  std::vector<Spot> spots;
  for (const auto& [object, point] : stage_->Touchables())
    spots.push_back(
        {PathOf(*object), point, object->Find<IDragHandler>() || object->Find<Item>(), PanelOf(*object)});
  return spots;
}

// Without this, a panel would be left after each of its targets has been touched once at most.
std::vector<Monkey::Spot> Monkey::WithoutMostExits(std::vector<Spot> spots) {
  if (!lingering_) return spots;
  for (const auto& exit : Exits)
    if (Draw(exit.oneStepIn) != 0)
      std::erase_if(spots, [&](const Spot& spot) { return spot.name.find(exit.name) != std::string::npos; });
  return spots;
}

Monkey::Spot Monkey::LeastTouched(std::vector<Spot> spots) {
  if (spots.empty()) return Anywhere();
  // Not std::shuffle: its order differs between standard libraries.
  for (size_t i = spots.size(); i > 1; --i) std::swap(spots[i - 1], spots[size_t(Draw(int(i)))]);
  const auto touches = [this](const Spot& spot) -> int& { return touches_[panels_ + spot.name]; };
  const Spot& least = *std::ranges::min_element(spots, {}, touches);
  ++touches(least);
  return least;
}

Monkey::Spot Monkey::AnyOf(const std::vector<Spot>& spots) {
  return spots.empty() ? Anywhere() : spots[size_t(Draw(int(spots.size())))];
}

Monkey::Spot Monkey::Anywhere() {
  const int x = Draw(App::ScreenSize().x);
  const int y = Draw(App::ScreenSize().y);
  return {fmt::format("@{},{}", x, y), {float(x), float(y)}, true};  // a drag there pans the map
}

Monkey::Touch Monkey::Press(Vec2 point) {
  Pointer::Move(point);
  Pointer::Press();
  Frames(1);
  return {ClickedAt(point), point, Clock::RealNow(), Pointer::IsSecondTap(point)};
}

void Monkey::Release(const Touch& touch, bool mayTrade) {
  Pointer::Release();
  Frame();
  if (!Stopped()) Report(mayTrade ? ledger_.Check() : ledger_.CheckUnchanged());
  const bool clicked = !touch.second && Pointer::IsSecondTap(touch.point);
  if (clicked) lastClick_ = touch;
  // An item may have taken the second half. Then a slow tap near the first one is no double tap.
  if (touch.second && mayTrade) lastClick_.time = -1;
}

void Monkey::Tap(const Spot& spot) {
  Note("tap " + spot.name);
  const Touch touch = Press(spot.point);
  const bool mayTrade = MayTrade(touch);
  Frames(Draw(3));
  if (!mayTrade && !Stopped()) Report(ledger_.Check());
  Release(touch, mayTrade);
}

// Not the second half of a double tap. A slow one is judged without the game's own rule: another object has
// come under the finger.
bool Monkey::MayTrade(const Touch& touch) const {
  const SceneObject* last = lastClick_.object.Get();
  if (touch.second) return last && last->Find<ItemGrid>();  // only items take both halves
  const float unit = float(App::ScreenSize().x) / 1080;
  return touch.object == last || touch.time - lastClick_.time > 0.5 ||
         Distance(touch.point, lastClick_.point) > DoubleTapRadius * unit;
}

// At the same point, whatever has come under it; at what could be touched before; or at what can be now.
void Monkey::TapAgain(const Spot& first, const std::vector<Spot>& spotsBefore) {
  const int gap = Draw(LongestTapGap);
  Note(fmt::format("{} frames", gap + 1));
  Frames(gap);
  const int aim = Draw(3);
  Tap(aim == 0 ? first : AnyOf(aim == 1 ? spotsBefore : WithoutMostExits(Spots())));
}

void Monkey::Drag(const Spot& from, const Spot& to) {
  Note(fmt::format("drag {} to {}", from.name, to.name));
  const Touch touch = Press(from.point);  // a drag that nothing takes ends as a tap
  Frames(Draw(3));
  MoveTo(to.point);
  if (Draw(5) == 0) Keys::Press(Key::R);  // rotates the carried item
  if (Draw(10) == 0) MoveTo(Anywhere().point);
  Frames(Draw(3));
  Release(touch);
}

void Monkey::MoveTo(Vec2 point) {
  const Vec2 from = Pointer::Position();
  const int moves = 2 + Draw(8);
  for (int i = 1; i <= moves; ++i) {
    Pointer::Move(Lerp(from, point, float(i) / float(moves)));
    Frame();
  }
}

// Frames and interruptions.

void Monkey::PlanInterruption(bool mayKill) {
  static constexpr struct {
    Interruption what;
    int perThousandSteps;
  } Odds[] = {{Interruption::Pause, 30},
              {Interruption::PauseEveryFrame, 2},
              {Interruption::Resize, 10},
              {Interruption::Hitch, 50},
              {Interruption::Kill, 2}};
  if (interruption_ == Interruption::PauseEveryFrame) interruption_ = Interruption::None;
  if (interruption_ != Interruption::None) return;  // its frame is still to come
  framesToInterruption_ = Draw(LongestTapGap);
  int draw = Draw(1000);
  for (const auto& [what, perThousandSteps] : Odds) {
    if (draw >= 0 && draw < perThousandSteps && (mayKill || what != Interruption::Kill)) interruption_ = what;
    draw -= perThousandSteps;
  }
  // A login is over in a few frames, and each of them counts.
  if (!LoginService::IsLoggedIn() && Draw(2)) interruption_ = Interruption::PauseEveryFrame;
  if (interruption_ == Interruption::PauseEveryFrame) Note("pause in every frame");
}

void Monkey::Frames(int count) {
  for (int i = 0; i < count; ++i) Frame();
}

void Monkey::Frame() {
  if (Stopped()) return;
  Interruption now = Interruption::None;
  if (interruption_ == Interruption::PauseEveryFrame)
    Pause();
  else if (framesToInterruption_-- == 0)
    now = std::exchange(interruption_, Interruption::None);

  const auto note = [this](const char* what) {
    Note(what);
    ++counts_[what];
  };
  if (now == Interruption::Pause) {
    note("pause");
    Pause();
  } else if (now == Interruption::Resize) {
    note("resize");
    FitGameInto(DisplaySizes[Draw(int(std::size(DisplaySizes)))]);
  } else if (now == Interruption::Hitch) {
    note("hitch");
  } else if (now == Interruption::Kill) {
    note("kill");
    killed_ = true;
    return;
  }
  Scene::Current()->Step(now == Interruption::Hitch ? HitchSeconds : NormalFrameSeconds);
  if (Log::ErrorCount() > 0) Report("the game logged an error");
  Report(saveAudit_.CheckFrame());
  Report(PanelRules::Check());
}

// A pause ends the press that is held, so a tap would never arrive if it came between press and release.
void Monkey::Pause() {
  if (interruption_ == Interruption::PauseEveryFrame && Pointer::Held()) return;
  App::FocusChanged.Raise(false);
  App::Paused.Raise(true);
  Report(saveAudit_.CheckPause());
  App::Paused.Raise(false);
  App::FocusChanged.Raise(true);
}

// Findings.

void Monkey::LookForDeadEnd() {
  const double now = Clock::RealNow();
  if (now - touchable_ > 20) return Report("there is nothing to touch");
  std::vector<std::string> open = PanelRules::OpenPanels();
  std::erase(open, "NotificationPanel");  // opens and closes by itself
  for (const std::string& panel : open)
    if (panels_.find(panel) == std::string::npos) ++counts_[StoryName(panel)];
  panels_ = Join(open, " ");
  const BattleModeController& modes = BattleModeController::Require();
  const std::string place = panels_ + (modes.IsInMapMode() ? modes.mapController->CurrentNodeId() : "");
  if (place != place_) stepsHere_ = 0;
  place_ = place;
  // Five touches for each target, and then time for a battle to end.
  if (now - tried_ > 300) Report("nothing leads on from " + panels_);
}

void Monkey::Report(std::string fault) {
  if (fault_.empty()) fault_ = std::move(fault);
}

void Monkey::Note(std::string what) {
  if (Stopped()) return;
  lastSteps_.push_back(std::move(what));
  if (lastSteps_.size() > 20) lastSteps_.erase(lastSteps_.begin());
}
