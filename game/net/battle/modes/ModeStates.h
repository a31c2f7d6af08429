#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/core/types/ControlPointState.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/modes/MoneyBagEvents.h"

// A mode's part of the game state: common data, which do not change during a battle, and the current state. Modes that
// are missing here have no common data and use a plain ModeStateDataDC. Times are battle-server time in milliseconds.
namespace battle {

// --- Places on the map: control points and bomb sites

struct PlaceDC {
  uint8_t Index = 0;  // consecutive, from 0
  engine::Vec3 Position;
  float Radius = 0;  // metres; the server checks who is inside
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<PlaceDC>& is);
};

struct PlacesCommonDataDC {
  std::vector<PlaceDC> Places;
  static void Describe(engine::ClassBuilder<PlacesCommonDataDC>& is);
};

// --- Control points

struct ControlPointStateData {
  uint8_t Index = 0;
  BattleTeam Team{0};  // the team that holds or captures the point; 0: none
  ControlPointState CurrentState = ControlPointState::None;
  uint8_t Progress = 0;  // 0 to 100
  static void Describe(engine::ClassBuilder<ControlPointStateData>& is);
};

struct ControlPointsModeStateDataDC {
  GameModeState CurrentGameModeState = GameModeState::None;
  std::map<uint8_t, ControlPointStateData> ControlPointsState;  // by index; only sent during a round
  int WhenCurStateWillFinish = 0;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<ControlPointsModeStateDataDC>& is);
};

// --- The gun game

// Both maps are by actor number. Players without a kill are missing; they still have the first weapon.
struct GunGameModeStateDataDC : ModeStateDataDC {
  std::map<uint8_t, uint8_t> WeaponIndices;
  std::map<uint8_t, uint8_t> KillsCounts;  // kills with the player's current weapon
  static void Describe(engine::ClassBuilder<GunGameModeStateDataDC>& is);
};

// --- The money bag

struct MoneyBagModeCommonDataDC {
  engine::Vec3 MoneyBagPosition;
  float MoveArcHeight = 0;        // height of a new coin's trajectory
  float BotPatrollingRadius = 0;  // radius around the bag in which bots patrol
  static void Describe(engine::ClassBuilder<MoneyBagModeCommonDataDC>& is);
};

struct MoneyBagModeStateDataDC : ModeStateDataDC {
  std::optional<BattleTeam> CandidateTeamForVictory;
  std::vector<CoinDC> FreeCoins;
  std::map<uint8_t, uint8_t> PickedCoinsOwners;  // actor numbers by coin id
  int16_t CurrentRound = 0;
  static void Describe(engine::ClassBuilder<MoneyBagModeStateDataDC>& is);
};

// --- Rounds

struct PickWeaponModeStateDataDC : ModeStateDataDC {
  uint8_t CurrentRound = 0;
  std::optional<bool> WasLastRoundInFirstHalf;
  std::optional<BattleTeam> LastRoundWinnerTeam;
  static void Describe(engine::ClassBuilder<PickWeaponModeStateDataDC>& is);
};

// The state of all three bomb modes. BombCurrentStateData is one of the records below, depending on CurrentBombState.
struct BombModeStateDataDC : ModeStateDataDC {
  uint8_t CurrentRound = 0;
  std::optional<int16_t> BombBattleUnitID;
  std::optional<BombState> CurrentBombState;
  engine::Dictionary BombCurrentStateData;
  std::optional<bool> WasLastRoundInFirstHalf;
  std::optional<BattleTeam> LastRoundWinnerTeam;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<BombModeStateDataDC>& is);
};

struct DroppedBombStateData {
  std::optional<Direction> BombDropDirection;
  // true: BombDropDirection.Rotation is a direction vector; otherwise Euler angles in degrees
  std::optional<bool> DroppedByPlayerRequest;
  std::optional<uint8_t> PreviousBearerActorID;
  static void Describe(engine::ClassBuilder<DroppedBombStateData>& is);
};
struct PickedBombStateData {
  uint8_t BearerActorID = 0;
  static void Describe(engine::ClassBuilder<PickedBombStateData>& is);
};
struct PlantingBombStateData {
  uint8_t BearerActorID = 0;
  int WhenPlantingWillFinishMSec = 0;
  static void Describe(engine::ClassBuilder<PlantingBombStateData>& is);
};
struct PlantedBombStateData {
  int WhenBombWillExplodeMSec = 0;
  engine::Vec3 PlantedBombPosition;
  PackedAngles PlantedBombRotation;
  static void Describe(engine::ClassBuilder<PlantedBombStateData>& is);
};
struct DefusingBombStateData : PlantedBombStateData {
  uint8_t DefuserActorID = 0;
  int WhenDefusingWillFinishMSec = 0;
  static void Describe(engine::ClassBuilder<DefusingBombStateData>& is);
};
// The state of a bomb that was defused or has exploded.
struct EndedBombStateData {
  engine::Vec3 BombPos;
  static void Describe(engine::ClassBuilder<EndedBombStateData>& is);
};

// The state of the bomb in the mode CS_BOMB_FAST. There, the bomb is already planted when a round starts.
struct PlacedBombStateData {
  int WhenBombWillExplodeMSec = 0;
  std::optional<BattleUnitDataContract> BombBattleUnitData;
  static void Describe(engine::ClassBuilder<PlacedBombStateData>& is);
};
struct PlacedBombDefusingStateData : PlacedBombStateData {
  uint8_t DefuserActorID = 0;
  int WhenDefusingWillFinishMSec = 0;
  static void Describe(engine::ClassBuilder<PlacedBombDefusingStateData>& is);
};

}  // namespace battle
