#pragma once

#include "engine/base/Math.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/GameModeType.h"
#include "game/ui/battle/popups/BattlePopup.h"

// This folder is the time between two lives: the kit for the next one, and who has ended the last.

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

// Where the player chooses his kit and waits for his next life, over the view of the battle. It asks for no spawn
// itself: it closes with BATTLE_BTN_CLICKED. Each mode's type of it has a template of its own.
class RespawnPopupV2 : public DeadPlayerPopup {
 public:
  static constexpr const char* BATTLE_BTN_CLICKED = "BattleBtnClicked";
  enum class State { Default, DeathWithoutAbilityToRespawn };  // in the second, the key does nothing
  enum class ViewState { Respawn, KillerInfo };                // what stands above the kits

  void Init(IBattle& battle, BaseGameMode& gameMode, InGameConsumableItemsManager& consumables);
  void Fill(State state, ViewState viewState);
  void ExplainDeath(std::string_view term);  // of one whom nobody has killed

  void OnBattleBtnClicked() { Destroy(BATTLE_BTN_CLICKED); }
  void OnLeftBtnClicked();
  void OnRightBtnClicked();
  void OnSwapKitClicked() { Fill(_state, ViewState::Respawn); }

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<RespawnPopupV2>& is);

  // Tells the player his side, in the modes that have a bomb.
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
  engine::Routine KeepTimersFresh();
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
