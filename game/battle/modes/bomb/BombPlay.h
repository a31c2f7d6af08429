#pragma once

#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/types/BattleTeam.h"
#include "game/net/battle/modes/ModeStates.h"

// This folder has the modes about a bomb, and the handling of the bomb that they share.

class BattleUnitBase;
class BombInBombGameModeBattleUnitUncontrollable;
class ControlPoint;
class IBattle;
class IBattlePlayer;
class IBombGameModeUI;
namespace battle {
struct BombBaseUniqueEvent;
struct GameModeUniqueOperationResponse;
}  // namespace battle

// The bomb of a battle: who carries it, where it lies, who plants or defuses it. Terror carries and plants it, Swat
// defuses it. The server decides each step. Requests are sent for the local player and for the bots that this client
// runs. The caller starts and interrupts planting and defusing; BombPlay requests the finish when the time has passed.
class BombPlay : public engine::Object {
 public:
  // The server's limits. The client only sends a request if the distance is at least 0.25 m below the maximum.
  struct Parameters {
    float distToPickDroppedBomb = 0, minDefusingDistance = 0;  // metres
    int delayBeforePickBombAfterDropMSec = 0, plantingDurationMSec = 0, defusingDurationMSec = 0;
    // Maximum distance in metres from the planter to the surface on which the bomb will lie.
    float plantSampleDistance = 4;
    bool allSeeTheDroppedBomb = false;  // false: only Terror sees it
  };
  BombPlay(IBattle& battle, const Parameters& parameters);
  ~BombPlay() override;

  // --- For the game mode
  void Init(const engine::Dictionary& commonData);  // reads the bomb sites
  void SetUI(IBombGameModeUI* ui);                  // may be null
  // Creates the round's bomb. It is carried by `bearer`, or planted already if `explodesAt` is given.
  void BeginRound(const battle::BattleUnitDataContract* bomb, std::optional<uint8_t> bearer,
                  std::optional<int> explodesAt = {});
  void Join(const battle::BombModeStateDataDC& state);
  void EndRound();  // interrupts planting and defusing
  void CustomUpdate();
  void ProcessUniqueEvent(const battle::BombBaseUniqueEvent& ev);
  // Returns false if the response does not concern the bomb.
  bool ProcessResponse(const battle::GameModeUniqueOperationResponse& response);

  // --- Requests for the local player or a bot of this client. They return false, and log why, if nothing was sent.
  bool SendDropBombRequest(IBattlePlayer& fighter);
  bool SendPickBombRequest(IBattlePlayer& fighter);
  bool SendPlantBombStartedRequest(IBattlePlayer& fighter);
  bool SendDefuseBombStartedRequest(IBattlePlayer& fighter);
  bool SendInterruptedRequest(IBattlePlayer& fighter);  // stops planting or defusing
  bool IsBusy(const IBattlePlayer& fighter) const;      // whether the fighter is planting or defusing
  bool CanBotPickBombByTime() const;                    // bots wait a moment, so that players can pick the bomb first

  // --- Current state
  // Null if there is no bomb.
  BombInBombGameModeBattleUnitUncontrollable* BombBattleUnit() const { return _bomb.Get(); }
  battle::BombState BombCurrentState() const;
  IBattlePlayer* BombBearer() const;
  IBattlePlayer* BombDefuser() const;
  std::optional<engine::Vec3> BombPosition() const;
  const std::vector<battle::PlaceDC>& PlantingPointsData() const { return _points; }
  // The markers of the bomb sites, by site index.
  const std::vector<engine::Ref<ControlPoint>>& PlantingPoints() const { return _markers; }
  const battle::PlaceDC* ClosestPoint(const engine::Vec3& position) const;  // null if the map has no bomb site
  const battle::PlaceDC* PointAround(const engine::Vec3& position) const;  // the site that contains `position`, or null
  bool IsCloseEnoughToDefuse(const engine::Vec3& position) const;
  float Progress() const;  // progress of the current planting or defusing, 0 to 1
  const Parameters& Rules() const { return _parameters; }

