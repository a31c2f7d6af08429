/*
 * Checks the body of a remote fighter as other players see, hit and hear it, through spawns,
 * costumes, falls and movement over the network. Most tests call Enter and Spawn, or Arm for both,
 * then set velocity, pitch or stance and let frames pass before they look at the result. Helpers
 * in the fixture read the state back from the scene: rays tell the hit zone, and bone lengths show
 * whether the skeleton is torn. Player settings such as world.areEnemies have to be set before the
 * spawn that is to use them. The two network tests switch isSteered off and feed the interpolators
 * themselves.
 */
#include <map>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/BlobShadow.h"
#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/physics/CapsuleMover.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/battle/units/killstreaks/KillstreakLooks.h"
#include "game/battle/views/wear/PlayerAppearance.h"
#include "game/battle/world/ServerNetworkSyncMonitor.h"
#include "game/battle/world/motion/MoveSnapshotsInterpolator.h"
#include "game/battle/world/motion/NetworkPlayerInterpolator.h"
#include "game/net/battle/events/MoveEvents.h"
#include "tests/game/battle/remote/RemotePlayerTest.h"

using namespace engine;

namespace {

class RemoteBody : public RemotePlayerTest {
 protected:
  static constexpr const char* kDisguise = "Models/Disguises/SpyTotalInvisible";

