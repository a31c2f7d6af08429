/*
 * Plays the lessons of the tutorial battle. Each step prepares the HUD and the battle in
 * OnStartHandler, returns true from ConditionalUpdate while it has to go on, and tidies up in
 * OnCompleteHandler. The order set by MakeTutorialSteps matters, because steps build on what
 * earlier ones left behind: a block on shooting, a removed weapon slot, an active killstreak.
 * Targets die only when a step declares it, either after polling their health or after a grenade
 * or rocket has been destroyed. Event handlers end their own subscriptions so that they act once.
 */
#include "game/tutorial/battle/TutorialSteps.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/Tween.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/units/killstreaks/WeaponKillstreaks.h"
#include "game/battle/views/items/WeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/tutorial/battle/TutorialBattleManager.h"
#include "game/tutorial/battle/TutorialControlMsgPopup.h"
#include "game/tutorial/battle/TutorialEnemies.h"
#include "game/tutorial/battle/TutorialKit.h"
#include "game/tutorial/battle/TutorialSceneObjects.h"
#include "game/ui/battle/world/pointers/UIPointerToWorldObjectV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using battle::KillerType;
using Config = TutorialConfiguration;

// TitleTerm and DescTerm are virtual, so a step changes its text by overriding them. `action` can
// name two input actions separated by a space, as in ChangeWeaponTutorialStep.
void BaseGameTutorialStep::ShowMessage(const char* action) const {
  _tutorUI->ShowMessage(TitleTerm(), DescTerm(), action);
}

namespace {

// Base class of steps that use the battle. The steps also decide when an enemy dies.
class BattleStep : public BaseGameTutorialStep {
 public:
  BattleStep(TutorialInGameUI& ui, TutorialBattleManager& battle) : BaseGameTutorialStep(ui), _tbm(&battle) {}

 protected:
  // The local player and his weapon controller must exist while a step uses them, as these
  // accessors do not check.
  IFirstLookBattlePlayer& Pupil() const { return *_tbm->LocalPlayer(); }
  IWeaponController& Weapons() const { return *Pupil().WeaponController(); }
  // Can be null when nothing is in hand, so callers have to check it.
  BattleWeapon* WeaponInHand() const { return Weapons().CurrentWeapon(); }

  // `killer` decides how `sourceType` is read: callers pass a WeaponType with KillerType::Weapon
  // and a BattleUnitType with KillerType::BattleUnit. The event also carries the pupil's current
  // health and armor.
  void DeclareKill(const IBattlePlayer& victim, KillerType killer, uint8_t sourceType, int sourceID) const {
    _tbm->KillPlayer(battle::KillPlayerEvent::CreateForTutorial(Pupil().ActorID(), Pupil().Health(), Pupil().Armor(),
                                                                victim.ActorID(), killer, sourceType, sourceID));
  }
  // Returns whether shots have reduced the victim's health to 0. If so, declares the victim dead.
  bool IsShotDown(const IBattlePlayer& victim) const {
    // A caller has to act on the first true: once the victim counts as dead, the answer is false
    // again.
    if (victim.IsDead()) return false;  // enemies count as dead until they spawn
    if (victim.Health() > 0) return false;
    const BattleWeapon* const weapon = WeaponInHand();
    // The kill is declared even if the hand is empty by now, with type NONE and ID 0. Otherwise
    // the step would never end.
    DeclareKill(victim, KillerType::Weapon, static_cast<uint8_t>(weapon ? weapon->Type : WeaponType::NONE),
                weapon ? weapon->WeaponID : 0);
    return true;
  }
  void EmptyWeapon() const {
    if (BattleWeapon* const weapon = WeaponInHand()) weapon->ResetAmmoToZero();
  }

  const Ref<TutorialBattleManager> _tbm;
};

// --- 1. Look around.
class OverlookTutorialStep : public BattleStep {
 public:
  using BattleStep::BattleStep;
  TutorialStepKind Kind() const override { return TutorialStepKind::Overlook; }

