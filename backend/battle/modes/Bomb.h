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
  int fuse = 0;  // time between planting and explosion
  // Whether the bomb is already planted when the round begins. It then explodes when the round's time is up.
  bool isPlaced = false;
  float damage = 0, blast = 0;  // damage at the centre, and radius in metres
  static void Describe(engine::ClassBuilder<BombTuning>& is);
};

// The bomb of a round: Terror plants it at one of the map's sites, Swat defuses it. Terror wins by the explosion or by
// killing all of Swat. Swat wins by defusing or, if no bomb is planted, when the time is up or all of Terror are dead.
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
  bool KeepsRoundOpen() const override { return IsArmed() || IsBeingFinished(_rounds.EndsAt()); }
  std::optional<BattleTeam> WinnerByTime() const override { return BattleTeam::Swat; }

 private:
  using State = battle::BombState;
  using Result = battle::BombModeActionResult;

  bool IsArmed() const { return _state == State::Planted || _state == State::Defusing; }
  // Whether planting or defusing ends before the deadline, and the request to finish it may still be in transit.
  bool IsBeingFinished(int deadline) const;
  Fighter* ChooseBearer();
  void Drop(const battle::Direction& toss, std::optional<uint8_t> bearer, bool isWished);
  void LetGo(Fighter& fighter);
  bool HasLeftWorkPlace() const;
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
  // Checks what all requests require. Returns the first problem, or OK.
  Result Check(const Fighter& fighter, BattleTeam team, std::initializer_list<State> states) const;

  RoundsFlow& _rounds;
  const BombTuning _tuning;
  std::vector<MapPlace> _sites;
  // the last fighter who got the bomb at the start of a round; the players of Terror take turns
  uint8_t _lastBearer = 0;

  int16_t _unit = 0;  // the bomb's unit in this round
  State _state = State::None;
  uint8_t _actor = 0;       // actor number of the fighter who carries, plants or defuses it; 0: nobody
  int _finishesAt = 0;      // when planting or defusing is due to finish
  engine::Vec3 _workPlace;  // position of the site where it is planted, or of the bomb that is defused
  float _workRadius = 0;
  int _explodesAt = 0;
  Grant _lastGrant;
  engine::Vec3 _position;  // where it was planted or dropped
  battle::PackedAngles _rotation;
  battle::DropBombEvent _drop;  // the last drop, for players who join later
};

}  // namespace backend
