/*
 * Makes the rim light pulse by swapping shared materials for blinking copies and putting the
 * originals back at the end. Init and model changes only mark the materials as stale; the next
 * OnFrame looks them up, then writes the pulse to the copies. Stop, or any other disabling, ends
 * in OnDisable, which restores the originals.
 */
#include "game/battle/views/wear/RespawnShaderAnimator.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "game/battle/views/wear/WearSlotsControler.h"

using namespace engine;

void RimSettings::AddRim(Material& material) {
  constexpr float kLeastLight = 2;  // minimum brightness; shadows have about 0.6, sunlight 3
  // HasRim recognises a material by this suffix in the shader's name.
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

// Looks up the materials again whenever the model changes, because the skin is loaded a few frames after the spawn, and
// has its own materials.
void RespawnShaderAnimator::OnCreate() {
  WearSlotsControler* const slots = GetComponent<WearSlotsControler>();
  if (!slots) return;
  slots->OnModelChanged.Add(this, [this] {
    ResetMaterials();
    _areMaterialsStale = true;
  });
}

void RespawnShaderAnimator::Init(float respawnTime) {
  // Puts the originals back first, or a restart during blinking would take the copies for
  // originals.
  ResetMaterials();
  _secondsLeft = respawnTime;
  _areMaterialsStale = true;
  SetEnabled(true);
}

void RespawnShaderAnimator::OnFrame() {
  _secondsLeft -= Time::Delta();
  if (_secondsLeft < 0) return Stop();
  if (std::exchange(_areMaterialsStale, false)) TakeMaterials();
  // The sine is mapped to 0..1, so with the default fields the rim moves between 0.4 and 0.8,
  // about once in 0.63 seconds.
  const float rim = RimSettings::kAtRest + RimPower * (std::sin(Time::Now() * BlinkFrequency) + 1) / 2;
  for (const RimSettings& each : rimSettings) RimSettings::SetupMaterial(*each.blinking, rim, rim);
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
      RimSettings& settings = SettingsOf(*material);
      settings.places.push_back({visual, slot});
      visual->SetSharedMaterial(settings.blinking.get(), slot);
    }
  }
}

// Returns one copy per original, shared by all its places, so each copy is updated once per frame.
// The reference is valid only until the next call, which may grow the vector.
RimSettings& RespawnShaderAnimator::SettingsOf(Material& material) {
  const auto known =
      std::ranges::find(rimSettings, &material, [](const RimSettings& each) { return each.originalMaterial.Get(); });
  if (known != rimSettings.end()) return *known;
  RimSettings& made = rimSettings.emplace_back(RimSettings{&material, std::make_unique<Material>(material)});
  made.blinking->SetColor("_RimColor", RimColor);
  return made;
}

void RespawnShaderAnimator::ResetMaterials() {
  for (const RimSettings& each : rimSettings) {
    for (const auto& [visual, slot] : each.places) {
      // A slot that has received another material in the meantime is left alone.
      if (visual && visual->SharedMaterial(slot) == each.blinking.get()) {
        visual->SetSharedMaterial(each.originalMaterial.Get(), slot);
      }
    }
  }
  // Destroys the copies, so it must come after the slots have let go of them.
  rimSettings.clear();
}

ENGINE_DESCRIBE(RespawnShaderAnimator) {
  is.Fields<&RespawnShaderAnimator::BlinkFrequency, &RespawnShaderAnimator::RimPower,
            &RespawnShaderAnimator::RimColor>();
}