 protected:
  std::string StepLocKey() const override { return "Overlook"; }
  void OnStartHandler() override {
    // Must be stored before the first ConditionalUpdate, which measures the turn against it.
    _startLookingVectorDir = LevelLook();
    // OnCompleteHandler has to release the block with this same reason, MoveBlocker::Training.
    Pupil().SoldierController()->BlockMoveController(MoveBlocker::Training, true);
    // Stays in force beyond this step; ShotWithMainWeaponTutorialStep lifts it.
    Pupil().ShotController()->Block(true);
    // The HUD is switched on as a whole first, and the parts that are not explained yet are hidden
    // after it.
    _tutorUI->SetHUDTotalVisibility(true);
    _tutorUI->SetGrenadeBtnActiveState(false);
    ShowMessage("Player_Movement/Looking");
    _tutorUI->SetCrosshairVisibility(false);
    _tutorUI->SetHandPanelActiveState(false, true);
  }
  bool ConditionalUpdate() override {
    // Compares only the start and current directions, so turns do not add up: 30 degrees one way
    // and 30 back count as 0.
    return Angle(LevelLook(), _startLookingVectorDir) < Config::OVERLOOK_STEP_MIN_ANGLE;
  }
  // Allows the player to move, but not to shoot yet.
  void OnCompleteHandler() override {
    Pupil().SoldierController()->BlockMoveController(MoveBlocker::Training, false);
    _tutorUI->SetHandPanelActiveState(false, false);
    _tutorUI->HideMessage();
  }

 private:
  // Drops the height, so that looking up or down does not count as turning.
  Vec3 LevelLook() const { return Pupil().Camera()->Owner().Forward() * Vec3{1, 0, 1}; }

  Vec3 _startLookingVectorDir;
};

// --- 2. Walk to a mark.
class PlayerMoveTutorialStep : public BattleStep {
 public:
  PlayerMoveTutorialStep(TutorialInGameUI& ui, TutorialBattleManager& battle, TutorialMoveTarget& target)
      : BattleStep(ui, battle), _target(&target) {}

 protected:
  std::string StepLocKey() const override { return "PlayerMove"; }
  void OnStartHandler() override {
    _tutorUI->InitMoveTargetPoint(_target->PointerTarget());
    _tutorUI->SetGrenadeBtnActiveState(false);
    _target->GroundTex().SetActive(true);
    _tutorUI->SetJoystickActiveState(true);
    ShowMessage("Player_Movement/Moving");
    _tutorUI->SetHandPanelActiveState(true, true);
  }
  bool ConditionalUpdate() override {
    // Compares squared lengths to save a square root, so the limit must be squared as well: a
    // radius of 2 would be 4. The distance includes height and is measured to the target
    // component's own object, not to PointerTarget.
    return (_target->Owner().Position() - Pupil().WorldPosition()).SqrLength() >
           Config::PLAYER_MOVE_STEP_MIN_SQR_DISTANCE_TO_TARGET;
  }
  void OnCompleteHandler() override {
    _tutorUI->DisableMoveTargetPointer();
    _tutorUI->HideMessage();
    // Only the mark on the ground and the hints go away; the joystick remains for the later steps.
    _target->GroundTex().SetActive(false);
    _tutorUI->SetHandPanelActiveState(true, false);
  }

 private:
  const Ref<TutorialMoveTarget> _target;
};

// --- 3. Shoot the first target.
class ShotWithMainWeaponTutorialStep : public BattleStep {
 public:
  ShotWithMainWeaponTutorialStep(TutorialInGameUI& ui, TutorialBattleManager& battle, TutorialEnemy& enemy)
      : BattleStep(ui, battle), _enemy(&enemy) {}
  TutorialStepKind Kind() const override { return TutorialStepKind::ShotWithMainWeapon; }

