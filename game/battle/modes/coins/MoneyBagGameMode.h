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

// What it shows beside an IGameModeUI.
class IMoneyBagGameModeUI {
 public:
  virtual ~IMoneyBagGameModeUI() = default;
  virtual void ShowMoneyBagPointer(const engine::SceneObject& bag) = 0;
  virtual void ShowEndRoundTimerPanel(int whenEndRoundWillFinish, bool isLocalPlayerTeamWinning) = 0;
  virtual void HideEndRoundTimerPanel() = 0;
};

// A bag throws coins, which two teams gather; whoever dies drops his. A team with enough of them must keep them while a
// countdown runs: that is EndRound, and if it loses one, the round goes on under the next number. Coins are points on
// the scoreboard. Each client asks for the coins that its player and its bots walk into.
class MoneyBagGameMode : public RespawnGameMode {
 public:
  static constexpr int RAYCASTS_COUNT_ON_COINS_DROP_ON_DEATH = 36;

  explicit MoneyBagGameMode(IBattle& battle);

  // --- As it stands
  const GameModeConfigs::MoneyBagConfig& Rules() const { return _config; }
  const battle::MoneyBagModeCommonDataDC& Places() const { return _commonModeData; }
  BattleTeam CandidateTeamForVictory() const { return _candidateTeam; }                     // None: the round runs
  const std::map<uint8_t, engine::Ref<CoinView>>& FreeCoins() const { return _freeCoins; }  // by their id
  int TotalCoinsCount() const { return static_cast<int>(_freeCoins.size() + _coinOwners.size()); }
  bool IsAllCoinsSpawned() const { return TotalCoinsCount() >= _config.MaxCoinsCountToSpawn; }
  int GetPlayerCoinsCount(const IBattlePlayer& player) const;
  IBattlePlayer* RichestPlayer(BattleTeam team) const;  // null: nobody has any

  engine::Event<ActorId, const engine::Vec3&> OnCoinsDroppedEvent;  // whose they were, and where he stood

  // Which of the free angles so many coins take, as evenly as they can.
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
  IMoneyBagGameModeUI* CoinsUI() const;  // or null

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
using MoneyBagGameModeAI = MoneyBagGameMode;  // whoever picks a coin may be a bot
