#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/tutorial/TutorialFlow.h"

// This folder is the menu: its scene and the popups that come first. Each window has a sub-folder, and frame/ has what
// they stand in.

class MainMenuHeadV2;

// Brings the menu up each time its scene is loaded: after the start, and after every battle. It opens the realtime
// connections, shows the lobby, and leads the player through what waits for him there (PreHomeSteps.h).
//
//   frame/    the window manager, the bases of windows, the top bar
//   lobby/    the home screen
//   modes/    the choice of a game mode
//   viewer/   the fighter and the items on the stage, and their pictures
//   widgets/  small pieces that only the menu uses
class MenuSceneManagerV2 : public engine::Component, public TutorialFlow {
 public:
  static void ShowMenuScene();

  // With whether it is the short one. The lobby is shown, behind the fader, which the tutorial lifts. It says when it
  // is over: IsTutorialActive.
  static inline engine::Event<bool> OnMenuTutorialWanted;

  // At any time, in place of what greets the player.
  void TestMenuTutorial();

  // Whether a chest of this type is left for the player to open himself.
  static bool ShouldIgnoreChest(ChestType ct);

  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<MenuSceneManagerV2>& is);

 private:
  engine::Routine ProcessPreHomeUISequence();
  // A player may reach the level that clans ask for while the menu is open.
  void LocalUser_OnLevelChangedEvent();

  engine::Ref<MainMenuHeadV2> _head;
  engine::Ref<engine::SceneObject> _topNotificationsGO;  // hidden until the first popups are through
};
