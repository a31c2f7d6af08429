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

// This folder has the components on what a fighter holds. They are told what the item does, and make it seen and heard;
// they know nothing of its rules. The templates that carry them are made in ../makers/.

namespace engine {
class Animator;
class Material;
}  // namespace engine
class ICharacterContainer;
class MeshSetAsset;
class PaintsAsset;

// On every model of a weapon: its parts and its skin, and all that the weapon's logic may ask of it. Here those calls
// do nothing; each kind of view answers the ones that it can show.
class BaseWeaponViewController : public engine::Component, public IWeaponView, public IPoolObject {
 public:
  using Done = engine::Callback<>;

  void SetWeaponInfo(const std::string& systemName, ::WeaponType weaponType);
  std::string SystemName;
  ::WeaponType WeaponType = ::WeaponType::NONE;

  bool isZoomEnabled = true, isAutoshotEnabled = true;
  bool needBoltAfterShot = false;
  engine::Vec3 RotationCorrection;              // degrees, while aiming
  engine::Vec3 CameraZoomOffset{0, 0, -0.33f};  // from the sight, for a camera that aims over the shoulder
  engine::Ref<engine::SceneObject> CustomShotRaycastOrigin;
  engine::Ref<RenderController> renderController;
  engine::Ref<WeaponSlotController> slotController;

  BaseWeaponViewController& View() override { return *this; }
  std::optional<BoltRatios> FirstLookBoltRatios() const override { return {}; }
  bool NeedBoltAfterShot() const override { return needBoltAfterShot; }
  bool IsAutoshotEnabled() const override { return isAutoshotEnabled; }
  bool IsZoomEnabled() const override { return isZoomEnabled; }
  int Layer() const override { return Owner().Layer(); }

  // --- once for each weapon that takes the model
  void SetWeapon(BattleWeapon*) override {}
  virtual void InitSkin() {}
  virtual void OnAttachToCharacter(const ICharacterContainer&) {}
  void InitAudioSource(engine::AudioSource* audio) { weaponAudioSource = audio; }

  // --- parts. A skin counts as one; magazines and cartridges are not seen.
  // In place of the one of its type. Null, and no change, without a model for the part or a slot that takes it.
  WeaponPartViewController* Attach(const std::string& systemName, WeaponPartType type, int layer = 0);
  void Attach(BattleWeaponPart& part, int layer) override;
  // A skin stays to be seen until RefreshView.
  void Dettach(WeaponPartType slotType) override;
  void DettachAll();
  void RefreshView() override;
  void SetDisguise(const std::string& paints);  // over its skin, and on its parts; empty: none
  const std::string& CurrentWeaponSkinSystemName() const { return _currentWeaponSkinSystemName; }

  WeaponViewSlot* Slot(WeaponPartType slotType) const;  // null where it has none
  bool ContainsSlot(WeaponPartType slotType) const { return Slot(slotType) != nullptr; }
  WeaponPartViewController* AttachedPart(WeaponPartType slotType) const;
  bool HasAttachedAim() const { return AttachedPart(WeaponPartType::OPTIC) != nullptr; }
  bool ImpliesSniperOverlay() const override;  // an optic whose picture fills the screen

  // Targets of the weapon's parts count first. Null where it has none.
  engine::SceneObject* ShotTarget() const override;
  engine::SceneObject* AimTarget() const;
  engine::SceneObject* BulletTarget() const;

  // --- showing
  virtual bool VisualState() const { return Owner().IsActiveSelf(); }
  virtual void SetVisualState(bool isSeen) { Owner().SetActive(isSeen); }
  virtual void ShowWeapon([[maybe_unused]] Done onShow) {}
  virtual void ShowWeapon([[maybe_unused]] Done onShow, [[maybe_unused]] float durationSec) {}
  virtual void ShowWeaponImmidiate() {}
  virtual void HideWeapon([[maybe_unused]] Done onHide) {}
  virtual void HideWeapon([[maybe_unused]] Done onHide, [[maybe_unused]] float durationSec) {}
  virtual void HideWeaponImmidiate() {}

  // --- what the weapon does
  void OnUpdateAmmo([[maybe_unused]] int loaded, [[maybe_unused]] int magazineSize,
                    [[maybe_unused]] int reserve) override {}
  virtual void Shot() {}
  virtual void Shot([[maybe_unused]] int durationMSec) {}
  void Bolt([[maybe_unused]] Done onComplete) override {}
  void Reload([[maybe_unused]] int durationMSec, [[maybe_unused]] bool isNeedBolt) override {}
  // One more round, which `loadedAmmo` counts already and which is in after this time.
  void PlayPartialReload([[maybe_unused]] int reloadIterationDurMSec, [[maybe_unused]] int loadedAmmo,
                         [[maybe_unused]] int maxLoadedAmmo) override {}
  void InterruptReloading() override {}
  void Aim(bool state) override { _context.IsAim = state; }
  void SetZoomState(ZoomState zoomState) override { _context.SetZoomState(zoomState); }
  virtual void Inspect() {}
  // 0 standing, 1 running, a little more sprinting.
  void SetSpeed(float speed);

  virtual engine::Animator* animator() const { return nullptr; }
  bool EventSystemState() const;
  void EnableEventSystem();
  virtual int GetWeaponLayer() const = 0;

  // --- the arms that belong to it, if any do
  bool IsAllowUpdateMeshAndMaterial = true;
  virtual void SetActiveSkin([[maybe_unused]] BattleTeam enableSkinTeam, [[maybe_unused]] BattleTeam disableSkinTeam) {}
  virtual void ApplyMaterial(SkinWearType, PaintsAsset*) {}
  virtual void ApplyMesh(SkinWearType, MeshSetAsset*) {}

  void OnPop() override { Owner().SetActive(true); }
  void OnSendToPool() override { Owner().SetActive(false); }
  // Gives back its parts and takes its own colours again; its owner then files it.
  void AddToPool() override;

  void OnEnable() override { SetZoomState(ZoomState::ZoomedOut); }
  void OnFrame() override { _emissionAnimator.Update(); }
  static void Describe(engine::ClassBuilder<BaseWeaponViewController>& is);

 protected:
  // Whose models its parts are.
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
  std::string _currentWeaponSkinSystemName;  // empty: its own colours
  std::string _paints;                       // that skin's file of paints, if it is one
  std::string _disguise;
  std::shared_ptr<engine::Material> _paintedMaterial;
  // The model's own, while a skin's material lies over them.
  std::vector<std::pair<engine::Ref<engine::Visual>, engine::Ref<engine::Material>>> _coveredMaterials;
  engine::LoadHandle _skinLoad;
};
