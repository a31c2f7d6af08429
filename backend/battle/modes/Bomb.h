#pragma once

#include "backend/battle/modes/RoundsFlow.h"
#include "game/net/battle/modes/BombEvents.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"

namespace backend {

// Metres and milliseconds.
struct BombTuning {
  float MinDefusingDistance = 0;
  int PlantingDurationMSec = 0, DefusingDurationMSec = 0;
  int fuse = 0;                 // from the planting to the explosion
  bool isPlaced = false;        // it lies at a site when the round begins, and explodes with its end
  float damage = 0, blast = 0;  // in its middle, and how far it reaches
  static void Describe(engine::ClassBuilder<BombTuning>& is);
};

// The bomb of a round: Terror carries it to one of the map's sites, Swat defuses it. Terror wins by the explosion or
// when Swat is dead; Swat by defusing or, while nothing is planted, by the time or when Terror is dead.
class Bomb : public ModePart {
 public:
  explicit Bomb(RoundsFlow& rounds);

  std::optional<engine::EventData> Announce(const StateStart& start) override;
  void OnState(GameModeState state) override;
  void Tick() override;
  void OnDying(Fighter& fighter) override;
  void OnLeaving(Fighter& fighter) override { LetGo(fighter); }
  bool Serve(uint8_t client, const engine::OperationRequest& operation) override;
  std::optional<engine::Dictionary> CommonData() const override;
  std::optional<engine::Dictionary> StateData(const battle::ModeStateDataDC& now) const override;

  std::optional<RoundWon> Decide() const override;
  bool KeepsRoundOpen() const override { return IsArmed(); }
  std::optional<BattleTeam> WinnerByTime() const override { return BattleTeam::Swat; }

 private:
  using State = battle::BombState;
  using Result = battle::BombModeActionResult;

  bool IsArmed() const { return _state == State::Planted || _state == State::Defusing; }
  Fighter* ChooseBearer();
  void Drop(const battle::Direction& toss, std::optional<uint8_t> bearer, bool isWished);
  void LetGo(Fighter& fighter);
  void InterruptPlanting();
  void InterruptDefusing();
  void Explode();
  const MapPlace* SiteOf(uint8_t index) const;
  engine::Dictionary StateRecord() const;

  Result ServeDrop(Fighter&, const battle::DropBombRequest&, battle::DropBombResponse&, battle::DropBombEvent&);
  Result ServePick(Fighter&, const battle::PickBombRequest&, battle::PickBombResponse&, battle::PickBombEvent&);
  Result ServeStartPlanting(Fighter&, const battle::StartBombPlantingRequest&, battle::StartBombPlantingResponse&,
                            battle::StartBombPlantingEvent&);
  Result ServeInterruptPlanting(Fighter&, const battle::InterruptBombPlantingRequest&,
                                battle::InterruptBombPlantingResponse&, battle::InterruptBombPlantingEvent&);
  Result ServeFinishPlanting(Fighter&, const battle::FinishBombPlantingRequest&, battle::FinishBombPlantingResponse&,
                             battle::BombHasBeenPlantedEvent&);
  Result ServeStartDefusing(Fighter&, const battle::StartBombDefusingRequest&, battle::StartBombDefusingResponse&,
                            battle::StartBombDefusingEvent&);
  Result ServeInterruptDefusing(Fighter&, const battle::InterruptBombDefusingRequest&,
                                battle::InterruptBombDefusingResponse&, battle::InterruptBombDefusingEvent&);
  Result ServeFinishDefusing(Fighter&, const battle::FinishBombDefusingRequest&, battle::FinishBombDefusingResponse&,
                             battle::BombHasBeenDefusedEvent&);
  // Whether he may do anything with it now: the first that is wrong.
  Result Check(const Fighter& fighter, BattleTeam team, std::initializer_list<State> states) const;

  RoundsFlow& _rounds;
  const BombTuning _tuning;
  std::vector<MapPlace> _sites;
  uint8_t _lastBearer = 0;  // they take turns

  int16_t _unit = 0;  // of this round
  State _state = State::None;
  uint8_t _actor = 0;   // who bears, plants or defuses it
  int _finishesAt = 0;  // what he does
  int _explodesAt = 0;
  Grant _lastGrant;
  engine::Vec3 _position;  // where it was planted, or let go
  battle::PackedAngles _rotation;
  battle::DropBombEvent _drop;  // for whoever comes later
};

}  // namespace backend
