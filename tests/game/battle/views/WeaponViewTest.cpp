/*
 * Checks what the player sees and hears of a weapon: how long actions last, how many flashes burn,
 * how loud the recording is and which weapon is visible. Most tests take a weapon, start an action
 * and step frames until a state or a callback shows that it is over. Sound is judged by the energy
 * of the recorded samples, compared with a reference recorded in the same way. A long random test
 * mixes the actions, and the last tests cover attached parts, their slots and their return to the
 * pool.
 */
#include "engine/audio/Audio.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/model/ModelInstance.h"
#include "game/battle/views/items/BoosterViewController.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/battle/views/items/parts/MuzzlePartViewController.h"
#include "game/core/config/OptionsManager.h"
#include "tests/game/battle/views/OwnWeapons.h"

using namespace engine;

namespace {

using WeaponView = OwnWeapons;
using WeaponSlots = OwnWeapons;

// The callback keeps a reference, so the counter has to outlive the view's use of it.
Callback<> Counting(int& calls) {
  return {kNoOwner, [&calls] { ++calls; }};
}

// The energy of the sound in the `seconds` after `act`.
double EnergyAfter(const std::function<void()>& act, float seconds) {
  // Earlier sounds get time to fade, and the recording so far is thrown away. What `act` plays is
  // counted even if it steps frames itself.
  FrameLoop::Run(2.5f);
  Audio::TakeRecording();
  act();
  FrameLoop::Run(seconds);
  double energy = 0;
  // Squares keep positive and negative samples from cancelling: 3 and -4 give 25. A sound played
  // twice in step therefore has four times the energy, not twice.
  for (const int16_t sample : Audio::TakeRecording()) energy += static_cast<double>(sample) * sample;
  return energy;
}

// Counts effects that have particles, not the particles themselves, so a flash with many sparks is
// still one.
int BurningFlashes(const WeaponViewController& view) {
  int count = 0;
  for (const auto* flash : view.Owner().GetComponentsInChildren<MuzzleEffectParticle>()) {
    count += flash->GetComponent<ParticleSystem>()->ParticleCount() > 0;
  }
  return count;
}

}  // namespace

TEST_F(WeaponView, EveryActionLastsTheTimeThatItIsGiven) {
  for (const KnownWeapon& weapon : kKnownWeapons) {
    WeaponViewController& view = Take(weapon.name);
    const auto isIdle = [&] { return Plays(view, "Idle"); };
    for (const float rate : kFrameRates) {
      SCOPED_TRACE(Format("{0} at {1}", weapon.name, rate));
      // TimeUntil steps by this value, so the measurement and the tolerance both follow the frame
      // rate.
      frame = 1 / rate;
      int hidden = 0, shown = 0;
      // Hiding and showing take seconds, while Reload and Shot below take milliseconds.
      view.HideWeapon(Counting(hidden), 0.35f);
      EXPECT_NEAR(TimeUntil([&] { return hidden > 0; }), 0.35f, 2 * frame);
      EXPECT_FALSE(view.VisualState());
      view.ShowWeapon(Counting(shown), 0.55f);
      EXPECT_NEAR(TimeUntil([&] { return shown > 0; }), 0.55f, 2 * frame);
      // Blades neither reload nor need a bolt, so the rest is skipped for them.
      if (weapon.IsBlade()) continue;

      for (const bool wasEmpty : {false, true}) {
        view.Reload(1300, wasEmpty, 0);
        if (wasEmpty) {
          // A reload from empty shares its time with the bolt. With a ratio of 0.25, for example,
          // 1.3 s would split into 0.975 s before the bolt and 0.325 s for it.
          EXPECT_NEAR(TimeUntil([&] { return Plays(view, "BoltAfterReload"); }), 1.3f * (1 - view.BoltToReloadRatio),
                      2 * frame);
        }
        // Time is counted from the previous measurement, so after an empty reload just the bolt's
        // share remains.
        EXPECT_NEAR(TimeUntil(isIdle), wasEmpty ? 1.3f * view.BoltToReloadRatio : 1.3f, 2 * frame);
      }
      EXPECT_EQ(view.BoltToShotRatio > 0, view.needBoltAfterShot);
      if (view.needBoltAfterShot) {
        view.Shot(920);
        // The time given to the shot includes the bolt that follows it.
        EXPECT_NEAR(TimeUntil(isIdle), 0.92f, 2 * frame);
      }
      // Checked after the later actions, to show that none of them calls a finished callback
      // again.
      EXPECT_EQ(hidden + shown, 2);
    }
    Drop(view);
  }
}