  // Gives the zone that a shot through the point would hit. The ray starts 5 m before the point
  // and ends 1 m behind it, so direction must have length 1. Nothing is returned for a miss, for
  // an object that isn't a body part, or for a part of another player.
  std::optional<PlayerHitZone> ZoneAt(const Vec3& point, const Vec3& direction) const {
    const RaycastHit hit =
        Physics::Raycast({point - direction * 5, direction}, 6, LayersHelper::Mask(LayersHelper::IGNORE_PHYSICS));
    auto* const part = hit ? hit.Object()->GetComponent<ThirdLookPlayerBodyPart>() : nullptr;
    return part && part->Player() == fighter.Get() ? std::optional(part->HitZone()) : std::nullopt;
  }
  std::span<const PlayerBone> Bones() const { return fighter->GetComponent<PlayerSceleton>()->Bones(); }
  // The distance of each bone from its parent, without the hips.
  std::vector<float> BoneLengths() const {
    std::vector<float> lengths;
    // The hips come first and are left out because they move with the body, so their distance says
    // nothing about a torn joint.
    for (const PlayerBone& bone : Bones().subspan(1)) lengths.push_back(bone.boneTransform->LocalPosition().Length());
    return lengths;
  }
  // The lengths must come from BoneLengths of the same skeleton, since the two lists are compared
  // index by index. Shrinking counts as much as stretching.
  float LongestStretch(const std::vector<float>& lengths) const {
    const std::vector<float> now = BoneLengths();
    float most = 0;
    for (size_t i = 0; i < now.size(); ++i) most = std::max(most, std::abs(now[i] - lengths[i]));
    return most;
  }
  const ModelInstance& Model() const { return *fighter->GetComponent<ModelInstance>(); }
  bool IsSeen() const { return fighter->GetComponent<Visual>()->IsActiveAndEnabled(); }
  float Rim() const { return fighter->GetComponent<Visual>()->SharedMaterial()->GetFloat("_RimPower"); }
  void SetStance(MotionStateType stance) { fighter->SetPlayerMotionStates(static_cast<uint8_t>(stance), false); }
};

TEST_F(RemoteBody, IsNeitherSeenNorHitBeforeHisSpawnOrAfterHeIsHidden) {
  Enter(KitOf({kBadger}));
  for (int life = 0; life < 2; ++life) {
    Pass(0.2f);
    // The ray passes through the place of his chest at a height of 1.2 m, the same one that hits
    // him after the spawn.
    EXPECT_FALSE(IsSeen() || ZoneAt({0, 1.2f, 0}, Vec3::Forward()));
    Spawn();
    if (life == 0) {
      Pass(0.2f);
      EXPECT_TRUE(IsSeen());
      EXPECT_EQ(ZoneAt({0, 1.2f, 0}, Vec3::Forward()), PlayerHitZone::BASE);
      EXPECT_NEAR(fighter->BaseTarget()->Owner().Position().y, 1.3f, 0.1f);
    }
    // In the second life, the skin is loaded only after the fighter has been removed.
    fighter->InstantKill(battle::KillerType::GameMode);
  }
  Pass(0.2f);
  EXPECT_FALSE(IsSeen());
  EXPECT_EQ(Errors(), std::vector<std::string>());
}

TEST_F(RemoteBody, IsSeenAlsoWhereThereAreNoTeams) {
  Enter(KitOf({kBadger}));
  Spawn(0, BattleTeam::None);
  Pass(0.2f);
  EXPECT_TRUE(IsSeen());
}

TEST_F(RemoteBody, WhoFightsForTerrorSeesHisOwnSideInBlueAndTheOtherInRed) {
  // Both the side and the enmity are set anew, because the paint depends on the two together.
  const auto skinOf = [&](BattleTeam team, bool isEnemy) {
    world.areEnemies = isEnemy;
    Spawn(0, team);
    Pass(0.1f);
    return Model().SkinPath();
  };
  Enter(KitOf({kBadger}));
  EXPECT_EQ(skinOf(BattleTeam::Swat, false), "");
  EXPECT_EQ(skinOf(BattleTeam::Terror, true), "");
  // A friend on the terror side means that the viewer is on it too. Only then do the usual colours
  // mislead, and each side is painted in the other's. In the two cases above, the fighter keeps
  // his own look.
  EXPECT_EQ(skinOf(BattleTeam::Terror, false), "Models/Fighters/Paints/BlueSide");
  EXPECT_EQ(skinOf(BattleTeam::Swat, true), "Models/Fighters/Paints/RedSide");
  EXPECT_EQ(skinOf(BattleTeam::None, true), "") << "without teams all are red";
}

TEST_F(RemoteBody, AFriendsSuitIsBlueAndAnEnemysIsNot) {
  const std::string suit = "Models/Fighters/Juggernaut", blue = "Models/Fighters/Paints/BlueSuit";
  // Both looks of the suit are loaded beforehand, so that Dress can show them at once and the
  // checks need no frames in between.
  for (const std::string& paints : {std::string(), blue}) engine::Model::Load(suit, paints);
  Enter(KitOf({kBadger}));
  for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror, BattleTeam::None}) {
    for (const bool isEnemy : {false, true}) {
      world.areEnemies = isEnemy;
      Spawn(0, team);
      Pass(0.1f);
      KillstreakLooks::Dress(*fighter, &KillstreakLooks::Costume::model, suit);
      EXPECT_EQ(Model().ModelPath(), suit);
      // Blue needs a friend and a team. Without teams, the suit stays plain even if areEnemies is
      // false.
      EXPECT_EQ(Model().SkinPath(), isEnemy || team == BattleTeam::None ? "" : blue);
      // Takes the suit off again, so that the next round starts from his ordinary model.
      KillstreakLooks::Dress(*fighter, &KillstreakLooks::Costume::model, "");
    }
  }
}

TEST_F(RemoteBody, ClimbsWhereHeLeavesTheGroundBeforeALadder) {
  SceneObject& ladder = *Templates::Instantiate("Models/Props/Ladder");
  ladder.SetPosition({0, 0, 0.5f});
  Arm(kBadger);
  const Animator& legs = fighter->ThirdLookMainAnimator().animator();
  // The stance only says that he is off the ground. Whether he climbs or falls is decided by the
  // ladder, which is half a metre before him here and 5 m away in the last part.
  SetStance(MotionStateType::AIR);
  velocity = {0, 4, 0};
  Pass(0.3f);
  EXPECT_TRUE(legs.CurrentState(2).IsName("Climbing"));
  // The empty value clears all the stance flags, which puts him back on the ground.
  SetStance(MotionStateType{});
  velocity = {};
  Pass(0.3f);
  EXPECT_TRUE(legs.CurrentState(2).IsName("Idle"));
  ladder.SetPosition({0, 0, 5});
  SetStance(MotionStateType::AIR);
  Pass(0.3f);
  EXPECT_TRUE(legs.CurrentState(2).IsName("Faling"));
}

