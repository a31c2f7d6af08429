/*
 * Drives the battle input controllers with simulated keys, mouse and gamepad and checks which
 * commands reach the fighter and the battle. A simulated press goes through the action map that is
 * current to the controller, which calls the Listener, and that appends the command to one text.
 * In the other direction the tests raise the Listener's events, such as a launched killstreak or a
 * death, and the controller changes its controls in answer. Popups switch the action maps as well,
 * but only in later frames, so the tests step the frame loop before they look at the effect.
 */
#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/actions/PlayerInputActions.h"
#include "game/input/battle/BattleInputControllerForSpectator.h"
#include "game/input/battle/BattleInputControllerTutorial.h"
#include "game/profile/items/Grenade.h"
#include "game/toolbox/screens/UIBaseInputActions.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"
#include "tests/game/input/Player.h"

using namespace engine;
using namespace player;

namespace {

// A fighter and a battle that record their commands as text.
struct Listener : Component, IControlledSpectator, IControlledBattle {
  // Commands are joined by single spaces, so comparing one string checks which commands came, how
  // often and in what order.
  template <class... Args>
  void Note(std::string_view text, const Args&... args) {
    heard += (heard.empty() ? "" : " ") + Format(text, args...);
  }
  void OnFrame() override {
    // The controller gets its update from here once a frame. Until Play has set input there is
    // nothing to update.
    if (input) input->CustomUpdate();
  }

  bool IsDead() const override { return isDead; }
  void OnFirstShotButtonInputStart() override { Note("fire"); }
  void OnFirstShotButtonInputEnd() override { Note("cease"); }
  void OnSecondShotButtonInputStart() override { Note("fire2"); }
  void OnSecondShotButtonInputEnd() override { Note("cease2"); }
  bool Zoom() const override { return zoom; }
  // Zoom and aiming are kept as state and do not appear in the heard text. Tests read them
  // directly, and also reset zoom to imitate a fighter who has lost it.
  void SetZoom(bool isOn) override { zoom = isOn; }
  void SetIsAiming(bool isOn) override { isAiming = isOn; }
  bool IsBusy() const override { return isBusy; }
  std::optional<ControlledWeapon> CurrentWeapon() const override { return weapon; }
  // The change is reported as successful, but weapon.SlotIndex stays the same. A test that needs
  // another weapon in hand has to set it itself.
  bool ChangeWeapon(int slot) override { return Note("slot{0}", slot), true; }
  void TryToStartReloading() override { Note("reload"); }
  void Inspect() override { Note("inspect"); }
  void TryDoLaunchGrenadeRequestSwing(GrenadeSlotType slot) override { Note("swing{0}", slot); }
  void TryFinishLaunchGrenadeSwing(GrenadeSlotType slot) override { Note("throw{0}", slot); }
  void PutGrenadeAway(GrenadeSlotType slot) override { Note("put away{0}", slot); }
  bool HasReadyToBlowRemoteExplosiveGrenades() const override { return hasCharge; }
  void LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType) override { Note("blow"); }
  void LaunchKillStreak(int index) override { Note("launch{0}", index); }
  void TryPlaceBattleUnit() override { Note("place"); }
  BattleTeam Team() const override { return team; }

  void FollowNextPlayer() override { Note("next"); }
  void FollowPrevPlayer() override { Note("previous"); }
  void UnfollowPlayer() override { Note("unfollow"); }
  void ToggleViewType() override { Note("view"); }

  void ShowTabScorePopup() override { Note("scores"); }
  void ShowChatPopup() override { Note("chat"); }
  void ShowGameMenuPopup() override { Note("menu"); }
  void TryFinishKillstreak(int index) override { Note("finish{0}", index); }
  bool IsBombMode() const override { return isBombMode; }
  void SendBombRequest(BombRequest request) override { Note("{0}", request); }
  // Left silent so that the expected texts of the tests hold only commands.
  void SetIsSecondFireBtnPressed(bool) override {}
  bool IsTutorialActive() const override { return false; }
  TutorialStepKind CurrentTutorialStep() const override { return step; }

  Ref<IBattleInputController> input;
  std::string heard;
  ControlledWeapon weapon{.CanReload = true};
  BattleTeam team = BattleTeam::Terror;
  TutorialStepKind step = TutorialStepKind::Other;
  bool zoom = false, isAiming = false, isBusy = false, hasCharge = false, isBombMode = false, isDead = false;
};