TEST_F(WeaponView, EachShotGivesOneFlashAtEveryFrameRate) {
  for (const KnownWeapon& weapon : kKnownWeapons) {
    // A flamer burns in a loop instead of flashing, and has its own test.
    if (weapon.IsBlade() || weapon.type == WeaponType::FLAMER) continue;
    WeaponViewController& view = Take(weapon.name);
    for (const float rate : kFrameRates) {
      for (int shot = 0; shot < 6; ++shot) {
        // Three shots from the hip, then three aimed.
        view.Aim(shot >= 3);
        // The previous flash must have burnt out, otherwise it would be counted with the next one.
        ASSERT_EQ(BurningFlashes(view), 0);
        view.Shot(150);
        FrameLoop::Step(1 / rate);
        EXPECT_EQ(BurningFlashes(view), 1) << weapon.name << " at " << rate << ", shot " << shot;
        FrameLoop::Run(0.13f, 1 / rate);
      }
    }
    // After 18 shots the muzzle holds as many effects as the pool allows, so they are reused and
    // not added with each shot.
    EXPECT_EQ(view.ShotTarget()->ChildCount(), MuzzleEffectsPool::cParticlePoolSize);
    Drop(view);
  }
}

TEST_F(WeaponView, AShotIsHeardOnceAndASilencerTakesItsPlace) {
  ASSERT_TRUE(Audio::OpenRecorder());
  // Returns the ratio between the sound energy of a shot and that of the sound `name` played alone. Both use the same
  // variant of the sound.
  const auto compare = [&](const std::string& name, const std::function<void()>& shoot) {
    Sound& sound = *Resources::Load<Sound>("Sounds/Weapons/" + name);
    // Notes one variant, so that the shot plays the one after it.
    const Sound* const takeBefore = &sound.NextTake();
    const double shot = EnergyAfter(shoot, 0.2f);
    // The condition does the work: it draws variants until the noted one returns. With A, B and C,
    // A is noted and the shot plays B; the loop then draws C and A, so the reference below plays B
    // as well.
    while (&sound.NextTake() != takeBefore) {
    }
    return shot / EnergyAfter([&] { ears.PlayOnce(&sound); }, 0.2f);
  };
  for (const KnownWeapon& weapon : kKnownWeapons) {
    if (weapon.IsBlade() || weapon.type == WeaponType::FLAMER) continue;
    WeaponViewController& view = Take(weapon.name);
    // A shot heard twice would give a ratio near 4, and a silent one near 0.
    EXPECT_NEAR(compare(weapon.name, [&] { view.Shot(1000); }), 1, 0.15) << weapon.name;
    Drop(view);
  }
  WeaponViewController& behindShield = Take("HS_Sparrow");
  EXPECT_NEAR(compare("HS_Sparrow", [&] { behindShield.Shot(1000); }), 1, 0.15);
  Drop(behindShield);
  WeaponViewController& rifle = Take("MG_Badger");
  rifle.Attach("Muzzle_Silencer", WeaponPartType::MUZZLE, 8);
  // A ratio of 1 also shows that the rifle's own sound is not added to the silenced one.
  EXPECT_NEAR(compare("Silenced", [&] { rifle.Shot(); }), 1, 0.15);
  // Comes last, because with this option off the shots above could not be heard.
  OptionsManager::FirstLookSoundWeaponEffect.Set(false);
  EXPECT_LT(compare("Silenced", [&] { rifle.Shot(); }), 0.01);
}

