#include "engine/scene/FindBelow.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/items/DrawingHelpers.h"
#include "game/net/battle/events/MoveEvents.h"
#include "tests/game/battle/EachView.h"

using namespace engine;

namespace {

class AimOverTheWire : public WithEachView<ClientBattleTest> {};
INSTANTIATE_TEST_SUITE_P(Seen, AimOverTheWire, kEachView, &NameOfView);

}  // namespace

// The enemy copies the view direction that he receives from the local player. On the local player's screen, the enemy's
// muzzle must then have the same pitch.
TEST_P(AimOverTheWire, AMuzzleShowsItsBearersPitchToOthers) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  EXPECT_TRUE(TextureLoadManager::GetTextureLoadMode(true));
  const SceneObject& muzzle = *BodyOf(Enemy()).WeaponController()->CurrentWeapon()->WeaponView()->ShotTarget();
  Devices::SimulateMouseButton(MouseButton::Right, true);
  for (const float pitch : {-80.0f, -33.0f, -4.0f, 0.0f, 13.0f, 47.0f, 80.0f}) {
    LookAt(Me().Camera()->Owner().Position() + Quat::Euler(pitch, kHomeHeading, 0) * Vec3::Forward() * 300);
    Run(0.5f);
    const battle::MoveData& told = Enemy().Room().fighters.at(Me().ActorID()).move.value();
    Enemy().mimics = told;
    Run(1);
    const float reached = IsOverShoulder() ? Clamp(pitch, -53.0f, 59.0f) : pitch;
    EXPECT_NEAR(-std::asin(muzzle.Forward().y) * kRadToDeg, reached, 2);
  }
  EXPECT_THAT(Errors(), testing::IsEmpty());
}
