#pragma once

#include <span>
#include <string>

#include "engine/storage/Resources.h"
#include "game/animation/states/AnimationEventData.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/views/items/parts/WeaponViewStateContext.h"

namespace engine {
class AudioSource;
class LodGroup;
class ModelInstance;
class Visual;
}  // namespace engine
class EmissionAnimator;
class LaserSightEffectController;
class RenderController;

// The kind of rail that a part needs, or that a slot is.
ENGINE_ENUM(WeaponPartBindingType, uint8_t, Any, UpDown, Lateral);

// On the model of a weapon part. Its weapon calls OnPartAttach, InitAdditionalEffects, OnShot while it is the muzzle,
// and at last OnPartDetach.
class WeaponPartViewController : public engine::Component, public IPoolObject {
 public:
  // From the pool of its look, or else from its template. Null, with an error, without one.
  enum class Look { kFirst, kThird, kMenu };
  static WeaponPartViewController* Load(Look look, const std::string& systemName);
  static void Release(Look look, engine::SceneObject& object, const std::string& systemName);

  std::string SystemName;
  WeaponPartBindingType Compatibility = WeaponPartBindingType::Any;
  engine::Ref<RenderController> renderController;

  // A muzzle's mouth, or what the eye looks through. Null, with an error, without one.
  engine::SceneObject* Target() const;
  void SetTarget(engine::SceneObject* target) { _target = target; }
  engine::LodGroup* ActiveLODGroup() const;

  void OnPartAttach(EmissionAnimator& emissionAnimator);
  virtual void InitAdditionalEffects(WeaponViewStateContext& context);
  // `originWeaponEffects`: what the weapon itself would show, or null.
  virtual void OnShot(engine::AudioSource*, [[maybe_unused]] const EffectTemplates* originWeaponEffects,
                      [[maybe_unused]] int layer) {}
  virtual std::span<const AnimationEffectData> GetEffects() const { return {}; }  // in place of the weapon's
  // The part forgets its weapon.
  void OnPartDetach();

  void OnPop() override;
  void OnSendToPool() override { Owner().SetActive(false); }
  void AddToPool() override {}

  static void Describe(engine::ClassBuilder<WeaponPartViewController>& is);

 protected:
  virtual void OnUpdateZoomState([[maybe_unused]] ZoomState oldZoomState, [[maybe_unused]] ZoomState newZoomValue) {}

  engine::Ref<WeaponViewStateContext> _context;

 private:
  void OnLoadMaterial(engine::Asset* asset);

  engine::Ref<engine::SceneObject> _target;
  engine::Ref<EmissionAnimator> _emissionAnimator;
  engine::LoadHandle _materialLoad;
};

// A holder that carries a part on a rail of another kind.
class ExtendPartViewController : public WeaponPartViewController {
 public:
  engine::Ref<engine::SceneObject> extendContainer;
  static void Describe(engine::ClassBuilder<ExtendPartViewController>& is);
};

class UnderbarrelPartViewController : public WeaponPartViewController {
 public:
  engine::Ref<LaserSightEffectController> laserSightEffectController;  // or none

  void InitAdditionalEffects(WeaponViewStateContext& context) override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<UnderbarrelPartViewController>& is);
};

// An optic whose lens is seen only from the hip.
class OpticPartViewController : public WeaponPartViewController {
 public:
  bool IsNeedGUIOverlay = false;  // a scope, whose picture fills the screen
  engine::Ref<engine::Visual> dotMeshRenderer;
  engine::Ref<engine::SceneObject> lensObj;

  void SetZoomState(bool zoomed);
  static int GetRenderQueueForZoomState(ZoomState zoomState) { return zoomState == ZoomState::ZoomedIn ? 1990 : 3000; }
  static void Describe(engine::ClassBuilder<OpticPartViewController>& is);

 private:
  void OnUpdateZoomState(ZoomState oldZoomState, ZoomState newZoomValue) override;
};