  // --- Events for the HUD and the bots
  engine::Event<IBattlePlayer&> OnBombHasBeenPickedEvent;
  engine::Event<> OnBombHasBeenDroppedEvent;
  // The arguments: the fighter, when the action ends (in battle time), and its duration in milliseconds.
  engine::Event<IBattlePlayer&, int, int> OnPlantHasBeenStartedEvent, OnDefuseHasBeenStartedEvent;
  engine::Event<IBattlePlayer&> OnBombPlantingHasBeenInterruptedEvent, OnBombDefusingHasBeenInterruptedEvent;
  // The arguments: the planter, or null if he has left the battle; and when the bomb explodes, in battle time.
  engine::Event<IBattlePlayer*, int> OnBombHasBeenPlantedEvent;
  engine::Event<IBattlePlayer*> OnBombHasBeenDefusedEvent;
  engine::Event<> OnBombHasBeenExplodedEvent;
  // The server has refused a request of the local player.
  engine::Event<battle::BombModeActionResult> OnRefusedEvent;

 private:
  enum class Work { Planting, Defusing };
  // The planting or defusing by the local player or a bot of this client.
  struct BombAction {
    enum class Phase { AskedToStart, Running, AskedToStop, AskedToFinish };
    engine::Ref<IBattlePlayer> fighter;
    Work work{};
    Phase phase = Phase::AskedToStart;
  };

  IBattlePlayer* PlayerOf(std::optional<uint8_t> actor) const;
  bool Refuse(const char* operation, const char* reason, const IBattlePlayer& fighter) const;
  bool CanBeginAction(const char* operation, battle::BombState wanted, const IBattlePlayer& fighter) const;
  template <class Request>
  bool Ask(IBattlePlayer& fighter, Request request) const;
  bool IsAnyFighterBusy() const { return _action && _action->fighter; }  // false if the fighter has left the battle
  void BeginAction(IBattlePlayer& fighter, Work work);
  void FinishActionInTime();
  void EndAction(const IBattlePlayer& fighter);
  void AbortBodyAction(IBattlePlayer& fighter, Work work) const;
  void InterruptBombAction(Work work);
  engine::Vec3 SamplePlantPosition(const engine::Vec3& position) const;

  // The following functions apply the server's decisions. They ignore players who are not in the battle (null).
  void Pick(IBattlePlayer* bearer);
  void Drop(const battle::Direction& drop, bool wasAsked, std::optional<uint8_t> previousBearer);
  bool StaysInReach(const engine::Vec3& origin, const engine::Vec3& direction, float maxMetres) const;
  void Start(IBattlePlayer* fighter, Work work, int end);
  void Interrupt(IBattlePlayer* fighter, Work work);
  void Plant(const engine::Vec3& position, const engine::Vec3& rotation, std::optional<int> explodesAt,
             IBattlePlayer* planter);
  void Defuse(IBattlePlayer* defuser);
  void OnBattleUnitBlown(BattleUnitBase& unit);

  void ReturnFallenBomb();
  void PickAutomatically();
  void BeginForHeldButton();
  void UpdateDisplay();

  const engine::Ref<IBattle> _battle;
  const Parameters _parameters;
  engine::Ref<IBombGameModeUI> _ui;
  std::vector<battle::PlaceDC> _points;
  std::vector<engine::Ref<ControlPoint>> _markers;
  engine::Ref<BombInBombGameModeBattleUnitUncontrollable> _bomb;
  std::optional<BombAction> _action;
  bool _hasSentPickRequest = false;
  int _whenToRetryHeldButton = 0;
  bool _isRoundOver = false;  // the round is over, and nobody can use the bomb
  int _localPlayerLastBombDropTimeMSec = 0;
  engine::Vec3 _dropOrigin;  // where the last drop started
  std::optional<int> _lastBombDropTimeMSec;
  int _defusingDurationMSec = 0;  // how long the current defuser needs; shorter with a defuse kit
};
