#pragma once

#include <string>
#include <vector>

#include "engine/ui/List.h"

namespace engine {
class LocalisedText;
}

// A region to play in. Selecting another one restarts the game.
class ChangeRegionItemV2 : public engine::Component {
 public:
  void Fill(const std::string& region, bool selected);
  void OnClickRegion();

  static void Describe(engine::ClassBuilder<ChangeRegionItemV2>& is);

 private:
  engine::Ref<engine::SceneObject> _active, _inActive;
  engine::Ref<engine::LocalisedText> _name;
  std::string _region;
  double _nextClickTime = 0;  // real seconds since the start of the game
};

// The list of regions, for players with the permission to change theirs. Some of them also see the regions for
// developers.
class ChangeRegionPanelV2 : public engine::Component {
 public:
  static constexpr const char* DEV_REGION = "DEV";

  void Fill();

  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<ChangeRegionPanelV2>& is);

 private:
  engine::ListOf<ChangeRegionItemV2> _grid;
};
