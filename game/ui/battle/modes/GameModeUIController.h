#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/battle/modes/plain/GunGameGameMode.h"
#include "game/ui/battle/popups/podium/MvpDisplayController.h"
#include "game/ui/battle/popups/respawn/InGameConsumableItemsManager.h"
#include "game/uikit/PopupType.h"

class GameScore;
class GunGameBecomeLeaderPanel;
class GunGameMsgPanel;
class InGameShopPanel;
class IBattle;
class IHUDManager;
class ModeCountdownPanel;
class ObjectiveMessage;
class PopupInfoV2;
class RoundBeginningMessage;
class WarmupMessage;
class WinnerTeamMsgPanel;
struct GameModeScreens;
struct ScorePlayer;

// Shows popups and messages for a game mode, as defined by its GameModeScreens. At most one popup is open at a time; a
// new one replaces it. Popups without a template are skipped.
class GameModeUIController : public engine::Object, public IGameModeUI {
 public:
  struct Data {
    engine::Ref<WarmupMessage> WarmupMsgTemplate;
    engine::Ref<GunGameMsgPanel> GunGameMsgTemplate;
    engine::Ref<GunGameBecomeLeaderPanel> GunGameBecomeLeaderMsgTemplate;
    engine::Ref<RoundBeginningMessage> RoundBeginningMsgTemplate;
    engine::Ref<WinnerTeamMsgPanel> WinnerTeamMsgTemplate;
    engine::Ref<engine::SceneObject> BombPlantAreaPointerTemplate, DroppedBombPointerTemplate;
    engine::Ref<ObjectiveMessage> ObjectiveMsgTemplate;
    engine::Ref<ModeCountdownPanel> CountdownTemplate;
    engine::Ref<engine::SceneObject> ControlPointPointerTemplate, MoneyBagPointerTemplate;
    engine::Ref<InGameShopPanel> InGameShopMenuPanelTemplate;
    static void Describe(engine::ClassBuilder<Data>& is);
  };

  // Adds the mode's messages to the HUD, and the shop if the mode has one. They are destroyed with the HUD.
  GameModeUIController(const GameModeScreens& screens, const Data& data, IHUDManager& hud, IBattle& battle);

  void InitGameModeData(BaseGameMode& gameMode) override;
  void SetHUDTotalVisibility(bool visible) override;

  void ShowWarmupMessage() override;
  void UpdateWarmupMessageTimerLabel(int secToCurStateFinishing) override;
  void HideWarmupMessage() override;

  void ShowBattleLoadingPopup() override;
  void ShowRespawnPopupOnWarmup() override { ShowRespawnPopup(Occasion::BeforeSpawn); }
  void ShowRespawnPopupOnEquipmentChoosing() override { ShowRespawnPopup(Occasion::Choosing); }
  void ShowRespawnPopupOnRound() override { ShowRespawnPopup(Occasion::BeforeSpawn); }
  void ShowRespawnPopupOnDeath() override { ShowRespawnPopup(Occasion::Death); }
  void ExplainDeathByAbsence() override { ExplainDeath("Battlescreens/txtWasAway"); }
  void DestroyCurrentComposedPopupIfExist() override;

  void PrepareMvpDisplay() override;
  void ShowBattleResultPopup(engine::Callback<> onPopupHidden) override;
  void ShowMvpDisplay(engine::Callback<> onShown) override;

 protected:
  enum class Occasion { BeforeSpawn, Choosing, Death };
  virtual void ShowRespawnPopup(Occasion occasion);
  void ExplainDeath(std::string_view term);  // says in the respawn popup why the player died without a killer

  // Shows the objective again at the next spawn outside the warm-up.
  void SayObjectiveAgain() { _isObjectiveDue = true; }
  virtual std::string_view Objective() const;  // the term of the current objective
  void Say(std::string_view objective);        // does nothing while the player is dead

  PopupInfoV2* Compose(PopupType type);  // null if the type has no template
  PopupInfoV2* ComposedPopup() const { return _currentComposedPopup.Get(); }
  template <class Popup>
  Popup* Compose() {
    return dynamic_cast<Popup*>(Compose(Popup::kType));
  }

  const engine::Ref<IHUDManager> _hud;
  const engine::Ref<IBattle> _battle;
  engine::Ref<BaseGameMode> _gameMode;

 private:
  void SayObjective();

  const GameModeScreens& _screens;
  bool _isObjectiveDue = true;
  engine::Ref<WarmupMessage> _warmupMsg;
  engine::Ref<InGameShopPanel> _inGameShopMenuPanel;
  engine::Ref<ObjectiveMessage> _objectiveMsg;  // null for modes without an objective
  engine::Ref<PopupInfoV2> _currentComposedPopup;
  std::optional<MvpDisplayController> _mvpDisplay;
  InGameConsumableItemsManager _consumableItemsManager;
};

using DMGameModeUIController = GameModeUIController;
using DMKnivesGameModeUIController = GameModeUIController;
using TDMGameModeUIController = GameModeUIController;
using ShortTDMGameModeUIController = GameModeUIController;

// The controller of the gun game. Also announces a new leader, and each new weapon of the player. Shows one of the two
// banners at a time.
class GunGameGameModeUIController : public GameModeUIController, public IGunGameModeUI {
 public:
  GunGameGameModeUIController(const GameModeScreens& screens, const Data& data, IHUDManager& hud, IBattle& battle);

  void InitGameModeData(BaseGameMode& gameMode) override;
  void InitBestPlayer(const GameScore& gs) override;
  void ShowNewLeagerMsg(const GameScore& gs) override;
  void ShowNewStageMsg(int currentStageIndex) override;
  void ShowBattleResultPopup(engine::Callback<> onPopupHidden) override;

 private:
  engine::Ref<GunGameMsgPanel> _gunGameMsg;
  engine::Ref<GunGameBecomeLeaderPanel> _gunGameBecomeLeaderMsg;
  engine::Ref<const ScorePlayer> _bestPlayer;
};

// Turns the controller of a mode into one for spectators, who get no respawn popup.
template <class Controller>
class SpectatorGameModeUIController : public Controller {
 public:
  using Controller::Controller;

 private:
  void ShowRespawnPopup(typename Controller::Occasion) override {}
};
