#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/core/types/GameModeType.h"
#include "game/core/types/HitZones.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"

// What players do, and which of it counts for a quest, an achievement or the task of an event.

ENGINE_ENUM(QuestType, uint8_t, None = 0, Kill = 1, GameMode = 2, Buy = 3, Use = 5, GameAction = 6);
ENGINE_ENUM(QuestGameActionType, uint8_t, None = 0, PickDroppedWeapon = 1, AchieveBattleMedalReward = 2, CatchFlag = 3,
            ControllPoint = 4);
ENGINE_ENUM(QuestGameType, uint8_t, None = 0, Win = 1, Lose = 2);
// As flags. WithinOneRound: all in one battle. Straight: battles in a row with the same end.
ENGINE_ENUM(QuestExecutionRulesMask, uint8_t, None = 0, WithinOneRound = 1, Straight = 2);
ENGINE_ENUM(QuestUseBuyActionAdditionalType, uint8_t, None = 0, IsUpgrade = 1);

// One thing that a player has done. Only what belongs to its type is told.
struct PlayerAction {
  QuestType Type = QuestType::None;
  GameModeType GameMode = GameModeType::NONE;  // all but Buy

  // Kill: with the ids of the weapon and of all that it was upgraded from.
  ::WeaponType WeaponType = ::WeaponType::NONE;
  std::vector<int> WeaponIDs = {};
  int MapID = 0;
  PlayerHitZone EnemyBodyPart = PlayerHitZone::BASE;
  // GameMode: a battle has ended.
  QuestGameType GameType = QuestGameType::None;
  int PlaceInTeam = 0;  // from 1
  // Buy, Use
  CCItemType ItemType = CCItemType::NONE;
  int ItemID = 0;
  QuestUseBuyActionAdditionalType UseBuyActionAdditional = QuestUseBuyActionAdditionalType::None;
  // GameAction: the value is the kind of a battle's medal.
  QuestGameActionType GameActionType = QuestGameActionType::None;
  int GameActionAdditionalValue = 0;

  // An action travels in the digits of the conditions below, with the first weapon alone.
  int64_t Code() const;
  static PlayerAction Read(int64_t code);
};

// The conditions that a document packs into the digits of one decimal number. What is 0 is no condition.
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
  int GameModeMask = 0;  // any of these GameModeTypes
  int ExecutionRulesMask = 0;

  static QuestConditions Read(int64_t codeID);
  static QuestConditions Read(const std::string& codeID);  // as the documents have it; none in what is no number
  bool Accepts(const PlayerAction& action) const;
  bool Has(QuestExecutionRulesMask rule) const { return (ExecutionRulesMask & static_cast<int>(rule)) != 0; }
};
