#include "game/battle/modes/coins/MoneyBagGameMode.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Log.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/net/battle/modes/ModeResponses.h"
#include "game/net/battle/modes/Variants.h"
#include "game/net/battle/state/GameState.h"

using namespace engine;
using namespace battle;

namespace {

const GameModeFactory::Row<MoneyBagGameMode> moneyBagRow(GameModeType::MONEY_BAG);

constexpr int kStaticWorld = 1;  // layer mask of walls and ground

GameModeConfigs::MoneyBagConfig ConfigOfMoneyBag() {
  using Config = GameModeConfigs::MoneyBagConfig;
  const auto* const config =
      BattleServerConfigsController::GameModeConfigs().GetConfig<Config>(GameModeType::MONEY_BAG);
  if (!config) Log::Error("[MoneyBagGameMode.ctor] Has no game mode config!");
  return config ? *config : Config();
}

Vec3 DirectionAt(float degrees) {
  const float angle = degrees * std::numbers::pi_v<float> / 180;
  return {std::cos(angle), 0, std::sin(angle)};
}

}  // namespace

MoneyBagGameMode::MoneyBagGameMode(IBattle& battle)
    : RespawnGameMode(GameModeType::MONEY_BAG, battle), _config(ConfigOfMoneyBag()) {
  // Hide the bag and the coins at the end, because the podium stands at the same place.
  OnGameModeFinishedEvent.Add(this, [this] {
    if (_moneyBagView) _moneyBagView->Owner().SetActive(false);
    for (const auto& [id, coin] : _freeCoins) {
      if (coin) coin->Owner().SetActive(false);
    }
  });
}

IMoneyBagGameModeUI* MoneyBagGameMode::CoinsUI() const {
  return dynamic_cast<IMoneyBagGameModeUI*>(_gameModeUICtrl.Get());
}

void MoneyBagGameMode::InitializationData(const BaseGameModeData& gameModeData,
                                          const ScoreDataDataContract& scoresData) {
  RespawnGameMode::InitializationData(gameModeData, scoresData);
  _commonModeData = ReadRecord<MoneyBagModeCommonDataDC>(gameModeData.GameModeCommonData);
  PoolWrapper::Instance().PreloadToPool(GroupKey::MapItems, CoinView::kMapItem, _config.MaxCoinsCountToSpawn);
  SceneObject* const bag = PoolWrapper::Instance().GetObjectInstance(GroupKey::MapItems, MoneyBagView::kMapItem);
  _moneyBagView = bag ? bag->GetComponent<MoneyBagView>() : nullptr;
  if (!_moneyBagView) return;
  bag->SetParent(&_battle->RoutineHost().Owner());
  bag->SetPosition(_commonModeData.MoneyBagPosition);
  bag->SetActive(true);
}

void MoneyBagGameMode::InitGameModeUIController(IGameModeUI& gameModeUICtrl) {
  RespawnGameMode::InitGameModeUIController(gameModeUICtrl);
  if (_moneyBagView && CoinsUI()) CoinsUI()->ShowMoneyBagPointer(_moneyBagView->Owner());
}

// --- States

void MoneyBagGameMode::StartRound(int whenStateWillFinish, const BaseGameModeStateEvent* ev) {
  const auto* const round = dynamic_cast<const MoneyBagStartRoundStateEvent*>(ev);
  if (!round || round->CurrentRound <= 1) return RespawnGameMode::StartRound(whenStateWillFinish, ev);
  // The victory countdown was cancelled. The round continues with the next round number.
  ChangeCurrentState(GameModeState::Round, whenStateWillFinish);
  SetCurrentRound(round->CurrentRound);
  LogState("StartRound");
  OnRoundStartedEvent(CurrentRound());
}

void MoneyBagGameMode::ProcessStartEndRoundEvent(const StartEndRoundStateEvent& ev) {
  const auto* const end = dynamic_cast<const MoneyBagStartEndRoundStateEvent*>(&ev);
  StartEndRound(StateEndTimeOf(ev), end ? end->CandidateTeamForVictory : BattleTeam::None);
}

void MoneyBagGameMode::StartEndRound(int whenStateWillFinish, BattleTeam candidate) {
  ChangeCurrentState(GameModeState::EndRound, whenStateWillFinish);
  _candidateTeam = candidate;
  if (IMoneyBagGameModeUI* const ui = CoinsUI()) {
    ui->ShowEndRoundTimerPanel(whenStateWillFinish, candidate == _localPlayer->Team());
  }
  LogState("StartEndRound");
}

void MoneyBagGameMode::OnStateFinished(GameModeState state) {
  if (state == GameModeState::EndRound) {
    _candidateTeam = BattleTeam::None;
    if (IMoneyBagGameModeUI* const ui = CoinsUI()) ui->HideEndRoundTimerPanel();
  }
  RespawnGameMode::OnStateFinished(state);
}

