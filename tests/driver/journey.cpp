// Plays a journey: a text file that says, line by line, what a player does and sees. Its language is written
// down in tests/journeys/README.md.
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>

#include "driver/battle_steps.h"
#include "driver/explorer.h"
#include "driver/monkey.h"
#include "driver/stage.h"
#include "driver/tutorial_steps.h"
#include "engine/audio/mixer.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "engine/draw/gpu/raster_pool.h"
#include "engine/draw/window_events.h"

namespace {

// main fills it from the command line, and StartAgain turns it back into arguments. A new field
// that has to outlive a restart must be added in both places.
struct Settings {
  std::string file, dataFolder, shotsFolder;
  bool isTemporary = false;  // the data folder is removed at the end
  // An index into the collected steps, counted from 0, and not a line number of the file: blank
  // lines are left out and included journeys are spliced in.
  int line = 0;              // lines before it are done: the journey goes on after a restart
  std::string seed = "1";
  // "1080x1920" measures every frame on a screen of this size; "1080x1920/4" also rasterises 4 times slower.
  std::string measureSize;
  // A line number counted from 1. It limits only the named file; the journeys that it includes are
  // read whole.
  int lastLine = 0;       // of the file; 0: all of it
  std::string moreSteps;  // played after that line, separated by semicolons
};

// tap "a text with blanks" #Name 3 → its words; texts keep their blanks and lose their quotes.
std::vector<std::string> Words(const std::string& line) {
  std::vector<std::string> words;
  for (size_t at = 0; at < line.size();) {
    if (line[at] == ' ') {
      ++at;
    } else if (line[at] == '#' && (at + 1 == line.size() || line[at + 1] == ' ')) {
      // Only a # that stands alone starts a comment; #Name is a word like any other.
      break;  // a comment
    } else if (line[at] == '"') {
      // Without a closing quote, the text takes the rest of the line.
      size_t end = std::min(line.find('"', at + 1), line.size());
      words.push_back(line.substr(at + 1, end - at - 1));
      // Skips the closing quote. If there was none, this lands one past the end of the line, which
      // the loop's < allows for.
      at = end + 1;
    } else {
      size_t end = std::min(line.find(' ', at), line.size());
      words.push_back(line.substr(at, end - at));
      at = end;
    }
  }
  return words;
}

struct Line {
  std::string file;
  int number;
  std::vector<std::string> words;
  std::string text;
};

// All steps of a file. "after other.journey" stands for all of that one's steps.
bool Read(const std::string& path, std::vector<Line>& lines, int lastLine = 0) {
  std::ifstream file(path);
  if (!file) return false;
  int number = 0;
  for (std::string text; (lastLine == 0 || number < lastLine) && std::getline(file, text);) {
    // Blank lines and comments are counted before they are dropped, so that the numbers in
    // messages match the file.
    Line line{path, ++number, Words(text), text};
    if (line.words.empty()) continue;
    if (line.words[0] != "after")
      lines.push_back(std::move(line));
    else if (line.words.size() < 2 ||
             !Read(std::filesystem::path(path).replace_filename(line.words[1]), lines))
      return false;
  }
  return true;
}

// Collects all steps first, then starts the game and plays them one by one until a step fails.
// There is no stage before StartGame, so nothing that touches it may run earlier.
class Journey {
 public:
  explicit Journey(Settings settings) : settings_(std::move(settings)) {}

  int Play() {
    if (!Read(settings_.file, lines_, settings_.lastLine)) {
      std::fprintf(stderr, "%s, or a journey that it includes, can't be read\n", settings_.file.c_str());
      return 1;
    }
    // The list must come out the same after a restart, because settings_.line is an index into it.
    // That is why StartAgain passes on both the last line and these steps.
    for (const std::string& text : Split(settings_.moreSteps, ';'))
      if (!Words(text).empty()) lines_.push_back({"--then", int(lines_.size()), Words(text), text});
    Begin();
    for (line_ = settings_.line; line_ < int(lines_.size()); ++line_) {
      std::string reason;
      meter_.place =
          fmt::format("{}:{}", std::filesystem::path(lines_[size_t(line_)].file).filename().string(),
                      lines_[size_t(line_)].number);
      if (!Do(lines_[size_t(line_)].words, reason)) return Fail(reason);
      // Checked after each step, so an error is blamed on the step during which it came up, even
      // if that step succeeded. Errors from the start of the game fall to the first step.
      if (Log::ErrorCount() > 0) return Fail("the game logged an error");
    }
    if (stage_->meter) meter_.Print();
    std::printf("%s: passed\n", settings_.file.c_str());
    return 0;
  }

