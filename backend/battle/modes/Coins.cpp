#include "backend/battle/modes/Coins.h"

#include "backend/battle/modes/ModeRequest.h"
#include "game/net/battle/modes/ModeStates.h"

using namespace engine;
using namespace battle;

namespace backend {

ENGINE_DESCRIBE(CoinsTuning) {
  using Self = CoinsTuning;
  is.Fields<&Self::CoinPickupRadius, &Self::CoinDropOnDeathRadius, &Self::TargetCoinsCount,
            &Self::CoinSpawnIntervalMSec, &Self::MaxCoinsCountToSpawn, &Self::countdown, &Self::arc>();
}

namespace {

// Coins lie this high above the ground. Distances to them are measured from the same height above a fighter's feet.
constexpr Vec3 kCoinsHeight{0, 1.02f, 0};

}  // namespace

Coins::Coins(RespawnFlow& flow) : _flow(flow), _tuning(ModeTuning::Read<CoinsTuning>(flow.Type())) {}

// --- the course of the battle

bool Coins::IsRunning() const {
  return _flow.State() == GameModeState::Round || _flow.State() == GameModeState::EndRound;
}

std::optional<EventData> Coins::Announce(const StateStart& start) {
  if (start.state == GameModeState::EndRound) {
    auto end = start.As<MoneyBagStartEndRoundStateEvent>();
    end.CandidateTeamForVictory = _candidate;
    return MessageOf(end);
  }
  if (start.state != GameModeState::Round) return std::nullopt;
  if (_round == 0) _nextCoin = _flow.GetFight().Now() + _tuning.CoinSpawnIntervalMSec;
  _candidate = BattleTeam::None;
  auto round = start.As<MoneyBagStartRoundStateEvent>();
  round.CurrentRound = ++_round;
  return MessageOf(round);
}

void Coins::Tick() {
  if (!IsRunning()) return;
  Fight& fight = _flow.GetFight();
  if (fight.Now() >= _nextCoin) Create();
  for (size_t index = _falls.size(); index-- > 0;) {
    // The client should send the new positions of the coins. Wait only until the deadline, because a client that finds
    // no free position never replies.
    if (fight.Now() < _falls[index].until) continue;
    const Fall fall = std::move(_falls[index]);
    _falls.erase(_falls.begin() + static_cast<ptrdiff_t>(index));
    PlaceFallenCoins(fall, fall.lastWay);
  }
  if (_flow.State() == GameModeState::EndRound) {
    if (fight.teamScores.at(_candidate) < _tuning.TargetCoinsCount) _flow.ResumeRound();
    return;
  }
  for (const auto& [team, coins] : fight.teamScores) {
    if (coins < _tuning.TargetCoinsCount) continue;
    _candidate = team;
    return _flow.StartFinalCountdown(_tuning.countdown);
  }
}

void Coins::OnReset() {
  _coins.clear();
  _falls.clear();
  _round = 0;
  UpdatePoints();
}

void Coins::Create() {
  Fight& fight = _flow.GetFight();
  _nextCoin = fight.Now() + _tuning.CoinSpawnIntervalMSec;
  if (_coins.size() >= _tuning.MaxCoinsCountToSpawn) return;
  constexpr float kMinSpacing = 1;
  std::vector<Vec3> free;
  for (const MapPlace& place : fight.Places()->CoinPlaces) {
    const Vec3 position = place.Position + kCoinsHeight;
    const bool isTaken = std::ranges::any_of(
        _coins, [&](const Coin& coin) { return coin.owner == 0 && Distance(coin.position, position) < kMinSpacing; });
    if (!isTaken) free.push_back(position);
  }
  if (free.empty()) return;
  const Coin& coin = _coins.emplace_back(Coin{.id = static_cast<uint8_t>(_coins.size() + 1),
                                              .position = free[Random::Range(0, static_cast<int>(free.size()))]});
  CoinCreatedEvent created;
  created.Coin = {coin.id, coin.position};
  fight.SendToAll(created);
}

// Sets the points of each fighter to the number of his coins, and those of each team to the sum.
void Coins::UpdatePoints() {
  Fight& fight = _flow.GetFight();
  for (auto& [team, coins] : fight.teamScores) coins = 0;
  for (Fighter& fighter : fight.Fighters()) {
    const auto coins = static_cast<int>(std::ranges::count_if(
        _coins, [&](const Coin& coin) { return coin.owner == fighter.actor && !coin.isFalling; }));
    fighter.hasScoreChanged |= fighter.modePoints != coins;
    fighter.modePoints = coins;
    fight.teamScores[fighter.team] += coins;
  }
}

// --- picking and dropping

bool Coins::Serve(uint8_t client, const OperationRequest& operation) {
  switch (KindOf(operation)) {
    case GameModeUniqueOperationType::MoneyBag_PickCoin:
      ServeModeRequest(*this, _flow, client, operation, &Coins::ServePick, Result::PlayerIsTooFar);
      return true;
    case GameModeUniqueOperationType::MoneyBag_CoinsDropPositions:
      ServeDropPositions(client, Decode<CoinsDropPositionsRequest>(operation.parameters));
      return true;
    default:
      return false;
  }
}

// Gives the coin to the first living fighter who requests it.
Coins::Result Coins::ServePick(Fighter& fighter, const PickCoinRequest& request, PickCoinResponse& response,
                               CoinPickedEvent& event) {
  constexpr float kToleranceMetres = 1;  // the fighter moves while the request is in transit
  response.CoinID = request.CoinID;
  const auto coin = std::ranges::find(_coins, request.CoinID, &Coin::id);
  if (coin == _coins.end() || coin->owner != 0 || !fighter.life || !IsRunning()) return Result::PlayerIsTooFar;
  const Vec3 hand = fighter.life->moveHistory.Place() + kCoinsHeight;
  if (Distance(hand, coin->position) > _tuning.CoinPickupRadius + kToleranceMetres) return Result::PlayerIsTooFar;
  coin->owner = fighter.actor;
  event.CoinID = coin->id;
  event.CoinOwnerActorID = fighter.actor;
  UpdatePoints();
  return Result::OK;
}

void Coins::OnDying(Fighter& fighter) {
  if (!IsRunning() || !fighter.life) return;  // after the battle, nobody is alive, but the players keep their coins
  Fight& fight = _flow.GetFight();
  uint8_t count = 0;
  for (Coin& coin : _coins) {
    if (coin.owner != fighter.actor || coin.isFalling) continue;
    coin.isFalling = true;
    ++count;
  }
  if (count == 0) return;
  constexpr int kWaitMSec = 1000;
  Fall fall{fighter.actor,          ChooseClient(), fighter.team, fighter.life->moveHistory.Place(), {},
            fight.Now() + kWaitMSec};
  fighter.life->moveHistory.Any(0, [&](const Vec3& place) {
    const Vec3 hand = place + kCoinsHeight;
    if (fall.lastWay.empty() || Distance(fall.lastWay.back(), hand) > 1) fall.lastWay.push_back(hand);
    return fall.lastWay.size() >= count;
  });
  // If the fighter's recorded path is too short for all of his coins, the others are placed in a circle around him,
  // where there is ground.
  const int left = count - static_cast<int>(fall.lastWay.size());
  for (int index = 0; index < left; ++index) {
    const Vec3 aside = Quat::Euler({0, 360.f * index / left, 0}) * Vec3::Forward() * _tuning.CoinDropOnDeathRadius;
    const Vec3 hand = fall.place + kCoinsHeight;
    const bool isFree =
        fight.Collision().CanStandAt(fall.place + aside) && fight.Collision().IsLineFree(hand, hand + aside);
    if (isFree) fall.lastWay.push_back(hand + aside);
  }
  UpdatePoints();
  RequestCoinsDropPositionsEvent ask;
  ask.CoinsOwnerActorID = fall.owner;
  ask.CoinsCount = count;
  ask.CoinsOwnerPosInFeet = fall.place;
  fight.Clients().SendTo(fall.asked, MessageOf(ask));
  _falls.push_back(std::move(fall));
}

// Drops the fighter's coins before he is removed, because the clients would not find him later.
void Coins::OnLeaving(Fighter& fighter) {
  OnDying(fighter);
  for (size_t index = _falls.size(); index-- > 0;) {
    if (_falls[index].owner != fighter.actor) continue;
    const Fall fall = std::move(_falls[index]);
    _falls.erase(_falls.begin() + static_cast<ptrdiff_t>(index));
    PlaceFallenCoins(fall, fall.lastWay);
  }
}

// The player whose client has sent a message most recently.
uint8_t Coins::ChooseClient() const {
  const Fighter* latest = nullptr;
  for (const Fighter& fighter : _flow.GetFight().Fighters()) {
    if (!fighter.IsBot() && (!latest || fighter.lastReceivedAt > latest->lastReceivedAt)) latest = &fighter;
  }
  return latest ? latest->actor : 0;
}

void Coins::ServeDropPositions(uint8_t client, const CoinsDropPositionsRequest& request) {
  const auto found = std::ranges::find_if(
      _falls, [&](const Fall& fall) { return fall.owner == request.CoinsOwnerActorID && fall.asked == client; });
  if (found == _falls.end() || request.CoinsPositions.empty()) return;
  constexpr float kToleranceMetres = 0.5f;
  const MapCollision& collision = _flow.GetFight().Collision();
  const Vec3 hand = found->place + kCoinsHeight;
  const bool areNear = std::ranges::all_of(request.CoinsPositions, [&](const Vec3& place) {
    // A coin flies out horizontally to `edge`, and then falls. Both lines must be free, otherwise the coin could end
    // behind a wall or below the floor, where nobody can reach it.
    const Vec3 edge{place.x, hand.y, place.z};
    return Referee::IsValidPosition(place) &&
           Distance(edge, hand) <= _tuning.CoinDropOnDeathRadius + kToleranceMetres &&
           place.y <= hand.y + kCoinsHeight.y + kToleranceMetres && collision.IsLineFree(hand, edge) &&
           collision.IsLineFree(edge, place);
  });
  const Fall fall = std::move(*found);
  _falls.erase(found);
  PlaceFallenCoins(fall, areNear ? request.CoinsPositions : fall.lastWay);
}

void Coins::PlaceFallenCoins(const Fall& fall, const std::vector<Vec3>& places) {
  DropCoinsEvent drop;
  drop.CoinsOwnerActorID = fall.owner;
  drop.CoinsOwnerPosInFeet = fall.place;
  drop.CoinsOwnerTeam = fall.team;
  for (Coin& coin : _coins) {
    if (coin.owner != fall.owner || !coin.isFalling) continue;
    coin.position = places[drop.CoinsDropPositions.size() % places.size()];
    coin.owner = 0;
    coin.isFalling = false;
    drop.CoinsDropPositions[coin.id] = coin.position;
  }
  _flow.GetFight().SendToAll(drop);
}

// --- messages

std::optional<Dictionary> Coins::CommonData() const {
  const MapPlaces* const places = _flow.GetFight().Places();
  const MapPlace bag = places ? places->MoneyBag : MapPlace();
  return WriteRecord(MoneyBagModeCommonDataDC{bag.Position, _tuning.arc, bag.Radius});
}

std::optional<Dictionary> Coins::StateData(const ModeStateDataDC& now) const {
  MoneyBagModeStateDataDC state{now};
  state.CurrentRound = _round;
  if (_candidate != BattleTeam::None) state.CandidateTeamForVictory = _candidate;
  for (const Coin& coin : _coins) {
    if (coin.owner == 0) {
      state.FreeCoins.push_back({coin.id, coin.position});
    } else {
      state.PickedCoinsOwners[coin.id] = coin.owner;
    }
  }
  return WriteRecord(state);
}

}  // namespace backend