 protected:
  std::string StepLocKey() const override { return "ShotWithMainWeapon"; }
  // Touch screens have another text, because they show no fire button: the weapon fires automatically.
  std::string DescTerm() const override { return Term(Devices::HasTouchScreen() ? "_touch_desc" : "_desc"); }
  void OnStartHandler() override {
    constexpr int kBladeSlot = 2;
    ShowMessage("Player_Tutorial/Fire");
    _enemyPointer = &_tutorUI->CreateEnemyPointer(_enemy->Owner());
    // Until this call the enemy counts as dead, and IsShotDown ignores it.
    _tbm->SpawnFirstEnemy();
    _tutorUI->SetCrosshairVisibility(true);
    Weapons().RemoveSlot(kBladeSlot);
    // Lifts the block set by OverlookTutorialStep, now that there is a target and a crosshair.
    Pupil().ShotController()->Block(false);
  }
  // The check itself declares the kill, so the target dies in the same update that ends the step.
  bool ConditionalUpdate() override { return !IsShotDown(*_enemy); }
  void OnCompleteHandler() override {
    _tutorUI->HideMessage();
    _tutorUI->DestroyEnemyPointer(_enemyPointer.Get());
  }

 private:
  const Ref<TutorialEnemy> _enemy;
  Ref<UIPointerToWorldObjectV2> _enemyPointer;
};

// --- 4. Shoot the second target with the sidearm.
class ChangeWeaponTutorialStep : public BattleStep {
 public:
  ChangeWeaponTutorialStep(TutorialInGameUI& ui, TutorialBattleManager& battle, TutorialEnemy& enemy)
      : BattleStep(ui, battle), _enemy(&enemy) {}
  TutorialStepKind Kind() const override { return TutorialStepKind::ChangeWeapon; }

 protected:
  std::string StepLocKey() const override { return "ChangeWeaponAndShot"; }
  void OnStartHandler() override {
    _tutorUI->SetWeaponBtnActiveState(true);
    _tutorUI->HighlightChangeWpnButton();
    ShowMessage("Player_Tutorial/Weapon_2 Player_Tutorial/NextMainWeapon");
    // The second enemy appears only in this handler, so the player has to switch weapons before
    // there is anything to shoot.
    Pupil().OnWeaponSwitchingHasBeenFinishedEvent.Add(_switching,
                                                      [this](BattleWeapon& weapon) { OnWeaponSwitched(weapon); });
  }
  // Before the switch, the enemy has not spawned and counts as dead. IsShotDown then returns
  // false, and the step keeps waiting.
  bool ConditionalUpdate() override { return !IsShotDown(*_enemy); }
  void OnCompleteHandler() override {
    // OnWeaponSwitched normally does this and the next line already; here they cover a step that
    // ends before the switch.
    _switching.End();
    _tutorUI->DisableHUDButtonPointer();
    _tutorUI->HideMessage();
    _tutorUI->DestroyEnemyPointer(_enemyPointer.Get());
    _tutorUI->SetWeaponBtnActiveState(false);
    // Takes the sidearm's ammo away, so that the next step is about the grenade.
    EmptyWeapon();
  }

 private:
  void OnWeaponSwitched(const BattleWeapon& weapon) {
    constexpr int kMainSlot = 0;
    // A switch to another weapon type is ignored and the subscription stays, so the player can try
    // again.
    if (weapon.Type != WeaponType::HAND_GUN) return;
    // Later switches must not spawn the enemy or create its pointer a second time.
    _switching.End();
    _tutorUI->DisableHUDButtonPointer();
    // Keeps the player from going back to the main weapon for this target. It waits until the
    // sidearm is in hand, so the weapon in use is not the one removed.
    Weapons().RemoveSlot(kMainSlot);
    // The second half of the lesson has its own text, but remains the same step.
    _tutorUI->ShowMessage(Term("_additional_title"), Term("_additional_desc"), "Player_Tutorial/Fire");
    _enemyPointer = &_tutorUI->CreateEnemyPointer(_enemy->Owner());
    _tbm->SpawnSecondEnemy();
  }

  const Ref<TutorialEnemy> _enemy;
  Ref<UIPointerToWorldObjectV2> _enemyPointer;
  Subscriptions _switching;
};

// --- 5. Hit both targets with a grenade. They fall wherever it explodes.
class GrenadeTutorialStep : public BattleStep {
 public:
  GrenadeTutorialStep(TutorialInGameUI& ui, TutorialBattleManager& battle, TutorialEnemy& first, TutorialEnemy& second)
      : BattleStep(ui, battle), _enemies{&first, &second} {}
  TutorialStepKind Kind() const override { return TutorialStepKind::Grenade; }

