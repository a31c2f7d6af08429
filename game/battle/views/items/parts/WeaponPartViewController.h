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

// The type of rail that a part requires, or that a slot has.
ENGINE_ENUM(WeaponPartBindingType, uint8_t, Any, UpDown, Lateral);

// Base class for the models of weapon parts. The weapon calls OnPartAttach, InitAdditionalEffects, OnShot if the part
// is on the muzzle, and finally OnPartDetach.
class WeaponPartViewController : public engine::Component, public IPoolObject {
 public:
  // The variants of a part's model: for the first-person view, for the third-person view, and for the menu.
  enum class Look { kFirst, kThird, kMenu };
  // Takes the part from the pool for its look, or else creates it from its template. If there is no template, logs an
  // error and returns null.
  static WeaponPartViewController* Load(Look look, const std::string& systemName);
  static void Release(Look look, engine::SceneObject& object, const std::string& systemName);

  std::string SystemName;
  WeaponPartBindingType Compatibility = WeaponPartBindingType::Any;
  engine::Ref<RenderController> renderController;

  // The opening of a muzzle part, or the eyepiece of an optic. Returns null, and logs an error, if it is missing.
  engine::SceneObject* Target() const;
  void SetTarget(engine::SceneObject* target) { _target = target; }
  engine::LodGroup* ActiveLODGroup() const;

  void OnPartAttach(EmissionAnimator& emissionAnimator);
  virtual void InitAdditionalEffects(WeaponViewStateContext& context);
  // `originWeaponEffects`: the weapon's own effects; may be null.
  virtual void OnShot(engine::AudioSource*, [[maybe_unused]] const EffectTemplates* originWeaponEffects,
                      [[maybe_unused]] int layer) {}
  // The part's effects, which replace the weapon's own.
  virtual std::span<const AnimationEffectData> GetEffects() const { return {}; }
  // Releases all references to the weapon.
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

// A holder that carries a part for a different type of rail.
class ExtendPartViewController : public WeaponPartViewController {
 public:
  engine::Ref<engine::SceneObject> extendContainer;
  static void Describe(engine::ClassBuilder<ExtendPartViewController>& is);
};

class UnderbarrelPartViewController : public WeaponPartViewController {
 public:
  engine::Ref<LaserSightEffectController> laserSightEffectController;  // may be null

  void InitAdditionalEffects(WeaponViewStateContext& context) override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<UnderbarrelPartViewController>& is);
};

// An optic. Its lens is visible only while the player is not aiming.
class OpticPartViewController : public WeaponPartViewController {
 public:
  bool IsNeedGUIOverlay = false;  // true for a scope that fills the whole screen
  engine::Ref<engine::Visual> dotMeshRenderer;
  engine::Ref<engine::SceneObject> lensObj;

  void SetZoomState(bool zoomed);
  static int GetRenderQueueForZoomState(ZoomState zoomState) { return zoomState == ZoomState::ZoomedIn ? 1990 : 3000; }
  static void Describe(engine::ClassBuilder<OpticPartViewController>& is);

 private:
  void OnUpdateZoomState(ZoomState oldZoomState, ZoomState newZoomValue) override;
};
