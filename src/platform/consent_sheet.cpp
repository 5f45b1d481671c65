/*
 * Puts a question to the player and halts game time until one of two buttons is pressed.
 * ShowConsentSheet returns without waiting; both buttons hold a copy of the same closure, which
 * restarts the clock, removes the sheet and hands over the choice.
 */
#include "platform/consent_sheet.h"

#include "engine/core/clock.h"
#include "engine/ui/canvas.h"
#include "kit/kit.h"

namespace {

constexpr const char* SheetName = "ConsentSheet";
constexpr int SheetOrder = 200;  // above the game's own dialogs
constexpr const char* RequestText = "Dunrevel 想用这个账号登录，并读取你的昵称。\n存档会跟着账号走。";

}  // namespace

void ShowConsentSheet(SceneObject& parent, const std::string& accountName,
                      std::function<void(bool agreed)> answered) {
  // The old sheet goes without an answer: its callback isn't called, and the clock stays at 0
  // until the new sheet is answered.
  if (SceneObject* open = parent.FindChild(SheetName)) open->Destroy();
  SceneObject& sheet = AddOverlayCanvas(parent, SheetName, SheetOrder);
  Clock::SetScale(0);
  // The callback comes last, so that the caller's code runs with the clock going again. It is held
  // by value because it must outlive this call.
  const auto answer = [&sheet, answered = std::move(answered)](bool agreed) {
    Clock::SetScale(1);
    sheet.Destroy();
    answered(agreed);
  };
  kit::AddVeil(sheet);
  SceneObject& panel =
      kit::AddFrame(sheet, "Panel", RectTransform::AtBottom(40, 1190, 1000, 650), kit::Frame::Panel, 1.5f)
          .Object();
  kit::PopIn(panel);
  kit::AddLabel(panel, "Title", RectTransform::At(50, 40, 900, 76), "TapTap 授权",
                {.size = 52, .shadow = true});
  SceneObject& account =
      kit::AddFrame(panel, "Account", RectTransform::At(50, 140, 900, 110), kit::Frame::Plate).Object();
  kit::AddLabel(account, "Text", RectTransform::Fill(30, 0, 30, 0), accountName,
                {.size = 42, .color = kit::colors::Gold, .minSize = 26});
  kit::AddLabel(panel, "Request", RectTransform::At(60, 270, 880, 140), RequestText,
                {.size = 32, .bold = false, .wrap = true});
  kit::AddButton(panel, "RefuseButton", RectTransform::At(50, 450, 380, 140),
                 {.text = "拒绝", .size = 42, .frame = kit::Frame::ButtonSteel, .scale = 1.5f},
                 [answer] { answer(false); });
  kit::AddButton(panel, "AgreeButton", RectTransform::At(450, 450, 500, 140),
                 {.text = "同意", .size = 42, .scale = 1.5f}, [answer] { answer(true); });
}
