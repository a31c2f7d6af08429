/*
 * Remembers the mesh renderers below its object with their materials, and swaps materials to
 * outline one part. SetupWeapon must run first, because both the search by name and the restoring
 * of materials use the list it fills. It can run again after parts were added: known renderers are
 * skipped, and a current outline is removed.
 */
#include "game/toolbox/weapons/WeaponOutlineView.h"

#include <ranges>

#include "engine/physics/Collider.h"
#include "engine/storage/Resources.h"

using namespace engine;

ENGINE_DESCRIBE(WeaponOutlineView) {}

void WeaponOutlineView::Setup(std::string systemName) {
  _systemName = std::move(systemName);
  SetupWeapon();
}

void WeaponOutlineView::SetupWeapon() {
  for (MeshRenderer* renderer : Owner().GetComponentsInChildren<MeshRenderer>(true)) {
    const auto isSameRenderer = [renderer](const Known& known) { return known.renderer == renderer; };
    // A second pass over a known renderer would add another collider, and could save the outline
    // as its usual material.
    if (std::ranges::any_of(_renderersWithColliders, isSameRenderer)) continue;
    renderer->Owner().AddComponent<MeshCollider>().SetSharedMesh(renderer->SharedMesh());
    Known& added = _renderersWithColliders.emplace_back(Known{renderer});
    for (int slot = 0; slot < renderer->MaterialCount(); ++slot) {
      added.materials.emplace_back(renderer->SharedMaterial(slot));
    }
  }
  DeselectOutlinedPart();
}

void WeaponOutlineView::OutlineSelectedPart(std::string_view rendererName) {
  // Restores the usual materials first, so that the textures read below don't come from an earlier
  // outline.
  DeselectOutlinedPart();
  // New renderers are appended, so the reversed list finds the part that was added last when names
  // repeat.
  const auto newestFirst = _renderersWithColliders | std::views::reverse;
  const auto last = std::ranges::find_if(newestFirst, [&](const Known& known) {
    return known.renderer && known.renderer->Owner().Name() == rendererName;
  });
  if (last == newestFirst.end()) return;
  // The object has one renderer for each level of detail.
  for (MeshRenderer* renderer : last->renderer->Owner().GetComponents<MeshRenderer>()) {
    for (int slot = 0; slot < renderer->MaterialCount(); ++slot) {
      const Material* const usual = renderer->SharedMaterial(slot);
      // Has to be read before the slot is overwritten; the outline then still shows the part's own
      // texture.
      Texture* const usualTexture = usual ? usual->MainTexture() : nullptr;
      renderer->SetSharedMaterial(Resources::Load<Material>("ObjectOutline"), slot);
      renderer->OwnMaterial(slot).SetFloat("_Outline", 0.025f);
      renderer->OwnMaterial(slot).SetMainTexture(usualTexture);
    }
  }
}

void WeaponOutlineView::DeselectOutlinedPart() {
  for (const auto& [renderer, materials] : _renderersWithColliders) {
    // Entries whose renderer is null are passed over.
    for (int slot = 0; renderer && slot < std::ssize(materials); ++slot) {
      renderer->SetSharedMaterial(materials[slot].Get(), slot);
    }
  }
}
