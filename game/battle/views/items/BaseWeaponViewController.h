#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "game/battle/contracts/IWeaponView.h"
#include "game/battle/views/items/parts/EmissionAnimator.h"
#include "game/battle/views/items/parts/WeaponSlotController.h"
#include "game/core/types/BattleTeam.h"

// This folder has components for the models of held items. They show and play what an item does, but do not know its
// rules. The templates with these components are created in ../makers/.

namespace engine {
class Animator;
class Material;
}  // namespace engine
class ICharacterContainer;
class MeshSetAsset;
class PaintsAsset;

// Base class for the models of weapons, with their parts and skin. It declares every call that a weapon makes. The
// default implementations do nothing; each kind of view overrides those that it can show.
class BaseWeaponViewController : public engine::Component, public IWeaponView, public IPoolObject {
 public:
  using Done = engine::Callback<>;

  void SetWeaponInfo(const std::string& systemName, ::WeaponType weaponType);
  std::string SystemName;
  ::WeaponType WeaponType = ::WeaponType::NONE;

  bool isZoomEnabled = true, isAutoshotEnabled = true;
  bool needBoltAfterShot = false;
  engine::Vec3 RotationCorrection;  // degrees, applied while aiming
  // Position of the over-the-shoulder camera while aiming, relative to the sight.
  engine::Vec3 CameraZoomOffset{0, 0, -0.33f};
  engine::Ref<engine::SceneObject> CustomShotRaycastOrigin;
  engine::Ref<RenderController> renderController;
  engine::Ref<WeaponSlotController> slotController;

  BaseWeaponViewController& View() override { return *this; }
  std::optional<BoltRatios> FirstLookBoltRatios() const override { return {}; }
  bool NeedBoltAfterShot() const override { return needBoltAfterShot; }
  bool IsAutoshotEnabled() const override { return isAutoshotEnabled; }
  bool IsZoomEnabled() const override { return isZoomEnabled; }
  int Layer() const override { return Owner().Layer(); }

  // --- Called once for each weapon that uses the model
  void SetWeapon(BattleWeapon*) override {}
  virtual void InitSkin() {}
  virtual void OnAttachToCharacter(const ICharacterContainer&) {}
  void InitAudioSource(engine::AudioSource* audio) { weaponAudioSource = audio; }

  // --- Parts. A skin counts as a part. Magazines and cartridges are not shown.
  // Replaces the part of the same type. Returns null without a change if the part has no model, or the weapon no
  // suitable slot.
  WeaponPartViewController* Attach(const std::string& systemName, WeaponPartType type, int layer = 0);
  void Attach(BattleWeaponPart& part, int layer) override;
  // Removes a part. A removed skin stays visible until RefreshView.
  void Dettach(WeaponPartType slotType) override;
  void DettachAll();
  void RefreshView() override;
  void SetDisguise(const std::string& paints);  // shown over the skin and on the parts; empty removes it
  const std::string& CurrentWeaponSkinSystemName() const { return _currentWeaponSkinSystemName; }

  WeaponViewSlot* Slot(WeaponPartType slotType) const;  // null if the weapon has none
  bool ContainsSlot(WeaponPartType slotType) const { return Slot(slotType) != nullptr; }
  WeaponPartViewController* AttachedPart(WeaponPartType slotType) const;
  bool HasAttachedAim() const { return AttachedPart(WeaponPartType::OPTIC) != nullptr; }
  bool ImpliesSniperOverlay() const override;  // whether the optic shows a full-screen scope

  // The muzzle, the sight, and the place where cartridge cases are ejected. An attached muzzle or optic replaces the
  // weapon's own. Null if the weapon has none.
  engine::SceneObject* ShotTarget() const override;
  engine::SceneObject* AimTarget() const;
  engine::SceneObject* BulletTarget() const;

