#include "game/battle/views/Outfit.h"

#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "game/animation/fighter/FighterFigure.h"
#include "game/core/types/TeamUtils.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/PlayerView.h"

using namespace engine;

namespace {

std::string ModelOf(const std::string& wear) {
  const std::string path = "Models/Wears/" + wear;
  return !wear.empty() && Script::Load(path) ? path : "";
}

}  // namespace

Outfit Outfit::Of(const PlayerView& view, BattleTeam team) {
  const auto nameOf = [&](CCWearType type) { return view[type] ? view[type]->SystemName : ""; };
  return {team, nameOf(Utils::GetWearByTeam(team)), nameOf(CCWearType::Masks), nameOf(CCWearType::Gloves),
          nameOf(CCWearType::Backpacks)};
}

std::string_view Outfit::DefaultSkin(BattleTeam team) {
  return team == BattleTeam::Terror ? "Japan" : "Soviet";
}

void Outfit::PutOn(FighterFigure& figure) const {
  const bool hasSkin = !skin.empty() && Script::Load("Models/Fighters/" + skin);
  if (!hasSkin || !figure.SetSkin(skin)) figure.SetSkin(DefaultSkin(team));
  figure.GetComponent<ModelInstance>()->SetSkin(ModelOf(gloves));
  figure.SetMask(ModelOf(mask));
  figure.SetBackpack(ModelOf(backpack));
}
