#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/core/types/ControlPointState.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/modes/MoneyBagEvents.h"

// What the game state says of a mode: its common data, which never change in a battle, and where it stands. The modes
// that are missing here have no common data, and a plain ModeStateDataDC. Times are the server's, in milliseconds.
namespace battle {

// --- Places on the map: control points, and the sites where a bomb may be planted

struct PlaceDC {
  uint8_t Index = 0;  // from 0, without a gap
  engine::Vec3 Position;
  float Radius = 0;  // as the server holds everybody to it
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
  BattleTeam Team{0};  // that holds it or is about to; 0: nobody
  ControlPointState CurrentState = ControlPointState::None;
  uint8_t Progress = 0;  // 0 to 100
  static void Describe(engine::ClassBuilder<ControlPointStateData>& is);
};

struct ControlPointsModeStateDataDC {
  GameModeState CurrentGameModeState = GameModeState::None;
  std::map<uint8_t, ControlPointStateData> ControlPointsState;  // by index; only in a round
  int WhenCurStateWillFinish = 0;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<ControlPointsModeStateDataDC>& is);
};

// --- The gun game

// By actor. A player who is missing has no kill yet, and the ladder's first weapon.
struct GunGameModeStateDataDC : ModeStateDataDC {
  std::map<uint8_t, uint8_t> WeaponIndices;
  std::map<uint8_t, uint8_t> KillsCounts;  // with that weapon
  static void Describe(engine::ClassBuilder<GunGameModeStateDataDC>& is);
};

// --- The money bag

struct MoneyBagModeCommonDataDC {
  engine::Vec3 MoneyBagPosition;
  float MoveArcHeight = 0;        // of a new coin's flight
  float BotPatrollingRadius = 0;  // around the bag
  static void Describe(engine::ClassBuilder<MoneyBagModeCommonDataDC>& is);
};

struct MoneyBagModeStateDataDC : ModeStateDataDC {
  std::optional<BattleTeam> CandidateTeamForVictory;
  std::vector<CoinDC> FreeCoins;
  std::map<uint8_t, uint8_t> PickedCoinsOwners;  // from a coin's id to an actor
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

// Of all three modes that have a bomb. What BombCurrentStateData holds goes by the bomb's state: a record below.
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
  std::optional<bool> DroppedByPlayerRequest;  // without, the direction's rotation is in degrees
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
// Defused or exploded.
struct EndedBombStateData {
  engine::Vec3 BombPos;
  static void Describe(engine::ClassBuilder<EndedBombStateData>& is);
};

// In the fast mode, where nobody plants it.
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
