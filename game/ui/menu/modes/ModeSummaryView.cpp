/*
 * Fills the panel that presents one game mode, with the look from ModeLook and one row for each
 * map that MapList allows. Fill sets all the parts again, so the same panel can switch from one
 * mode to another without leftovers.
 */
#include "game/ui/menu/modes/ModeSummaryView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/assets/Ico.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/MapList.h"
#include "game/ui/menu/modes/ModeLook.h"

using namespace engine;

ENGINE_DESCRIBE(BattleModeMapItem) {
  is.Fields<&BattleModeMapItem::_tex, &BattleModeMapItem::_mapNameLabel>();
}

void BattleModeMapItem::Fill(const Map& map) {
  _tex->SetSprite(map.Ico().Sprite());
  _mapNameLabel->SetTerm(map.NameLocTerm());
}

ENGINE_DESCRIBE(ModeSummaryView) {
  using Self = ModeSummaryView;
  is.Fields<&Self::_modeImage, &Self::_bgModeName, &Self::_modeNameLabel, &Self::_playerCount, &Self::_tipTerm,
            &Self::_timeLocParam, &Self::_details, &Self::_mapContent>();
}

void ModeSummaryView::Fill(GameModeType mode) {
  const ModeLook& look = ModeLook::Of(mode);
  _modeImage->SetSprite(ModeLook::Icon(mode));
  _bgModeName->SetColor(look.color);
  _modeNameLabel->SetColor(look.textColor);
  LocalisedText::Of(*_modeNameLabel).SetTerm(GameModeTypeUtils::GameModeLocaliaztionTerm(mode));
  _tipTerm->SetTerm(ModeLook::DescriptionTerm(mode));

  // The steps below run for NONE too, whose table row supplies "10" and "~5".
  _details->SetActive(mode != GameModeType::NONE);
  _playerCount->SetText(look.players);
  _timeLocParam->SetParameter("MINUTE", look.minutes);
  const std::vector<MapPtr> maps = MapList::GetAllowedMaps(mode);
  // The lambda refers to the local `maps`, so the rows must be filled before this method returns.
  FillList(_mapContent, static_cast<int>(maps.size()),
           [&](int index, BattleModeMapItem& row) { row.Fill(*maps[index]); });
}