TEST_F(WeaponView, AFlamerBurnsAndRoarsForAsLongAsShotsFollowEachOther) {
  ASSERT_TRUE(Audio::OpenRecorder());
  auto& flamer = dynamic_cast<FirstLookFlamerViewController&>(Take("FL_Salamander"));
  const auto fire = [&] {
    // Each shot lasts 83 ms and the next follows as it ends, so the flame has no gap for 1.66 s.
    for (int shot = 0; shot < 20; ++shot) flamer.Shot(83), FrameLoop::Run(0.083f);
    EXPECT_GT(flamer.shotLoopEffect->GetComponent<ParticleSystem>()->ParticleCount(), 20);
  };
  // The firing steps its own frames and needs no extra seconds. The quiet is then recorded for 1.7
  // s, about as long, so the two energies can be compared.
  const double roar = EnergyAfter(fire, 0), pilot = EnergyAfter([] {}, 1.7f);
  EXPECT_GT(pilot, 0);
  EXPECT_GT(roar, pilot * 50);
  // Nothing has fired since, so the flame must have gone out.
  EXPECT_EQ(flamer.shotLoopEffect->GetComponent<ParticleSystem>()->ParticleCount(), 0);
  OptionsManager::SoundVolumeEffect.Set(0);
  EXPECT_LT(EnergyAfter([] {}, 1.7f), pilot / 100) << "the player has turned the effects off";
}

TEST_F(WeaponView, ShellsGoInOneByOneUntilItIsFullOrFires) {
  // The tilt takes 30 percent of the given time, but at most 250 ms: 2000 would give 600 without
  // the limit. A tiny time still gives 1 and not 0.
  EXPECT_EQ(ShotgunViewController::TiltTimeMSec(100), 30);
  EXPECT_EQ(ShotgunViewController::TiltTimeMSec(2000), 250);
  EXPECT_EQ(ShotgunViewController::TiltTimeMSec(2), 1);
  WeaponViewController& view = Take("SG_Boar");
  const auto report = [&](int loaded, int reserve) {
    // The view learns the ammunition first, so that the reload can tell whether another shell will
    // follow.
    view.OnUpdateAmmo(loaded, 6, reserve);
    view.PlayPartialReload(600, loaded, 6);
  };
  report(5, 9);
  FrameLoop::Run(0.9f);  // a shell takes 0.6 s, but the server reports the next one later
  EXPECT_TRUE(Plays(view, "ReloadShell"));
  // The magazine now holds 6 of 6, so this shell is the last and the weapon returns to idle after
  // it.
  report(6, 8);
  EXPECT_NEAR(TimeUntil([&] { return Plays(view, "Idle"); }), 0.6f, 2 * frame);

  report(1, 0);  // the last reserve round is loaded into an empty weapon
  // With no reserve left, one shell of six must be enough to go on to the bolt.
  EXPECT_LT(TimeUntil([&] { return Plays(view, "BoltAfterReload"); }), 0.85f);
  FrameLoop::Run(1);
  report(2, 9);
  FrameLoop::Run(0.3f);
  // Fires halfway through a shell. The flash has to come on the next frame and must not wait for
  // the reload.
  view.Shot(900);
  FrameLoop::Step();
  EXPECT_EQ(BurningFlashes(view), 1);
  // One frame has already passed since the shot, hence a tolerance of three frames instead of two.
  EXPECT_NEAR(TimeUntil([&] { return Plays(view, "Idle"); }), 0.9f, 3 * frame);
}

TEST_F(WeaponView, ABladeHitsOnceInTimeAndLeavesAfterAQuickStrike) {
  for (const auto& [name, strikesPerMinute] : {std::pair("OHCA_Fang", 120), std::pair("THCA_Timber", 55)}) {
    auto& blade = dynamic_cast<KnifeWeaponViewController&>(Take(name));
    int hits = 0, ends = 0;
    blade.Launch(Counting(hits));
    EXPECT_NEAR(TimeUntil([&] { return hits > 0; }), 0.24f, 0.1f);
    // Cut off after 0.1 s by the second quick strike, whose callbacks are the ones that count.
    blade.LaunchQuickShot({}, {});
    FrameLoop::Run(0.1f);
    blade.LaunchQuickShot(Counting(ends), Counting(hits));
    // The strike lasts one beat of its rate: 0.5 s at 120 a minute, about 1.09 s at 55.
    EXPECT_NEAR(TimeUntil([&] { return ends > 0; }), 60.0f / strikesPerMinute, 0.05f);
    EXPECT_FALSE(blade.VisualState());
    // Hit events that arrive after the end must change nothing: one hit from Launch and one from
    // the quick strike make two.
    blade.OnHitEventHandler(0);
    blade.OnHitEventHandler(1);
    EXPECT_EQ(hits, 2);
    EXPECT_EQ(ends, 1);
  }
}