 protected:
  std::string StepLocKey() const override { return "ThrowGrenade"; }
  void OnStartHandler() override {
    // Also covers a weapon that still has ammo when this step begins, so that shots do not replace
    // the grenade.
    EmptyWeapon();
    for (size_t i = 0; i < 2; ++i) {
      // Both targets were used in the two previous shooting steps, so their objects are switched
      // on before they get pointers and spawn again.
      _enemies[i]->Owner().SetActive(true);
      _pointers[i] = &_tutorUI->CreateEnemyPointer(_enemies[i]->Owner());
    }
    ShowMessage("Player_Tutorial/ExplosionGrenade");
    _tutorUI->SetGrenadeBtnActiveState(true);
    _tutorUI->HighlightGrenadeButton();
    _tbm->SpawnFirstEnemy();
    _tbm->SpawnSecondEnemy();
    // The event reports all kinds of units, hence the filter. The step waits for the grenade to be
    // destroyed, not for it to be thrown.
    _tbm->OnBattleUnitHasBeenDestroyed.Add(_blasts, [this](BattleUnitBase& unit) {
      if (unit.Type() == BattleUnitType::Grenade) OnGrenadeDestroyed();
    });
  }
  bool ConditionalUpdate() override { return _isActive; }
  void OnCompleteHandler() override {
    _blasts.End();
    for (size_t i = 0; i < 2; ++i) {
      // A target can still be alive here if the step ends before a grenade has exploded.
      if (!_enemies[i]->IsDead()) _enemies[i]->SetHitAndAimActive(false);
      _tutorUI->DestroyEnemyPointer(_pointers[i].Get());
    }
    _tutorUI->HideMessage();
    _tutorUI->SetGrenadeBtnActiveState(false);
    _tutorUI->DisableHUDButtonPointer();
  }

 private:
  void OnGrenadeDestroyed() {
    // The player may have thrown several grenades. Only the first one to explode counts, so the
    // kills are not declared twice.
    _blasts.End();
    for (size_t i = 0; i < 2; ++i) {
      _tutorUI->DestroyEnemyPointer(_pointers[i].Get());
      // Neither health nor distance is tested, so a bad throw cannot hold up the tutorial.
      DeclareKill(*_enemies[i], KillerType::BattleUnit, static_cast<uint8_t>(BattleUnitType::Grenade),
                  Config::EXPLOSIVE_GRENADE_ID);
    }
    _isActive = false;
  }

  // The same index in `_pointers` belongs to the same target.
  const Ref<TutorialEnemy> _enemies[2];
  Ref<UIPointerToWorldObjectV2> _pointers[2];
  Subscriptions _blasts;
  bool _isActive = true;
};

// --- 6. Walk to the second mark, after a fence has opened.
class PlayerMoveTutorialStep_2 : public PlayerMoveTutorialStep {
 public:
  PlayerMoveTutorialStep_2(TutorialInGameUI& ui, TutorialBattleManager& battle, TutorialMoveTarget& target,
                           Tween& fenceAnimation, SceneObject& fenceRoot)
      : PlayerMoveTutorialStep(ui, battle, target), _fenceAnimation(&fenceAnimation), _fenceRoot(&fenceRoot) {}
  // StepLocKey is inherited, so both walks share the key "PlayerMove"; these suffixes select the
  // texts of the second one.
  std::string TitleTerm() const override { return Term("_additional_title"); }
  std::string DescTerm() const override { return Term("_additional_desc"); }

 protected:
  void OnStartHandler() override {
    _fenceAnimation->PlayForward();
    // The sound is optional: without an AudioSource the fence opens silently.
    if (AudioSource* const creak = _fenceRoot->GetComponent<AudioSource>()) creak->Play();
    // The colliders go off when the animation starts, so the fence stops blocking the player at
    // once, even while it is still moving.
    for (Collider* const collider : _fenceRoot->GetComponentsInChildren<Collider>(true)) collider->SetEnabled(false);
    // The mark, pointer, message and distance check are those of the first walk, with the far
    // target.
    PlayerMoveTutorialStep::OnStartHandler();
  }

