#pragma once

#include "game/core/config/OptionsManager.h"
#include "game/ui/battle/hud/HUDManagerBase.h"

class GameplayDamageTextManager;
class HUDGrenades;
class HUDKillstreaks;
class IBattlePlayer;
class IFirstLookBattlePlayer;
struct ZoomOverlay;
enum class ImpactType : int32_t;
namespace battle {
enum class KillerType : int32_t;
}

// The HUD of a fighter. It updates the widgets on the events of the battle and of the local player.
class HUDManagerV2 : public HUDManagerBase {
 public:
  HUDManagerV2();
  ~HUDManagerV2() override;

  void Clean() override;
  BattleChatManager* ChatManager() const override { return _chatManager.get(); }
  void SetKillReward(RewardType type) override;
  void SetMovementJoystickActiveState(bool active) override;

 private:
  void Subscribe() override;
  std::unique_ptr<CombatUnitsInfoPanelsManager> CreateInfoPanels(BattleManager& battle) const override;
  void FollowOptions();
  void FollowLocalPlayer();
  void FollowBattle();
  void FollowControls();
  void FollowInfoPanels();
  IFirstLookBattlePlayer& LocalPlayer() const;
  bool IsInPlane() const;

  void OnOptionChanged(OptionFieldType type);
  void OnHealthHasBeenChanged();
  void OnEffectStart(ImpactType type, uint8_t strength);
  void OnEffectEnd(ImpactType type);
  void OnZoomOverlay(const ZoomOverlay& overlay);
  void OnSpawnPlayer(IBattlePlayer& player);
  void OnKillPlayer(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType);
  void OnPlayerRemove(IBattlePlayer& player);
  void OnFoundDroppedWeapon(engine::Component* dropped);

  std::unique_ptr<BattleChatManager> _chatManager;
  std::unique_ptr<GameplayDamageTextManager> _damageTexts;
  std::unique_ptr<HUDGrenades> _grenades;
  std::unique_ptr<HUDKillstreaks> _killstreaks;
};