 private:
  void Begin() {
    // Every run has the same date and seed. `size` and `developer` apply before the game starts.
    Random::Seed(std::strtoull(settings_.seed.c_str(), nullptr, 10));
    // A process that was started again comes through here too, so its date and seed start over.
    Clock::SetWall(std::chrono::sys_days{std::chrono::year{2031} / 4 / 9} + std::chrono::hours(10));
    // Looks at all steps, also those before settings_.line: after a restart they aren't played
    // again, but their size and developer build must still apply.
    for (const auto& [file, number, words, text] : lines_) {
      if (words.size() == 2 && words[0] == "size") {
        Vec2Int size;
        if (std::sscanf(words[1].c_str(), "%dx%d", &size.x, &size.y) == 2) FitGameInto(size);
      }
      if (words.size() == 1 && words[0] == "developer") App::SetDeveloperBuild(true);
    }
    // Comes after the loop so that the measured size wins over the journey's own. Reading stops
    // after the second number, so "1080x1920/4" fits as well.
    if (Vec2Int size; std::sscanf(settings_.measureSize.c_str(), "%dx%d", &size.x, &size.y) == 2)
      FitGameInto(size);
    // The starred numbers are skipped and not counted: "1080x1920/4" yields 1 and a slowdown of 4,
    // while "1080x1920" leaves the slowdown as it is.
    if (int slowdown; std::sscanf(settings_.measureSize.c_str(), "%*dx%*d/%d", &slowdown) == 1)
      RasterPool::slowdown = slowdown;
    StartGame();
  }

  void StartGame() {
    stage_ = std::make_unique<Stage>(settings_.dataFolder, settings_.shotsFolder);
    const bool measured = !settings_.measureSize.empty();
    if (measured) stage_->meter = &meter_;
    // The game loads pictures while the player reaches for the login button.
    stage_->Hold(measured ? 1.5f : 0.1f);
  }

  // Prints the step, the reason and what the player could read and tap at that moment, and takes a
  // last picture. Returns the exit status for Play.
  int Fail(const std::string& reason) {
    const Line& line = lines_[size_t(line_)];
    std::fprintf(stderr, "%s:%d: %s\n  %s\n", line.file.c_str(), line.number, line.text.c_str(),
                 reason.c_str());
    std::fprintf(stderr, "  read: %s\n", Join(stage_->Texts(), " | ").c_str());
    std::string names;
    for (const Stage::Target& target : stage_->Touchables()) names += " #" + target.object->Name();
    std::fprintf(stderr, "  can be tapped:%s\n", names.c_str());
    // A fault of this last picture is dropped, as the journey has failed already.
    std::string ignored;
    stage_->Shot("failed", ignored);
    return 1;
  }

