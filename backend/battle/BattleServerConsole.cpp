/*
 * Turns console input into changes of battle settings and into gifts for the players of a fight.
 * The constructor connects both kinds of input to events: a changed variable is passed on through
 * OnChanged, for Apply to copy into settings, and an action or a gift becomes a text in OnCommand,
 * for Run to carry out. Gift variables are encoded as "variable = item", which TryGive takes apart
 * again.
 */
#include "backend/battle/BattleServerConsole.h"

#include <sstream>

#include "backend/battle/fight/Fight.h"
#include "backend/rules/Catalogue.h"

using namespace engine;

namespace backend {

namespace {

// Picks a random item of the document and returns its number, or 0 if the document has no items.
int AnyItemOf(CRCType document) {
  const std::vector<Json>& items = ItemRecords(document);
  return items.empty() ? 0 : items[Random::Range(0, static_cast<int>(items.size()))]["i"].Int();
}

void DropCases(Fight& fight, Fighter&, const Vec3& place) {
  // An axis of the world, not of the player, so the row does not turn with him.
  const Vec3 apart = Vec3::Right() * 2;
  fight.GetSupplies().AddCase(Supplies::Content::Weapon, AnyItemOf(CRCType::WEAPONS), place + apart);
  fight.GetSupplies().AddCase(Supplies::Content::Killstreak, AnyItemOf(CRCType::KILLSTREAK), place - apart);
}

void PlaceProvisions(Fight& fight, Fighter&, const Vec3& place) {
  const Vec3 apart = Vec3::Right() * 3;
  Supplies& supplies = fight.GetSupplies();
  supplies.AddProvision(Supplies::Provision::Ammo, place - apart);
  supplies.AddProvision(Supplies::Provision::HealthAndArmor, place);
  supplies.AddProvision(Supplies::Provision::Grenade, place + apart, AnyItemOf(CRCType::GRENADES));
}

void PlaceDeathArea(Fight& fight, Fighter&, const Vec3& place) {
  constexpr float kSecondsUntilDeath = 3;
  fight.GetUnits().AddDeathArea({place, Vec3(1.5f, 2, 1.5f)}, BattleTeam::None, kSecondsUntilDeath);
}

void GivePoints(Fight& fight, Fighter& player, const Vec3&) {
  fight.GetKillstreaks().GivePoints(player, 1000);
}

// A type of item that testers can give to players. `variable` is the console variable that takes the item's system
// name, `document` contains the items, and `give` gives one to a player.
constexpr struct Gift {
  std::string_view variable;
  CRCType document;
  bool (*give)(Fight&, Fighter&, int id);

  // Builds the prefix both for sending and for recognising a gift. The constructor pairs kGifts
  // with _gifts by index, so the two must have the same order and length.
  std::string Command() const { return std::string(variable) + " = "; }
} kGifts[] = {{"Killstreak", CRCType::KILLSTREAK,
               [](Fight& fight, Fighter& player, int id) { return fight.GetKillstreaks().Give(player, id); }},
              {"Grenade", CRCType::GRENADES,
               [](Fight& fight, Fighter& player, int id) { return fight.GetProjectiles().GiveGrenade(player, id); }}};

// Returns true as soon as the prefix matches, even if no item has the requested name. The command
// was a gift then, and Run must not treat it as anything else.
bool TryGive(std::string_view command, Fight& fight, Fighter& player) {
  for (const Gift& gift : kGifts) {
    if (!command.starts_with(gift.Command())) continue;
    for (const Json& item : ItemRecords(gift.document)) {
      if (item["sn"].Text() != command.substr(gift.Command().size())) continue;
      gift.give(fight, player, item["i"].Int());
      break;  // only the first match, because it is the basic item; its upgrades have the same system name
    }
    return true;
  }
  return false;
}

constexpr struct {
  std::string_view name;
  void (*grant)(Fight&, Fighter&, const Vec3& ahead);
} kCommands[] = {{"Drop supply cases", &DropCases},
                 {"Place provisions", &PlaceProvisions},
                 {"Place death area", &PlaceDeathArea},
                 {"Give killstreak points", &GivePoints}};

// Returns a function that gives each user his own place, in the order of their first requests. For
// "-3 0 -7", the first user gets x = -3, the second 3 and the third 9, and a user who asks again
// gets the same place. The list of users lives inside the function, so a copy of it continues
// separately. Text that does not start with three numbers gives an empty function.
std::function<std::optional<battle::SpawnTransform>(int)> SpawnPlaces(const std::string& text) {
  Vec3 first;
  if (!(std::istringstream(text) >> first.x >> first.y >> first.z)) return nullptr;
  return [first, users = std::vector<int>()](int user) mutable -> std::optional<battle::SpawnTransform> {
    constexpr float kMetresApart = 6;
    if (user <= 0) return std::nullopt;  // bots spawn as usual
    auto known = std::ranges::find(users, user);
    if (known == users.end()) known = users.insert(users.end(), user);
    return battle::SpawnTransform{first.x + kMetresApart * (known - users.begin()), first.y, first.z};
  };
}

}  // namespace

BattleServerConsole::BattleServerConsole(bool hasBots) : _hasBots("BackendBots", hasBots) {
  const auto pass = [this](auto& variable) {
    variable.OnChanged.Add(this, [this, &variable](const auto&) { OnChanged(variable); });
  };
  pass(_hasBots);
  pass(_botSkill);
  pass(_seconds);
  pass(_kills);
  pass(_spawnPlace);
  for (size_t i = 0; i < _gifts.size(); ++i) {
    _gifts[i].OnChanged.Add(this, [this, i](const std::string& name) {
      // The reset below must not become a command without an item.
      if (name.empty()) return;
      OnCommand(kGifts[i].Command() + name);
      _gifts[i].Set("");  // so that the same item can be given again
    });
  }
  for (const auto& command : kCommands) {
    Console::AddAction(this, std::string(command.name), [this, name = std::string(command.name)] { OnCommand(name); });
  }
}

// Recognises the variable by its address and writes only the matching setting, so the others keep
// their values.
void BattleServerConsole::Apply(const ConsoleVariableBase& changed, BattleSettings& settings) const {
  if (&changed == &_hasBots) settings.bots = _hasBots.Get() ? BattleAIMode::MultiPlayerAI : BattleAIMode::None;
  if (&changed == &_botSkill) settings.botSkill = ParseEnum<BotSkill>(_botSkill.Get());
  if (&changed == &_seconds) settings.battleSeconds = _seconds.Get();
  if (&changed == &_kills) settings.battleKills = _kills.Get();
  if (&changed == &_spawnPlace) settings.spawnPlace = SpawnPlaces(_spawnPlace.Get());
}

void BattleServerConsole::Run(std::string_view command, Fight& fight) {
  constexpr float kMetresAhead = 4;
  // Gift commands are not in this table, so `known` may be the end. The loop tries the gift first
  // and checks for the end before it uses the entry.
  const auto* const known = std::ranges::find(kCommands, command, [](const auto& known) { return known.name; });
  if (!fight.HasBegun()) return;
  for (Fighter& fighter : fight.Fighters()) {
    // Dead fighters have no position to place anything at, and bots receive nothing.
    if (!fighter.life || fighter.IsBot()) continue;
    if (TryGive(command, fight, fighter) || known == std::end(kCommands)) continue;
    // RotY divides a full turn into 256 parts, so 64 means 90 degrees. The heading turns the
    // forward vector, which gives a point four metres in front of the player.
    const float heading = fighter.life->move.RotY * (360.f / 256);
    known->grant(fight, fighter,
                 fighter.life->moveHistory.Place() + Quat::Euler({0, heading, 0}) * Vec3::Forward() * kMetresAhead);
  }
}

}  // namespace backend