 private:
  const Ref<Tween> _fenceAnimation;
  const Ref<SceneObject> _fenceRoot;
};

// --- 7. Launch the rocket launcher killstreak.
class LaunchRocketLauncherKillstreakTutorialStep : public BattleStep {
 public:
  using BattleStep::BattleStep;
  bool IsAutomaticStep() const override { return true; }
  TutorialStepKind Kind() const override { return TutorialStepKind::LaunchRocketLauncherKillstreak; }

 protected:
  std::string StepLocKey() const override { return "LaunchRocketLauncherKillstreak"; }
  void OnStartHandler() override {
    constexpr int16_t kKillstreakScore = 1000;
    // Raises the score before the button is highlighted. The launcher's cost comes from the
    // catalogue, so a change there may call for another number here.
    Pupil().BattleKillstreakCtrl()->IncreaseKillstreakScore(kKillstreakScore);
    ShowMessage("Player_Tutorial/Killstreak_1");
    _tutorUI->SetKillStreakActiveState(true);
    _tutorUI->HighlightKillStreakButton();
  }
  bool ConditionalUpdate() override {
    // Ends once the killstreak is active, not when the button is pressed. The next step relies on
    // this, because it looks up the active killstreak when the rocket is fired.
    return !Pupil().BattleKillstreakCtrl()->FindActive(KillStreakType::RocketLauncher);
  }
  void OnCompleteHandler() override {
    _tutorUI->SetKillStreakActiveState(false);
    _tutorUI->DisableHUDButtonPointer();
    _tutorUI->HideMessage();
  }
};

// --- 8. Destroy the tank. Afterwards, the player has the first weapon again.
class ShotWithRocketLauncherTutorialStep : public BattleStep {
 public:
  ShotWithRocketLauncherTutorialStep(TutorialInGameUI& ui, TutorialBattleManager& battle, TutorialEnemy& tank,
                                     SceneObject& tankFireEffect)
      : BattleStep(ui, battle), _tankEnemy(&tank), _tankFireEffect(&tankFireEffect) {
    // Runs when MakeTutorialSteps builds the list, so the tank does not burn during any of the
    // earlier steps.
    tankFireEffect.SetActive(false);
  }
  TutorialStepKind Kind() const override { return TutorialStepKind::ShotWithRocketLauncher; }

 protected:
  std::string StepLocKey() const override { return "ShotTank"; }
  void OnStartHandler() override {
    _tbm->SpawnThirdEnemy();
    _tbm->UpdateTargets();
    _enemyPointer = &_tutorUI->CreateEnemyPointer(_tankEnemy->Owner());
    ShowMessage("Player_Tutorial/Fire");
    _tutorUI->HighlightShotWithRocketLauncher();
    // Two events are needed: the added rocket starts the change back to the first weapon, and the
    // destroyed rocket kills the tank.
    _tbm->OnBattleUnitHasBeenAdded.Add(_launch, [this](BattleUnitBase& unit) {
      if (unit.Type() == BattleUnitType::Rocket) OnRocketAdded(unit);
    });
    _tbm->OnBattleUnitHasBeenDestroyed.Add(_impact, [this](BattleUnitBase& unit) {
      if (unit.Type() == BattleUnitType::Rocket) OnRocketDestroyed();
    });
  }

  bool ConditionalUpdate() override {
    // The countdown starts when the rocket exists and stops after the weapon is restored, so
    // Finish is called at most once.
    if (_isRocketHasBeenCreated && !_isWeaponHasBeenRestored) {
      _secToWaitBeforeFinishKillstreak -= Time::Delta();
      if (_secToWaitBeforeFinishKillstreak <= 0) {
        // Null if PrepareFirstWeapon did not find the launcher or if the killstreak has gone
        // since. Returning false ends the step; otherwise it would wait for a weapon that can no
        // longer be restored.
        if (!_killstreak) {
          Log::Error("[ShotWithRocketLauncherTutorialStep.ConditionalUpdate] _killstreak is null!");
          return false;
        }
        // Finishes the killstreak before the change of weapon below, so the launcher is given up
        // first.
        _tbm->KillstreakMngr().Finish(Pupil().ActorID(), _killstreak->ID);
        // Changes directly to the first weapon. Otherwise the player would see the empty pistol first.
        Pupil().ShotController()->ChangeWeapon(SlotNumberOf(TutorialFirstLookWeaponsConfig::FirstWeapon().WeaponSlot),
                                               true);
        _isWeaponHasBeenRestored = true;
      }
    }
    // The two events can come in either order. If the shot's animation takes 1.2 seconds and the
    // rocket flies for 0.5, the tank dies first and the step waits for the weapon; with a long
    // flight it is the other way round.
    return !_isRocketHasBeenDestroyed || !_isWeaponHasBeenRestored;
  }

