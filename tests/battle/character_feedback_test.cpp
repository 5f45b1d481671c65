/*
 * Checks what a player sees happen to a character: damage numbers, status words, flashes, heal
 * effects, telegraphs, the dissolve and the bars. The tests use two units that stay where they
 * stand, call the body or one of its views, and then look for the resulting objects in the scene
 * or read sprite effects. Durations are measured by stepping the scene until a condition holds.
 * Popups and effects are pooled, so several tests also check that things go away by themselves.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "battle/onlookers.h"
#include "battle/show/battle_unit_death_view.h"
#include "battle/show/character_hud.h"
#include "battle/units/battle_unit_motion.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/draw/sprite.h"
#include "engine/draw/world_text.h"
#include "kit/obj_pools.h"

namespace {

TEST(HitFeedback, HitsShowTheirNumber) {
  // Halves are rounded to the even number, so 123.5 shows 124 and 122.5 shows 122. A critical hit
  // turns red, but a magical one keeps its own blue. A dodge shows its word although the damage is
  // zero, while a plain zero shows nothing.
  const struct {
    DamageResult result;
    const char* text;  // null: nothing is shown
    Color color;
  } cases[] = {
      {{.finalDamage = 123.5f, .isCritical = true}, "124", Color::Hex(0xff0000)},
      {{.finalDamage = 122.5f}, "122", Color::White},
      {{.finalDamage = 9, .type = DamageType::Magical, .isCritical = true}, "9", Color::Hex(0x3f7dff)},
      {{.type = DamageType::Magical, .isDodged = true}, "闪避", Color::Hex(0xbff2ff)},
      {{.finalDamage = 0}, nullptr},
  };
  for (const auto& c : cases) {
    Onlookers field;
    field.Theirs().feedback.ShowDamagePopup(c.result);
    const auto shown = field.Seen<DamageTextPopup>();
    ASSERT_EQ(shown.size(), c.text ? 1 : 0);
    if (!c.text) continue;
    EXPECT_EQ(shown[0]->Get<WorldText>().Text(), c.text);
    EXPECT_EQ(shown[0]->Get<WorldText>().Style().color, c.color);
    // A popup that never went away would give -1 here and fail as well.
    EXPECT_GT(field.SecondsUntil([&] { return field.Seen<DamageTextPopup>().empty(); }), 0.5f);
  }
}

TEST(HitFeedback, NumbersInQuickSuccessionSpread) {
  Onlookers field;
  CharacterBase& body = field.Theirs();
  const float middle = body.Object().WorldPosition().x;
  // Shows one word after the pause and tells on which side of the body it came up: -1 left, 0
  // middle, 1 right.
  auto side = [&](float pause) {
    field.scene.Run(pause, 0.01f);
    body.feedback.ShowStatusPopup("中");
    const float x = field.Seen<DamageTextPopup>().back()->Object().WorldPosition().x;
    const int found = x < middle - 0.1f ? -1 : x > middle + 0.1f ? 1 : 0;
    // Everything shown goes back to the pool, so the next call finds only its own popup.
    for (auto* popup : field.Seen<DamageTextPopup>())
      ObjPools::Instance()->ReturnToPool("DamageText", popup->Object());
    return found;
  };
  // Within a burst the places go round as middle, left, right and middle again. A pause of 0.2 s
  // continues the round. After 0.35 s it starts over in the middle, where a continued round would
  // have gone right.
  EXPECT_EQ(side(0), 0);
  EXPECT_EQ(side(0.2f), -1);
  EXPECT_EQ(side(0.2f), 1);
  EXPECT_EQ(side(0.2f), 0);
  EXPECT_EQ(side(0.2f), -1);
  EXPECT_EQ(side(0.35f), 0) << "a new burst";
}

TEST(HitFeedback, WideNumbersDoNotCoverEachOther) {
  Onlookers field;
  for (int hit = 0; hit < 6; ++hit) {
    field.Theirs().feedback.ShowDamagePopup({.finalDamage = 12345});
    // Six hits come within 0.3 s, less than a popup lives, so all of them are still up when their
    // heights are read.
    field.scene.Run(0.05f, 0.01f);
  }
  std::vector<float> heights;  // five digits are wider than the three lanes together
  for (auto* popup : field.Seen<DamageTextPopup>()) heights.push_back(popup->Object().WorldPosition().y);
  ASSERT_EQ(heights.size(), 6u);
  // Sorting makes neighbours in height adjacent whatever order the hits came in, so checking each
  // gap once covers all pairs.
  std::ranges::sort(heights);
  for (size_t i = 1; i < heights.size(); ++i) EXPECT_GT(heights[i] - heights[i - 1], 0.4f);
}

TEST(HitFeedback, WordsAtTheScreensSidesStayWhole) {
  Onlookers field;
  const Rect seen = Camera::Main()->Seen();
  // Three words in one burst use all three places, so the outermost ones come nearest to the edge
  // of the screen on either side.
  for (CharacterBase* body : {&field.Ours(), &field.Theirs()})
    for (int word = 0; word < 3; ++word) body->feedback.ShowStatusPopup("护甲破碎");
  field.scene.Run(0.5f);
  ASSERT_EQ(field.Seen<DamageTextPopup>().size(), 6u);
  for (auto* popup : field.Seen<DamageTextPopup>()) {
    const Rect text = popup->Get<WorldText>().WorldBounds();
    EXPECT_GE(text.min.x, seen.min.x);
    EXPECT_LE(text.Max().x, seen.Max().x);
  }
}

TEST(HitFeedback, HitsFlashAndHealsSparkle) {
  Onlookers field;
  CharacterBase& body = field.Theirs();
  Sprite& picture = *body.BodySprite();
  body.TakeDamage({.baseDamage = 50, .type = DamageType::True});
  EXPECT_GT(picture.effects.flashStrength, 0);
  // The scene is stepped by 0.01 s while measuring, so the tolerance is one and a half steps.
  EXPECT_NEAR(field.SecondsUntil([&] { return picture.effects.flashStrength == 0; }), 0.08f, 0.015f);

  body.Heal({.baseHealing = 10});
  body.Heal({.baseHealing = 10});
  EXPECT_EQ(field.Seen<Particles>().size(), 1u) << "two heals at once are one effect";
  EXPECT_GT(field.SecondsUntil([&] { return field.Seen<Particles>().empty(); }), 0.3f)
      << "it returns by itself";
}

TEST(CataclysmFeedback, ShowsOnlyInBattleAndAsLongAsItLasts) {
  Onlookers field;
  CharacterBase& body = field.Theirs();
  // Texts that belong to the scene anyway are counted first, so that only new ones are seen below.
  const size_t still = field.Seen<WorldText>().size();
  auto words = [&] { return field.Seen<WorldText>().size() - still; };

  body.PlayOssificationArmorFeedback();
  EXPECT_EQ(words(), 1u);
  EXPECT_NEAR(field.SecondsUntil([&] { return words() == 0; }), 2, 0.03f);

  body.SetRadiationFullStackFeedbackActive(true);
  // A switch and not a counter: turning it on twice shows one text, and turning it off once
  // removes it.
  body.SetRadiationFullStackFeedbackActive(true);
  EXPECT_EQ(words(), 1u);
  body.SetRadiationFullStackFeedbackActive(false);
  EXPECT_EQ(words(), 0u);

  // Without a battle runtime neither the lasting text nor the short one may appear.
  body.SetActiveBattleRuntime(nullptr);
  body.SetRadiationFullStackFeedbackActive(true);
  body.PlayPyroErosionExplosionFeedback();
  EXPECT_EQ(words(), 0u) << "on the map";
}

TEST(SkillTelegraph, ABarRunsUpTheCharacterAndIsGone) {
  Onlookers field;
  CharacterBase& body = field.Ours();
  // Sprites present before the telegraph are counted, so the one at this index is the first that
  // the telegraph adds. If it added none, at() would throw and the test would fail.
  const size_t pictures = body.Object().FindAllInChildren<Sprite>().size();
  auto sweep = [&] { return body.Object().FindAllInChildren<Sprite>().at(pictures); };
  EXPECT_FLOAT_EQ(body.GetSkillTelegraphDuration(), 0.28f);
  body.PlaySkillTelegraph(0.2f);
  // Halfway through the 0.2 s the bar is visible and the body is stretched.
  field.scene.Run(0.1f, 0.01f);
  EXPECT_TRUE(sweep()->Visible());
  EXPECT_GT(body.BodySprite()->Object().LocalScale().x, 1);
  body.InterruptActivePrimarySkill();
  body.telegraph.Reset();
  field.scene.Run(0.1f, 0.01f);
  EXPECT_FALSE(sweep()->Visible());
  // The scale must come back to exactly one; a remainder would add up over many casts.
  EXPECT_EQ(body.BodySprite()->Object().LocalScale(), Vec2(1, 1));

  body.telegraph.enabled = false;
  EXPECT_EQ(body.GetSkillTelegraphDuration(), 0);
}

TEST(BattleUnitDeathView, DeadUnitsDissolveOnTheirCell) {
  Onlookers field;
  CharacterBase& body = field.Theirs();
  CharacterHudView& bars = *body.Object().FindInChildren<CharacterHudView>();
  BattleUnitDeathView& death = *body.DeathView();
  const Vec2 cell = body.Object().WorldPosition();
  // Pushes the body one unit off its cell, as if it had been caught on the move. The death
  // sequence has to put it back at once.
  body.Object().SetWorldPosition(cell + Vec2{1, 0});
  body.feedback.enableHitFlash = false;
  death.PlayDeathSequence();
  EXPECT_EQ(body.Object().WorldPosition(), cell);
  EXPECT_FALSE(bars.Visible());
  field.scene.Run(0.2f, 0.01f);
  EXPECT_GT(body.BodySprite()->effects.dissolveAmount, 0);
  death.PlayDeathSequence();  // changes nothing
  // The 0.2 s already run count towards the whole 0.44 s. Had the second call started the sequence
  // again, the sum would be about 0.64 s.
  EXPECT_NEAR(0.2f + field.SecondsUntil([&] { return !death.IsPlaying(); }), 0.44f, 0.03f);
  EXPECT_FALSE(body.BodySprite()->Visible());

  // A reset has to undo all that the death changed: the hidden sprite, the dissolve amount and the
  // hidden bars.
  death.ResetToAliveState();
  EXPECT_TRUE(body.BodySprite()->Visible());
  EXPECT_EQ(body.BodySprite()->effects.dissolveAmount, 0);
  EXPECT_TRUE(bars.Visible());

  // With nothing to dissolve the sequence is over at once, and the bars must not be left hidden.
  death.dissolveRenderers.clear();
  death.PlayDeathSequence();
  EXPECT_FALSE(death.IsPlaying());
  EXPECT_TRUE(bars.Visible());
}

TEST(CharacterHud, BarsShowTheModel) {
  Onlookers field;
  CharacterBase& body = field.Ours();
  CharacterStats& stats = body.Runtime()->Stats();
  const CharacterHudView& bars = *body.Object().FindInChildren<CharacterHudView>();
  // 25 of 100 health fills a quarter of the bar, and 5 of 50 mana fills a tenth.
  stats.currentHealth = 25;
  stats.currentMana = 5;
  // The body is turned to show that the bars stay upright in the world.
  body.Object().SetLocalRotation(30);
  field.scene.Step();
  EXPECT_FLOAT_EQ(bars.Health(), 0.25f);
  EXPECT_FLOAT_EQ(bars.Mana(), 0.1f);
  EXPECT_NEAR(bars.Object().WorldRotation(), 0, 1e-4f);
  EXPECT_EQ(bars.Cataclysm(), CataclysmType::None);

  VehicleDefinitionSO scooter;
  scooter.variants = {{.variantId = "hot", .cataclysmType = CataclysmType::PyroErosion, .cataclysmLevel = 1}};
  body.SetVehicle(&scooter, "hot");
  field.scene.Step();
  EXPECT_EQ(bars.Cataclysm(), CataclysmType::PyroErosion);
  EXPECT_EQ(bars.RiderBadge(), body.Runtime()->Template().characterPortrait);
  // The scooter is declared after the field and is therefore destroyed first, so the character has
  // to let go of it before the test ends.
  body.SetVehicle(nullptr);
}

}  // namespace
