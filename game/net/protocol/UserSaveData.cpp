/*
 * Converts profile changes between tables with numeric keys and typed records, and prints them as
 * text. Plain parts go through the descriptions; ReadRest and WriteRest handle those that vary in
 * format, may hold unknown entries, or carry their id as a table key. These two methods must agree
 * on keys and shapes. Optional parts absent from a message stay unset and are neither written nor
 * printed.
 */
#include "game/net/protocol/UserSaveData.h"

#include "engine/base/Format.h"

using namespace engine;

namespace gamelogic {

namespace {

// Keys of the parts of a save, apart from kGameEventData, which belongs to the table of a single
// game event.
enum Key : uint8_t {
  kMainStat = 1,
  kStatWeaponObjList = 10,
  kStatPlayerTotal = 11,
  kDaily = 20,
  kStatRating = 30,
  kAchievement = 50,
  kEvents = 70,
  kUsedGrenades = 81,
  kUsedBoosters = 82,
  kCircularGameEvents = 119,
  kGameEvents = 120,
  kGameEventData = 123,
};
enum AchievementKey : uint8_t { kAchievementValue = 2, kAchievementComplete = 3 };

// Returns nullopt if the part is missing or has an unknown format.
template <class T>
std::optional<T> ReadKnown(const Dictionary& table, Key key) {
  const Value* value = table.Find(key);
  if (!value || value->IsNull()) return std::nullopt;
  // Only a WireError counts as an unknown format: the part is then dropped and the others can
  // still be read. Other exceptions pass through.
  try {
    return value->As<T>();
  } catch (const WireError&) {
    return std::nullopt;
  }
}

std::string Pairs(const auto& pairs) {
  std::string text;
  // Accepts a map as well as a list of pairs, and leaves a space after each pair: 3 and 2 give
  // "3=>2 ".
  for (const auto& [key, value] : pairs) text += Format("{0}=>{1} ", key, value);
  return text;
}

std::string Joined(const auto& items, std::string_view separator) {
  std::string text;
  for (const auto& item : items) text += ToText(item) + std::string(separator);
  return text;
}

}  // namespace

ENGINE_DESCRIBE(MainStat) {
  // The number, not the position, ties a field to its key: Trop has 8 though it stands before VCur
  // with 4.
  is.OptionalKey<&MainStat::Lvl>(2).TakesAnyNumber();
  is.OptionalKey<&MainStat::Exp>(3).TakesAnyNumber();
  is.OptionalKey<&MainStat::Trop>(8).TakesAnyNumber();
  is.OptionalKey<&MainStat::VCur>(4).TakesAnyNumber();
  is.OptionalKey<&MainStat::RCur>(5).TakesAnyNumber();
  is.OptionalKey<&MainStat::PCur>(6).TakesAnyNumber();
  is.OptionalKey<&MainStat::SCur>(9).TakesAnyNumber();
  is.OptionalKey<&MainStat::TCur>(7).TakesAnyNumber();
  is.OptionalKey<&MainStat::ACur>(10).TakesAnyNumber();
  is.OptionalKey<&MainStat::DCur>(11).TakesAnyNumber();
  is.OptionalKey<&MainStat::FCur>(12).TakesAnyNumber();
}

ENGINE_DESCRIBE(UDaily) {
  is.OptionalKey<&UDaily::Exp>(21).TakesAnyNumber();
  is.OptionalKey<&UDaily::Kill>(22).TakesAnyNumber();
  is.OptionalKey<&UDaily::Flag>(23).TakesAnyNumber();
  is.OptionalKey<&UDaily::CapturePoint>(24).TakesAnyNumber();
  is.OptionalKey<&UDaily::Domination>(25).TakesAnyNumber();
  is.OptionalKey<&UDaily::NutShot>(26).TakesAnyNumber();
  is.OptionalKey<&UDaily::HeadShot>(27).TakesAnyNumber();
  is.OptionalKey<&UDaily::KillAssist>(28).TakesAnyNumber();
}

ENGINE_DESCRIBE(UserStatRating) {
  is.OptionalKey<&UserStatRating::Trop>(37).TakesAnyNumber();
  is.OptionalKey<&UserStatRating::PreviosTrop>(38).TakesAnyNumber();
  is.OptionalKey<&UserStatRating::Lvl>(32).TakesAnyNumber();
  is.OptionalKey<&UserStatRating::Exp>(33).TakesAnyNumber();
  is.OptionalKey<&UserStatRating::Kill>(34).TakesAnyNumber();
  is.OptionalKey<&UserStatRating::Death>(35).TakesAnyNumber();
  is.OptionalKey<&UserStatRating::PTime>(36).TakesAnyNumber();
}

ENGINE_DESCRIBE(Achievement) {
  // No keys here: the id is the key of the enclosing table, so UserSaveData reads and writes
  // achievements itself.
  is.Fields<&Achievement::ID, &Achievement::Value, &Achievement::Complete>();
}

ENGINE_DESCRIBE(GameEvent) {
  is.OptionalKey<&GameEvent::GroupId>(121).TakesAnyNumber();
  is.OptionalKey<&GameEvent::Value>(122).TakesAnyNumber();
  is.Fields<&GameEvent::Data>();
}

void GameEvent::ReadRest(const Dictionary& table) {
  Data = ReadKnown<std::map<int, int>>(table, kGameEventData);
}
void GameEvent::WriteRest(Dictionary& table) const {
  if (Data) table.Set(kGameEventData, *Data);
}

ENGINE_DESCRIBE(UserSaveData) {
  is.OptionalKey<&UserSaveData::MainStat>(kMainStat);
  is.OptionalKey<&UserSaveData::UDaily>(kDaily);
  is.OptionalKey<&UserSaveData::UserStatRating>(kStatRating);
  is.OptionalKey<&UserSaveData::GameEvents>(kGameEvents);
  is.OptionalKey<&UserSaveData::GameEventsCircular>(kCircularGameEvents);
}

void UserSaveData::ReadRest(const Dictionary& table) {
  if (const auto weapons = ReadKnown<Array>(table, kStatWeaponObjList)) {
    WeaponStat.emplace();
    for (const engine::Value& weapon : *weapons) {
      // Entries keep their places: one that is not a table with text keys becomes an empty slot.
      // Three entries with an unreadable second one give statistics, nullopt, statistics.
      const bool isKnown = weapon.Is<Dictionary>() && weapon.As<Dictionary>().KeyType() == ValueType::String;
      WeaponStat->push_back(isKnown ? std::optional(weapon.As<Statistics>()) : std::nullopt);
    }
  }
  PlayerStat = ReadKnown<Statistics>(table, kStatPlayerTotal);
  UsedGrenades = ReadKnown<UsedItems>(table, kUsedGrenades);
  UsedBoosters = ReadKnown<UsedItems>(table, kUsedBoosters);
  if (const engine::Value* isSet = table.Find(kEvents)) {
    // The flag may come as a bool or as a number, where 0 is false and 5, say, is true.
    SystemEvent = isSet->Is<bool>() ? isSet->As<bool>() : isSet->Number<int>() != 0;
  }
  if (const engine::Value* achievements = table.Find(kAchievement)) {
    Achievement.emplace();
    // The outer key is the id: 7 with the entry {2: 40, 3: true} becomes ID 7, Value 40, Complete
    // true. A missing value counts as 0, a missing completion as false.
    for (const auto& [id, value] : achievements->As<Dictionary>()) {
      const auto entry = value.As<Dictionary>();
      Achievement->push_back(
          {id.Number<int>(), entry.GetOr(kAchievementValue, 0), entry.GetOr(kAchievementComplete, false)});
    }
  }
}

void UserSaveData::WriteRest(Dictionary& table) const {
  if (WeaponStat) {
    engine::Array weapons;
    // An empty slot goes out as an empty Value, which ReadRest turns back into nullopt, so
    // positions survive the round trip.
    for (const auto& weapon : *WeaponStat) weapons.Add(weapon ? engine::Value(*weapon) : engine::Value());
    table.Set(kStatWeaponObjList, weapons);
  }
  if (PlayerStat) table.Set(kStatPlayerTotal, *PlayerStat);
  if (UsedGrenades) table.Set(kUsedGrenades, *UsedGrenades);
  if (UsedBoosters) table.Set(kUsedBoosters, *UsedBoosters);
  // False is expressed by leaving the key out, since ReadRest then keeps the default false.
  if (SystemEvent) table.Set(kEvents, true);
  if (Achievement) {
    Table achievements;
    for (const auto& [id, value, isComplete] : *Achievement) {
      achievements.Set(engine::Value(id), Table{{kAchievementValue, value}, {kAchievementComplete, isComplete}});
    }
    table.Set(kAchievement, achievements);
  }
}

std::string UserSaveData::ToString() const {
  std::string text = "[UserSaveData]";
  const auto add = [&text](const std::string& line) { text += "\n" + line; };
  if (MainStat) add(ToText(*MainStat));
  if (UDaily) add(ToText(*UDaily));
  if (UsedGrenades) add("UsedGrenades:" + Pairs(*UsedGrenades));
  if (UsedBoosters) add("UsedBoosters:" + Pairs(*UsedBoosters));
  add(Format("SystemEvent:{0}", SystemEvent));
  if (GameEvents) add("GameEvents:" + Joined(*GameEvents, "; "));
  if (GameEventsCircular) add("GameEventsCircular:" + Joined(*GameEventsCircular, "; "));
  if (UserStatRating) add(ToText(*UserStatRating));
  if (PlayerStat) add("PlayerStat:" + Pairs(*PlayerStat));
  if (WeaponStat) {
    std::string weapons = "WeaponStat:";
    // An empty slot prints nothing, so the text does not show which position a weapon had.
    for (const auto& weapon : *WeaponStat) weapons += weapon ? Pairs(*weapon) : "";
    add(weapons);
  }
  if (Achievement) add("Achievement:" + Joined(*Achievement, ","));
  return text;
}

}  // namespace gamelogic