// Holds the Listener and starts controllers on it. The destructor shuts the frame loop down after
// each test, so that objects and pending frames do not reach into the next one.
class AnyInput : public testing::Test {
 protected:
  ~AnyInput() override { FrameLoop::Shutdown(); }
  template <class T>
  T& Play(T& controller) {
    // The controller must be linked before the frames run, because the Listener passes the updates
    // on to it.
    fake.input = &controller;
    FrameLoop::Run(0.1f);
    return controller;
  }
  template <class T>
  T& Enter(T& controller) {
    // Without this the controller would wait for the first popup of the battle to close and ignore
    // the buttons until then.
    controller.SkipEnterBattlePopup();
    return Play(controller);
  }
  // Also empties the text, so each expectation covers only what has happened since the previous
  // call.
  std::string Heard() { return std::exchange(fake.heard, {}); }

  Listener& fake = SceneObject::Create("Listener").AddComponent<Listener>();
};

class BattleInput : public AnyInput {
 protected:
  // The base class is built first, so fake already exists here. It is passed twice because it
  // plays both the fighter and the battle.
  BattleInputController& input = Enter(BattleInputController::CreateController(fake, fake));
};

}  // namespace

TEST(InputAssets, HoldAllMapsActionsAndBindings) {
  // Returns "actions/bindings" for each map. A composite binding counts in addition to its parts.
  const auto counts = [](InputActionAsset& asset) {
    std::string text;
    for (InputActionMap& map : asset.Maps()) {
      size_t bindings = 0;
      for (const InputAction& action : map.Actions()) {
        // A plain binding counts 1 for its single part. A named composite of four directions
        // counts 4 + 1 = 5.
        for (const InputBinding& binding : action.Bindings()) bindings += binding.parts.size() + !binding.name.empty();
      }
      text += Format("{0}/{1} ", map.Actions().size(), bindings);
    }
    return text;
  };
  PlayerInputActions battle;
  // One pair for each of the 20 maps, in the order of the asset; the last map is empty. Adding or
  // removing an action or a binding changes its pair here.
  EXPECT_EQ(counts(battle.asset),
            "34/88 33/68 11/27 10/48 2/35 7/20 12/32 12/32 14/34 10/23 7/20 8/22 7/17 1/1 1/2 1/2 8/11 1/2 1/2 0/0 ");
  UIBaseInputActions ui;
  EXPECT_EQ(counts(ui.asset), "5/14 ");
}

TEST_F(AnyInput, EachButtonOfThePlayersMapIsLinkedUntilItIsUnsubscribed) {
  struct Nobody : Object, IInputActionsHandler {
  } nobody;
  PlayerInputActions actions;
  const auto links = [&] {
    int count = 0;
    for (const InputAction& action : actions.Player.Actions()) {
      // Each phase with a handler counts by itself, so one action can add up to 3. The 44 expected
      // below are links, not actions.
      count += action.Started.HasHandlers() + action.Performed.HasHandlers() + action.Canceled.HasHandlers();
    }
    return count;
  };
  Player_InputActionWrapper wrapper(actions.Player, nobody);
  wrapper.Subscribe();
  EXPECT_EQ(links(), 44);
  wrapper.Unsubscribe();
  // Handlers left behind would still call a wrapper that may be gone.
  EXPECT_EQ(links(), 0);
}

TEST_F(AnyInput, NothingListensBeforeTheFirstPopupHasClosed) {
  BattleInputController& input = Play(BattleInputController::CreateController(fake, fake));
  Tap("r");
  EXPECT_EQ(Heard(), "");
  // Reporting the popup as closed is enough, even though it was never reported as open. The
  // controls start to listen in the following frame.
  input.DisableUIActionMapForPopup(7, PopupType::EnterBattlePopup);
  FrameLoop::Step();
  Tap("r");
  EXPECT_EQ(Heard(), "reload");
}

TEST_F(BattleInput, TheOtherFireButtonStillFiresWhenOneIsReleased) {
  Mouse(MouseButton::Left, true);
  Key("o", true);
  EXPECT_EQ(Heard(), "fire fire2");
  Key("o", false);
  // The left mouse button is still down, so releasing "o" ends the second fire and starts the
  // first one again. Below it is the other way round.
  EXPECT_EQ(Heard(), "cease2 fire");
  Key("o", true);
  Mouse(MouseButton::Left, false);
  EXPECT_EQ(Heard(), "fire2 cease fire2");
  Key("o", false);
  EXPECT_EQ(Heard(), "cease2");
}

