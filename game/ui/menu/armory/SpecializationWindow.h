#pragma once

#include "game/ui/menu/armory/WearsWindowV2.h"

// Gloves, boots and headsets: what makes a fighter hit harder, bear more or gain more. A row for each, from common to
// epic.
class SpecializationWindow : public WearSelectWindowV2 {
 public:
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SpecializationWindow>& is);

 protected:
  void Fill() override;

 private:
  std::optional<KitWatch> _kit;
};
