#pragma once

#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/modes/bomb/DefuseKits.h"
#include "game/battle/modes/shop/InGameShop.h"

// Base class of the bomb modes with a shop. Players buy their weapons before each round; survivors keep theirs.
class CS_BombRoundsGameMode : public BombRoundsGameMode, public IInGameShopOwner {
 public:
  InGameShop& Shop() final { return _shop; }

  int DelayBeforeShowEndRoundUIMSec() const override { return 4300; }
  bool CanUseKillstreaks() const override { return false; }
  bool CanUseBoosters() const override { return false; }

  void SendSpawnRequest() override;
  void ProcessPlayerSpawn(IBattlePlayer* player, const battle::SpawnDC* spawnData, bool success) override;
  void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                          std::optional<uint8_t> killerDamageSourceInnerType,
                          std::optional<int> killerDamageSourceDataBaseID) override;
  void ProcessGameModeUniqueOperationResponse(const battle::GameModeUniqueOperationResponse& r) override;
  void ProcessGameModeUniqueEvent(const battle::BaseGameModeUniqueEvent& ev) override;

 protected:
  struct Times {
    int choosingMSec, additionalPurchasingMSec;
  };
  CS_BombRoundsGameMode(GameModeType type, IBattle& battle, const RoundsRules& rules,
                        const BombPlay::Parameters& parameters, int totalRoundsCount, const InGameShop::Config& swat,
                        const InGameShop::Config& terror, const Times& times);

  std::unique_ptr<DroppedWeaponController> CreateDrops(IBattle& battle) const override;
  int EquipmentChoosingDurationMSec() const override { return _times.choosingMSec; }
  void ProcessJoinGameModeState(const battle::ModeStateDataDC& joined) override;
  void PrepareRound(const battle::BaseGameModeStateEvent* ev) override;

 private:
  const Times _times;
  InGameShop _shop;
};

class CS_BombGameMode : public CS_BombRoundsGameMode {
 public:
  explicit CS_BombGameMode(IBattle& battle);

  DefuseKits& Kits() { return _kits; }

  void CustomUpdate() override;
  void ProcessGameModeUniqueOperationResponse(const battle::GameModeUniqueOperationResponse& r) override;
  void ProcessGameModeUniqueEvent(const battle::BaseGameModeUniqueEvent& ev) override;

 protected:
  void PrepareRound(const battle::BaseGameModeStateEvent* ev) override;
  void RestoreBombOnJoin() override;
  void OnStateFinished(GameModeState state) override;

 private:
  const int _firstRoundMoneyAmount;
  DefuseKits _kits;
};
using CS_BombGameModeAI = CS_BombGameMode;

// The bomb is planted already when the round begins, and Terror guards it.
class CS_BombFastGameMode : public CS_BombRoundsGameMode {
 public:
  explicit CS_BombFastGameMode(IBattle& battle);

  std::string_view TermOfTeam(BattleTeam team) const override;

 protected:
  void RestoreBombOnJoin() override;
};
using CS_BombFastGameModeAI = CS_BombFastGameMode;
