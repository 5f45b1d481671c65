/*
 * Draws a quest log row in one of three looks. Build creates the row's parts once, without places
 * or texts, and Bind then fills them from an entry and a constant QuestRowLook. Since QuestPanel
 * binds the same row to different quests over time, Bind has to set everything in which the looks
 * differ; whatever it skipped would remain from the previous quest.
 */
#include "map_screens/quest_panel_item_view.h"

#include "engine/core/text.h"
#include "kit/kit.h"
#include "map/quests/daily_boss_challenge.h"

namespace {

// The defaults are those of an open quest, so a look names only what differs. FinishedQuestRow is
// filled by position: inserting or reordering fields would shift its values without necessarily
// failing to compile.
struct QuestRowLook {
  kit::Frame frame;
  const char* sign;
  float signSize = 84, signAlpha = 1;
  Color text = kit::colors::Text, status = kit::colors::Gold;
  float height = 148, titleTop = 16;
  float descriptionTop = 78, descriptionHeight = 48, descriptionSize = 32;
};

constexpr QuestRowLook OpenQuestRow{kit::Frame::Card, "menu/menu-quest"};
constexpr QuestRowLook FinishedQuestRow{kit::Frame::Plate,  "signs/sign-ticked", 56, 0.6f,
                                        kit::colors::Quiet, kit::colors::Good};
constexpr QuestRowLook DailyBossRow{.frame = kit::Frame::CardEnemy,
                                    .sign = "signs/sign-boss",
                                    .height = 196,
                                    .titleTop = 26,
                                    .descriptionTop = 84,
                                    .descriptionHeight = 88,
                                    .descriptionSize = 28};

void ShowRowText(Label& label, const RectTransform::Options& place, std::string text, Color color) {
  RectOf(label.Object()).SetPlace(place);
  label.SetText(std::move(text));
  label.SetColor(color);
}

}  // namespace

QuestPanelItemView& QuestPanelItemView::Build(SceneObject& list) {
  SceneObject& row = kit::AddFrame(list, "Quest", {}, kit::Frame::Card).Object();
  auto& view = row.Add<QuestPanelItemView>();
  view.sign_ = kit::AddPicture(row, "Sign", {}, OpenQuestRow.sign);
  view.titleText_ = kit::AddLabel(row, "Title", {}, "", {.size = 42, .align = TextAlign::Left});
  view.statusText_ = kit::AddLabel(row, "Status", {}, "", {.align = TextAlign::Right});
  view.descriptionText_ =
      kit::AddLabel(row, "Description", {}, "", {.align = TextAlign::Left, .bold = false, .minSize = 26});
  return view;
}

void QuestPanelItemView::Bind(const MapQuestListEntryViewModel& entry) {
  using Rect = RectTransform;
  // The daily boss is tested first, so it keeps its own look even when completed.
  const QuestRowLook& look = entry.questId == DailyBossChallenge::DailyBossChallengeQuestId ? DailyBossRow
                             : entry.isCompleted                                            ? FinishedQuestRow
                                                                                            : OpenQuestRow;
  // Undoes an earlier Hide; a reused row would otherwise stay invisible.
  Object().SetActive(true);
  Object().SetName("Quest_" + entry.questId);
  RectOf(Object()).SetSize({932, look.height});
  kit::SetFrame(Get<Image>(), look.frame);

  const float size = look.signSize;
  // Centres the sign at x = 62 and halfway down the row, whatever its size. An open quest gets 62
  // - 42 = 20 and (148 - 84) / 2 = 32; the smaller finished sign gets 34 and 46.
  RectOf(sign_->Object()).SetPlace(Rect::At(62 - size / 2, (look.height - size) / 2, size, size));
  sign_->look.picture = look.sign;
  sign_->SetColor(Color::White.WithAlpha(look.signAlpha));

  ShowRowText(*titleText_, Rect::At(120, look.titleTop, 480, 56), TrimOr(entry.title, "委托"), look.text);
  // An exhausted entry gets the quiet status colour in place of its look's own, whichever of the
  // looks it has.
  ShowRowText(*statusText_, Rect::At(624, look.titleTop, 280, 56), entry.statusText,
              entry.isExhausted ? kit::colors::Quiet : look.status);
  kit::SetTextSize(*descriptionText_, look.descriptionSize);
  ShowRowText(*descriptionText_, Rect::At(120, look.descriptionTop, 792, look.descriptionHeight),
              entry.description, look.text);
}
