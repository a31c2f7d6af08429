#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/contracts/DamageSoundInfo.h"
#include "game/battle/players/impacts/ThirdlLookImpactController.h"
#include "game/profile/items/AdditionalValues.h"
#include "tests/game/battle/Fakes.h"

using namespace engine;

namespace {

struct Sufferer : FakeFighter {
  using Combatant::_health;
  using Combatant::_maxHealth;

  void OnCreate() override {
    OnEffectStart.Add(this,
                      [this](Combatant&, ImpactType type, uint8_t value) { heard += Format("+{0}{1} ", type, value); });
    OnEffectRefresh.Add(this, [this](Combatant&, ImpactType type) { heard += Format("{0} ", type); });
    OnEffectEnd.Add(this, [this](Combatant&, ImpactType type) { heard += Format("-{0} ", type); });
    impacts = std::make_unique<ThirdlLookImpactController>(*this, Owner(), 0.7f);
  }
  void OnFrame() override { impacts->CustomUpdate(); }
  std::string HeardAfter(float seconds) {
    FrameLoop::Run(seconds);
    return std::exchange(heard, {});
  }

  std::unique_ptr<ThirdlLookImpactController> impacts;
  std::string heard;
};

class Impacts : public testing::Test {
 protected:
  ~Impacts() override { FrameLoop::Shutdown(); }
  Sufferer& fighter = SceneObject::Create("Fighter").AddComponent<Sufferer>();
};

}  // namespace

TEST_F(Impacts, LastWhileTheServerRepeatsThem) {
  fighter.impacts->UpdateEffect(ImpactType::Fire, 5);
  fighter.impacts->UpdateEffect(ImpactType::Blindness, 100);
  fighter.impacts->UpdateEffect(ImpactType::Electro, 1);
  EXPECT_EQ(fighter.HeardAfter(0.5f), "+Fire5 +Blindness100 ");
  fighter.impacts->UpdateEffect(ImpactType::Fire, 9);
  EXPECT_EQ(fighter.HeardAfter(0.68f), "Fire ");
  EXPECT_EQ(fighter.HeardAfter(0.08f), "-Fire ");
  EXPECT_EQ(fighter.HeardAfter(1.4f), "");
  EXPECT_EQ(fighter.HeardAfter(0.1f), "-Blindness ");

  fighter.impacts->UpdateEffect(ImpactType::Fire, 7);
  fighter.impacts->DisableController();
  EXPECT_EQ(fighter.HeardAfter(1), "+Fire7 -Fire ");
}

TEST_F(Impacts, AHitIsTheFirstOrTheOneThatHalvesHim) {
  EXPECT_FALSE(DamageSoundInfo(fighter, 10).isfirstHit);  // the fighter has not spawned, and has no health
  const struct {
    float health;
    int damage, left;
    bool isFirst, halves;
  } hits[] = {
      {100, 60, 40, true, true}, {50, 1, 49, false, true}, {49, 1, 48, false, false}, {20, 30, -10, false, false}};
  fighter._maxHealth = 100;
  for (const auto& hit : hits) {
    fighter._health = hit.health;
    const DamageSoundInfo info(fighter, hit.damage);
    EXPECT_EQ(std::tuple(info.overallPlayerDamagedPercent, info.isfirstHit, info.isHalfIndicatorMark),
              std::tuple(hit.left, hit.isFirst, hit.halves));
  }
}
