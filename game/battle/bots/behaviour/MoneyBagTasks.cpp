// How bots collect and keep coins, and hunt enemies who have some.
#include "engine/navigation/Navigation.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/behaviour/PatrolActions.h"
#include "game/battle/bots/brain/MoneyBagBotContext.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/modes/coins/MoneyBagGameMode.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;

namespace {

// Base of the tasks in this file. Initialize throws std::runtime_error if the mode has no money bag.
template <class Kind>
class MoneyBagTask : public Kind {
 public:
  void Initialize(const Blackboard& blackboard) override {
    Kind::Initialize(blackboard);
    _moneyBagBotContext = dynamic_cast<MoneyBagBotContext*>(&this->Context());
    if (!_moneyBagBotContext) throw std::runtime_error("the mode has no money bag");
  }

 protected:
  MoneyBagBotContext& Plan() const { return *_moneyBagBotContext; }
  MoneyBagGameMode& Mode() const { return _moneyBagBotContext->Mode; }
  BattleTeam Team() const { return this->Body().Team(); }

 private:
  Ref<MoneyBagBotContext> _moneyBagBotContext;
};

}  // namespace

// --- The bot's plan

struct CheckBotCurrentStateCondition : MoneyBagTask<BaseCondition> {
  MoneyBagBotContext::BotState botStateToCheck{};

  bool Check() override { return Plan().CurrentBotState == botStateToCheck; }
  std::string Info() const override { return Format("BotCurState == {0}", botStateToCheck); }
  static void Describe(ClassBuilder<CheckBotCurrentStateCondition>& is);
};
ENGINE_DESCRIBE(CheckBotCurrentStateCondition) {
  is.Fields<&CheckBotCurrentStateCondition::botStateToCheck>();
}

struct ChangeBotStateAction : MoneyBagTask<BaseAction> {
  MoneyBagBotContext::BotState botNewState{};

  void OnEnter() override { Plan().CurrentBotState = botNewState; }
  Status OnProcess(float) override { return Status::Success; }
  std::string Info() const override { return Format("Change bot state to {0}", botNewState); }
  static void Describe(ClassBuilder<ChangeBotStateAction>& is);
};
ENGINE_DESCRIBE(ChangeBotStateAction) {
  is.Fields<&ChangeBotStateAction::botNewState>();
}

// --- State of the round

struct CheckMinPickedCoinsCountCondition : MoneyBagTask<BaseCondition> {
  int minPickedCoinsCount = 1;

  bool Check() override { return Mode().GetPlayerCoinsCount(Body()) >= minPickedCoinsCount; }
  std::string Info() const override { return Format("PickedCoinsCount >= {0}", minPickedCoinsCount); }
  static void Describe(ClassBuilder<CheckMinPickedCoinsCountCondition>& is);
};
ENGINE_DESCRIBE(CheckMinPickedCoinsCountCondition) {
  is.Fields<&CheckMinPickedCoinsCountCondition::minPickedCoinsCount>();
}

struct IsAllCoinsSpawnedCondition : MoneyBagTask<BaseCondition> {
  bool Check() override { return Mode().IsAllCoinsSpawned(); }
  static void Describe(ClassBuilder<IsAllCoinsSpawnedCondition>& is);
};
ENGINE_DESCRIBE(IsAllCoinsSpawnedCondition) {}

// Whether the bot can hunt the enemy with the most coins. During a round, this is false until all coins have appeared,
// because collecting them is more important.
struct CanChaseRichestEnemyCondition : MoneyBagTask<BaseCondition> {
  bool Check() override {
    return (Mode().IsAllCoinsSpawned() || Mode().CurrentState() == GameModeState::EndRound) &&
           Plan().Shared.GetRichestEnemy(Bot()) && Plan().Shared.CanChaseRichestEnemy(Bot());
  }
  static void Describe(ClassBuilder<CanChaseRichestEnemyCondition>& is);
};
ENGINE_DESCRIBE(CanChaseRichestEnemyCondition) {}

struct NeedSaveOwnCoinsCondition : MoneyBagTask<BaseCondition> {
  bool Check() override { return Mode().CandidateTeamForVictory() == Team(); }
  static void Describe(ClassBuilder<NeedSaveOwnCoinsCondition>& is);
};
ENGINE_DESCRIBE(NeedSaveOwnCoinsCondition) {}

struct NeedTakeAwayEnemiesCoinsCondition : MoneyBagTask<BaseCondition> {
  bool Check() override {
    const BattleTeam candidate = Mode().CandidateTeamForVictory();
    return candidate != BattleTeam::None && candidate != Team();
  }
  static void Describe(ClassBuilder<NeedTakeAwayEnemiesCoinsCondition>& is);
};
ENGINE_DESCRIBE(NeedTakeAwayEnemiesCoinsCondition) {}

// --- Coins

