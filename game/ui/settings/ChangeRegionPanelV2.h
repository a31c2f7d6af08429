#pragma once

#include <string>
#include <vector>

#include "engine/ui/List.h"

namespace engine {
class LocalisedText;
}

// A region to play in. The game starts anew there.
class ChangeRegionItemV2 : public engine::Component {
 public:
  void Fill(const std::string& region, bool selected);
  void OnClickRegion();

  static void Describe(engine::ClassBuilder<ChangeRegionItemV2>& is);

 private:
  engine::Ref<engine::SceneObject> _active, _inActive;
  engine::Ref<engine::LocalisedText> _name;
  std::string _region;
  double _nextClickTime = 0;  // in real seconds since the start
};

// The regions, for who may choose. Those who may also have the developers' own.
class ChangeRegionPanelV2 : public engine::Component {
 public:
  static constexpr const char* DEV_REGION = "DEV";

  void Fill();

  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<ChangeRegionPanelV2>& is);

 private:
  engine::ListOf<ChangeRegionItemV2> _grid;
};
