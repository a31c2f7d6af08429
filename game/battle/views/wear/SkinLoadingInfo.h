#pragma once

#include <array>
#include <string>

#include "engine/base/Format.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/ItemTypes.h"

// The skin that a fighter wears in one team.
struct SkinLoadingInfo {
  BattleTeam SkinTeam{0};
  std::string SkinSystemName;

  // What those wear who have no skin of their own.
  static std::array<SkinLoadingInfo, 2> Defaults() {
    return {{{BattleTeam::Swat, "Soviet"}, {BattleTeam::Terror, "Japan"}}};
  }
  // Whose skin a member of this team wears: Swat's also where everybody has only one. Without teams all are foes,
  // and wear the red of the markers over their heads.
  static BattleTeam SkinTeamOf(BattleTeam team) {
    return team == BattleTeam::Swat || Configuration::IsSingleSkinSlot ? BattleTeam::Swat : BattleTeam::Terror;
  }

  std::string ToString() const { return engine::Format("SkinSystemName={0}, SkinTeam={1}", SkinSystemName, SkinTeam); }
  bool operator==(const SkinLoadingInfo&) const = default;
};

// Any other wear of his.
struct WearLoadingInfo {
  CCWearType WearType = CCWearType::None;
  std::string SystemName;

  bool operator==(const WearLoadingInfo&) const = default;
};