// Whether there is a free coin near the bot. Selects that coin, which stays selected as long as it is free.
struct HasCoinNearToPickCondition : MoneyBagTask<BaseCondition> {
  float scanDistanceFactor = 1;  // factor for BotScanCoinsDist, the distance at which bots notice coins

  bool Check() override {
    Ref<CoinView>& coin = Plan().CoinToPick;
    const auto& free = Mode().FreeCoins();
    const auto isFree = [&] {
      const auto found = coin ? free.find(coin->CoinData().ID) : free.end();
      return found != free.end() && found->second == coin;
    };
    if (isFree()) return true;
    coin = Plan().Shared.GetClosestCoin(Bot());
    if (coin && Distance(coin->CoinData().Position, Bot().GetPosition()) >=
                    scanDistanceFactor * Mode().Rules().BotScanCoinsDist) {
      coin = nullptr;
    }
    return coin != nullptr;
  }
  static void Describe(ClassBuilder<HasCoinNearToPickCondition>& is);
};
ENGINE_DESCRIBE(HasCoinNearToPickCondition) {}

struct HasCoinNearToPickQuiclyCondition : HasCoinNearToPickCondition {
  HasCoinNearToPickQuiclyCondition() { scanDistanceFactor = 0.75f; }
  static void Describe(ClassBuilder<HasCoinNearToPickQuiclyCondition>& is);
};
ENGINE_DESCRIBE(HasCoinNearToPickQuiclyCondition) {
  is.Base<HasCoinNearToPickCondition>();
}

// At the coin, the bot waits for the server's confirmation. If none arrives, the bot tries again from another point
// near the coin, and finally ignores the coin.
struct MoveToCoinAction : MoneyBagTask<BaseMoveAction> {
  float secToWaitToCheckStuckCoin = 1.5f;
  int attemptsCountToPickStuckCoin = 3;

  void OnEnter() override {
    MoneyBagTask::OnEnter();
    _attemptsLeft = attemptsCountToPickStuckCoin;
    _secondsLeft = secToWaitToCheckStuckCoin;
    _coin = Plan().CoinToPick;
    if (!_coin) return;
    const Vec3 place = _coin->CoinData().Position;
    const std::optional<Vec3> ground = Navigation::Sample(place, 2 * Mode().Rules().CoinPickupRadius);
    SetMoveDestination(ground.value_or(place), Ending::KeepLookDirection);
  }

  Status OnProcess(float deltaTime) override {
    const CoinView* const coin = Plan().CoinToPick.Get();
    // The coin of this action is gone. The bot may have selected another one.
    if (!coin || _coin != coin) return Status::Success;
    const Status walk = ProcessMoveToDestination(deltaTime);
    UpdateLookDirection(coin->CoinData().Position);
    if (walk == Status::Running || (_secondsLeft -= deltaTime) > 0) return Status::Running;
    _secondsLeft = secToWaitToCheckStuckCoin;
    if (walk == Status::Failure || --_attemptsLeft < 0) {
      Plan().Shared.AddCoinToIgnore(*coin);
      return Status::Success;
    }
    constexpr float kRetryMetres = 1;
    SetMoveDestination(GenerateRandomPointAround(coin->CoinData().Position, kRetryMetres), Ending::KeepLookDirection);
    return Status::Running;
  }

  void OnExit() override {
    MoneyBagTask::OnExit();
    Plan().CoinToPick = nullptr;
  }
  static void Describe(ClassBuilder<MoveToCoinAction>& is);

 private:
  Ref<CoinView> _coin;  // the coin to which the bot is walking
  int _attemptsLeft = 0;
  float _secondsLeft = 0;
};
ENGINE_DESCRIBE(MoveToCoinAction) {
  is.Base<BaseMoveAction>();
  is.Fields<&MoveToCoinAction::secToWaitToCheckStuckCoin, &MoveToCoinAction::attemptsCountToPickStuckCoin>();
}

// Like MoveToCoinAction, but gives up after fewer attempts, because the bot is in a fight.
struct MoveToCoinQuicklyAction : MoveToCoinAction {
  MoveToCoinQuicklyAction() { attemptsCountToPickStuckCoin = 2; }
  static void Describe(ClassBuilder<MoveToCoinQuicklyAction>& is);
};
ENGINE_DESCRIBE(MoveToCoinQuicklyAction) {
  is.Base<MoveToCoinAction>();
}

// --- Places where coins have been dropped. The bot remembers a place until it has been there, or has found no path.

struct NeedToCheckLastOwnDeathPlaceCondition : MoneyBagTask<BaseCondition> {
  bool Check() override { return Plan().NeedToCheckLastOwnDeathPlace; }
  static void Describe(ClassBuilder<NeedToCheckLastOwnDeathPlaceCondition>& is);
};
ENGINE_DESCRIBE(NeedToCheckLastOwnDeathPlaceCondition) {}