TEST_F(RemoteBody, AnIncompleteSpawnLeavesHimDead) {
  Enter(KitOf({kBadger}));
  battle::SpawnDC spawn = battle::SpawnDC::CreateOffline(BattleTeam::Swat, 100, 35, {});
  // A spawn without a place can't be carried out. It must be refused with one error, not bring him
  // to life at some default place.
  spawn.Transform.reset();
  fighter->Spawn(spawn, 0, 0);
  EXPECT_TRUE(fighter->IsDead());
  EXPECT_EQ(Errors().size(), 1u);
}

TEST_F(RemoteBody, WearsHisKitAndLeavesNothingOfItToTheNextPlayer) {
  world.areEnemies = false;
  // The second list is the wear by slot, and 0 leaves a slot empty.
  Enter(KitOf({kBadger}, {kCap, kVisor, kGripGloves, kWarden, 0, 0, kRadio}));
  Spawn();
  Pass(0.3f);
  EXPECT_EQ(Model().ModelPath(), "Models/Fighters/Warden");
  EXPECT_EQ(Model().SkinPath(), "Models/Wears/Gloves_Grip");
  EXPECT_TRUE(Part("Hat_Cap").IsActive() && Part("Mask_Visor").IsActive() && Part("Pack_Radio").IsActive());
  // The cap and the face of the plain model must be off, or they would show through the hat and
  // the mask.
  EXPECT_FALSE(Part("Cap").IsActive() || Part("Face").IsActive());

  // A headshot knocks the mask off. It is back in the next life.
  const SceneObject& mask = Part("Mask_Visor").Child(0);
  Kill(Vec3::Forward(), PlayerHitZone::HEAD);
  Pass(0.4f);
  EXPECT_GT(Distance(mask.Position(), Part("Mask").Position()), 0.5f);
  Pass(3);
  // By now the mask lies on the ground, so its height is that of its own thickness at most.
  EXPECT_NEAR(mask.Position().y, 0.1f, 0.12f);
  Spawn();
  Pass(0.3f);
  EXPECT_LT(Distance(mask.Position(), Part("Mask").Position()), 0.001f);

  const ThirdLookBattlePlayer* const body = fighter.Get();
  world.areEnemies = true;
  Enter(KitOf({kBadger}));
  // The check is of use only if the same body is handed to the next player. A fresh one would have
  // no old wear on it anyway.
  ASSERT_EQ(fighter, body);
  Spawn(0, BattleTeam::Terror);
  Pass(0.3f);
  EXPECT_EQ(Model().ModelPath(), "Models/Fighters/Japan");
  EXPECT_EQ(Model().SkinPath(), "");
  EXPECT_FALSE(FindBelow(fighter->Owner(), "Hat_Cap") || FindBelow(fighter->Owner(), "Mask_Visor") ||
               FindBelow(fighter->Owner(), "Pack_Radio"));
  EXPECT_TRUE(Part("Cap").IsActive() && Part("Face").IsActive());
  EXPECT_EQ(Errors(), std::vector<std::string>());
}

// A player who joins sees the disguise at once, but the pack is loaded some frames later.
TEST_F(RemoteBody, APackThatIsLoadedAfterTheDisguiseStaysHidden) {
  using KillstreakLooks::Costume;
  Enter(KitOf({kBadger}, {0, 0, 0, 0, 0, 0, kRadio}));
  Spawn();
  // No frame has passed since the spawn, so the pack isn't there yet when the disguise is put on.
  KillstreakLooks::Dress(*fighter, &Costume::paints, kDisguise);
  Pass(0.3f);
  EXPECT_FALSE(Part("Pack_Radio").IsActive());
  KillstreakLooks::Dress(*fighter, &Costume::paints, "");
  // No frames pass here either: the pack that arrived in the meantime must appear as soon as the
  // disguise is gone.
  EXPECT_TRUE(Part("Pack_Radio").IsActive());
}