void MoneyBagGameMode::ProcessJoinGameModeState(const ModeStateDataDC& joined) {
  const auto state = ReadRecord<MoneyBagModeStateDataDC>(JoinState());
  if (joined.CurrentGameModeState == GameModeState::EndRound) {
    StartEndRound(joined.WhenCurStateWillFinish, state.CandidateTeamForVictory.value_or(BattleTeam::None));
    UpdateAutoSpawnTimer();
    Show(&IGameModeUI::ShowRespawnPopupOnRound);
  } else {
    RespawnGameMode::ProcessJoinGameModeState(joined);
  }
  SetCurrentRound(state.CurrentRound);
  for (const auto& [coin, owner] : state.PickedCoinsOwners) _coinOwners[coin] = owner;
  for (const CoinDC& coin : state.FreeCoins) {
    if (CoinView* const view = AddFreeCoin(coin.ID)) view->InitAsCreatedOnGameStateCoin(coin);
  }
}

bool MoneyBagGameMode::CanPlayerSendSpawnRequest(const IBattlePlayer& player) const {
  return RespawnGameMode::CanPlayerSendSpawnRequest(player) ||
         (player.IsDead() && CurrentState() == GameModeState::EndRound);
}

// --- Coins per player

int MoneyBagGameMode::GetPlayerCoinsCount(const IBattlePlayer& player) const {
  const ScorePlayer* const score = GameScore().GetPlayer(player.UserID());
  return score ? score->Points : 0;
}

IBattlePlayer* MoneyBagGameMode::RichestPlayer(BattleTeam team) const {
  IBattlePlayer* richest = nullptr;
  int mostCoins = 0;
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers()) {
    if (!player || player->Team() != team || GetPlayerCoinsCount(*player) <= mostCoins) continue;
    richest = player.Get();
    mostCoins = GetPlayerCoinsCount(*player);
  }
  return richest;
}

// --- Coins

void MoneyBagGameMode::ProcessGameModeUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  const bool isKnown = Dispatch(
      ev,
      [&](const CoinCreatedEvent& created) {
        if (created.Coin) CreateCoin(*created.Coin);
      },
      [&](const CoinPickedEvent& picked) {
        if (IBattlePlayer* const owner = _battle->GetPlayer(picked.CoinOwnerActorID)) {
          return PickCoin(picked.CoinID, *owner);
        }
        Log::Error("[MoneyBagGameMode.ProcessCoinPickedEvent] Can't find coin owner with actorID={0}!",
                   picked.CoinOwnerActorID);
      },
      [&](const RequestCoinsDropPositionsEvent& ask) { FindDropPositions(ask); },
      [&](const DropCoinsEvent& drop) { DropCoins(drop); });
  if (!isKnown) RespawnGameMode::ProcessGameModeUniqueEvent(ev);
}

void MoneyBagGameMode::ProcessGameModeUniqueOperationResponse(const GameModeUniqueOperationResponse& r) {
  const auto* const pick = dynamic_cast<const PickCoinResponse*>(&r);
  if (!pick) return RespawnGameMode::ProcessGameModeUniqueOperationResponse(r);
  IBattlePlayer* const owner = _battle->FindRequester(pick->BotActorID);
  if (!owner) return;
  _activePickCoinRequests.erase({owner->ActorID(), pick->CoinID});
  if (pick->IsSuccessful()) PickCoin(pick->CoinID, *owner);
}

CoinView* MoneyBagGameMode::AddFreeCoin(uint8_t id) {
  CoinView* const view = CoinView::Take(_battle->RoutineHost().Owner());
  if (view) _freeCoins[id] = view;
  _coinOwners.erase(id);
  return view;
}

void MoneyBagGameMode::CreateCoin(const CoinDC& coin) {
  CoinView* const view = AddFreeCoin(coin.ID);
  if (view && _moneyBagView) {
    view->InitAsSpawnedCoin(coin, _moneyBagView->SpawnPosition(), _moneyBagView->SpawnRotation(),
                            _commonModeData.MoveArcHeight);
  }
  AnnounceNextCoin();
}

// Starts the bag's animation in time for the next coin.
void MoneyBagGameMode::AnnounceNextCoin() {
  _nextCoinAnnouncement.Stop();
  if (IsAllCoinsSpawned() || !_moneyBagView) return;
  const float seconds = 0.001f * static_cast<float>(_config.CoinSpawnIntervalMSec) - _moneyBagView->LaunchSeconds();
  _nextCoinAnnouncement =
      _battle->RoutineHost().WaitSomeSeconds(std::max(0.f, seconds), {_moneyBagView.Get(), &MoneyBagView::ShowCoin});
}

void MoneyBagGameMode::PickCoin(uint8_t id, IBattlePlayer& owner) {
  const auto coin = _freeCoins.find(id);
  if (coin == _freeCoins.end()) {
    return Log::Error("[MoneyBagGameMode.PickCoinByPlayer] Can't find coin with coinID={0}! coinOwner={1}", id,
                      owner.ToIDsAndNameString());
  }
  if (coin->second) coin->second->OnPlayerPickedCoin(owner);
  if (owner.IsLocalPlayer()) UISounds::PlaySoundByEvent(UISounds::SoundType::BtnMoney);
  _freeCoins.erase(coin);
  _coinOwners[id] = owner.ActorID();
}

