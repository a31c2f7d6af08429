#pragma once

#include <vector>

#include "engine/ui/List.h"
#include "game/core/types/GameModeType.h"
#include "game/maps/settings/Map.h"
#include "game/uikit/PopupInfoV2.h"

class GameModesGridV2;
namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// Base of the popups in which the owner of a squad chooses its type, its mode and its map. A popup passes the chosen
// value as its closing data, and also closes when the squad ends.
class SquadChoicePopup : public PopupInfoV2 {
 public:
  void OnCreate() override;
};

class SelectSquadLobbyTypePopup : public SquadChoicePopup {
 public:
  static constexpr PopupType kType = PopupType::SelectSquadLobbyTypePopup;
  static constexpr const char* LOBBY_TYPE_CHANGED = "LOBBY_TYPE_CHANGED";

  void OnOpenLobbyTypeSelected();
  void OnPrivateLobbyTypeSelected();
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<SelectSquadLobbyTypePopup>& is);
};

class SelectSquadGameModePopup : public SquadChoicePopup {
 public:
  static constexpr PopupType kType = PopupType::SelectSquadGameModePopup;
  static constexpr const char* GAME_TYPE_CHOOSED = "GAME_TYPE_CHOOSED";

  void Fill(GameModeType mode);
  // Closes the popup and confirms the selected mode. There is no way to close it without a choice.
  void OnSelectGameModeBtnClicked();
  void OnCloseBtnClicked() override { OnSelectGameModeBtnClicked(); }
  static void Describe(engine::ClassBuilder<SelectSquadGameModePopup>& is);

 private:
  engine::Ref<GameModesGridV2> _gameModesGrid;
};

class SelectSquadMapPopupScrollItem : public engine::Component {
 public:
  void Fill(const MapPtr& map, bool isSelected, engine::Callback<const MapPtr&> onItemClicked);
  void OnItemClicked();
  static void Describe(engine::ClassBuilder<SelectSquadMapPopupScrollItem>& is);

 private:
  engine::Ref<engine::Image> _tex;
  engine::Ref<engine::LocalisedText> _mapNameLabel, _lockRankValue;
  engine::Ref<engine::SceneObject> _selection, _lockedState;
  engine::Callback<const MapPtr&> _onItemClicked;
  MapPtr _map;
};

class SelectSquadMapPopup : public SquadChoicePopup {
 public:
  static constexpr PopupType kType = PopupType::SelectSquadMapPopup;
  static constexpr const char* MAP_CHANGED = "MAP_CHANGED";

  void Fill(const std::vector<MapPtr>& maps, const MapPtr& selectedMap);
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<SelectSquadMapPopup>& is);

 private:
  engine::ListOf<SelectSquadMapPopupScrollItem> _content;
};
