/*
 * Finds the path of a sound by using an enumeration value or taunt number as the index into a
 * table of names. The order of each table must match its enumeration, since a value inserted in
 * only one of them would shift the later sounds.
 */
#include "game/toolbox/effects/SoundNames.h"

#include <span>

namespace {

// Indexed by BattleEventTypes.
constexpr const char* kBattle[] = {"battle_alert",     "battle_dominate",   "battle_enter",  "battle_revenge",
                                   "battle_round_end", "battle_zombi_boss", "death_A",       "gethit_A",
                                   "impact_blood",     "impact_fire",       "impact_freeze", "impact_poison",
                                   "kill_groin_B",     "kill_headshot_A"};
constexpr const char* kChest[] = {"chest_open_firstPart", "chest_open_secondPart", "chest_loot"};
// The null entries keep the other names at their own numbers: 3 gives "Taunts/Taunt3", while 2 and
// 10 give an empty string.
constexpr const char* kTaunts[] = {nullptr,  "Taunt1", nullptr,  "Taunt3", "Taunt4",
                                   "Taunt5", nullptr,  "Taunt7", "Taunt8", "Taunt9"};

std::string PathOf(const char* folder, std::span<const char* const> names, auto key) {
  // A negative key becomes a huge unsigned number, so the one range check below also rejects -1.
  const auto index = static_cast<size_t>(key);
  return index < names.size() && names[index] ? std::string(folder) + names[index] : std::string();
}

}  // namespace

std::string BattleEventSounds::GetSoundByType(BattleEventTypes type) {
  return PathOf("BattleEventSounds/", kBattle, type);
}

// Rewards other than revenge and domination share the death sound, so this overload never returns
// an empty path.
std::string BattleEventSounds::GetSoundByType(RewardType reward) {
  if (reward == RewardType::KillRevenge) return GetSoundByType(BattleEventTypes::BattleRevenge);
  if (reward == RewardType::KillDomination) return GetSoundByType(BattleEventTypes::BattleDominate);
  return GetSoundByType(BattleEventTypes::Death);
}

std::string ChestEventSounds::GetSoundByType(ChestEventTypes type) {
  return PathOf("ChestSounds/", kChest, type);
}

std::string TauntsSounds::GetSound(int tauntId) {
  return PathOf("Taunts/", kTaunts, tauntId);
}
