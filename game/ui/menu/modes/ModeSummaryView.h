#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/List.h"
#include "game/core/types/GameModeType.h"

class Map;

namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// A map with its image and name.
class BattleModeMapItem : public engine::Component {
 public:
  void Fill(const Map& map);
  static void Describe(engine::ClassBuilder<BattleModeMapItem>& is);

 private:
  engine::Ref<engine::Image> _tex;
  engine::Ref<engine::LocalisedText> _mapNameLabel;
};

// Describes a game mode, with its number of players, duration and maps (template "Menu/ModeSummary").
class ModeSummaryView : public engine::Component {
 public:
  void Fill(GameModeType mode);
  static void Describe(engine::ClassBuilder<ModeSummaryView>& is);

 private:
  engine::Ref<engine::Image> _modeImage, _bgModeName;
  engine::Ref<engine::Text> _modeNameLabel, _playerCount;
  engine::Ref<engine::LocalisedText> _tipTerm, _timeLocParam;
  engine::Ref<engine::SceneObject> _details;  // hidden for "any mode"
  engine::ListOf<BattleModeMapItem> _mapContent;
};
