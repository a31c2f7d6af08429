/*
 * Drives a remote player's body through shots, reloads, switches, boosters, strikes and deaths,
 * and measures what an onlooker would see and when. The helpers of the base fixture run frames of
 * a fixed length, and UntilPlayed and IsAtEase turn the animator's states into seconds and into a
 * moment of rest. The parameterised tests repeat this at several frame rates. The last test mixes
 * random actions and demands that he always settles with exactly one visible weapon.
 */
#include "engine/audio/AudioSource.h"
#include "engine/effects/ParticleSystem.h"
#include "game/battle/contracts/IColdWeaponController.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/hands/grenades/BattleGrenade.h"
#include "game/battle/views/body/ThirdLookAnimatorHelper.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/items/BaseItemViewController.h"
#include "game/profile/items/Weapon.h"
#include "tests/game/battle/remote/RemotePlayerTest.h"

using namespace engine;

namespace {

using Names = std::vector<std::string>;

// Records the animation events of the hands' clips, which trigger a weapon's effects and sounds.
struct ClipEventRecorder : Component {
  void AnimationFrameEventHandler(const std::string& event) { heard.push_back(event); }
  Names heard;
  static void Describe(ClassBuilder<ClipEventRecorder>& is);
};
ENGINE_DESCRIBE(ClipEventRecorder) {
  is.Methods<&ClipEventRecorder::AnimationFrameEventHandler>();
}

class RemoteHands : public RemotePlayerTest {
 protected:
  // Waits until the state has been played, and returns the seconds that this took. The last part is calculated from the
  // clip's length, because the next state fades in before the end.
  float UntilPlayed(AnimatorName state) {
    // The limit of 0.9 keeps the tail of an earlier play of the same state from being taken for
    // the new one, as when bolted shots follow each other. Action() already gives the next state
    // during a transition, so the fade-in is counted.
    const float begun = Until([&] { return Action().IsName(state) && Action().normalizedTime < 0.9f; });
    // Frames run until 60% of the clip, and the remainder is calculated. For a clip of 2 s found
    // at its start, 1.2 s pass here and about 0.8 s are added below. A state found beyond 60%
    // gives 0.
    const float rest = std::max((0.6f - Action().normalizedTime) * Action().length, 0.0f);
    float waited = 0;
    if (rest > 2 * frameSeconds) Pass(rest, [&] { waited += frameSeconds; });
    EXPECT_TRUE(Action().IsName(state));
    const float seconds = begun + waited + (1 - Action().normalizedTime) * Action().length;
    Pass(seconds - begun - waited + 0.05f);
    return seconds;
  }
  bool IsAtEase() const {
    return (Action().IsName("Idle") || Action().IsName("Ready")) && !fighter->AnimatorHelper()->isSwitchingInProgress();
  }
  bool IsBoosterSeen() const { return fighter->Owner().GetComponentInChildren<BaseItemViewController>(); }
};

class RemoteHandsAtRate : public RemoteHands, public testing::WithParamInterface<int> {
 protected:
  RemoteHandsAtRate() { frameSeconds = 1.0f / static_cast<float>(GetParam()); }
  // Tolerance of two frames, with a little added for rounding: about 0.08 s at 25 frames a second
  // and 0.014 s at 144.
  const float twoFrames = 2.01f / static_cast<float>(GetParam());
};
INSTANTIATE_TEST_SUITE_P(FramesASecond, RemoteHandsAtRate, testing::Values(25, 60, 144));

TEST_P(RemoteHandsAtRate, ReloadsAndBoltsLastTheServersTimeAndEachShotIsShownOnce) {
  for (const int gun : kGuns) {
    Arm(gun);
    SCOPED_TRACE(Weapon().SystemName);
    ASSERT_EQ(SeenWeapons(), Names{Weapon().ModelName});
    // Arm returns the last fighter to the pool and may get the same body back with its recorder
    // still attached, so that one is reused and emptied of the former gun's events.
    ClipEventRecorder* const known = fighter->GetComponent<ClipEventRecorder>();
    ClipEventRecorder& ear = known ? *known : fighter->Owner().AddComponent<ClipEventRecorder>();
    ear.heard.clear();

    const float interval = static_cast<float>(Weapon().ShotDurMSec) / 1000;
    constexpr int kShots = 5;
    for (int shot = 0; shot < kShots; ++shot) {
      fighter->PlayShotAnimation(Weapon().Type);
      if (Weapon().IsNeededToBoltAfterShot) {
        // Counted from the shot: with 1500 ms between shots, the bolt must end 1.5 s after
        // PlayShotAnimation.
        EXPECT_NEAR(UntilPlayed("Bolt"), interval, twoFrames);
      } else {
        Pass(interval);
      }
    }
    Pass(0.5f);
    // Fewer events than shots would mean that a shot was not shown, more that one was shown twice.
    // The flamer is exempt from this count.
    if (gun != kFlamer) EXPECT_EQ(std::ranges::count(ear.heard, "Shot_0"), kShots);

    if (Weapon().ReloadingType == BaseWeapon::ReloadingTypes::Partial) continue;
    fighter->StartWeaponReloading();
    EXPECT_NEAR(UntilPlayed("Reload"), static_cast<float>(Weapon().ReloadDurMSec) / 1000, twoFrames);
  }
  EXPECT_EQ(Errors(), Names());
}

TEST_P(RemoteHandsAtRate, ASwitchEndsWhenTheServerSaysSo) {
  for (const int weapon : {110, 160, 180, 200, 210, 410, 420}) {
    const battle::KitDC kit = KitOf({weapon, kSparrow});
    Enter(kit);
    Spawn();
    Pass(1);
    // The message arrives in time or 150 ms late, or the server gives the switch 200 ms more than its animations need.
    for (const int lateMSec : {0, 150, -200, 0}) {
      const std::string before = Weapon().ModelName;
      // The comparison serves as an index: 1 if the weapon in hand is in the kit's first slot,
      // otherwise 0. So the four switches go back and forth between the two weapons.
      const uint8_t slot = (*kit.Weapons)[Weapon().SlotIndex == kit.Weapons->front().first].first;
      // Hiding the old weapon and showing the new one, less the delay. If these took 300 ms and
      // 400 ms, a message 150 ms late would leave 550 ms, and -200 would leave 900 ms.
      const int leftMSec =
          Weapon().HidingDurationMSec + fighter->WeaponController()->Item(slot)->ShowingDurationMSec - lateMSec;
      SCOPED_TRACE(Format("from {0}, late by {1}", before, lateMSec));
      ASSERT_TRUE(fighter->SwitchWeaponTo(slot, world.now + leftMSec));
      // UntilPlayed does not see this frame, so frameSeconds is added to its result below.
      Step();
      EXPECT_EQ(SeenWeapons(), Names{before});
      EXPECT_NEAR(frameSeconds + UntilPlayed("Get"), static_cast<float>(leftMSec) / 1000, twoFrames);
      EXPECT_EQ(SeenWeapons(), Names{Weapon().ModelName});
      Pass(0.3f);
    }
  }
  EXPECT_EQ(Errors(), Names());
}

TEST_F(RemoteHands, ASwitchThatIsOverAlreadyIsShownAtOnceAndAnEmptySlotIsRefused) {
  Enter(KitOf({kBadger, kSparrow}));
  Spawn();
  Pass(1);
  int switches = 0;
  fighter->OnPlayerWeaponSwitchTo.Add(&log, [&] { ++switches; });
  fighter->SwitchWeaponTo(1, world.now - 1);
  EXPECT_LT(Until([&] { return SeenWeapons() == Names{"HG_Sparrow"} && IsAtEase(); }), 0.1f);
  EXPECT_FALSE(fighter->SwitchWeaponTo(5, {}));
  EXPECT_EQ(switches, 1);
}

TEST_F(RemoteHands, ShellsAreLoadedOneByOneUntilNoneComes) {
  Arm(kBoar);
  ClipEventRecorder& ear = fighter->Owner().AddComponent<ClipEventRecorder>();
  const float round = static_cast<float>(Weapon().ReloadDurMSec) / 1000;
  // The reload ends with a full magazine, or because no further shell follows.
  for (const int missing : {3, 5}) {
    ear.heard.clear();
    Weapon().UpdateAmmo(Weapon().MaxLoadedAmmo - missing, 20);
    for (int shell = 0; shell < 3; ++shell) {
      fighter->StartWeaponReloading();
      Pass(round);
    }
    // With 3 missing, the third shell fills the magazine and the hands are free almost at once.
    // With 5 missing there is still room for two, so the hands get up to 0.6 s to find that no
    // fourth shell follows.
    EXPECT_LT(Until([&] { return IsAtEase(); }), missing == 3 ? 0.1f : 0.6f);
    EXPECT_EQ(std::ranges::count(ear.heard, "Reload_Shell"), 3);
    EXPECT_EQ(Weapon().AmmoReserve, 17);
  }
}

TEST_F(RemoteHands, ABoosterTakesTheWeaponsPlaceForItsTime) {
  Arm(kBadger);
  fighter->LaunchBooster();
  EXPECT_LT(Until([&] { return IsBoosterSeen(); }), 0.4f);
  EXPECT_EQ(SeenWeapons(), Names());
  EXPECT_NEAR(Until([&] { return !IsBoosterSeen(); }), 0.9f, 2.01f * frameSeconds);
  EXPECT_LT(Until([&] { return IsAtEase(); }), 0.5f);
  EXPECT_EQ(SeenWeapons(), Names{"MG_Badger"});
  EXPECT_EQ(Errors(), Names());
}

TEST_F(RemoteHands, AFlamerBurnsWhileItsShotsCome) {
  Arm(kFlamer);
  const auto isBurning = [&] {
    return std::ranges::any_of(fighter->Owner().GetComponentsInChildren<ParticleSystem>(),
                               &ParticleSystem::IsEmitting) &&
           Part("FlamerAudio").GetComponent<AudioSource>()->IsPlaying();
  };
  for (int shot = 0; shot < 20; ++shot) {
    fighter->PlayShotAnimation(WeaponType::FLAMER);
    Pass(static_cast<float>(Weapon().ShotDurMSec) / 1000);
    // The first two shots may pass before flame and sound have both started. From the third on,
    // both must be running.
    if (shot > 1) EXPECT_TRUE(isBurning()) << shot;
  }
  EXPECT_LT(Until([&] { return !isBurning(); }), 0.6f);
}

TEST_F(RemoteHands, AQuickStrikeEndsOrIsInterruptedButNeverBoth) {
  Arm(kFang);
  int ends = 0, interruptions = 0;
  const auto strike = [&] {
    fighter->WeaponAnimator().LaunchQuickShot({&log, [&] { ++ends; }}, {&log, [&] { ++interruptions; }});
  };
  // The first strike has 2 s to reach its end. The second is broken off after 0.1 s by a switch to
  // the slot already in hand, and the 2 s after that would reveal an end still reported for it.
  strike();
  Pass(2);
  strike();
  Pass(0.1f);
  fighter->SwitchWeaponTo(Weapon().SlotIndex, {});
  Pass(2);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(interruptions, 1);
}

TEST_P(RemoteHandsAtRate, WhateverInterruptsWhatHeComesBackToHisWeapon) {
  // Each frame rate gets its own sequence, which is repeatable, so a failing story can be played
  // again.
  Random::Seed(GetParam());
  const auto enter = [&] {
    Enter(KitOf({kGuns[Random::Range(0, 11)], kGuns[Random::Range(11, 13)], Random::Range(0, 2) ? kFang : 420},
                {kVisor}));
    Spawn(Random::Range(0, 3));
  };
  const BattleGrenade grenade(
      0, {.GrenadeID = 1, .LaunchingAnimationDurationMSec = 900, .BattleUnitGenerationDelayMSec = 500});
  // These mark a swing or a planting that a later call must end. The loop aborts a planting before
  // the next action, but a drawn grenade stays drawn until the round's three actions are over.
  bool isDrawn = false, isAtBomb = false;
  const auto anySlot = [&](int except = -1) {
    std::vector<uint8_t> slots;
    for (const auto& [slot, weapon] : fighter->WeaponController()->Slots()) {
      if (slot != except) slots.push_back(static_cast<uint8_t>(slot));
    }
    return slots[Random::Range(0, static_cast<int>(slots.size()))];
  };
  const auto finishTime = [&] { return world.now + Random::Range(-100, 700); };
  const std::pair<const char*, std::function<void()>> actions[] = {
      {"switch", [&] { fighter->SwitchWeaponTo(anySlot(), finishTime()); }},
      {"plain switch", [&] { fighter->SwitchWeaponTo(anySlot(), {}); }},
      {"hard switch", [&] { fighter->HardSwitchWeapon(anySlot()); }},
      {"reload", [&] { fighter->StartWeaponReloading(); }},
      {"quick strike", [&] { fighter->ColdWeaponController()->LaunchColdWeaponQuickShot(); }},
      {"attack",
       [&] {
         Weapon().IsColdWeapon() ? fighter->ColdWeaponController()->LaunchColdWeapon()
                                 : fighter->PlayShotAnimation(Weapon().Type);
       }},
      {"booster",
       [&] {
         fighter->BoosterController()->RestartBoosters();
         fighter->LaunchBooster();
       }},
      {"found weapon",
       [&] {
         const battle::KitDC kit = KitOf({kGuns[Random::Range(0, 13)]});
         const auto& [slot, record] = kit.Weapons->front();
         const std::string& name = FindItem(ShopManager::Instance().Weapons, record.WeaponID)->SystemName;
         BattleWeapon& found = fighter->WeaponController()->Adopt(
             BattleWeapon::CreateBattleWeapon({slot, name, record, *fighter, world}));
         fighter->PickWeapon(found);
         fighter->SwitchWeaponTo(slot, finishTime());
       }},
      {"dropped weapon",
       [&] {
         const uint8_t dropped = Weapon().SlotIndex;
         if (Weapon().IsColdWeapon()) return;
         // Chosen before the removal and without the dropped slot, so that the switch goes to a
         // weapon he still holds.
         const uint8_t next = anySlot(dropped);
         fighter->WeaponController()->RemoveSlot(dropped);
         fighter->SwitchWeaponTo(next, finishTime());
       }},
      {"grenade",
       [&] {
         fighter->LaunchGrenadeAnimation_Swing(grenade);
         isDrawn = true;
       }},
      {"detonation", [&] { fighter->LaunchRemoteExplosiveBattleUnitBlow(grenade); }},
      {"device", [&] { fighter->ShowLaunchKillstreakTabletAnimation(nullptr, KillStreakType::Radar, {}); }},
      {"bomb",
       [&] {
         fighter->LaunchPlant(0);
         isAtBomb = true;
       }},
      {"death",
       [&] {
         // Clears both marks, so that the loop does not end a swing or a planting of the previous
         // life in the next one.
         isDrawn = isAtBomb = false;
         Random::Range(0, 3) ? Kill(Vec3::Forward(), PlayerHitZone::HEAD)
                             : fighter->InstantKill(battle::KillerType::GameMode);
         Pass(Random::Range(0.0f, 0.2f));
         EXPECT_TRUE(SeenWeapons().empty() && !IsBoosterSeen());
         Spawn(Random::Range(0, 3));
       }},
      {"pool", enter}};

  enter();
  for (int round = 0; round < 340; ++round) {
    std::string story;
    for (int i = 0; i < 3; ++i) {
      const auto& [name, action] = actions[Random::Range(0, static_cast<int>(std::size(actions)))];
      // About one pause in three is 0. No frame runs then, and the next action meets the last one
      // within the same frame.
      const float pause = Random::Range(0, 3) ? Random::Range(0.0f, 0.5f) : 0;
      if (std::exchange(isAtBomb, false)) fighter->AbortPlant();
      action();
      story += Format("{0} ({1}), {2} s; ", name, Weapon().ModelName, pause);
      Pass(pause, [&] { EXPECT_LE(SeenWeapons().size(), 1u) << story; });
    }
    if (std::exchange(isDrawn, false)) fighter->FinishGrenadeAnimation_Swing(grenade.GType);
    if (std::exchange(isAtBomb, false)) fighter->AbortPlant();
    // Runs a frame even after a pause of 0. Otherwise the hands could still look at ease from
    // before the last action, and the wait below would end at once.
    Step();
    const float reload = static_cast<float>(Weapon().ReloadDurMSec) / 1000;
    // A reload that was begun last may run its full time: one of 4 s gets 4.5 s, while short ones
    // keep the limit of 3 s. The controller's name is compared too, because resting hands could
    // still use another weapon's animations.
    ASSERT_LT(Until([&] { return IsAtEase() && Hands().runtimeAnimatorController()->Name() == Weapon().ModelName; }),
              std::max(3.0f, reload + 0.5f))
        << story;
    Pass(0.15f);
    ASSERT_EQ(SeenWeapons(), Names{Weapon().ModelName}) << story;
    ASSERT_FALSE(IsBoosterSeen()) << story;
    ASSERT_EQ(Errors(), Names()) << story;
  }
}

}  // namespace