TEST_F(BattleInput, ButtonsThatMeanOneThingTappedAndAnotherHeld) {
  fake.isBombMode = true;
  // A short push does two things: it toggles crouching, and it starts the planting of the bomb and
  // breaks it off.
  Push("b");
  EXPECT_TRUE(input.IsCrouchPressed());
  EXPECT_EQ(Heard(), "PlantBombStarted PlantBombInterrupted");
  fake.team = BattleTeam::Swat;
  // Held for 2.1 seconds, the button no longer counts as a tap. Crouching stays on from the first
  // push, whereas another toggle would have turned it off.
  Push("b", 2.1f);
  EXPECT_TRUE(input.IsCrouchPressed());
  EXPECT_EQ(Heard(), "DefuseBombStarted DefuseBombInterrupted");
  for (const char* button : {"back", "y"}) {
    Push(button);
    // Held for 0.6 seconds, "back" drops the bomb instead of showing the scores, and "y" asks for
    // slot 3 instead of slot 2.
    Push(button, 0.6f);
  }
  EXPECT_EQ(Heard(), "scores DropBomb slot2 slot3");
  EXPECT_EQ(input.CurrentInputDeviceType(), BattleInputController::InputDeviceType::Gamepad);

  Tap("tab");
  Key("tab", true);
  FrameLoop::Run(0.5f);
  Key("k", true);
  // Pressing the key launches the killstreak with index 1, and releasing it finishes the same one.
  Tap("9");
  EXPECT_EQ(Heard(), "scores chat launch1 finish1");
  EXPECT_EQ(input.CurrentInputDeviceType(), BattleInputController::InputDeviceType::Keyboards);
}

TEST_F(AnyInput, ABattleBeginsWithTheDeviceThatChoseIt) {
  // Pushed before the controller exists, so the controller has to learn of the last used device
  // when it is created.
  Push("a");
  EXPECT_EQ(Enter(BattleInputController::CreateController(fake, fake)).CurrentInputDeviceType(),
            BattleInputController::InputDeviceType::Gamepad);
}

TEST_F(BattleInput, WeaponsAreChosenByWhatIsInHand) {
  const auto fromEachSlot = [&](void (BattleInputController::*answer)()) {
    // SlotIndex counts from 0 and the recorded slots from 1. Index 0 therefore answers "slot2" for
    // the next weapon, and index 2 wraps around to "slot1". The fake never switches by itself, so
    // the loop alone decides what is in hand.
    for (fake.weapon.SlotIndex = 0; fake.weapon.SlotIndex < 4; ++fake.weapon.SlotIndex) (input.*answer)();
    return Heard();
  };
  EXPECT_EQ(fromEachSlot(&BattleInputController::OnNextWeaponPerformed), "slot2 slot3 slot1 slot1");
  EXPECT_EQ(fromEachSlot(&BattleInputController::OnNextMainWeaponPerformed), "slot2 slot1 slot1 slot1");
  // The controller remembers the last main weapon from these events. The close combat weapon with
  // index 2 does not replace index 1, so from index 2 the next main weapon is now slot 2, where it
  // was slot 1 before.
  fake.OnWeaponSwitchingHasBeenStartedEvent({.SlotIndex = 1});
  fake.OnWeaponSwitchingHasBeenStartedEvent({.SlotIndex = 2, .IsCloseCombatWeapon = true});
  EXPECT_EQ(fromEachSlot(&BattleInputController::OnNextMainWeaponPerformed), "slot2 slot1 slot2 slot1");
  // Asking for slot 3 while it is already in hand goes back to the remembered main weapon, slot 2.
  EXPECT_EQ(fromEachSlot(&BattleInputController::OnWeapon_3_Performed), "slot3 slot3 slot2 slot3");
}

TEST_F(BattleInput, OneButtonReloadsOrInspectsAndOneThrowsOrBlows) {
  for (const WeaponState state : {WeaponState::Reloading, WeaponState::Bolt, WeaponState::ReadyToShooting}) {
    // Assigning a whole new weapon also drops the CanReload = true with which the Listener starts.
    fake.weapon = {.CurrentState = state};
    Tap("r");
  }
  EXPECT_EQ(Heard(), "reload inspect") << "during the bolt it is kept in mind";
  Tap("g");
  // With a charge ready to blow, the press sets it off at once and no new grenade is swung.
  // Without one, the press swings and the release throws.
  fake.hasCharge = true;
  Key("g", true);
  EXPECT_EQ(Heard(), "swingExplosive throwExplosive blow");
}

