/*
 * Holds the rewards of each game mode and league, and answers lookups from the one table that is
 * currently selected. Initialize must come first, then SwitchLeague, and only then can GetReward
 * find anything. Sprite names are independent of this selection and come from a resource file.
 */
#include "game/battle/config/BattleRewardsConfig.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

using namespace engine;

namespace {

struct JSON_RewardItem {
  uint8_t rType = 0;
  std::string Sprite;
  static void Describe(ClassBuilder<JSON_RewardItem>& is);
};
ENGINE_DESCRIBE(JSON_RewardItem) {
  is.Fields<&JSON_RewardItem::rType, &JSON_RewardItem::Sprite>();
}

struct JSON_Rewards {
  std::vector<JSON_RewardItem> d;
  static void Describe(ClassBuilder<JSON_Rewards>& is);
};
ENGINE_DESCRIBE(JSON_Rewards) {
  is.Fields<&JSON_Rewards::d>();
}

// One slot for each possible uint8_t value, so no type can index outside of the array. Types that
// the file does not mention keep an empty name, and if a type occurs twice, the later entry wins.
std::array<std::string, 256> ReadRewardSprites() {
  std::array<std::string, 256> sprites;
  Log::Guard("Config/rewards", [&] {
    std::string text;
    if (!Resources::ReadText("Config/rewards", text)) throw std::runtime_error("the file is missing");
    for (JSON_RewardItem& item : FromJson<JSON_Rewards>(text).d) sprites[item.rType] = std::move(item.Sprite);
  });
  return sprites;
}

}  // namespace

void BattleRewardsConfig::Initialize(RewardTables tables) {
  _allRewards = std::move(tables);
  // The old selection belongs to the old tables, so SwitchLeague must be called again.
  _currentConfig.reset();
}

// Returns false if the game mode has no rewards at all.
bool BattleRewardsConfig::SwitchLeague(GameModeType gameMode, int userLeague) {
  const auto mode = _allRewards.find(gameMode);
  if (mode == _allRewards.end()) {
    if (gameMode != GameModeType::TUTORIAL) {
      Log::Error(
          "[BattleRewardsConfig.SwitchLeague] Can't find league {0} for game mode {1}! Empty rewards list will be "
          "used!",
          userLeague, gameMode);
    }
    // An empty table, unlike no table, makes GetReward report an unknown type instead of a missing
    // configuration.
    _currentConfig.emplace();
    return false;
  }
  const auto& leagues = mode->second;
  // League 0 is the default. With tables for 0 and 3, league 3 gets its own, and league 5 gets
  // that of 0.
  const auto league = leagues.find(leagues.contains(userLeague) ? userLeague : 0);
  if (league != leagues.end()) {
    _currentConfig = league->second;
  } else {
    Log::Error(
        "[BattleRewardsConfig.SwitchLeague] Can't find default league for {0}! It will cause unpredictable behaviour!",
        gameMode);
    _currentConfig.reset();
  }
  return true;
}

// Returns null if no table is selected or the type is not in it, so callers must check the result.
const RewardData* BattleRewardsConfig::GetReward(RewardType type) const {
  if (!_currentConfig) {
    Log::Error("[RewardManager.GetReward] _currentConfig is null. rd={0}", type);
    return nullptr;
  }
  const auto reward = _currentConfig->find(type);
  if (reward != _currentConfig->end()) return &reward->second;
  Log::Error("[RewardManager.GetReward] RewardType:{0} not exist!", type);
  return nullptr;
}

const std::string& BattleRewardsConfig::GetSpriteName(RewardType type) {
  // The file is read at the first call only, and the returned reference stays valid afterwards.
  static const std::array<std::string, 256> sprites = ReadRewardSprites();
  return sprites[static_cast<uint8_t>(type)];
}

std::string RewardHelper::GetNameLocalizationTerm(RewardType type) {
  return Format("Battlescreens/PaktoRewardType.{0}", type);
}

// Each description is stored under the term of its name plus a suffix, so renaming one term means
// renaming both.
std::string RewardHelper::GetDescLocalizationTerm(RewardType type) {
  return GetNameLocalizationTerm(type) + "_desc";
}
