#pragma once

#include "game/battle/hands/knife/StrikingColdWeaponController.h"

class BaseCombatUnit;
class IThirdLookBattlePlayer;
class ThirdlLookColdWeaponController;

// The melee attacks of a bot that this client runs. The controller of the bot's body plays them. The bot's shot
// controller calls Process.
class BotColdWeaponController : public StrikingColdWeaponController {
 public:
  static constexpr float MIN_DELAY_BEFORE_QUICK_SHOTS_SEC = 2;

  // Implemented by the bot's shot controller.
  class Trigger {
   public:
    virtual bool AreHandsBusy() const = 0;  // whether the bot switches weapons or uses a booster, grenade or killstreak
    virtual void ZoomOut() = 0;

   protected:
    ~Trigger() = default;
  };

  // `requests` must be the bot's own.
  BotColdWeaponController(IThirdLookBattlePlayer& bot, Trigger& trigger, IBattleRequests& requests);

  bool CanDoQuickShotToCombatUnit(const BaseCombatUnit& combatUnit) const;
  bool TryLaunchColdWeaponForQuickShot() override;
  void LaunchColdWeapon() override;
  void LaunchColdWeaponQuickShot() override;
  void OnBotPlayerDeath() { CancelAttack(); }

 private:
  bool AreHandsBusy() const override { return _trigger.AreHandsBusy(); }
  void ZoomOut() override { _trigger.ZoomOut(); }
  void OnAttackSent(const Shot& shot, ColdWeapon& knife, bool isQuickShot) override;

  const engine::Ref<IThirdLookBattlePlayer> _bot;
  Trigger& _trigger;  // owns this object
  const engine::Ref<ThirdlLookColdWeaponController> _bodyController;
  float _lastTimeBotMakeQuickShot = -MIN_DELAY_BEFORE_QUICK_SHOTS_SEC;  // game time
};
