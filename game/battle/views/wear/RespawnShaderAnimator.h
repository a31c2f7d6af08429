#pragma once

#include <memory>
#include <vector>

#include "engine/render/Visual.h"

// One material with a rim of light, and what blinks in its place.
struct RimSettings {
  static constexpr float kAtRest = 0.4f;  // of both its strength and its width

  // A fighter's look in a battle: the rim at rest, and enough light to be seen in any shade.
  static void AddRim(engine::Material& material);
  static bool HasRim(const engine::Material& material);
  static void SetupMaterial(engine::Material& material, float rimPower, float rimShift);

  struct Place {
    engine::Ref<engine::Visual> Renderer;
    int slot;
  };
  engine::Ref<engine::Material> atRest;
  std::unique_ptr<engine::Material> blinking;
  std::vector<Place> places;
};

// Lets the rim of light on a body pulse while the shield of his spawn holds.
class RespawnShaderAnimator : public engine::Component {
 public:
  float BlinkFrequency = 10;              // radians a second
  float RimPower = 0.4f;                  // by which it grows
  engine::Color RimColor{1.6f, 3.2f, 4};  // bright enough to be told from across the map

  // Blinks for so many seconds, from the next frame on.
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