TEST_F(RemoteBody, HisShadowDoesNotBetrayHisDisguise) {
  Arm(kBadger);
  engine::Model::Load(Model().ModelPath(), kDisguise);  // otherwise the disguise is loaded in the background
  // The last round shows that the shadow returns with his ordinary look.
  for (const std::string disguise : {"", kDisguise, ""}) {
    KillstreakLooks::Dress(*fighter, &KillstreakLooks::Costume::paints, disguise);
    Pass(0.1f);
    EXPECT_EQ(Part("Shadow").GetComponent<BlobShadow>()->DrawnMesh() != nullptr, disguise.empty());
  }
}

TEST_F(RemoteBody, PulsesForAsLongAsHisShieldHolds) {
  Enter(KitOf({kBadger}, {0, 0, 0, kWarden}));
  battle::SpawnDC spawn = battle::SpawnDC::CreateOffline(BattleTeam::Swat, 100, 35, {});
  spawn.IsInvulnerable = true;
  // The shield lasts 3000 ms and one second of it is over at the spawn. The next 1.9 s lead to 2.9
  // s, just before its end, and the 0.2 s after that to just past it.
  spawn.SpawnTime = world.now - 1000;
  fighter->Spawn(spawn, 0, 3000);
  Pass(1);
  float least = 1, most = 0;
  Pass(0.9f, [&] { least = std::min(least, Rim()), most = std::max(most, Rim()); });
  EXPECT_NEAR(least, 0.4f, 0.02f);
  EXPECT_NEAR(most, 0.8f, 0.02f);
  EXPECT_TRUE(fighter->IsInvulnerable() && !fighter->MustTakePartInAutoAiming());
  Pass(0.2f);
  EXPECT_FALSE(fighter->IsInvulnerable());
  // The rim must stay at the lower value of the pulse, compared exactly, as any remaining pulse
  // would move it.
  Pass(0.5f, [&] { EXPECT_EQ(Rim(), 0.4f); });
}

// The limbs of this client's own bots are on another layer than those of other fighters.
TEST_F(RemoteBody, StopsThePlayerWhereTheRoomWantsItAndNeverByHisLimbs) {
  SceneObject& player = SceneObject::Create("Player");
  player.SetLayer(LayersHelper::IGNORE_MY_PHYSICS);
  CapsuleMover& mover = player.AddComponent<CapsuleMover>();
  mover.SetCapsule({0, 0.95f, 0}, 0.35f, 1.8f);
  for (const bool blocks : {false, true}) {
    // The settings are made before Arm, so that the fighter is spawned under them. Both are set,
    // so it doesn't matter whether he counts as an enemy.
    Configuration::SetEnableEnemyCollision(blocks);
    Configuration::SetEnableTeammateCollision(blocks);
    for (const int limbs : {LayersHelper::IGNORE_PHYSICS, LayersHelper::AI_RESERVE_1}) {
      SCOPED_TRACE(limbs);
      Arm(kBadger);
      fighter->SetupBodyPartCollidersLayer(limbs);
      Pass(0.1f);
      player.SetPosition({0, 0.05f, -2});
      // 80 steps of 0.05 m make 4 m, from z -2 to 2. If he blocks, the player stops about 0.7 m
      // before him, 0.35 of which is the player's own radius.
      for (int i = 0; i < 80; ++i) mover.Move({0, 0, 0.05f});
      EXPECT_NEAR(player.Position().z, blocks ? -0.7f : 2, 0.3f);
    }
  }
}

