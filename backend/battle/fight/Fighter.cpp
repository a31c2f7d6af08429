/*
 * Limits what a fighter does in time and copies his current state into the records that clients
 * receive; both limits depend on his earlier calls.
 */
#include "backend/battle/fight/Fighter.h"

#include <algorithm>

#include "backend/battle/BattleTime.h"

using namespace battle;

namespace backend {

Fighter::Fighter(uint8_t actor, Dossier dossier, BattleTeam team, const RewardTable& rewards, int now)
    : actor(actor), dossier(std::move(dossier)), team(team), joinedAt(now), lastReceivedAt(now), ledger(rewards) {
  if (!IsBot()) clientActor = actor;
}

int Fighter::TimeOfAction(int stamp, int now) {
  constexpr int kMaxClockErrorMSec = 100;
  // With `now` at 5000, a stamp of 9000 gives 5100. A following stamp of 5050 then also gives
  // 5100, because the previous result is the lower bound.
  return _lastActionTime = std::max(_lastActionTime,
                                    std::clamp(stamp, now - BattleTime::kMaxActionAgeMSec, now + kMaxClockErrorMSec));
}

void Fighter::LimitBroadcasts(int now) {
  // On average, a fighter may do one action each kMSecPerAction. After a connection problem, up to kMaxAtOnce actions
  // may arrive together.
  constexpr int kMSecPerAction = 100, kMaxAtOnce = 20;
  // Each accepted call adds 100 ms to a debt that must stay below 2000. After a pause, 20 calls at
  // the same moment pass and the 21st throws.
  if (_broadcastsUntil - now >= kMaxAtOnce * kMSecPerAction) throw engine::WireError("nobody does so much at once");
  _broadcastsUntil = std::max(_broadcastsUntil, now) + kMSecPerAction;
}

PlayerDataDataContract Fighter::Record() const {
  PlayerDataDataContract record = dossier.profile;
  PlayerInfoDataContract& info = record.ActorInfo.value();
  info.Health = gear.health;
  info.Energy = gear.armour;
  info.Team = team;
  info.CurrentKit = gear.kit;
  info.MotorSettingDC = gear.motor;
  if (IsBot() && money > 0) record.GameModeMoney = money;
  return record;
}

PlayerScoreDC Fighter::ScoreRow() const {
  PlayerScoreDC row{ledger.stats, static_cast<int16_t>(team)};
  row.Points = Points();
  return row;
}

}  // namespace backend