  // Returns false when the step failed. There is at least one word, since lines without any never
  // enter the list. Missing words count as empty, missing numbers as the step's default.
  bool Do(const std::vector<std::string>& words, std::string& reason) {
    const std::string& verb = words[0];
    auto word = [&](size_t i) { return i < words.size() ? words[i] : std::string(); };
    auto number = [&](size_t i, float otherwise) {
      return i < words.size() ? std::strtof(words[i].c_str(), nullptr) : otherwise;
    };
    // Begin has applied these before the game started.
    if (verb == "size" || verb == "developer") return true;
    if (verb == "seed") {
      Random::Seed(uint64_t(number(1, 1)));
      return true;
    }
    if (verb == "tap" || verb == "doubletap") {
      Stage::Target target = stage_->Reach(word(1), reason);
      if (target.object) verb == "tap" ? stage_->Tap(target.point) : stage_->DoubleTap(target.point);
      return target.object;
    }
    // A carry keeps hold, so that later "over" and "release" steps can go on with it; a drag lets
    // go at once.
    if (verb == "drag" || verb == "carry") {
      Stage::Target from = stage_->Reach(word(1), reason);
      if (!from.object) return false;
      Stage::Target to = stage_->Find(word(2), false, reason);
      if (to.object) stage_->Carry(from.point, to.point);
      if (verb == "drag") stage_->Release();
      return to.object;
    }
    if (verb == "follow") return TutorialSteps::Follow(*stage_, word(1), int(number(2, 1)), reason);
    if (verb == "type") return stage_->Type(word(1), word(2), reason);
    if (verb == "over") {
      Stage::Target place = stage_->Find(word(1), false, reason);
      if (place.object) stage_->CarryOn(place.point);
      return place.object;
    }
    if (verb == "release") {
      stage_->Release();
      return true;
    }
    if (verb == "wait") return stage_->WaitFor(word(1), number(2, 10), reason);
    if (verb == "see") {
      reason = "it isn't seen";
      return stage_->WaitFor(word(1), 1, reason);
    }
    if (verb == "unseen") {
      reason = "it is still seen";
      // Looks ten times, 0.1 seconds apart, so something that is fading out has about a second to
      // go.
      for (int i = 0; i < 10; ++i) {
        std::string why;
        if (!stage_->Sees(word(1), why)) return true;
        stage_->Hold(0.1f);
      }
      return false;
    }
    if (verb == "hold") {
      stage_->Hold(number(1, 1));
      return true;
    }
    if (verb == "gift") return stage_->Gift(word(1), int(number(2, 1)), reason);
    if (verb == "pack") return stage_->Pack(word(1), int(number(2, 1)), reason);
    if (verb == "walk") return Explorer(*stage_, reason).Walk(word(1));
    if (verb == "event") return Explorer(*stage_, reason).PlaceEvent(word(1), word(2));
    if (verb == "events") return Explorer(*stage_, reason).ScatterEvents();
    if (verb == "fight") return Explorer(*stage_, reason).Fight(word(1));
    if (verb == "gather") return Explorer(*stage_, reason).Gather(word(1));
    if (verb == "squad") return BattleSteps::Squad({words.begin() + 1, words.end()}, reason);
    if (verb == "battle") return BattleSteps::Battle({words.begin() + 1, words.end()}, reason);
    if (verb == "cast") return BattleSteps::WaitForCast(*stage_, word(1), reason);
    if (verb == "effect") return BattleSteps::WaitForEffect(*stage_, word(1), reason);
    if (verb == "wound") return BattleSteps::Wound(word(1), number(2, 50), reason);
    if (verb == "win") return BattleSteps::Win(reason);
    if (verb == "tomorrow") {
      Clock::SetWall(Clock::Wall() + std::chrono::hours(24));
      return true;
    }
    if (verb == "shot") {
      if (!stage_->Shot(word(1), reason)) return false;
      // A picture fails the step if anything hinders the view, unless the step says "anyway".
      if (word(2) != "anyway") reason = Join(stage_->Hindrances(), "; ");
      return reason.empty();
    }
    if (verb == "monkey") {
      // A restart destroys the stage that the monkey holds, so the callback hands it the new one.
      Monkey monkey(*stage_, [this]() -> Stage& { return StartAgainInProcess(); });
      const bool fine = monkey.Play(int(number(1, 100)), reason);
      std::printf("The monkey saw: %s\n", monkey.Story().c_str());
      if (!settings_.moreSteps.empty()) monkey.PrintCounts();
      return fine;
    }
    // A restart lets the game hear that it is quitting; a kill skips that. Both then replace the
    // process.
    if (verb == "restart") App::Quitting.Raise();
    if (verb == "restart" || verb == "kill") return StartAgain(reason);
    reason = "no such step";
    return false;
  }