TEST_F(BattleInput, TheAimButtonTurnsTheZoomOrHoldsIt) {
  OptionsManager::EnableAutoshot.Set(true);
  OptionsManager::ZoomMode.Set(ZoomMode::Press);
  // In Press mode the zoom turns on when the button is released, not when it goes down.
  Mouse(MouseButton::Right, true);
  EXPECT_FALSE(fake.zoom);
  Mouse(MouseButton::Right, false);
  EXPECT_TRUE(fake.zoom && fake.isAiming);
  OptionsManager::ZoomMode.Set(ZoomMode::Hold);
  // Changing the option ends the zoom at once, without waiting for a frame.
  EXPECT_FALSE(fake.zoom);

  Mouse(MouseButton::Right, true);
  EXPECT_TRUE(fake.zoom && fake.isAiming);
  // Imitates a reload that has taken the zoom away. As the button is still held, the end of the
  // reload brings it back.
  fake.zoom = false;
  fake.OnWeaponReloadingFinishedEvent();
  EXPECT_TRUE(fake.zoom && fake.isAiming);
  // While the fighter is busy the zoom cannot return. Once he is free, the held button restores it
  // within the next 0.35 seconds, with no event to announce it.
  fake.isBusy = true;
  FrameLoop::Run(0.35f);
  fake.zoom = fake.isBusy = false;
  FrameLoop::Run(0.35f);
  EXPECT_TRUE(fake.zoom);
  Mouse(MouseButton::Right, false);
  EXPECT_FALSE(fake.zoom || fake.isAiming);
}

TEST_F(BattleInput, ADesktopAimsWhileTheButtonIsHeld) {
  // No option is set in this test. The zoom begins with the press itself, unlike in Press mode
  // above.
  Mouse(MouseButton::Right, true);
  EXPECT_TRUE(fake.zoom && fake.isAiming);
  Mouse(MouseButton::Right, false);
  EXPECT_FALSE(fake.zoom || fake.isAiming);
}

TEST_F(BattleInput, ADroppedWeaponIsToldOnceAndNoneEachTime) {
  input.OnFoundDroppedWeaponEvent.Add(&fake, [&](Component* dropped) { fake.Note(dropped ? "weapon" : "none"); });
  // The list's type is written out because nullptr and &fake have no common type to deduce.
  for (Component* dropped : std::initializer_list<Component*>{nullptr, nullptr, &fake, &fake}) {
    fake.OnFoundDroppedWeaponEvent(dropped);
  }
  fake.weapon.IsKillstreakWeapon = true;
  // The same object was a "weapon" a moment ago. With a killstreak weapon in hand it is reported
  // as none, since the hand is not free for it.
  fake.OnFoundDroppedWeaponEvent(&fake);
  EXPECT_EQ(Heard(), "none none weapon none");
}

TEST_F(BattleInput, LookingFollowsTheOptions) {
  MoveMouse({0, 100});
  // 100 down becomes -10: a tenth of the distance with the sign turned round. InvertY turns it
  // back.
  EXPECT_NEAR(input.LookInputVector().y, -10, 1e-3f);
  OptionsManager::InvertY.Set(true);
  MoveMouse({0, 100});
  EXPECT_NEAR(input.LookInputVector().y, 10, 1e-3f);

  OptionsManager::GamepadRStickDeadzone.Set(0.25f);
  OptionsManager::GamepadRStickSens.Set(0.4f);
  Devices::SimulateGamepad(true);
  Devices::SimulateGamepadAxis("righty", -0.375f);
  FrameLoop::Step();
  // InvertY is still on from above, and the result is 0.25 * 0.4 * 5 = 0.5, where 0.4 is the
  // sensitivity set here.
  EXPECT_NEAR(input.LookInputVector().y, 0.25f * 0.4f * 5, 1e-4f);
}