  void OnCompleteHandler() override {
    // Both handlers capture `this`, so they must not outlive the step if it ends before the rocket
    // is fired or lands.
    _launch.End();
    _impact.End();
    // The fire keeps burning into the next step, which waits a moment before it covers the view
    // with a popup.
    _tankFireEffect->SetActive(true);
    _tutorUI->HideMessage();
    _tutorUI->DestroyEnemyPointer(_enemyPointer.Get());
    _tutorUI->HideUnexplainedControls();
    _tutorUI->UpdateFireBtnState();
    _tutorUI->DisableHUDButtonPointer();
  }

 private:
  void OnRocketAdded(const BattleUnitBase& unit) {
    constexpr float kSecondsAfterError = 0.3f;
    // A second rocket must not restart the countdown or create another weapon.
    _launch.End();
    _tutorUI->DisableHUDButtonPointer();
    try {
      _secToWaitBeforeFinishKillstreak = PrepareFirstWeapon();
    } catch (const std::exception& error) {
      // The error is recorded and not passed on, so that the tutorial can go on. After 0.3 seconds
      // ConditionalUpdate either finishes the killstreak or, if `_killstreak` is null, ends the
      // step.
      ExceptionAnalytic::Instance().AddException(
          "[ShotWithRocketLauncherTutorialStep.OnBattleUnitHasBeenAdded] Exception! Msg={0}, StackTrace={1}, bu={2}",
          error.what(), ExceptionAnalytic::kStackTrace, unit.ToString());
      _secToWaitBeforeFinishKillstreak = kSecondsAfterError;
    }
    // Set last, because it starts the countdown and the duration must be known by then.
    _isRocketHasBeenCreated = true;
  }

  // Prepares the weapon that replaces the launcher. Returns the duration of the launcher's shot in seconds.
  float PrepareFirstWeapon() {
    // The cast gives null both when no such killstreak is active and when it is of another class.
    auto* const killstreak = dynamic_cast<BattleKillstreakWeaponBase*>(
        Pupil().BattleKillstreakCtrl()->FindActive(Config::ROCKET_LAUNCHER_KILLSTREAK_ID));
    // Stored before anything below can throw. If creating the weapon fails, ConditionalUpdate can
    // still finish the killstreak.
    _killstreak = killstreak;
    if (!killstreak) throw std::logic_error("The rocket launcher is not active");
    const battle::LooseWeaponDC record = TutorialFirstLookWeaponsConfig::FirstWeapon();
    // ChangeWeaponTutorialStep removed the main weapon, so a new one is built from the same record
    // that the kit uses. Weapons() takes it over, and the killstreak is then told to restore it
    // instead of the weapon held before.
    BattleWeapon& weapon = Weapons().Adopt(
        BattleWeapon::CreateBattleWeapon({record.WeaponSlot, record.SystemName, record, Pupil(), *_tbm}));
    killstreak->OverrideWeaponToRestoreAfterFinishingForTutorial(weapon);
    const auto* const launcher = dynamic_cast<WeaponViewController*>(killstreak->KillstreakWeapon().WeaponView());
    // Without a matching view the result is 0, and the next ConditionalUpdate restores the weapon
    // at once.
    return launcher ? launcher->GetAnimationLenght("HipShot") : 0;
  }

