#pragma once

#include <memory>

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

class BattleWeapon;

// Killstreaks that give their owner a weapon. They end when its ammunition is used up.
class BattleKillstreakWeaponBase : public BattleKillstreakBase {
 public:
  // Throws std::runtime_error if the record has no valid killstreak weapon.
  BattleKillstreakWeaponBase(const battle::KillstreakDC& ksData, IBattlePlayer& owner, IBattle& battle);
  ~BattleKillstreakWeaponBase() override;

  bool IsWeapon() const override { return true; }
  BattleWeapon& KillstreakWeapon() const { return *_killstreakWeapon; }
  // When the killstreak ends, `weapon` takes the slot instead of the weapon that was there before.
  void OverrideWeaponToRestoreAfterFinishingForTutorial(BattleWeapon& weapon);

 protected:
  void OnActivated() override;
  bool HasRunOut() const override;
  void OnFinished() override;
  void OnReset() override;

 private:
  const std::unique_ptr<BattleWeapon> _killstreakWeapon;
  engine::Ref<BattleWeapon> _storedWpn;
};

// A killstreak that also puts its owner into a heavy suit. After a death the suit stays on until the next spawn.
class BattleKillstreakJuggernaut : public BattleKillstreakWeaponBase {
 public:
  BattleKillstreakJuggernaut(const battle::KillstreakDC& ksData, IBattlePlayer& owner, IBattle& battle);
  void RestoreLooks() override;

 private:
  void OnActivated() override;
  void OnFinished() override;
  void OnReset() override;
  void PutSuitOn();
  // Puts the suit of `skin` on the first-person arms of this weapon. If `skin` is empty, restores the usual arms.
  void DressArms(const std::string& skin) const;

  bool _isInSuit = false;
};
