#pragma once

#include <memory>
#include <vector>

#include "engine/render/Visual.h"

// One material with a rim light, and the blinking copy that replaces it.
struct RimSettings {
  static constexpr float kAtRest = 0.4f;  // default for both strength and width

  // Adds the default rim light, and a minimum brightness, so that the fighter is visible in shadows.
  static void AddRim(engine::Material& material);
  static bool HasRim(const engine::Material& material);
  static void SetupMaterial(engine::Material& material, float rimPower, float rimShift);

  struct Place {
    engine::Ref<engine::Visual> Renderer;
    int slot;
  };
  engine::Ref<engine::Material> originalMaterial;
  std::unique_ptr<engine::Material> blinking;
  std::vector<Place> places;
};

// Makes the rim light of a body pulse during spawn protection.
class RespawnShaderAnimator : public engine::Component {
 public:
  float BlinkFrequency = 10;              // radians per second
  float RimPower = 0.4f;                  // maximum increase of the rim's strength
  engine::Color RimColor{1.6f, 3.2f, 4};  // bright enough to be seen across the map

  // Blinks for `respawnTime` seconds, starting with the next frame.
  void Init(float respawnTime);
  void Stop() { SetEnabled(false); }

  void OnCreate() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<RespawnShaderAnimator>& is);

 private:
  void TakeMaterials();
  RimSettings& SettingsOf(engine::Material& material);
  void ResetMaterials();

  float _secondsLeft = 0;
  bool _areMaterialsStale = false;
  std::vector<RimSettings> rimSettings;
};
