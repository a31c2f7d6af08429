/*
 * Turns the reward text of a level record into Reward values by wrapping it as a JSON array,
 * parsing it and passing each item to Reward::Read. Unknown types and parse errors go to
 * ExceptionAnalytic.
 */
#include "game/records/LevelRewards.h"

#include "engine/json/Json.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/utils/UtilsText.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

std::vector<Reward> ReadLevelRewards(const JSON_NewLvlReward& level) {
  std::vector<Reward> rewards;
  if (level.i.empty()) return rewards;
  try {
    // The whole text is parsed before the first item is handled, so a parse error leaves `rewards`
    // empty, not half filled.
    for (const auto& item : FromJson<JSON_NewLvlSEventRewardsData>(Utils::WrapJsonArray(level.i)).items) {
      const auto reward = Reward::Read(RewardSource::NewLevel, item.it, item.id, item.v);
      if (reward) {
        rewards.push_back(*reward);
      } else {
        ExceptionAnalytic::Instance().AddException(
            Format("[GameNewLvlEvent.ApplyReward(...)] Unknown RewardItemType={0}", item.it));
      }
    }
  } catch (const JsonError& error) {
    ExceptionAnalytic::Instance().AddException(
        Format("[RewardData Exception! Level:{0} i:{1} Msg={2}", level.l, level.i, error.what()));
  }
  return rewards;
}