TEST_F(WeaponView, ABoosterIsUsedInItsTimeAndHeard) {
  ASSERT_TRUE(Audio::OpenRecorder());
  for (const char* name : {"Medkit", "Stim", "Armor"}) {
    BaseItemViewController& view = *PersonModelLoader::LoadBoosterFirstLook(name, &container, 8).view;
    view.SetAudioSource(&ears);
    view.Hide();
    // Showing and using happen inside the recorded action, so the sound falls into the measured
    // time.
    const auto use = [&] {
      view.Show();
      view.Launch({}, 0.9f);
      // Looks at the current state, so a blend out of "Heal" still counts as use.
      EXPECT_NEAR(TimeUntil([&] { return !view.animator()->CurrentState(0).IsName("Heal"); }), 0.9f, 2 * frame);
    };
    EXPECT_GT(EnergyAfter(use, 0), 1e9) << name;
    EXPECT_TRUE(PersonModelLoader::LoadBooster(name, nullptr, 10).view);
  }
}

// Switches weapons as the weapon controller does: the next one is raised when the previous one is hidden.
TEST_F(WeaponView, AfterAnyActionsAndInterruptionsTheRightWeaponIsIdleAndFires) {
  Random::Seed(7);
  std::vector<Ref<WeaponViewController>> views;
  // The weapons share one container, so each is hidden as soon as it has been taken.
  for (const KnownWeapon& weapon : kKnownWeapons) views.emplace_back(&Take(weapon.name))->HideWeaponImmidiate();
  // `wanted` is the weapon that must be in hand in the end, `inHand` the one that receives actions
  // now. They differ while a switch is under way.
  WeaponViewController* wanted = views[0].Get();
  WeaponViewController* inHand = wanted;
  wanted->ShowWeapon({}, 0.3f);
  // A deque, because adding a counter must not move the earlier ones: the callbacks hold
  // references to them.
  std::deque<int> calls;  // number of calls of each callback
  const auto once = [&] { return Counting(calls.emplace_back()); };
  const auto any = [&] { return views[Random::Range(0, static_cast<int>(views.size()))].Get(); };
  const auto atOnce = [&](WeaponViewController* next) {
    inHand->HideWeaponImmidiate();
    (inHand = wanted = next)->ShowWeaponImmidiate();
  };
  const std::function<void()> actions[] = {
      [&] { inHand->Shot(Random::Range(0, 900)); },
      [&] { inHand->Reload(Random::Range(0, 2000), Random::Value() < 0.5f, 0); },
      [&] { inHand->OnUpdateAmmo(6, 6, 1), inHand->PlayPartialReload(Random::Range(0, 600), 6, 6); },
      [&] { inHand->PlayPartialReload(400, 1, 6), FrameLoop::Run(Random::Value() / 2), inHand->InterruptReloading(); },
      [&] { inHand->Bolt(once()); },
      [&] { inHand->Aim(Random::Value() < 0.5f); },
      [&] { inHand->SetSpeed(Random::Range(0.0f, 1.2f)); },
      [&] { inHand->Inspect(); },
      [&] { atOnce(any()); },
      [&] {
        wanted = any();
        // The callback reads `wanted` when the weapon is hidden, not when hiding begins, so a
        // later choice wins. It may never run if another action interrupts the switch.
        inHand->HideWeapon({kNoOwner, [&, count = once()] { count(), (inHand = wanted)->ShowWeapon(once(), 0.4f); }},
                           Random::Range(0.0f, 0.3f));
      },
      [&] {  // the player dies, and gets the same model from the pool again
        const Ref<WeaponViewController> view = inHand;
        view->AddToPool();
        PoolWrapper::Instance().AddObjectToPool(GroupKey::FirstLookWeapon, &view->Owner(), view->SystemName, true);
        // The pool has to return the same object, or the entry in `views` would no longer be the
        // weapon in hand.
        ASSERT_EQ(&Take(view->SystemName), inHand);
        view->Attach("Muzzle_Brake", WeaponPartType::MUZZLE, 8);
        // Take has already raised this weapon, so a switch that was still pending is given up.
        wanted = inHand;
      }};

  for (int round = 0; round < 50; ++round) {
    frame = 1 / kFrameRates[round % 3];
    for (int i = 0; i < 20; ++i) {
      actions[Random::Range(0, static_cast<int>(std::size(actions)))]();
      // Few frames pass between actions, at times none, so that most actions are cut off by the
      // next.
      for (int frames = Random::Range(0, 12); frames > 0; --frames) FrameLoop::Step(frame);
    }
    // Aiming or moving would keep the weapon out of "Idle".
    inHand->Aim(false);
    inHand->SetSpeed(0);
    // Longer than a reload of at most 2 s, the longest time given above.
    FrameLoop::Run(3.05f, 1 / 25.0f);
    SCOPED_TRACE(Format("round {0}, {1}", round, wanted->SystemName));
    // Exactly one weapon may be visible, and it must be the one chosen last.
    for (const auto& view : views) ASSERT_EQ(view->VisualState(), view == wanted) << view->SystemName;
    ASSERT_TRUE(Plays(*wanted, "Idle"));
    wanted->Shot(100);
    // A very short step, so that the state is read right at the start of the shot. Blades answer
    // with one of the two hits.
    FrameLoop::Step(0.005f);
    ASSERT_TRUE(Plays(*wanted, "HipShot") || Plays(*wanted, "Hit1") || Plays(*wanted, "Hit2"));
  }
  // An interrupted action may leave its callback uncalled, but none may be called twice. The next
  // line makes sure that enough of them were called for this to mean something.
  EXPECT_THAT(calls, testing::Each(testing::Le(1)));
  EXPECT_GT(std::ranges::count(calls, 1), 30);
}

