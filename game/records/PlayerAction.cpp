/*
 * Converts player actions to and from decimal codes and decides whether an action meets a quest's
 * conditions. Code and QuestConditions::Read must agree on one layout, from the right: two digits
 * for the execution rules, two for the game mode, two for the hit zone, two extra, four for the
 * id, two for the kind, then the type. The meaning of the middle groups depends on the type, so
 * both switch on it. Accepts compares decoded fields, not codes.
 */
#include "game/records/PlayerAction.h"

#include <algorithm>

#include "engine/base/Parse.h"

using namespace engine;

namespace {

// Only a 0 in `wanted` matches everything: IsAnyOr(0, 5) is true, but IsAnyOr(5, 0) is false.
constexpr bool IsAnyOr(auto wanted, auto value) {
  return static_cast<int>(wanted) == 0 || wanted == value;
}

}  // namespace

// Appends groups from left to right. A kill with weapon type 3, weapon 120, map 4, hit zone 1 and
// mode 2 gives 1 03 0120 04 01 02 00, that is 103012004010200.
int64_t PlayerAction::Code() const {
  const auto code = [this](auto kind, int64_t id, auto extra, auto zone) {
    int64_t digits = static_cast<int>(Type);
    const auto append = [&digits](auto value, int length) {
      const int64_t end = length == 4 ? 10'000 : 100;
      const auto number = static_cast<int64_t>(value);
      // Weapons of killstreaks have negative ids. As they are in no document, their kills count only for their type.
      digits = digits * end + (number >= 0 && number < end ? number : 0);
    };
    append(kind, 2);
    append(id, 4);
    append(extra, 2);
    append(zone, 2);
    append(GameMode, 2);
    // Leaves the two digits of the execution rules at 0, because an action has none.
    return digits * 100;
  };
  switch (Type) {
    case QuestType::Kill:
      // front() needs a weapon in the list, so an empty list is written as id 0.
      return code(WeaponType, WeaponIDs.empty() ? 0 : WeaponIDs.front(), MapID, EnemyBodyPart);
    case QuestType::GameMode:
      // The game type takes the four id digits and the place takes the extra ones;
      // QuestConditions::Read expects them there.
      return code(0, static_cast<int>(GameType), PlaceInTeam, 0);
    case QuestType::Buy:
    case QuestType::Use:
      return code(ItemType, ItemID, UseBuyActionAdditional, 0);
    case QuestType::GameAction:
      return code(GameActionType, 0, GameActionAdditionalValue, 0);
    case QuestType::None:
      return 0;
  }
  return 0;
}

// The execution rules are dropped, and WeaponIDs gets exactly one element, which is 0 if the code
// names no weapon.
PlayerAction PlayerAction::Read(int64_t code) {
  const QuestConditions digits = QuestConditions::Read(code);
  return {.Type = digits.QuestType,
          .GameMode = GameModeType{digits.GameModeMask},
          .WeaponType = digits.WeaponType,
          .WeaponIDs = {digits.WeaponID},
          .MapID = digits.MapID,
          .EnemyBodyPart = digits.EnemyBodyPart,
          .GameType = digits.GameType,
          .PlaceInTeam = digits.MaxPlaceInTeam,
          .ItemType = digits.ItemType,
          .ItemID = digits.ItemID,
          .UseBuyActionAdditional = digits.UseBuyActionAdditional,
          .GameActionType = digits.GameActionType,
          .GameActionAdditionalValue = digits.GameActionAdditionalValue};
}

QuestConditions QuestConditions::Read(int64_t codeID) {
  // Returns `length` decimal digits of the code as a number. `first` is the position of the rightmost of them, counted
  // from the right and starting at 1. For example, block(2, 2) of the code 1234 is 23.
  const auto block = [codeID](int first, int length) {
    const auto power = [](int exponent) {
      int64_t value = 1;
      while (exponent-- > 0) value *= 10;
      return value;
    };
    // The division drops the digits to the right and the remainder cuts off those to the left. For
    // 103012004010200, block(9, 4) is 1030120 % 10000 = 120.
    return static_cast<int>(codeID / power(first - 1) % power(length));
  };
  // The leading :: is needed because the member QuestType hides the enum of the same name.
  QuestConditions is{.QuestType = ::QuestType{static_cast<uint8_t>(block(15, 4))},
                     .GameModeMask = block(3, 2),
                     .ExecutionRulesMask = block(1, 2)};
  const int kind = block(13, 2), id = block(9, 4), extra = block(7, 2);
  switch (is.QuestType) {
    case ::QuestType::Kill:
      is.WeaponType = ::WeaponType{static_cast<uint8_t>(kind)};
      is.WeaponID = id;
      is.MapID = extra;
      is.EnemyBodyPart = PlayerHitZone{static_cast<uint8_t>(block(5, 2))};
      break;
    case ::QuestType::GameMode:
      is.GameType = QuestGameType{static_cast<uint8_t>(id)};
      is.MaxPlaceInTeam = extra;
      break;
    case ::QuestType::Buy:
    case ::QuestType::Use:
      is.ItemType = CCItemType{kind};
      is.ItemID = id;
      is.UseBuyActionAdditional = QuestUseBuyActionAdditionalType{static_cast<uint8_t>(extra)};
      break;
    case ::QuestType::GameAction:
      is.GameActionType = QuestGameActionType{static_cast<uint8_t>(kind)};
      // Other game actions keep 0 here, and Accepts then needs a 0 in the action too.
      if (is.GameActionType == QuestGameActionType::AchieveBattleMedalReward) is.GameActionAdditionalValue = extra;
      break;
    case ::QuestType::None:
      break;
  }
  return is;
}

QuestConditions QuestConditions::Read(const std::string& codeID) {
  // Text that is no number becomes code 0, whose type None accepts no action.
  return Read(ParseNumber<int64_t>(codeID).value_or(0));
}

bool QuestConditions::Accepts(const PlayerAction& action) const {
  if (action.Type != QuestType) return false;
  // The mask is tested bit by bit: mask 6 accepts a mode with the value 2 or 4, and mask 0 accepts
  // all modes.
  const bool isInMode = GameModeMask == 0 || (GameModeMask & static_cast<int>(action.GameMode)) != 0;
  switch (QuestType) {
    case ::QuestType::Kill:
      return isInMode && IsAnyOr(WeaponType, action.WeaponType) && IsAnyOr(MapID, action.MapID) &&
             IsAnyOr(EnemyBodyPart, action.EnemyBodyPart) &&
             (WeaponID == 0 || std::ranges::count(action.WeaponIDs, WeaponID) > 0);
    case ::QuestType::GameMode:
      // The place is an upper limit: 3 accepts places 1, 2 and 3.
      return isInMode && IsAnyOr(GameType, action.GameType) &&
             (MaxPlaceInTeam == 0 || action.PlaceInTeam <= MaxPlaceInTeam);
    // The mode is not tested, because purchases do not set it.
    case ::QuestType::Buy:
      // A quest counts either upgrades or other purchases, never both.
      return IsAnyOr(ItemType, action.ItemType) && IsAnyOr(ItemID, action.ItemID) &&
             UseBuyActionAdditional == action.UseBuyActionAdditional;
    case ::QuestType::Use:
      return isInMode && IsAnyOr(ItemType, action.ItemType) && IsAnyOr(ItemID, action.ItemID);
    // For game actions, 0 does not mean "any": both values must be equal.
    case ::QuestType::GameAction:
      return isInMode && GameActionType == action.GameActionType &&
             GameActionAdditionalValue == action.GameActionAdditionalValue;
    case ::QuestType::None:
      return false;
  }
  return false;
}