TEST_F(RemoteBody, ARayAtHisHeadHitsItInEveryStance) {
  using enum MotionStateType;
  Arm(kBadger);
  for (const MotionStateType stance : {NONE, CROUCH, AIR, AIM, CROUCH | AIM}) {
    for (const float speed : {0.0f, 5.0f}) {
      for (const float look : {-60.0f, 0.0f, 60.0f}) {
        SetStance(stance);
        velocity = {0, 0, speed};
        pitch = look;
        // Long enough for the pose to settle, since the ray is aimed at where the head is after
        // it.
        Pass(0.7f);
        // The hands may hide the head from one side, and the back of a stooping fighter may hide it from behind.
        int hits = 0;
        for (const Vec3& from : {Vec3::Forward(), -Vec3::Forward(), Vec3::Right(), -Vec3::Right()}) {
          const auto zone = ZoneAt(Part("Mask").Position(), from);
          hits += zone == PlayerHitZone::HEAD;
          // Even where a hand or the back hides the head, the ray must hit some part of him and
          // not pass through.
          EXPECT_TRUE(zone);
        }
        EXPECT_GE(hits, look == 0 ? 4 : 3) << Format("stance {0}, speed {1}, pitch {2}", stance, speed, look);
      }
    }
  }
}

TEST_F(RemoteBody, FlinchesAwayFromAShotAndComesBack) {
  Arm(kBadger);
  for (const PlayerHitZone zone : {PlayerHitZone::BASE, PlayerHitZone::HEAD}) {
    for (const Vec3& way : {Vec3::Forward(), -Vec3::Forward(), Vec3::Right()}) {
      const Vec3 before = Part("Mask").Position();
      // The second argument points back to where the shot came from, 10 m against its way.
      fighter->Hit(battle::ShotTarget{.HitZone = zone, .HealthDamage = 3, .EnergyDamage = 1}, way * -10);
      float farthest = 0;
      // Only the movement along the shot counts. Swaying sideways doesn't pass for a flinch.
      Pass(0.15f, [&] { farthest = std::max(farthest, Dot(Part("Mask").Position() - before, way)); });
      EXPECT_GT(farthest, 0.06f) << Format("{0} along {1}", zone, way);
      Pass(0.3f);
      EXPECT_LT(Distance(Part("Mask").Position(), before), 0.02f);
    }
  }
  // Two zones and three directions make six hits: 100 - 6 * 3 is 82 and 35 - 6 * 1 is 29.
  EXPECT_EQ(fighter->Health(), 82);
  EXPECT_EQ(fighter->Armor(), 29);
}

TEST_F(RemoteBody, FallsWithTheShotRestsInOnePieceAndRisesWhole) {
  using enum PlayerHitZone;
  Enter(KitOf({kBadger}));
  // Taken once, before the first fall, so that every later life is measured against the unharmed
  // skeleton.
  const std::vector<float> lengths = BoneLengths();
  struct Death {
    Vec3 way;
    PlayerHitZone zone;
    int framesASecond;
    MotionStateType stance = MotionStateType::NONE;
    Vec3 velocity;
  };
  // The cases vary the frame rate, the zone and the stance. One way is 1000 long, since its length
  // must not throw the body farther, and the last has neither way nor zone, as in a death without
  // a shot.
  const Death deaths[] = {{{0, 0, -1}, BASE, 60},
                          {{0, 0, 1}, BASE, 25},
                          {{1, 0, 0}, HEAD, 144},
                          {{0, 0, -1}, HEAD, 60},
                          {{-1, 0, 0}, LEFT_HAND, 60},
                          {{0, 0, -1}, BASE, 60, MotionStateType::CROUCH},
                          {{0, 0, 1}, RIGHT_LEG, 60, {}, {0, 0, 6}},
                          {{0, 0, 1000}, HEAD, 60},
                          {{}, EMPTY, 60}};
  for (const Death& death : deaths) {
    SCOPED_TRACE(Format("{0} along {1}", death.zone, death.way));
    frameSeconds = 1.0f / static_cast<float>(death.framesASecond);
    Spawn();
    SetStance(death.stance);
    velocity = death.velocity;
    Pass(0.8f);
    // Standing up must restore the bones exactly. From the second round on, this finds damage left
    // by the fall before.
    EXPECT_LT(LongestStretch(lengths), 1e-4f);
    const Vec3 stood = Part("CATRigHead").Position();

    Kill(death.way, death.zone);
    // Loose joints may give up to 8 cm during the fall, but only 2 cm once he lies. The ASSERT
    // leaves just this callback, so the frames go on after a failure.
    Pass(4, [&] { ASSERT_LT(LongestStretch(lengths), 0.08f); });
    const Vec3 lies = Part("CATRigHead").Position();
    Pass(0.5f);
    EXPECT_LT(Distance(Part("CATRigHead").Position(), lies), 0.02f);
    EXPECT_LT(LongestStretch(lengths), 0.02f);
    // The head has to end at least 0.4 m farther along the shot. Without a way there is nothing to
    // compare with.
    if (death.zone != EMPTY) EXPECT_GT(Dot(lies - stood, death.way.Normalized()), 0.4f);
    for (const PlayerBone& bone : Bones()) {
      // A bone below 2 cm would be sinking into the ground, and one above 0.6 m would mean that he
      // still sits or stands.
      EXPECT_GT(bone.boneTransform->Position().y, 0.02f) << EnumName(bone.type);
      EXPECT_LT(bone.boneTransform->Position().y, 0.6f) << EnumName(bone.type);
    }
    // About 5.1 s after the death, the physics of the body must be off again.
    Pass(0.6f);
    EXPECT_FALSE(fighter->ThirdLookMainAnimator().IsRagDoll());
  }
}