TEST_F(WeaponView, WithoutAControllerASwitchStillEnds) {
  WeaponViewController& view = Take("MG_Badger");
  view.animator()->SetController(nullptr);
  int calls = 0;
  view.HideWeapon(Counting(calls), 0.3f);
  view.ShowWeapon(Counting(calls), 0.3f);
  view.Shot(100);
  // No frame has run, so without a controller both callbacks must have been called at once.
  EXPECT_EQ(calls, 2);
  EXPECT_TRUE(view.VisualState());
}

// --- parts

TEST_F(WeaponSlots, APartReplacesTheWeaponsOwnBringsItsPlacesAndGoesBackToItsPool) {
  using enum WeaponPartType;
  WeaponViewController& rifle = Take("MG_Badger");
  // The weapon's own muzzle is remembered in order to see it give way and come back.
  const SceneObject *bare = rifle.ShotTarget(), &ownMuzzle = *rifle.Slot(MUZZLE)->defaultPartView;
  const Ref<WeaponPartViewController> silencer = rifle.Attach("Muzzle_Silencer", MUZZLE, 8);
  // Attaching a skin returns no part, yet it takes effect: the silencer gets painted below.
  EXPECT_FALSE(rifle.Attach("Sunset", SKIN));
  EXPECT_FALSE(rifle.Attach("Mag_Extended", MAGAZINE));
  EXPECT_GT(rifle.ShotTarget()->Position().z, bare->Position().z + 0.03f);
  EXPECT_FALSE(ownMuzzle.IsActiveSelf());
  const auto isPainted = [&] { return silencer->GetComponent<ModelInstance>()->SkinPath() == "Models/Skins/Sunset"; };
  EXPECT_TRUE(FrameLoop::RunUntil(isPainted)) << "once a worker has read it";
  EXPECT_THAT(rifle.GetComponent<ModelInstance>()->SkinPath(), testing::IsEmpty()) << "his arms are not painted";

  EXPECT_FALSE(rifle.Attach("Unheard", MUZZLE));
  // Also removes the expected error from the log, which TearDown would otherwise report.
  EXPECT_THAT(log.Take(LogLevel::Error), testing::Contains(testing::HasSubstr("Unheard")));
  // A part that cannot be loaded must leave the present one in place.
  EXPECT_EQ(rifle.AttachedPart(MUZZLE), silencer.Get());

  rifle.AddToPool();
  EXPECT_EQ(rifle.ShotTarget(), bare);
  EXPECT_TRUE(ownMuzzle.IsActiveSelf());
  // Parts are pooled by themselves and not per weapon, so another rifle gets the same silencer,
  // without the old paint.
  EXPECT_EQ(Take("MG_Heron").Attach("Muzzle_Silencer", MUZZLE, 8), silencer.Get());
  EXPECT_THAT(silencer->GetComponent<ModelInstance>()->SkinPath(), testing::IsEmpty());
}

