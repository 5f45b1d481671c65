#include "battle/cataclysm_feedback.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void CataclysmFeedback::Play(CataclysmType type) { Unwritten("CataclysmFeedback::Play"); }
void CataclysmFeedback::SetActive(CataclysmType type, bool active) {
  Unwritten("CataclysmFeedback::SetActive");
}
void CataclysmFeedback::HideAll() { Unwritten("CataclysmFeedback::HideAll"); }
bool CataclysmFeedback::MayShow() const { Unwritten("CataclysmFeedback::MayShow"); }
bool CataclysmFeedback::Ensure(CataclysmType type) { Unwritten("CataclysmFeedback::Ensure"); }
void CataclysmFeedback::SetVisible(Visual& visual, bool visible) {
  Unwritten("CataclysmFeedback::SetVisible");
}
void CataclysmFeedback::Apply(CataclysmType type, float elapsed, float alpha) {
  Unwritten("CataclysmFeedback::Apply");
}
Routine CataclysmFeedback::Run(CataclysmType type) { Unwritten("CataclysmFeedback::Run"); }