TEST_F(BattleInput, KillstreaksHoldTheControlsUntilTheyEndOrHeDies) {
  // Pulls and releases the right trigger, then taps "r". The answer shows which controls are
  // current: "fire cease reload" for the usual ones, "place" while a wall is being placed, and
  // "fire cease" without a reload for the rocket launcher.
  const auto rightTrigger = [&] {
    Devices::SimulateGamepad(true);
    for (const float value : {1.0f, 0.0f}) Devices::SimulateGamepadAxis("righttrigger", value);
    Tap("r");
    return Heard();
  };
  fake.OnKillstreakHasBeenLaunchedEvent(KillStreakType::Wall);
  EXPECT_EQ(rightTrigger(), "place");
  // Once the wall stands, the usual controls return, and an energy shield does not take them away
  // either.
  fake.OnKillstreakHasBeenActivatedEvent(KillStreakType::Wall);
  fake.OnKillstreakHasBeenActivatedEvent(KillStreakType::EnergyShield);
  EXPECT_EQ(rightTrigger(), "fire cease reload");

  // While a popup is open, the killstreak's input action map becomes current but stays disabled.
  input.EnableUIActionMapForPopup(1, PopupType::RespawnPopup);
  FrameLoop::Step();
  fake.OnKillstreakHasBeenActivatedEvent(KillStreakType::RocketLauncher);
  EXPECT_EQ(rightTrigger(), "");
  input.DisableUIActionMapForPopup(1, PopupType::RespawnPopup);
  FrameLoop::Step();
  // The end of the wall does not concern the rocket launcher, which keeps its controls; "r"
  // therefore stays silent.
  fake.OnKillstreakHasBeenFinishedEvent(KillStreakType::Wall);
  EXPECT_EQ(rightTrigger(), "fire cease");

  Tap("left ctrl");
  EXPECT_TRUE(input.IsCrouchPressed());
  // Death ends both the killstreak's controls and the crouching.
  fake.OnLocalPlayerKilled();
  EXPECT_FALSE(input.IsCrouchPressed());
  EXPECT_EQ(rightTrigger(), "fire cease reload");

  fake.isDead = true;
  Tap("left ctrl");
  EXPECT_FALSE(input.IsCrouchPressed());
  fake.isDead = false;
  Tap("left ctrl");
  fake.OnKillstreakHasBeenActivatedEvent(KillStreakType::Juggernaut);
  EXPECT_FALSE(input.IsCrouchPressed()) << "he has no button to stand up again";
}

TEST_F(BattleInput, SprintLastsAsLongAsItsButtonIsHeld) {
  Key("left shift", true);
  EXPECT_TRUE(input.IsSprintPressed());
  input.EnableUIActionMapForPopup(1, PopupType::InfoPopup);
  FrameLoop::Step();
  EXPECT_FALSE(input.IsSprintPressed());
  input.DisableUIActionMapForPopup(1, PopupType::InfoPopup);
  FrameLoop::Run(0.1f);
  // The key was held all the time, so sprinting resumes after the popup without a new press.
  EXPECT_TRUE(input.IsSprintPressed());
  // The killstreak's action map ignores the sprint button.
  fake.OnKillstreakHasBeenActivatedEvent(KillStreakType::Flamer);
  Key("left shift", false);
  fake.OnKillstreakHasBeenFinishedEvent(KillStreakType::Flamer);
  FrameLoop::Step();
  // The release came while the killstreak's map was current and raised no sprint action. The
  // button itself has to be looked at again once the player's map is back.
  EXPECT_FALSE(input.IsSprintPressed());
}

TEST_F(BattleInput, APopupThatOpensAndClosesAtOnceTakesTwoFramesAndLeavesTheCursorAlone) {
  Key("w", true);
  Mouse(MouseButton::Left, true);
  const UI_BaseInputActionWrapper& wrapper = input.EnableUIActionMapForPopup(1, PopupType::ChatPopup);
  input.DisableUIActionMapForPopup(1, PopupType::ChatPopup);
  // Opening is only a request at this point. The wrapper is already returned but gets enabled in a
  // later frame.
  EXPECT_FALSE(wrapper.Enabled());
  // The first frame carries out the opening and the second the closing. In both, the held "w" and
  // the mouse movement must give zero, and the cursor must not be released.
  for (const bool isOpen : {true, false}) {
    MoveMouse({10, 0});
    EXPECT_EQ(wrapper.Enabled(), isOpen);
    EXPECT_EQ(input.MoveInputVector(), Vec2{});
    EXPECT_EQ(input.LookInputVector(), Vec2{});
    EXPECT_TRUE(Devices::IsMouseLocked());
  }
  FrameLoop::Step();
  EXPECT_EQ(input.MoveInputVector(), (Vec2{0, 1}));
  // The popup ended the shot, and the mouse button that is still down does not fire again by
  // itself, while the held "w" counts again at once.
  EXPECT_EQ(Heard(), "fire cease");
}

