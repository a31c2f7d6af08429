#pragma once

#include <string_view>
#include <vector>

#include "engine/render/Visual.h"

// For the model of a weapon: adds colliders to its meshes, and can outline one of them.
class WeaponOutlineView : public engine::Component {
 public:
  void Setup(std::string systemName);
  void SetupWeapon();
  const std::string& SystemName() const { return _systemName; }

  // Outlines the last mesh whose object has this name. If there is none, nothing is outlined.
  void OutlineSelectedPart(std::string_view rendererName);
  void DeselectOutlinedPart();

  static void Describe(engine::ClassBuilder<WeaponOutlineView>& is);

 private:
  struct Known {
    engine::Ref<engine::MeshRenderer> renderer;
    std::vector<engine::Ref<engine::Material>> materials;  // the original materials of the model
  };
  std::vector<Known> _renderersWithColliders;
  std::string _systemName;
};
