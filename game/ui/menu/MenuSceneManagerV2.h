#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/tutorial/TutorialFlow.h"

// This folder contains the menu: its scene, and the popups that open before the player can use the lobby. The windows
// are in sub-folders, and frame/ contains what they share.

class MainMenuHeadV2;

// Starts the menu whenever its scene is loaded: after the start of the game, and after every battle. Opens the realtime
// connections, shows the lobby, and then the popups of PreHomeSteps.h.
//
//   frame/    the window manager, the bases of windows, the top bar
//   lobby/    the home screen
//   modes/    the choice of a game mode
//   viewer/   the fighter and the items on the stage, and their pictures
//   widgets/  small widgets that only the menu uses
class MenuSceneManagerV2 : public engine::Component, public TutorialFlow {
 public:
  static void ShowMenuScene();

  // Starts the menu's tutorial. The argument is true for the short version. The lobby is shown behind the fader, which
  // the tutorial must lift. At its end, the tutorial sets IsTutorialActive to false.
  static inline engine::Event<bool> OnMenuTutorialWanted;

  // Starts the tutorial instead of the popups of PreHomeSteps.h. Can be called at any time.
  void TestMenuTutorial();

  // Whether the menu leaves chests of this type closed. It opens all others automatically.
  static bool ShouldIgnoreChest(ChestType ct);

  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<MenuSceneManagerV2>& is);

 private:
  engine::Routine ProcessPreHomeUISequence();
  // Shows the notifications at the top of the screen. Then repeats the recurring steps of PreHomeSteps.h every second.
  // Never ends.
  engine::Routine ProcessRecurringSteps();
  // Connects the clan server when the player reaches the level for clans.
  void LocalUser_OnLevelChangedEvent();

  engine::Ref<MainMenuHeadV2> _head;
  engine::Ref<engine::SceneObject> _topNotificationsGO;  // hidden until the first popups are closed
};
