#pragma once

#include <map>
#include <set>
#include <span>
#include <vector>

#include "game/battle/modes/coins/CoinView.h"
#include "game/battle/modes/plain/RespawnGameMode.h"
#include "game/net/battle/config/GameModeConfigs.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeStates.h"

// Additional UI of the money bag mode. Implemented beside IGameModeUI.
class IMoneyBagGameModeUI {
 public:
  virtual ~IMoneyBagGameModeUI() = default;
  virtual void ShowMoneyBagPointer(const engine::SceneObject& bag) = 0;
  virtual void ShowEndRoundTimerPanel(int whenEndRoundWillFinish, bool isLocalPlayerTeamWinning) = 0;
  virtual void HideEndRoundTimerPanel() = 0;
};

// Two teams collect the coins that a bag throws; players who die drop theirs. A team that has enough coins wins if it
// keeps them during a countdown, the state EndRound. If it loses one, the state Round returns with the next round
// number. Coins are the points on the scoreboard. Each client requests the coins that its player and its bots walk
// into.
class MoneyBagGameMode : public RespawnGameMode {
 public:
  static constexpr int RAYCASTS_COUNT_ON_COINS_DROP_ON_DEATH = 36;

  explicit MoneyBagGameMode(IBattle& battle);

  // --- Current state
  const GameModeConfigs::MoneyBagConfig& Rules() const { return _config; }
  const battle::MoneyBagModeCommonDataDC& Places() const { return _commonModeData; }
  BattleTeam CandidateTeamForVictory() const { return _candidateTeam; }                     // None if no countdown runs
  const std::map<uint8_t, engine::Ref<CoinView>>& FreeCoins() const { return _freeCoins; }  // by id
  int TotalCoinsCount() const { return static_cast<int>(_freeCoins.size() + _coinOwners.size()); }
  bool IsAllCoinsSpawned() const { return TotalCoinsCount() >= _config.MaxCoinsCountToSpawn; }
  int GetPlayerCoinsCount(const IBattlePlayer& player) const;
  IBattlePlayer* RichestPlayer(BattleTeam team) const;  // null if no player of the team has a coin

  engine::Event<ActorId, const engine::Vec3&> OnCoinsDroppedEvent;  // the dead player and the position of his feet

  // Picks `coinsCount` directions from `freeAngles` (degrees), distributed as evenly as possible.
  static std::vector<float> DropAngles(std::span<const float> freeAngles, int coinsCount);

  void InitializationData(const battle::BaseGameModeData& gameModeData,
                          const battle::ScoreDataDataContract& scoresData) override;
  void InitGameModeUIController(IGameModeUI& gameModeUICtrl) override;
  void CustomUpdate() override;
  void ProcessStartEndRoundEvent(const battle::StartEndRoundStateEvent& ev) override;
  void ProcessGameModeUniqueOperationResponse(const battle::GameModeUniqueOperationResponse& r) override;
  void ProcessGameModeUniqueEvent(const battle::BaseGameModeUniqueEvent& ev) override;
  bool CanPlayerSendSpawnRequest(const IBattlePlayer& player) const override;

 protected:
  void StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
  void ProcessJoinGameModeState(const battle::ModeStateDataDC& joined) override;
  void OnStateFinished(GameModeState state) override;

 private:
  void StartEndRound(int whenStateWillFinish, BattleTeam candidate);
  CoinView* AddFreeCoin(uint8_t id);
  void CreateCoin(const battle::CoinDC& coin);
  void PickCoin(uint8_t id, IBattlePlayer& owner);
  void DropCoins(const battle::DropCoinsEvent& ev);
  void FindDropPositions(const battle::RequestCoinsDropPositionsEvent& ev);
  void AnnounceNextCoin();
  void AskForCoinsInReach();
  IMoneyBagGameModeUI* CoinsUI() const;  // null if the mode has no UI

  const GameModeConfigs::MoneyBagConfig _config;
  battle::MoneyBagModeCommonDataDC _commonModeData;
  engine::Ref<MoneyBagView> _moneyBagView;
  BattleTeam _candidateTeam = BattleTeam::None;
  std::map<uint8_t, engine::Ref<CoinView>> _freeCoins;
  std::map<uint8_t, ActorId> _coinOwners;
  std::set<std::pair<ActorId, uint8_t>> _activePickCoinRequests;
  std::optional<battle::CoinsDropPositionsRequest> _dropPositionsToSend;
  engine::RoutineHandle _nextCoinAnnouncement;
};
using MoneyBagGameModeAI = MoneyBagGameMode;  // no separate class for bots, because this one picks coins for them, too