TEST_F(BattleInput, ThePlayerWaitsForTheLastOfTwoPopupsWhoseKeysAreTheirOwn) {
  auto& respawn =
      dynamic_cast<UI_RespawnPopup_InputActionWrapper&>(input.EnableUIActionMapForPopup(1, PopupType::RespawnPopup));
  respawn.OnRespawnPopupKit2InputActionPerformedEvent.Add(&fake, [&] { fake.Note("kit2"); });
  respawn.OnRespawnPopupSpawnInputActionPerformedEvent.Add(&fake, [&] { fake.Note("spawn"); });
  input.EnableUIActionMapForPopup(2, PopupType::InfoPopup);
  // Opening the same popup twice counts once, so the single closing below is enough.
  input.EnableUIActionMapForPopup(2, PopupType::InfoPopup);
  input.DisableUIActionMapForPopup(2, PopupType::InfoPopup);
  FrameLoop::Run(0.1f);
  Tap("2");
  Push("b");
  // The same buttons would otherwise choose slot 2 and crouch. As long as the first popup is open,
  // they belong to it alone.
  EXPECT_EQ(Heard(), "kit2 spawn");
  input.DisableUIActionMapForPopup(1, PopupType::RespawnPopup);
  FrameLoop::Step();
  Tap("2");
  EXPECT_EQ(Heard(), "slot2");
}

TEST_F(BattleInput, TheEastButtonAsksForTheNextLifeInEveryMode) {
  constexpr PopupType kType = PopupType::RespawnPopup_GUN_GAME;
  // An InfoPopup is shown and its currentType is then overwritten through reflection, so that the
  // open popup has the type passed to the controller below. The value is written through an
  // untyped pointer, so the field must really be a PopupType.
  PopupInfoV2* const standIn = PopupManagerV2::Instance().Show<InfoPopup>();
  *static_cast<PopupType*>(ClassOf<PopupInfoV2>().FindField("currentType")->In(standIn)) = kType;
  auto& respawn = dynamic_cast<UI_RespawnPopup_InputActionWrapper&>(input.EnableUIActionMapForPopup(-5, kType));
  respawn.OnRespawnPopupSpawnInputActionPerformedEvent.Add(&fake, [&] { fake.Note("spawn"); });
  FrameLoop::Run(0.1f);
  Push("b");
  EXPECT_EQ(Heard(), "spawn");
}

TEST_F(BattleInput, OneEscapeClosesAPopupAndNothingElse) {
  PopupManagerV2::Instance().Show<InfoPopup>();
  auto& menu =
      dynamic_cast<UI_GameMenuPopup_InputActionWrapper&>(input.EnableUIActionMapForPopup(-5, PopupType::GameMenuPopup));
  menu.OnGameMenuPopupCloseInputActionPerformedEvent.Add(&fake, [&] { fake.Note("close"); });
  FrameLoop::Run(0.1f);
  EXPECT_FALSE(Devices::IsMouseLocked());
  // This press closes the InfoPopup. It must neither raise the game menu's close event nor open
  // the menu, which is why nothing is heard below.
  Key("escape", true);
  input.DisableUIActionMapForPopup(-5, PopupType::GameMenuPopup);
  FrameLoop::Run(0.1f);
  // A repeat without a release in between is no new press. Otherwise the menu would open as soon
  // as the popup has closed.
  Key("escape", true);  // the system repeats a key that is held down
  Key("escape", false);
  EXPECT_FALSE(PopupManagerV2::Instance().HaveAnyOpenedPopup());
  EXPECT_TRUE(Devices::IsMouseLocked());
  EXPECT_EQ(Heard(), "");
  Tap("escape");
  EXPECT_EQ(Heard(), "menu");
}

