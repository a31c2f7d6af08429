#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/wire/Record.h"

// The changes that the game-logic server has just made to the player's profile. Numbers are differences to add, not new
// totals.
namespace gamelogic {

struct MainStat {
  int Lvl = 0, Exp = 0, Trop = 0, VCur = 0, RCur = 0, PCur = 0, SCur = 0, TCur = 0, ACur = 0, DCur = 0, FCur = 0;
  bool operator==(const MainStat&) const = default;
  static void Describe(engine::ClassBuilder<MainStat>& is);
};

struct UDaily {
  int Exp = 0, Kill = 0, Flag = 0, CapturePoint = 0, Domination = 0, NutShot = 0, HeadShot = 0, KillAssist = 0;
  static void Describe(engine::ClassBuilder<UDaily>& is);
};

struct UserStatRating {
  int Trop = 0, PreviosTrop = 0;
  int16_t Lvl = 0;
  int Exp = 0;
  int16_t Kill = 0, Death = 0;
  int PTime = 0;
  static void Describe(engine::ClassBuilder<UserStatRating>& is);
};

struct Achievement {
  int ID = 0;
  int Value = 0;
  bool Complete = false;
  static void Describe(engine::ClassBuilder<Achievement>& is);
};

struct GameEvent {
  int GroupId = 0;
  int Value = 0;
  std::optional<std::map<int, int>> Data;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<GameEvent>& is);
};

struct UserSaveData {
  using Statistics = std::map<std::string, engine::Value>;
  using UsedItems = std::vector<std::pair<int16_t, int16_t>>;  // item id, and the number used

  // Each optional field is empty if the server has not changed that part of the profile.
  std::optional<gamelogic::MainStat> MainStat;
  std::optional<std::vector<std::optional<Statistics>>> WeaponStat;
  std::optional<Statistics> PlayerStat;
  std::optional<gamelogic::UDaily> UDaily;
  std::optional<gamelogic::UserStatRating> UserStatRating;
  std::optional<std::vector<gamelogic::Achievement>> Achievement;
  std::optional<UsedItems> UsedGrenades, UsedBoosters;
  bool SystemEvent = false;
  std::optional<std::vector<GameEvent>> GameEvents, GameEventsCircular;

  std::string ToString() const;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<UserSaveData>& is);
};

}  // namespace gamelogic