TEST_F(RemoteBody, HisStepsShotsAndCriesAreHeardAsFarAsTheyCarry) {
  ASSERT_TRUE(Audio::OpenRecorder());
  SceneObject& ears = SceneObject::Create("Ears");
  ears.AddComponent<AudioListener>();
  Arm(kBadger);
  const auto loudness = [&](float metres, const std::function<void()>& act) {
    velocity = {};
    // Lets the sounds of the call before die away. The recording made up to then is thrown away
    // just before act, so the peak belongs to act alone.
    Pass(3);
    // He has moved on in earlier calls, so the distance is measured from where he is now, with the
    // ears at head height.
    ears.SetPosition(place + Vec3{metres, 1.6f, 0});
    Audio::TakeRecording();
    act();
    Pass(1);
    int peak = 0;
    for (const int16_t sample : Audio::TakeRecording()) peak = std::max(peak, std::abs(sample));
    return peak;
  };
  const auto run = [&] { velocity = {0, 0, 4}; };
  const auto shoot = [&] { fighter->PlayShotAnimation(Weapon().Type); };
  constexpr int kSilent = 10, kClear = 300;
  // Measures the quiet first, otherwise a constant noise could pass for steps in the checks that
  // follow.
  EXPECT_LT(loudness(3, [] {}), kSilent);
  EXPECT_GT(loudness(5, run), kClear);
  EXPECT_LT(loudness(40, run), kSilent);
  EXPECT_GT(loudness(40, shoot), kClear);
  EXPECT_GT(loudness(10, [&] { fighter->PlayVoiceEvent(VoiceEventType::Death); }), kClear);
  // The frames stop before the sound is closed, and this order has to be kept.
  FrameLoop::Shutdown();
  Audio::Close();
}

