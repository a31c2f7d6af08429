#pragma once

#include <functional>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "engine/render/Visual.h"

// Stores the visuals of a model, so that materials and textures can be applied when they have been loaded. Logs an
// error for a destroyed visual and skips it.
class RenderController : public engine::Component {
 public:
  using Filter = std::function<bool(const engine::Visual&)>;
  using Renderers = std::vector<engine::Ref<engine::Visual>>;

  const Renderers& All() const { return _renderers; }
  void SetRenderers(Renderers renderers) { _renderers = std::move(renderers); }
  void FindRendersInChildren();             // finds only active visuals
  void DoFind(const Filter& leftOut = {});  // also finds inactive visuals; skips those for which `leftOut` returns true
  bool ExistReference(const engine::Visual* renderer) const;
  bool IsControllerEmpty() const { return _renderers.empty(); }
  bool IsContainMissingRefs() const { return ExistReference(nullptr); }

  // Replaces the material of all visuals, which then share the new one.
  void ApplyMaterial(engine::Material* material) { ApplyMaterialNameFiltered(material, {}); }
  void ApplyMaterials(std::span<engine::Material* const> materials);
  void ApplyMaterialNameFiltered(engine::Material* material, const Filter& filter);
  // Sets a texture of the visuals' materials. Each visual gets its own copy of its material.
  void SetTexture(std::string_view chanelName, engine::Texture* texture, const Filter& filter = {});

  using MaterialGroups = std::map<std::string, std::vector<engine::Material*>>;  // by name of the shader
  MaterialGroups GetMaterialInstances();
  MaterialGroups GetSharedMaterialInstances() const;

  static void Describe(engine::ClassBuilder<RenderController>& is);

 private:
  std::vector<engine::Visual*> Living(const Filter& filter = {}) const;

  Renderers _renderers;
};
