#pragma once

#include <map>
#include <memory>

#include "game/battle/bots/legs/SpeedController.h"
#include "game/battle/session/BattleManager.h"

class BattleAI;
class BattlePlayerAIController;
namespace battle {
struct BattleUnitShotTarget;
}

// A battle with bots. Bots of other clients are treated like players. Events that concern this client's own bots are
// also passed to the bots' controllers, and the server's positions of these bots are ignored.
class BattleManagerAI : public BattleManager {
 public:
  BattleManagerAI(BattleNetworkManager& bridge, std::shared_ptr<const RoomSettingsResponse> room,
                  GameGlobalRoutineHost& routineHost);
  ~BattleManagerAI() override;

  BattleAI* AI() const { return _battleAI.get(); }              // null until the game state has arrived
  BattlePlayerAIController* FindOwnBot(ActorId actorID) const;  // may be null
  bool BotUpdateEnabled = true;                                 // false: bots neither think nor shoot, and do not move

  // Passes the bot to its new owner, which may be this client.
  void PassBot(ActorId newOwner, ActorId passedBotActorID, std::optional<int> gameModeMoney);

  IBattleRequests* RequestsOf(ActorId actorID) const override;
  void CustomUpdate() override;
  void Clean() override;
  void SetGameState(const battle::GameStateRequestDataContract& state,
                    const battle::MapWaypointsDataContract& waypoints) override;
  int GetLayerMaskForShooting(const IBattlePlayer& player) const override;
  void UpdateTargets() override;
  ThirdLookBattlePlayer* InitEnemy(ActorId actorID, const battle::PlayerDataDataContract& playerData) override;
  void LeaveEnemy(ActorId actorID) override;
  void SpawnPlayer(ActorId actorID, const battle::SpawnDC* spawnData) override;
  void MovePlayer(const battle::MoveEvent& moveData) override;
  void MovePlayerNew(ActorId actorID, const battle::MoveData& moveData, int simTime,
                     float posQuantReverseScale) override;
  void UpdatePlayerSpeedMovementMultiplier(ActorId actorID, float totalSpeedMultiplier) override;

 protected:
  void PreparePlayerModelsPools(int count) override;
  void ProcessWorldStateFinish(const battle::PlayersScoresDataContract* playerScores,
                               const battle::TeamScoresDataContract* teamScores) override;
  void ShotEnemy(IBattlePlayer& shooter, const battle::ShotTarget& shotTarget, const engine::Vec3& hitPoint,
                 const BattleWeapon& shotWpn) override;
  void KillEnemy(IBattlePlayer& victim, const Death& death) override;
  void KillFrag(IBattlePlayer& killer, IBattlePlayer& victim, const battle::KillPlayerEvent& kpe) override;
  void AddGotReward(IBattlePlayer& player, RewardType rt) override;

 private:
  struct MoveSpeeds {
    BotSpeedParameters speeds;
    float totalSpeedMultiplier = 1;
  };

  void OnHitByUnit(BattleUnitBase& unit, const battle::BattleUnitShotTarget& target);
  void TakeBot(ThirdLookBattlePlayer& body);
  void ApplySpeeds(ActorId actorID);

  std::unique_ptr<BattleAI> _battleAI;
  // The speeds of all other fighters, because this client may have to run any bot later.
  std::map<uint8_t, MoveSpeeds> _moveSpeeds;
};