TEST_F(BattleInput, WhatHeHoldsOutlivesAKillstreaksControls) {
  fake.isBombMode = true;
  fake.OnKillstreakHasBeenActivatedEvent(KillStreakType::Shield);
  Key("v", true);
  // "v" went down under the shield's controls and is still held when they end, so planting starts
  // without a second press.
  fake.OnKillstreakHasBeenFinishedEvent(KillStreakType::Shield);
  FrameLoop::Run(0.1f);
  EXPECT_EQ(Heard(), "PlantBombStarted");
  Key("v", false);
  EXPECT_EQ(Heard(), "PlantBombInterrupted");

  fake.OnKillstreakHasBeenLaunchedEvent(KillStreakType::Wall);
  // The wall is still waiting to be placed, and only its own end may give the usual controls back.
  fake.OnKillstreakHasBeenFinishedEvent(KillStreakType::Turret);
  Tap("t");
  EXPECT_EQ(Heard(), "place") << "the turret's end is not the wall's";
}

TEST_F(BattleInput, APopupPutsTheGrenadeAwayAndDoesNotThrowIt) {
  Key("h", true);
  PopupManagerV2::Instance().Show<InfoPopup>();
  FrameLoop::Run(0.1f);
  // The key is still held when the popup opens. The swing must end without a throw, so the grenade
  // goes back instead.
  EXPECT_EQ(Heard(), "swingTactical put awayTactical");
}

TEST_F(BattleInput, OnceCleanedItIsSilentAndTheMouseIsFree) {
  // After this neither the fighter's events, nor popups, nor keys may reach the controller, and
  // the static reference for the interface is empty.
  input.Clean();
  EXPECT_FALSE(BattleInputController::CurrentInputCtrlForUI);
  fake.OnLocalPlayerKilled();
  PopupManagerV2::Instance().Show<InfoPopup>()->Destroy();
  FrameLoop::Run(0.1f);
  Tap("r");
  EXPECT_EQ(Heard(), "");
  EXPECT_FALSE(Devices::IsMouseLocked());
}

TEST_F(AnyInput, ASpectatorOnlyEverWatches) {
  auto& input = Enter(BattleInputControllerForSpectator::CreateControllerForSpectator(fake, fake));
  // Neither a killstreak nor a death may change a spectator's controls. Of the six keys below,
  // only "r" has no meaning for him.
  fake.OnKillstreakHasBeenActivatedEvent(KillStreakType::Flamer);
  fake.OnLocalPlayerKilled();
  for (const char* key : {"r", "right", "left", "f", "v", "tab"}) Tap(key);
  EXPECT_EQ(Heard(), "next previous unfollow view scores");

  Key("w", true);
  Devices::SimulateWheel({0, 2});
  Key("q", true);
  EXPECT_EQ(input.MoveInputVector(), (Vec2{0, 1}));
  EXPECT_EQ(input.ZoomDeltaInput(), 2);
  PopupManagerV2::Instance().Show<InfoPopup>();
  FrameLoop::Run(0.1f);
  EXPECT_EQ(input.MoveInputVector(), Vec2{});
  // The popup stops the movement on the plane, but the held "q" still moves him down.
  EXPECT_EQ(input.MoveUpDownInput(), -1);
}

TEST_F(AnyInput, TheTutorialLetsThroughWhatItsStepTeaches) {
  auto& input = Play(BattleInputControllerTutorial::CreateController(fake, fake));
  // This popup stays open throughout, and the tutorial's controls must work regardless of it.
  PopupManagerV2::Instance().Show<InfoPopup>();
  using enum TutorialStepKind;
  Key("w", true);
  // The first entry names std::pair because the type of the list is deduced from it; the braces
  // that follow take on that type.
  for (const auto& [step, heard] : {std::pair{Overlook, "throwExplosive cease"},
                                    {Grenade, "swingExplosive throwExplosive cease"},
                                    {ShotWithMainWeapon, "throwExplosive fire cease"},
                                    {ChangeWeapon, "throwExplosive slot2 fire cease"},
                                    {LaunchRocketLauncherKillstreak, "throwExplosive launch0 cease"},
                                    {ShotWithRocketLauncher, "throwExplosive fire cease"}}) {
    fake.step = step;
    // The same keys are tapped in every step, so the text shows what the step lets through.
    // Releases pass in every step, hence "throwExplosive" and "cease" throughout, while a press
    // such as the swing or the shot passes only where it is taught.
    for (const char* key : {"g", "1", "2", "8", "9", "r"}) Tap(key);
    for (const bool isDown : {true, false}) Mouse(MouseButton::Left, isDown);
    EXPECT_EQ(Heard(), heard);
    // "w" has been held since before the loop, and only the Overlook step keeps him from moving.
    EXPECT_EQ(input.MoveInputVector().y, step == Overlook ? 0 : 1);
  }
}
