#pragma once

#include <string_view>
#include <vector>

#include "engine/render/Visual.h"

// On the model of a weapon: makes its meshes ones that a ray can meet, and lets one of them stand out.
class WeaponOutlineView : public engine::Component {
 public:
  void Setup(std::string systemName);
  void SetupWeapon();
  const std::string& SystemName() const { return _systemName; }

  // The last mesh on an object of this name; none where there is none.
  void OutlineSelectedPart(std::string_view rendererName);
  void DeselectOutlinedPart();

  static void Describe(engine::ClassBuilder<WeaponOutlineView>& is);

 private:
  struct Known {
    engine::Ref<engine::MeshRenderer> renderer;
    std::vector<engine::Ref<engine::Material>> materials;  // the model's own
  };
  std::vector<Known> _renderersWithColliders;
  std::string _systemName;
};