struct NeedToCheckLastKilledEnemyDeathPlaceCondition : MoneyBagTask<BaseCondition> {
  bool Check() override { return Plan().LastKilledEnemyDeathPlace.has_value(); }
  static void Describe(ClassBuilder<NeedToCheckLastKilledEnemyDeathPlaceCondition>& is);
};
ENGINE_DESCRIBE(NeedToCheckLastKilledEnemyDeathPlaceCondition) {}

struct BaseMoveToDeathPlaceAction : MoneyBagTask<SimpleMoveToPointAction> {
  virtual std::optional<Vec3> Place() const = 0;
  virtual void Forget() = 0;

  void OnEnter() override {
    MoneyBagTask::OnEnter();
    if (const std::optional<Vec3> place = Place()) SetTargetPoint(*place);
  }
  void OnPointReached() override {}
  Status OnProcess(float deltaTime) override {
    const Status walk = MoneyBagTask::OnProcess(deltaTime);
    if (walk != Status::Running) Forget();
    return walk;
  }
};

struct MoveToLastOwnDeathPlaceAction : BaseMoveToDeathPlaceAction {
  std::optional<Vec3> Place() const override { return Body().LastDeathPosition; }
  void Forget() override { Plan().NeedToCheckLastOwnDeathPlace = false; }
  static void Describe(ClassBuilder<MoveToLastOwnDeathPlaceAction>& is);
};
ENGINE_DESCRIBE(MoveToLastOwnDeathPlaceAction) {
  is.Base<SimpleMoveToPointAction>();
}

struct MoveToLastKilledEnemyDeathPlaceAction : BaseMoveToDeathPlaceAction {
  std::optional<Vec3> Place() const override { return Plan().LastKilledEnemyDeathPlace; }
  void Forget() override { Plan().LastKilledEnemyDeathPlace.reset(); }
  static void Describe(ClassBuilder<MoveToLastKilledEnemyDeathPlaceAction>& is);
};
ENGINE_DESCRIBE(MoveToLastKilledEnemyDeathPlaceAction) {
  is.Base<SimpleMoveToPointAction>();
}

// --- Patrols

struct PatrollMoneyBagAreaAction : MoneyBagTask<BaseZoneScaledRadiusPatrolAction> {
  std::optional<Vec3> PatrolPoint() const override { return Mode().Places().MoneyBagPosition; }
  float MaxRadius() const override { return Mode().Places().BotPatrollingRadius; }
  std::string PatrolPointDescription() const override { return "MoneyBag"; }
  static void Describe(ClassBuilder<PatrollMoneyBagAreaAction>& is);
};
ENGINE_DESCRIBE(PatrollMoneyBagAreaAction) {
  is.Base<BaseZoneScaledRadiusPatrolAction>();
}

// Patrols near the bot's own spawn, to keep its coins.
struct SaveOwnCoinsAction : MoneyBagTask<BaseScaledRadiusPatrolAction> {
  std::optional<Vec3> PatrolPoint() const override { return Body().LastSpawnPosition; }
  static void Describe(ClassBuilder<SaveOwnCoinsAction>& is);
};
ENGINE_DESCRIBE(SaveOwnCoinsAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}

// Patrols near the spawn of an enemy, because enemies who have coins stay there.
struct TakeAwayEnemiesCoinsAction : MoneyBagTask<BaseScaledRadiusPatrolAction> {
  void OnEnter() override {
    std::vector<Vec3> spawns;
    for (const Ref<IBattlePlayer>& player : Bot().BattleAI().Battle().BattlePlayers()) {
      if (player && player->Team() != Team() && !player->IsDead()) spawns.push_back(player->LastSpawnPosition);
    }
    _enemySpawn =
        spawns.empty() ? Mode().Places().MoneyBagPosition : spawns[Random::Range(0, static_cast<int>(spawns.size()))];
    MoneyBagTask::OnEnter();
  }
  std::optional<Vec3> PatrolPoint() const override { return _enemySpawn; }
  static void Describe(ClassBuilder<TakeAwayEnemiesCoinsAction>& is);

 private:
  Vec3 _enemySpawn;
};
ENGINE_DESCRIBE(TakeAwayEnemiesCoinsAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}

struct ChaseRichestEnemyAction : MoneyBagTask<BaseScaledRadiusPatrolAction> {
  std::optional<Vec3> PatrolPoint() const override {
    const IBattlePlayer* const enemy = Plan().Shared.GetRichestEnemy(Bot());
    return enemy ? std::optional(enemy->WorldPosition()) : std::nullopt;
  }
  bool IsPointOutdated() const override {
    const std::optional<Vec3> enemy = PatrolPoint();
    return enemy && Distance(_randomTargetPoint, *enemy) > maxRadius;
  }
  static void Describe(ClassBuilder<ChaseRichestEnemyAction>& is);
};
ENGINE_DESCRIBE(ChaseRichestEnemyAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}
