#include "backend/battle/modes/ModeTuning.h"

#include "backend/battle/kits/Tuning.h"
#include "engine/storage/Resources.h"
#include "game/core/types/GameModes.h"

using namespace engine;

namespace backend {

namespace {

const Json& ModesDocument() {
  static const Json document = [] {
    std::string text;
    if (!Resources::ReadText("Config/Modes", text)) throw std::runtime_error("Config/Modes is missing");
    return Json::ParseAuthored(text);
  }();
  return document;
}

// From the most general row to the mode's own.
template <class Visit>
void ForEachRow(GameModeType mode, Visit visit) {
  const Json& rows = ModesDocument();
  visit(rows["any"]);
  const Json& own = rows[EnumName(mode)];
  if (const std::string& like = own["like"].Text(); !like.empty()) visit(rows[like]);
  visit(own);
}

RewardTable MakeRewards(GameModeType mode) {
  RewardTable rewards = Tuning::Get().rewards;
  ForEachRow(mode, [&](const Json& row) {
    for (const Json::Member& reward : row["rewards"].Members()) {
      ReadJson(reward.value, TypeOf<RewardData>(), &rewards[ParseEnum<RewardType>(reward.key).value()]);
    }
  });
  // Where everybody fights for himself, the scoreboard goes by points and the victory by kills.
  if (GameModeFacts::Of(mode).sides == GameModeFacts::Sides::AllAgainstAll) {
    for (auto& [deed, reward] : rewards) {
      if (deed != RewardType::Kill) reward.Point = 0;
    }
  }
  return rewards;
}

}  // namespace

void ModeTuning::Read(GameModeType mode, const ClassInfo& type, void* record) {
  ForEachRow(mode, [&](const Json& row) { ReadJson(row, type, record); });
}

const RewardTable& ModeTuning::RewardsOf(GameModeType mode) {
  static std::map<GameModeType, RewardTable> tables;
  const auto found = tables.find(mode);
  return found != tables.end() ? found->second : tables[mode] = MakeRewards(mode);
}

GameModeConfigs ModeTuning::Configs() {
  return {};
}

ENGINE_DESCRIBE(FlowTuning) {
  is.Fields<&FlowTuning::choosing, &FlowTuning::shield, &FlowTuning::boosters, &FlowTuning::killstreaks>();
}

}  // namespace backend
