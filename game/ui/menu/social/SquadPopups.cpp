#include "game/ui/menu/social/SquadPopups.h"

#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/assets/Ico.h"
#include "game/social/SquadController.h"
#include "game/ui/menu/modes/GameModesGridV2.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(SelectSquadLobbyTypePopup) {
  using Self = SelectSquadLobbyTypePopup;
  is.Base<PopupInfoV2>();
  is.Methods<&Self::OnOpenLobbyTypeSelected, &Self::OnPrivateLobbyTypeSelected>();
}
ENGINE_DESCRIBE(SelectSquadGameModePopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&SelectSquadGameModePopup::_gameModesGrid>();
  is.Methods<&SelectSquadGameModePopup::OnSelectGameModeBtnClicked>();
}
ENGINE_DESCRIBE(SelectSquadMapPopupScrollItem) {
  using Self = SelectSquadMapPopupScrollItem;
  is.Fields<&Self::_tex, &Self::_mapNameLabel, &Self::_lockRankValue, &Self::_selection, &Self::_lockedState>();
  is.Methods<&Self::OnItemClicked>();
}
ENGINE_DESCRIBE(SelectSquadMapPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&SelectSquadMapPopup::_content>();
}

void SquadChoicePopup::OnCreate() {
  SquadController::Instance().OnLocalUserLeftEvent.Add(this, [this](bool) { Destroy(); });
}

void SelectSquadLobbyTypePopup::OnOpenLobbyTypeSelected() {
  Destroy(LOBBY_TYPE_CHANGED, Squad::LobbyType::Open);
}
void SelectSquadLobbyTypePopup::OnPrivateLobbyTypeSelected() {
  Destroy(LOBBY_TYPE_CHANGED, Squad::LobbyType::Private);
}

void SelectSquadGameModePopup::Fill(GameModeType mode) {
  _gameModesGrid->SelectedMode = mode;
  _gameModesGrid->SelectMode(mode);
}
void SelectSquadGameModePopup::OnSelectGameModeBtnClicked() {
  Destroy(GAME_TYPE_CHOOSED, _gameModesGrid->SelectedMode);
}

void SelectSquadMapPopupScrollItem::Fill(const MapPtr& map, bool isSelected, Callback<const MapPtr&> onItemClicked) {
  _map = map;
  _onItemClicked = std::move(onItemClicked);
  _tex->SetSprite(map->IsDefault() ? SpriteAtlasCache::Sign("Globe") : map->Ico().Sprite());
  _tex->SetAlpha(map->IsDefault() ? 0.25f : 1);
  _mapNameLabel->SetTerm(map->NameLocTerm());
  _selection->SetActive(isSelected);
  _lockedState->SetActive(map->IsLocked());
  _lockRankValue->SetParameter("VALUE", ToText(map->NeedLvl));
}

void SelectSquadMapPopupScrollItem::OnItemClicked() {
  if (!_map->IsLocked()) _onItemClicked(_map);
}

void SelectSquadMapPopup::Fill(const std::vector<MapPtr>& maps, const MapPtr& selectedMap) {
  FillList(_content, static_cast<int>(maps.size()), [&](int index, SelectSquadMapPopupScrollItem& row) {
    row.Fill(maps[index], selectedMap && *maps[index] == *selectedMap,
             {this, [this](const MapPtr& map) { Destroy(MAP_CHANGED, map); }});
  });
}
