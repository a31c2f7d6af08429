#pragma once

#include "engine/base/Math.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/GameModeType.h"
#include "game/ui/battle/popups/BattlePopup.h"

// This folder has the popups between two lives: the choice of the next kit, and the killer.

class BaseGameMode;
class IBattle;
class IBattlePlayer;
class InGameConsumableItemsManager;
class KillerInfoPanel;
class KitSlotsInGameViewPanelV2;
class UIStartBattleButtonV2;
namespace engine {
class Button;
class Graphic;
class Image;
class LocalisedText;
}  // namespace engine

// Shown over the battle while the player chooses a kit and waits for his next life. It does not send the spawn request
// itself. It closes with BATTLE_BTN_CLICKED, and GameModeUIController then sends the request. Each popup type has its
// own template.
class RespawnPopupV2 : public DeadPlayerPopup {
 public:
  static constexpr const char* BATTLE_BTN_CLICKED = "BattleBtnClicked";
  enum class State { Default, DeathWithoutAbilityToRespawn };  // the spawn key only works in Default
  enum class ViewState { Respawn, KillerInfo };                // what the popup shows above the kits

  void Init(IBattle& battle, BaseGameMode& gameMode, InGameConsumableItemsManager& consumables);
  void Fill(State state, ViewState viewState);
  void ExplainDeath(std::string_view term);  // a localisation term, for a death without a killer

  void OnBattleBtnClicked() { Destroy(BATTLE_BTN_CLICKED); }
  void OnLeftBtnClicked();
  void OnRightBtnClicked();
  void OnSwapKitClicked() { Fill(_state, ViewState::Respawn); }

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<RespawnPopupV2>& is);

  // Shows the player's team, in modes with a bomb.
  struct TeamPanel {
    void Fill(GameModeType mode, BattleTeam team) const;
    static void Describe(engine::ClassBuilder<TeamPanel>& is);

    engine::Ref<engine::SceneObject> _teamPanel;
    engine::Ref<engine::Image> _teamSprite;
    engine::Ref<engine::LocalisedText> _teamNameLocLabel;
    engine::Ref<engine::Graphic> _glow;
    engine::Color _localPlayerGlowColor = engine::Color::FromBytes(0x3D, 0xBE, 0xFF);
    engine::Color _enemyGlowColor = engine::Color::FromBytes(0xFF, 0x6A, 0x59);
  };

 private:
  void ListenTo(UI_BaseInputActionWrapper& keys) override;
  bool HasBattle() const;
  void Prepare();
  void Refill();
  engine::Routine UpdateTimers();
  void UpdateBattleBtn();
  void UpdateRoundTimer();
  void UpdateArrows();

  engine::Ref<engine::SceneObject> _respawnPanel;
  engine::Ref<KillerInfoPanel> _killerInfoPanel;
  engine::Ref<KitSlotsInGameViewPanelV2> _kitSlotPanel;
  engine::Ref<UIStartBattleButtonV2> _battleBtn;
  engine::Ref<engine::Button> _leftArrowBtn, _rightArrowBtn;
  TeamPanel _teamPanel;
  engine::Ref<engine::LocalisedText> _roundWillStartAtTimerPanel;
  engine::Ref<engine::Image> _autoSpawnIndicator;
  engine::Ref<engine::SceneObject> _autoSpawnIndicatorGO;

  engine::Ref<IBattle> _battle;
  engine::Ref<BaseGameMode> _gameMode;
  State _state = State::Default;
};