  // Replaces the process without running any destructor: only the files survive.
  bool StartAgain(std::string& reason) {
    // The step after this one; with the current index the new process would restart forever. The
    // strings are named because the arguments point into them until execv.
    std::string line = std::to_string(line_ + 1), lastLine = std::to_string(settings_.lastLine);
    // Passes on the duty to remove the folder, since this process never gets back to Play's
    // cleanup.
    const char* data = settings_.isTemporary ? "--temporary" : "--data";
    const char* arguments[] = {"journey",   settings_.file.c_str(),
                               data,        settings_.dataFolder.c_str(),
                               "--shots",   settings_.shotsFolder.c_str(),
                               "--from",    line.c_str(),
                               "--seed",    settings_.seed.c_str(),
                               "--measure", settings_.measureSize.c_str(),
                               "--upto",    lastLine.c_str(),
                               "--then",    settings_.moreSteps.c_str(),
                               nullptr};
    // The measurements and any unwritten output live in this process's memory and would be lost
    // with it.
    if (stage_->meter) meter_.Print();
    std::fflush(nullptr);
    // Returns only if it fails. The process id stays the same, so a waiting PlayAll still gets the
    // result of the whole journey.
    execv("/proc/self/exe", const_cast<char**>(arguments));
    reason = "the game couldn't be started again";
    return false;
  }

  // For the monkey, which must remember what it has seen.
  Stage& StartAgainInProcess() {
    // Begin doesn't run again here, so what it set is read before the reset and put back after it.
    const Vec2Int size = App::ScreenSize();
    const bool developer = App::DeveloperBuild();
    // Must come first: the assignment in StartGame would build the new stage while the old one
    // still exists.
    stage_.reset();
    ResetProcessState();
    App::SetScreenSize(size);
    App::SetDeveloperBuild(developer);
    StartGame();
    return *stage_;
  }

  Settings settings_;
  std::vector<Line> lines_;
  FrameMeter meter_;
  // Declared after meter_ and so destroyed before it, because the stage may point to the meter.
  std::unique_ptr<Stage> stage_;
  int line_ = 0;
};

int Play(Settings settings, const std::string& file) {
  settings.file = file;
  if (settings.dataFolder.empty()) {
    // mkdtemp writes the folder's final name into this string, so it can't be const.
    std::string pattern = std::filesystem::temp_directory_path() / "dunrevel-XXXXXX";
    settings.dataFolder = mkdtemp(pattern.data());
    settings.isTemporary = true;
  }
  // As in the game: the mixer's thread reads all sounds ahead. Without it, frames would read them.
  if (!settings.measureSize.empty()) Mixer::Open();
  // The journey is a temporary object: its stage is gone before the mixer closes and the folder is
  // removed.
  const int result = Journey(settings).Play();
  Mixer::Close();
  if (settings.isTemporary) std::filesystem::remove_all(settings.dataFolder);
  return result;
}

// Each journey runs in a process of its own, so that no state carries over.
int PlayAll(const Settings& settings, const std::vector<std::string>& files) {
  bool failed = false;
  for (const std::string& file : files) {
    // The child must exit here, or it would go on with the loop and play the remaining files too.
    if (fork() == 0) std::exit(Play(settings, file));
    // Starts as a failure, in case wait delivers no status. Waiting inside the loop makes the
    // journeys run one after another.
    int status = 1;
    wait(&status);
    failed |= status != 0;
  }
  return failed;
}

}  // namespace

int main(int count, char** arguments) {
  Settings settings;
  std::vector<std::string> files;
  for (int i = 1; i < count; ++i) {
    std::string argument = arguments[i];
    // Takes the next argument and moves past it; empty if there is none.
    auto value = [&] { return i + 1 < count ? std::string(arguments[++i]) : std::string(); };
    settings.isTemporary |= argument == "--temporary";
    if (argument == "--data" || argument == "--temporary")
      settings.dataFolder = value();
    else if (argument == "--shots")
      settings.shotsFolder = value();
    else if (argument == "--from")
      settings.line = std::atoi(value().c_str());
    else if (argument == "--measure")
      settings.measureSize = value();
    else if (argument == "--upto")
      settings.lastLine = std::atoi(value().c_str());
    else if (argument == "--then")
      settings.moreSteps = value();
    else if (argument == "--seed")
      settings.seed = value();
    else
      files.push_back(argument);
  }
  if (files.empty()) {
    std::fputs(
        "journey FILE… [--shots DIR] [--data DIR] [--seed N] [--measure WxH[/SLOWDOWN]]\n"
        "  [--upto LINE] [--then STEPS]\n",
        stderr);
    // Tells wrong usage from a failed journey, which returns 1.
    return 2;
  }
  return files.size() == 1 ? Play(settings, files[0]) : PlayAll(settings, files);
}