TEST_F(WeaponSlots, AnOpticFollowsOnlyTheWeaponThatItIsOn) {
  WeaponViewController &first = Take("MG_Badger"), &second = Take("MG_Heron");
  auto& optic = dynamic_cast<OpticPartViewController&>(*first.Attach("Optic_Dot", WeaponPartType::OPTIC));
  optic.lensObj = &SceneObject::Create("Lens");
  // The zoom state of the weapon reaches its optic, which hides the lens.
  first.SetZoomState(ZoomState::ZoomIn);
  EXPECT_FALSE(optic.lensObj->IsActive());
  first.Dettach(WeaponPartType::OPTIC);
  ASSERT_EQ(second.Attach("Optic_Dot", WeaponPartType::OPTIC), &optic);
  // The optic now sits on the second weapon, so the first one's zoom must leave the lens visible.
  first.SetZoomState(ZoomState::ZoomedIn);
  EXPECT_TRUE(optic.lensObj->IsActive());
}

TEST_F(WeaponSlots, ARailOnTheSideTakesAnOpticByOneHolderAndAnotherRailRefusesIt) {
  using enum WeaponPartBindingType;
  WeaponViewController& rifle = Take("MG_Badger");
  // Sets the rail on a loaded part and releases it to the pool, where the following Attach picks
  // up that very instance. Returning the name lets the call stand inside Attach.
  const auto needing = [](const char* name, WeaponPartBindingType rail) {
    WeaponPartViewController& part = *PersonModelLoader::LoadWeaponPartFirstLook(name).view;
    part.Compatibility = rail;
    WeaponPartViewController::Release(WeaponPartViewController::Look::kFirst, part.Owner(), name);
    return name;
  };
  WeaponViewSlot& slot = *rifle.Slot(WeaponPartType::OPTIC);
  slot.slotCompatibility = UpDown;
  // The refusal must not log an error either, since TearDown would fail.
  EXPECT_FALSE(rifle.Attach(needing("Optic_Dot", Lateral), WeaponPartType::OPTIC));
  EXPECT_FALSE(rifle.HasAttachedAim());

  slot.slotCompatibility = Lateral;
  // The number of children before an optic is attached, so that the holder shows up as exactly one
  // more.
  const int children = slot.slotContainer->ChildCount();
  for (const char* name : {"Optic_Dot", "Optic_Holo"}) {
    const WeaponPartViewController* const optic = rifle.Attach(needing(name, UpDown), WeaponPartType::OPTIC);
    ASSERT_TRUE(optic);
    EXPECT_TRUE(optic->Owner().IsChildOf(*slot.slotContainer->Find("SightHolder")));
    // The second optic replaces the first without a detach between them, and the holders must not
    // pile up.
    EXPECT_EQ(slot.slotContainer->ChildCount(), children + 1);
  }
  rifle.Dettach(WeaponPartType::OPTIC);
  // The holder has to leave together with the optic.
  EXPECT_EQ(slot.slotContainer->ChildCount(), children);
  EXPECT_EQ(PoolWrapper::Instance().CountInPool(GroupKey::FirstLookWeaponPart, "Optic_Holo"), 1);
}
