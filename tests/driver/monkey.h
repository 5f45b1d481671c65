#pragma once
#include <functional>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "driver/ledger.h"
#include "driver/save_audit.h"
#include "driver/stage.h"

// A random, impatient player. It taps or drags what it has touched least, taps again before the screen has
// settled, and pauses, resizes, stalls or kills the game in any frame. It stops at the first logged error,
// dead end, or fault found by PanelRules, Ledger or SaveAudit.
class Monkey {
 public:
  // `startAgain` drops the game without notice and starts a new one on the same files.
  Monkey(Stage& stage, std::function<Stage&()> startAgain);

  // False at the first fault, with the steps that led to it.
  bool Play(int steps, std::string& reason);
  // The panels it has seen and the interruptions it has made, with their counts.
  std::string Story() const;
  // For tests/soak: a line with the steps, and one for each panel with the steps it was open and touched in.
  void PrintCounts() const;

 private:
  // A target without its object, which the next frame may destroy.
  struct Spot {
    std::string name;
    Vec2 point;
    bool draggable = false;
    std::string panel = {};  // empty outside of all panels
  };
  struct Touch {
    Ref<SceneObject> object;  // what a click would reach; none in the world
    Vec2 point;
    double time = -1;     // real time of the press
    bool second = false;  // half of a double tap, as the game sees it
  };
  enum class Interruption { None, Pause, PauseEveryFrame, Resize, Hitch, Kill };

  void Attach();
  void Step(bool mayKill);
  std::vector<Spot> Spots() const;
  std::vector<Spot> WithoutMostExits(std::vector<Spot> spots);
  Spot LeastTouched(std::vector<Spot> spots);
  Spot AnyOf(const std::vector<Spot>& spots);
  Spot Anywhere();
  Touch Press(Vec2 point);
  void Release(const Touch& touch, bool mayTrade = true);
  void Tap(const Spot& spot);
  bool MayTrade(const Touch& touch) const;
  void TapAgain(const Spot& first, const std::vector<Spot>& spotsBefore);
  void Drag(const Spot& from, const Spot& to);
  void MoveTo(Vec2 point);

  void PlanInterruption(bool mayKill);
  void Frames(int count);
  void Frame();
  void Pause();
  void LookForDeadEnd();

  bool Stopped() const { return killed_ || !fault_.empty(); }
  void Report(std::string fault);  // keeps the first that isn't empty
  void Note(std::string what);
  int Draw(int end) { return int(chance_() % uint32_t(end)); }

  Stage* stage_;
  std::function<Stage&()> startAgain_;
  std::mt19937 chance_;
  Ledger ledger_;
  SaveAudit saveAudit_;
  Subscription loaded_;
  std::string fault_;
  std::vector<std::string> lastSteps_;

  Interruption interruption_ = Interruption::None;
  int framesToInterruption_ = 0;
  bool killed_ = false;

  std::string panels_, place_;  // the open panels; the same with the map's node
  int stepsHere_ = 0;
  // Real times at which there last was something to touch, and something not yet tried often.
  double touchable_ = 0, tried_ = 0;
  std::map<std::string, int> touches_;  // by open panels and target
  std::map<std::string, int> counts_;   // for Story
  struct PanelSteps {
    int open = 0, touched = 0;
  };
  std::map<std::string, PanelSteps> stepsByPanel_;
  int steps_ = 0;
  bool lingering_ = false;
  Touch lastClick_;  // without second taps
};
