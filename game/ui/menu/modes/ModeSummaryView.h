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

// A map's picture with its name.
class BattleModeMapItem : public engine::Component {
 public:
  void Fill(const Map& map);
  static void Describe(engine::ClassBuilder<BattleModeMapItem>& is);

 private:
  engine::Ref<engine::Image> _tex;
  engine::Ref<engine::LocalisedText> _mapNameLabel;
};

// What a game mode is about, for how many, how long and where: "Menu/ModeSummary".
class ModeSummaryView : public engine::Component {
 public:
  void Fill(GameModeType mode);
  static void Describe(engine::ClassBuilder<ModeSummaryView>& is);

 private:
  engine::Ref<engine::Image> _modeImage, _bgModeName;
  engine::Ref<engine::Text> _modeNameLabel, _playerCount;
  engine::Ref<engine::LocalisedText> _tipTerm, _timeLocParam;
  engine::Ref<engine::SceneObject> _details;  // there are none of "any mode"
  engine::ListOf<BattleModeMapItem> _mapContent;
};
