#pragma once

#include "backend/battle/modes/RespawnFlow.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"
#include "game/net/battle/modes/MoneyBagEvents.h"

namespace backend {

// Metres and milliseconds.
struct CoinsTuning {
  float CoinPickupRadius = 0, CoinDropOnDeathRadius = 0;
  uint8_t TargetCoinsCount = 0;
  int CoinSpawnIntervalMSec = 0;
  uint8_t MaxCoinsCountToSpawn = 0;
  int countdown = 0;  // how long a team must keep the coins to win
  float arc = 0;      // height of a coin's flight from the bag
  static void Describe(engine::ClassBuilder<CoinsTuning>& is);
};

// A bag throws coins over the map. Players who die drop theirs. A team that holds enough coins for a while wins.
class Coins : public ModePart {
 public:
  explicit Coins(RespawnFlow& flow);

  std::optional<engine::EventData> Announce(const StateStart& start) override;
  void Tick() override;
  void OnReset() override;
  void OnSpawn(Fighter&) override { UpdatePoints(); }  // a kill has added points, but in this mode only coins count
  void OnDying(Fighter& fighter) override;
  void OnLeaving(Fighter& fighter) override;
  bool Serve(uint8_t client, const engine::OperationRequest& operation) override;
  std::optional<engine::Dictionary> CommonData() const override;
  std::optional<engine::Dictionary> StateData(const battle::ModeStateDataDC& now) const override;

 private:
  using Result = battle::MoneyBagRequestResultCode;
  struct Coin {
    uint8_t id = 0;
    engine::Vec3 position;   // only valid while nobody has the coin
    uint8_t owner = 0;       // 0: nobody
    bool isFalling = false;  // its owner has died, and its new position is not known yet
  };
  // The coins of a dead fighter, which must fall to new positions. The server asks a client for these positions.
  struct Fall {
    uint8_t owner = 0, asked = 0;
    BattleTeam team = BattleTeam::None;
    engine::Vec3 place;                 // the dead fighter's feet
    std::vector<engine::Vec3> lastWay;  // his latest positions, used if the client does not reply
    int until = 0;
  };

  bool IsRunning() const;
  void Create();
  void UpdatePoints();
  void PlaceFallenCoins(const Fall& fall, const std::vector<engine::Vec3>& places);
  uint8_t ChooseClient() const;
  Result ServePick(Fighter&, const battle::PickCoinRequest&, battle::PickCoinResponse&, battle::CoinPickedEvent&);
  void ServeDropPositions(uint8_t client, const battle::CoinsDropPositionsRequest& request);

  RespawnFlow& _flow;
  const CoinsTuning _tuning;
  std::vector<Coin> _coins;
  std::vector<Fall> _falls;
  int16_t _round = 0;
  int _nextCoin = 0;
  BattleTeam _candidate = BattleTeam::None;
};

}  // namespace backend
