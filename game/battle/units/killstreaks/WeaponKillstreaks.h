#pragma once

#include <memory>

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

class BattleWeapon;

// Killstreaks that put a weapon into their owner's hands. It lasts until its rounds are spent.
class BattleKillstreakWeaponBase : public BattleKillstreakBase {
 public:
  // std::runtime_error where the record has no weapon that a killstreak can lend.
  BattleKillstreakWeaponBase(const battle::KillstreakDC& ksData, IBattlePlayer& owner, IBattle& battle);
  ~BattleKillstreakWeaponBase() override;

  bool IsWeapon() const override { return true; }
  BattleWeapon& KillstreakWeapon() const { return *_killstreakWeapon; }
  // The end puts this one into its slot, in place of the one that was there.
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

// The two that put him into a heavy suit. Dead he keeps it until his next life.
class BattleKillstreakJuggernaut : public BattleKillstreakWeaponBase {
 public:
  BattleKillstreakJuggernaut(const battle::KillstreakDC& ksData, IBattlePlayer& owner, IBattle& battle);
  void RestoreLooks() override;

 private:
  void OnActivated() override;
  void OnFinished() override;
  void OnReset() override;
  void PutSuitOn();
  void DressArms(const std::string& skin) const;  // the player's own, on this weapon; empty: his usual ones

  bool _isInSuit = false;
};