  // --- Visibility
  virtual bool VisualState() const { return Owner().IsActiveSelf(); }
  virtual void SetVisualState(bool isSeen) { Owner().SetActive(isSeen); }
  virtual void ShowWeapon([[maybe_unused]] Done onShow) {}
  virtual void ShowWeapon([[maybe_unused]] Done onShow, [[maybe_unused]] float durationSec) {}
  virtual void ShowWeaponImmidiate() {}
  virtual void HideWeapon([[maybe_unused]] Done onHide) {}
  virtual void HideWeapon([[maybe_unused]] Done onHide, [[maybe_unused]] float durationSec) {}
  virtual void HideWeaponImmidiate() {}

  // --- Actions of the weapon
  void OnUpdateAmmo([[maybe_unused]] int loaded, [[maybe_unused]] int magazineSize,
                    [[maybe_unused]] int reserve) override {}
  virtual void Shot() {}
  virtual void Shot([[maybe_unused]] int durationMSec) {}
  void Bolt([[maybe_unused]] Done onComplete) override {}
  void Reload([[maybe_unused]] int durationMSec, [[maybe_unused]] bool isNeedBolt,
              [[maybe_unused]] int elapsedMSec) override {}
  // Loads one more round, within `reloadIterationDurMSec`. `loadedAmmo` already includes it.
  void PlayPartialReload([[maybe_unused]] int reloadIterationDurMSec, [[maybe_unused]] int loadedAmmo,
                         [[maybe_unused]] int maxLoadedAmmo) override {}
  void InterruptReloading() override {}
  void Aim(bool state) override { _context.IsAim = state; }
  void SetZoomState(ZoomState zoomState) override { _context.SetZoomState(zoomState); }
  virtual void Inspect() {}
  // Sets how fast the holder moves. 0: standing, 1: running, slightly more: sprinting.
  void SetSpeed(float speed);

  virtual engine::Animator* animator() const { return nullptr; }
  bool EventSystemState() const;
  void EnableEventSystem();
  virtual int GetWeaponLayer() const = 0;

  // --- First-person arms, if the model has any
  bool IsAllowUpdateMeshAndMaterial = true;
  virtual void SetActiveSkin([[maybe_unused]] BattleTeam enableSkinTeam, [[maybe_unused]] BattleTeam disableSkinTeam) {}
  virtual void ApplyMaterial(SkinWearType, PaintsAsset*) {}
  virtual void ApplyMesh(SkinWearType, MeshSetAsset*) {}

  void OnPop() override { Owner().SetActive(true); }
  void OnSendToPool() override { Owner().SetActive(false); }
  // Releases the parts and restores the original materials. The owner then adds the model to the pool.
  void AddToPool() override;

  void OnEnable() override { SetZoomState(ZoomState::ZoomedOut); }
  void OnFrame() override { _emissionAnimator.Update(); }
  static void Describe(engine::ClassBuilder<BaseWeaponViewController>& is);

 protected:
  // Selects the variant of the parts' models.
  virtual WeaponPartViewController::Look PartsLook() const = 0;
  virtual bool ShowsPart(WeaponPartType type) const;
  virtual void OnPartsChanged() {}

  engine::Ref<engine::AudioSource> weaponAudioSource;

 private:
  WeaponPartViewController* LoadPart(const std::string& systemName, int layer);
  bool FitRail(WeaponViewSlot& slot, const WeaponPartViewController& part, int layer);
  void ReleaseWeaponPart(engine::SceneObject& obj, const std::string& systemName);
  WeaponViewStateContext& Context();
  WeaponSlotController* SlotsOrError() const;
  void Paint(engine::Component& on) const;
  void PaintAll() const;
  void OnLoadWeaponSkin(engine::Asset* asset);

  WeaponViewStateContext _context;
  EmissionAnimator _emissionAnimator;
  std::string _currentWeaponSkinSystemName;  // empty: no skin
  std::string _paints;                       // the skin's paint file, if it has one
  std::string _disguise;
  std::shared_ptr<engine::Material> _paintedMaterial;
  // The model's own materials, which are replaced while a skin material is applied.
  std::vector<std::pair<engine::Ref<engine::Visual>, engine::Ref<engine::Material>>> _coveredMaterials;
  engine::LoadHandle _skinLoad;
};
