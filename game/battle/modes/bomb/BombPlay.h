#pragma once

#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/types/BattleTeam.h"
#include "game/net/battle/modes/ModeStates.h"

// This folder has the modes about a bomb, and what is done with it in all of them.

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
// defuses it. The server decides each step. What is asked here is asked for the local player, or for a bot that this
// client runs: an action is begun and broken off by whoever acts for him, and finished by itself when its time has
// passed.
class BombPlay : public engine::Object {
 public:
  // As the server holds everybody to them; whoever asks keeps a quarter of a metre away from its limits.
  struct Parameters {
    float distToPickDroppedBomb = 0, minDefusingDistance = 0;  // metres
    int delayBeforePickBombAfterDropMSec = 0, plantingDurationMSec = 0, defusingDurationMSec = 0;
    float plantSampleDistance = 4;      // metres from the planter to the surface on which it will lie
    bool allSeeTheDroppedBomb = false;  // else Terror alone
  };
  BombPlay(IBattle& battle, const Parameters& parameters);
  ~BombPlay() override;

  // --- Driven by its mode
  void Init(const engine::Dictionary& commonData);  // where it may be planted
  void SetUI(IBombGameModeUI* ui);                  // null: nothing is shown
  // A round's new bomb, in its bearer's hands or lying planted until `explodesAt`.
  void BeginRound(const battle::BattleUnitDataContract* bomb, std::optional<uint8_t> bearer,
                  std::optional<int> explodesAt = {});
  void Join(const battle::BombModeStateDataDC& state);
  void EndRound();  // whatever goes on with it is over
  void CustomUpdate();
  void ProcessUniqueEvent(const battle::BombBaseUniqueEvent& ev);
  // False for an answer to something else.
  bool ProcessResponse(const battle::GameModeUniqueOperationResponse& response);

  // --- What a fighter of this client does. False: it was not asked, and the log says why.
  bool SendDropBombRequest(IBattlePlayer& fighter);
  bool SendPickBombRequest(IBattlePlayer& fighter);
  bool SendPlantBombStartedRequest(IBattlePlayer& fighter);
  bool SendDefuseBombStartedRequest(IBattlePlayer& fighter);
  bool SendInterruptedRequest(IBattlePlayer& fighter);  // of whichever he does
  bool IsBusy(const IBattlePlayer& fighter) const;      // with either
  bool CanBotPickBombByTime() const;                    // it has lain there for a moment

  // --- As it stands
  BombInBombGameModeBattleUnitUncontrollable* BombBattleUnit() const { return _bomb.Get(); }  // null: there is none
  battle::BombState BombCurrentState() const;
  IBattlePlayer* BombBearer() const;
  IBattlePlayer* BombDefuser() const;
  std::optional<engine::Vec3> BombPosition() const;
  const std::vector<battle::PlaceDC>& PlantingPointsData() const { return _points; }
  const std::vector<engine::Ref<ControlPoint>>& PlantingPoints() const { return _markers; }  // by their index
  const battle::PlaceDC* ClosestPoint(const engine::Vec3& position) const;                   // null: there is none
  const battle::PlaceDC* PointAround(const engine::Vec3& position) const;  // in which one may plant now; or null
  bool IsCloseEnoughToDefuse(const engine::Vec3& position) const;
  float Progress() const;  // of the planting or defusing that goes on, from 0 to 1
  const Parameters& Rules() const { return _parameters; }

  // --- What happens, for the display and the bots
  engine::Event<IBattlePlayer&> OnBombHasBeenPickedEvent;
  engine::Event<> OnBombHasBeenDroppedEvent;
  engine::Event<IBattlePlayer&, int, int> OnPlantHasBeenStartedEvent,
      OnDefuseHasBeenStartedEvent;  // its end, its length
  engine::Event<IBattlePlayer&> OnBombPlantingHasBeenInterruptedEvent, OnBombDefusingHasBeenInterruptedEvent;
  // The planter, who may have left, and when it explodes.
  engine::Event<IBattlePlayer*, int> OnBombHasBeenPlantedEvent;
  engine::Event<IBattlePlayer*> OnBombHasBeenDefusedEvent;
  engine::Event<> OnBombHasBeenExplodedEvent;
  // The server has refused an action of the local player.
  engine::Event<battle::BombModeActionResult> OnRefusedEvent;

 private:
  enum class Work { Planting, Defusing };
  // What a fighter of this client does with it.
  struct BombAction {
    enum class Phase { AskedToStart, Running, AskedToStop, AskedToFinish };
    engine::Ref<IBattlePlayer> fighter;
    Work work{};
    Phase phase = Phase::AskedToStart;
  };

  IBattlePlayer* PlayerOf(std::optional<uint8_t> actor) const;
  bool Refuse(const char* operation, const char* reason, const IBattlePlayer& fighter) const;
  bool MayBegin(const char* operation, battle::BombState wanted, const IBattlePlayer& fighter) const;
  template <class Request>
  bool Ask(IBattlePlayer& fighter, Request request) const;
  bool IsAnyBusy() const { return _action && _action->fighter; }  // one who has left is not
  void BeginAction(IBattlePlayer& fighter, Work work);
  void FinishActionInTime();
  void EndAction(const IBattlePlayer& fighter);
  void AbortBody(IBattlePlayer& fighter, Work work) const;
  void FreeBomb(Work work);
  engine::Vec3 SamplePlantPosition(const engine::Vec3& position) const;

  // What is told of somebody who is not here changes nothing.
  void Pick(IBattlePlayer* bearer);
  void Drop(const engine::Vec3& origin, const engine::Vec3& direction, std::optional<uint8_t> previousBearer);
  void Start(IBattlePlayer* fighter, Work work, int end);
  void Interrupt(IBattlePlayer* fighter, Work work);
  void Plant(const engine::Vec3& position, const engine::Vec3& rotation, std::optional<int> explodesAt,
             IBattlePlayer* planter);
  void Defuse(IBattlePlayer* defuser);
  void OnBattleUnitBlown(BattleUnitBase& unit);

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
  bool _isDecided = false;  // the round: nothing that is done with the bomb counts any more
  int _localPlayerLastBombDropTimeMSec = 0;
  std::optional<int> _lastBombDropTimeMSec;
  int _defusingDurationMSec = 0;  // of the defuser who is at it: a kit makes it shorter
};