  void OnRocketDestroyed() {
    // Only the first rocket destroyed counts, so the tank is not declared dead twice.
    _impact.End();
    _tutorUI->DestroyEnemyPointer(_enemyPointer.Get());
    // As with the grenade, the tank falls wherever the rocket lands.
    DeclareKill(*_tankEnemy, KillerType::BattleUnit, static_cast<uint8_t>(BattleUnitType::Rocket),
                Config::ROCKET_LAUNCHER_KILLSTREAK_ID);
    _isRocketHasBeenDestroyed = true;
  }

  const Ref<TutorialEnemy> _tankEnemy;
  const Ref<SceneObject> _tankFireEffect;
  Ref<UIPointerToWorldObjectV2> _enemyPointer;
  Subscriptions _launch, _impact;
  Ref<BattleKillstreakWeaponBase> _killstreak;
  float _secToWaitBeforeFinishKillstreak = 0;
  // Created comes first; destroyed and restored may follow in either order, and the step normally
  // ends when both are set.
  bool _isRocketHasBeenCreated = false, _isRocketHasBeenDestroyed = false, _isWeaponHasBeenRestored = false;
};

// --- 9. Show all controls on one page, after the tank has burned for a moment.
class ShowControlPopupStep : public BaseGameTutorialStep {
 public:
  using BaseGameTutorialStep::BaseGameTutorialStep;

 protected:
  std::string StepLocKey() const override { return ""; }
  void OnStartHandler() override {}
  bool ConditionalUpdate() override {
    // Once the time has dropped to 0 or below, this block is skipped, so the popup opens once. At
    // 0.02 seconds per update, that takes about 90 updates.
    if (_secondsToPopup > 0) {
      _secondsToPopup -= Time::Delta();
      if (_secondsToPopup <= 0) ShowControls();
    }
    return _stepIsActive;
  }
  void OnCompleteHandler() override {}

 private:
  void ShowControls() {
    PopupInfoV2* const popup = PopupManagerV2::Instance().Show<TutorialControlMsgPopup>();
    // If no popup could be shown, the step ends in this same update, since no close event would
    // ever come.
    _stepIsActive = popup != nullptr;
    // Closing the popup destroys it, which ends the step and with it the list of lessons.
    if (popup) popup->AddDestroyEventListener(this, [this](auto&&...) { _stepIsActive = false; });
  }

  float _secondsToPopup = 1.8f;
  bool _stepIsActive = true;
};

}  // namespace

std::vector<std::unique_ptr<BaseGameTutorialStep>> MakeTutorialSteps(TutorialInGameUI& ui,
                                                                     TutorialBattleManager& battle,
                                                                     TutorialSceneObjects& scene) {
  // at() throws std::out_of_range if the scene has fewer than two move targets, so a badly set up
  // map fails here and not in the middle of the tutorial.
  TutorialMoveTarget &near = *scene.MoveTargets().at(0), &far = *scene.MoveTargets().at(1);
  // The first two enemies serve twice: each is shot in its own step, and both return for the
  // grenade.
  TutorialEnemy &first = scene.FirstEnemy(), &second = scene.SecondEnemy(), &tank = scene.ThirdTankEnemy();
  std::vector<std::unique_ptr<BaseGameTutorialStep>> steps;
  // The order here is the order of the lessons. Moving one means checking what it takes over, such
  // as the shooting block from the first step or the active launcher before the tank.
  steps.push_back(std::make_unique<OverlookTutorialStep>(ui, battle));
  steps.push_back(std::make_unique<PlayerMoveTutorialStep>(ui, battle, near));
  steps.push_back(std::make_unique<ShotWithMainWeaponTutorialStep>(ui, battle, first));
  steps.push_back(std::make_unique<ChangeWeaponTutorialStep>(ui, battle, second));
  steps.push_back(std::make_unique<GrenadeTutorialStep>(ui, battle, first, second));
  steps.push_back(
      std::make_unique<PlayerMoveTutorialStep_2>(ui, battle, far, scene.FenceAnimation(), scene.FenceRoot()));
  steps.push_back(std::make_unique<LaunchRocketLauncherKillstreakTutorialStep>(ui, battle));
  steps.push_back(std::make_unique<ShotWithRocketLauncherTutorialStep>(ui, battle, tank, scene.TankFireEffectGO()));
  steps.push_back(std::make_unique<ShowControlPopupStep>(ui));
  return steps;
}
