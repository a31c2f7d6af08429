#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/core/types/GameModeType.h"
#include "game/core/types/HitZones.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"

// Actions of players that can count for quests, achievements and the tasks of events.

ENGINE_ENUM(QuestType, uint8_t, None = 0, Kill = 1, GameMode = 2, Buy = 3, Use = 5, GameAction = 6);
ENGINE_ENUM(QuestGameActionType, uint8_t, None = 0, PickDroppedWeapon = 1, AchieveBattleMedalReward = 2, CatchFlag = 3,
            ControllPoint = 4);
ENGINE_ENUM(QuestGameType, uint8_t, None = 0, Win = 1, Lose = 2);
// How a quest must be completed (flags). WithinOneRound: in a single battle. Straight: in consecutive battles with the
// same result.
ENGINE_ENUM(QuestExecutionRulesMask, uint8_t, None = 0, WithinOneRound = 1, Straight = 2);
ENGINE_ENUM(QuestUseBuyActionAdditionalType, uint8_t, None = 0, IsUpgrade = 1);

// An action of a player. Only the fields for its type are set.
struct PlayerAction {
  QuestType Type = QuestType::None;
  GameModeType GameMode = GameModeType::NONE;  // for all types except Buy

  // Only for Kill. WeaponIDs has the weapon and all weapons from which it was upgraded.
  ::WeaponType WeaponType = ::WeaponType::NONE;
  std::vector<int> WeaponIDs = {};
  int MapID = 0;
  PlayerHitZone EnemyBodyPart = PlayerHitZone::BASE;
  // Only for GameMode, which reports the end of a battle.
  QuestGameType GameType = QuestGameType::None;
  int PlaceInTeam = 0;  // 1 is the best
  // Only for Buy and Use.
  CCItemType ItemType = CCItemType::NONE;
  int ItemID = 0;
  QuestUseBuyActionAdditionalType UseBuyActionAdditional = QuestUseBuyActionAdditionalType::None;
  // Only for GameAction. For a battle medal, GameActionAdditionalValue is the type of the medal.
  QuestGameActionType GameActionType = QuestGameActionType::None;
  int GameActionAdditionalValue = 0;

  // Packs the action into a number with the format of QuestConditions. Includes only the first weapon.
  int64_t Code() const;
  static PlayerAction Read(int64_t code);
};

// The conditions of a quest or achievement. Documents contain them as one decimal number, and each field is a group of
// its digits. A field that is 0 is no condition.
struct QuestConditions {
  ::QuestType QuestType = ::QuestType::None;
  ::WeaponType WeaponType = ::WeaponType::NONE;
  int WeaponID = 0, MapID = 0;
  PlayerHitZone EnemyBodyPart = PlayerHitZone::BASE;
  QuestGameType GameType = QuestGameType::None;
  int MaxPlaceInTeam = 0;
  CCItemType ItemType = CCItemType::NONE;
  int ItemID = 0;
  QuestUseBuyActionAdditionalType UseBuyActionAdditional = QuestUseBuyActionAdditionalType::None;
  QuestGameActionType GameActionType = QuestGameActionType::None;
  int GameActionAdditionalValue = 0;
  int GameModeMask = 0;  // bits of the accepted modes (GameModeType)
  int ExecutionRulesMask = 0;

  static QuestConditions Read(int64_t codeID);
  static QuestConditions Read(const std::string& codeID);  // returns no conditions if the text is not a number
  bool Accepts(const PlayerAction& action) const;
  bool Has(QuestExecutionRulesMask rule) const { return (ExecutionRulesMask & static_cast<int>(rule)) != 0; }
};
