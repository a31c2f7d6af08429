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

  // The skins of players who have chosen none.
  static std::array<SkinLoadingInfo, 2> Defaults() {
    return {{{BattleTeam::Swat, "Soviet"}, {BattleTeam::Terror, "Japan"}}};
  }
  // The team whose skin a member of `team` wears. It is always Swat if fighters have only one skin. In modes without
  // teams, all opponents use Terror's, whose red matches the markers over their heads.
  static BattleTeam SkinTeamOf(BattleTeam team) {
    return team == BattleTeam::Swat || Configuration::IsSingleSkinSlot ? BattleTeam::Swat : BattleTeam::Terror;
  }

  std::string ToString() const { return engine::Format("SkinSystemName={0}, SkinTeam={1}", SkinSystemName, SkinTeam); }
  bool operator==(const SkinLoadingInfo&) const = default;
};

// A wear item of the fighter that is not a skin.
struct WearLoadingInfo {
  CCWearType WearType = CCWearType::None;
  std::string SystemName;

  bool operator==(const WearLoadingInfo&) const = default;
};
