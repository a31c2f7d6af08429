#include "game/battle/views/wear/RespawnShaderAnimator.h"

#include "engine/base/Time.h"
#include "game/battle/views/wear/WearSlotsControler.h"

using namespace engine;

void RimSettings::AddRim(Material& material) {
  constexpr float kLeastLight = 2;  // the shade has about 0.6, the sun 3
  material.SetShader(material.Shader() + " Rim");
  material.SetFloat("_LeastLight", kLeastLight);
  material.SetColor("_RimColor", {1, 1, 1});
  SetupMaterial(material, kAtRest, kAtRest);
}

bool RimSettings::HasRim(const Material& material) {
  return material.Shader().find("Rim") != std::string::npos;
}

void RimSettings::SetupMaterial(Material& material, float rimPower, float rimShift) {
  static const MaterialProperty kRimPower = "_RimPower", kRimShift = "_RimShift";
  material.SetFloat(kRimPower, rimPower);
  material.SetFloat(kRimShift, rimShift);
}

// A skin arrives some frames after the spawn, and brings its own materials.
void RespawnShaderAnimator::OnCreate() {
  WearSlotsControler* const slots = GetComponent<WearSlotsControler>();
  if (!slots) return;
  slots->OnModelChanged.Add(this, [this] {
    rimSettings.clear();
    _areMaterialsStale = true;
  });
}

void RespawnShaderAnimator::Init(float respawnTime) {
  ResetMaterials();
  _secondsLeft = respawnTime;
  _areMaterialsStale = true;
  SetEnabled(true);
}

void RespawnShaderAnimator::OnFrame() {
  _secondsLeft -= Time::Delta();
  if (_secondsLeft < 0) return Stop();
  if (std::exchange(_areMaterialsStale, false)) TakeMaterials();
  const float rim = RimSettings::kAtRest + RimPower * (std::sin(Time::Now() * BlinkFrequency) + 1) / 2;
  for (const RimSettings& each : rimSettings) {
    if (each.Renderer) RimSettings::SetupMaterial(each.Renderer->OwnMaterial(each.slot), rim, rim);
  }
}

void RespawnShaderAnimator::OnDisable() {
  _secondsLeft = 0;
  ResetMaterials();
}

void RespawnShaderAnimator::TakeMaterials() {
  for (Visual* visual : Owner().GetComponentsInChildren<Visual>(true)) {
    for (int slot = 0; slot < visual->MaterialCount(); ++slot) {
      Material* const material = visual->SharedMaterial(slot);
      if (!material || !RimSettings::HasRim(*material)) continue;
      rimSettings.push_back({visual, slot, material, material->GetColor("_RimColor")});
      visual->OwnMaterial(slot).SetColor("_RimColor", RimColor);
    }
  }
}

void RespawnShaderAnimator::ResetMaterials() {
  for (const RimSettings& each : rimSettings) {
    if (!each.Renderer || !each.shared) continue;
    if (each.shared == each.Renderer->SharedMaterial(each.slot)) {
      RimSettings::SetupMaterial(*each.shared, RimSettings::kAtRest, RimSettings::kAtRest);  // no copy
      each.shared->SetColor("_RimColor", each.color);
    } else {
      each.Renderer->SetSharedMaterial(each.shared.Get(), each.slot);
    }
  }
  rimSettings.clear();
}

ENGINE_DESCRIBE(RespawnShaderAnimator) {
  is.Fields<&RespawnShaderAnimator::BlinkFrequency, &RespawnShaderAnimator::RimPower,
            &RespawnShaderAnimator::RimColor>();
}