void MoneyBagGameMode::DropCoins(const DropCoinsEvent& ev) {
  for (const auto& [id, position] : ev.CoinsDropPositions) {
    if (CoinView* const view = AddFreeCoin(id)) {
      view->InitAsDroppedCoin({id, position}, ev.CoinsOwnerPosInFeet + CoinView::kOwnerPosOffset);
    }
  }
  if (!ev.CoinsDropPositions.empty()) OnCoinsDroppedEvent(ActorId(ev.CoinsOwnerActorID), ev.CoinsOwnerPosInFeet);
}

// --- Where the coins of a dead player fall

std::vector<float> MoneyBagGameMode::DropAngles(std::span<const float> freeAngles, int coinsCount) {
  std::vector<float> angles;
  const auto count = static_cast<float>(freeAngles.size());
  for (int coin = 0; coin < coinsCount && !freeAngles.empty(); ++coin) {
    const float place = (static_cast<float>(coin) + 0.5f) * count / static_cast<float>(coinsCount);
    angles.push_back(freeAngles[static_cast<size_t>(std::nearbyint(place)) % freeAngles.size()]);
  }
  return angles;
}

void MoneyBagGameMode::FindDropPositions(const RequestCoinsDropPositionsEvent& ev) {
  constexpr float kMaxFallMetres = 50, kMetresAside = 1;
  const Vec3 origin = ev.CoinsOwnerPosInFeet + CoinView::kOwnerPosOffset;
  std::vector<float> freeAngles;
  for (int ray = 0; ray < RAYCASTS_COUNT_ON_COINS_DROP_ON_DEATH; ++ray) {
    const float angle = 360.f * static_cast<float>(ray) / RAYCASTS_COUNT_ON_COINS_DROP_ON_DEATH;
    if (!Physics::Raycast({origin, DirectionAt(angle)}, _config.CoinDropOnDeathRadius, kStaticWorld)) {
      freeAngles.push_back(angle);
    }
  }
  if (freeAngles.empty()) {
    // Without positions from this client, the server drops the coins along the player's path.
    return Log::Warning("[MoneyBagGameMode.ProcessRequestCoinsDropPositionsEvent] Can't find free angles! ev={0}", ev);
  }
  CoinsDropPositionsRequest request{.CoinsOwnerActorID = ev.CoinsOwnerActorID};
  for (const float angle : DropAngles(freeAngles, ev.CoinsCount)) {
    const Vec3 place = origin + DirectionAt(angle) * _config.CoinDropOnDeathRadius;
    const RaycastHit ground = Physics::Raycast({place, Vec3(0, -1, 0)}, kMaxFallMetres, kStaticWorld);
    // Use only points where players can walk, so not on a planter or in the water.
    std::optional<Vec3> surface = ground ? Navigation::Sample(ground.point, kMetresAside) : std::nullopt;
    if (!surface || Distance(*surface, ev.CoinsOwnerPosInFeet) > _config.CoinDropOnDeathRadius) {
      surface = ev.CoinsOwnerPosInFeet;
    }
    request.CoinsPositions.push_back(*surface + CoinView::kOwnerPosOffset);
  }
  if (!_battle->Requests().Send(request)) _dropPositionsToSend = std::move(request);
}

// --- In every frame

void MoneyBagGameMode::CustomUpdate() {
  RespawnGameMode::CustomUpdate();
  if (CurrentState() != GameModeState::Round && CurrentState() != GameModeState::EndRound) return;
  AskForCoinsInReach();
  if (_dropPositionsToSend && _battle->Requests().Send(*_dropPositionsToSend)) _dropPositionsToSend.reset();
}

void MoneyBagGameMode::AskForCoinsInReach() {
  constexpr float kBotReachFactor = 0.7f;  // bots come closer before they pick
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers()) {
    IBattleRequests* const requests = player && !player->IsDead() ? _battle->RequestsOf(player->ActorID()) : nullptr;
    if (!requests) continue;
    const Vec3 hand = player->WorldPosition() + CoinView::kOwnerPosOffset;
    const float reach = _config.CoinPickupRadius * (player->IsLocalPlayer() ? 1 : kBotReachFactor);
    for (const auto& [id, coin] : _freeCoins) {
      if (!coin || Distance(hand, coin->CoinData().Position) >= reach) continue;
      if (_activePickCoinRequests.contains({player->ActorID(), id})) continue;
      if (Physics::Linecast(hand, coin->CoinData().Position, kStaticWorld)) continue;
      if (requests->Send(PickCoinRequest{.CoinID = id})) _activePickCoinRequests.insert({player->ActorID(), id});
    }
  }
}