// The fighter runs in a circle. The server sends a snapshot in each tick, and the round trip takes 150 ms.
TEST_F(RemoteBody, MovesSmoothlyOverALineThatDelaysJittersAndLoses) {
  constexpr float kSpeed = 5, kRadius = 8;
  // A circle through the origin, where he is at 0 s and heads for +X. The angle grows by speed /
  // radius, so he covers 5 m a second. The yaw sent below starts at 90 and grows by the same
  // angle, so he faces the way he runs.
  const auto truePlace = [](float seconds) {
    return Vec3{std::sin(seconds * kSpeed / kRadius), 0, std::cos(seconds * kSpeed / kRadius) - 1} * kRadius;
  };
  const int tickMSec = BattleServerConfigsController::SimulationConfig()->TickIntervalMSec;
  ServerNetworkSyncMonitor& monitor = ServerNetworkSyncMonitor::Instance();
  isSteered = false;
  // A fixed seed makes the losses and delays the same in each run, so a failure can be repeated.
  Random::Seed(7);
  for (const int framesASecond : {30, 60, 144}) {
    frameSeconds = 1.0f / static_cast<float>(framesASecond);
    Arm(kBadger);
    monitor.StartWork();
    std::multimap<float, int> arrivals;
    // One second more than is played, so that arrivals never runs empty in the loop below, which
    // reads its first entry without asking.
    for (int tick = 0; tick * tickMSec < 21000; ++tick) {
      // One snapshot in 20 is lost. The others take 75 ms, half of the round trip, give or take
      // 20. The map sorts by arrival, and as a multimap it keeps two that arrive together.
      if (Random::Value() > 0.05f) arrivals.emplace((tick * tickMSec + 75 + Random::Range(-20, 21)) / 1000.0f, tick);
    }
    float now = 0, farthestBehind = 0;
    std::vector<float> speeds;
    Vec3 shown;
    Pass(20, [&] {
      now += frameSeconds;
      for (; arrivals.begin()->first <= now; arrivals.erase(arrivals.begin())) {
        const int tick = arrivals.begin()->second;
        const float seconds = static_cast<float>(tick * tickMSec) / 1000;
        // The monitor hears of the tick before its snapshot is added, as both describe the same
        // moment of the server.
        monitor.UpdateServerTickID({.TickID = static_cast<uint16_t>(tick)}, 150);
        fighter->SnapshotsInterpolator().AddSnapshotDataToBuffer(
            {truePlace(seconds), {0.5f, 90 + seconds * kSpeed / kRadius * kRadToDeg, 0}, 0, tick * tickMSec});
      }
      const float speed =
          Distance(std::exchange(shown, fighter->WorldPosition()), fighter->WorldPosition()) / frameSeconds;
      // The first second is for filling the buffer. Only the statistics are left out: shown goes
      // on being updated, so the first speed counted is a true one.
      if (now < 1) return;
      speeds.push_back(speed);
      farthestBehind = std::max(farthestBehind, Distance(shown, truePlace(now)));
    });
    SCOPED_TRACE(framesASecond);
    std::ranges::sort(speeds);
    // In 98 % of the frames, the speed is within 10 % of the real one. Even if two successive snapshots are lost, the
    // fighter does not stop.
    EXPECT_GT(speeds[speeds.size() / 100], kSpeed * 0.9f);
    EXPECT_LT(speeds[speeds.size() * 99 / 100], kSpeed * 1.1f);
    EXPECT_GT(speeds.front(), kSpeed * 0.4f);
    // He may be shown at most 1.65 m behind, which is 0.33 s of running.
    EXPECT_LT(farthestBehind, kSpeed * 0.33f);
    EXPECT_TRUE(fighter->ThirdLookMainAnimator().animator().CurrentState(2).IsName("Moving"));
  }
}

TEST_F(RemoteBody, FollowsSingleMovesWhereThereAreNoSnapshots) {
  Configuration::ENABLE_SIM_TICK = false;
  isSteered = false;
  Arm(kBadger);
  // Rotations are sent multiplied by this factor, so the pitch has to be scaled in the same way to
  // mean 0.5.
  const float level = 0.5f * static_cast<float>(Configuration::MoveRotationDataSendKoef);
  fighter->Interpolator_OLD().ReceiveAnimationState(static_cast<uint8_t>(MotionStateType::CROUCH), world.now);
  fighter->Interpolator_OLD().PushMoveData({.Timestamp = world.now, .Rotation = {level, 0, 0}});
  fighter->Interpolator_OLD().PushMoveData(
      {.Position = {4, 0, 0}, .Timestamp = world.now + 1000, .Rotation = {level, 300, 0}});
  Pass(0.97f);
  // Halfway after 0.97 s means that he is shown nearly half a second late. The yaw goes from 0 to
  // 300 by the short way of -60, and half of it is -30, or 330.
  EXPECT_NEAR(fighter->WorldPosition().x, 2, 0.15f);
  EXPECT_NEAR(fighter->Owner().EulerAngles().y, 330, 3);
  EXPECT_TRUE(fighter->MotionState().Crouch);
  Pass(2);
  // There are no more moves, so he must stop at the last one and not run on past it.
  EXPECT_NEAR(fighter->WorldPosition().x, 4, 0.001f);
}

}  // namespace
