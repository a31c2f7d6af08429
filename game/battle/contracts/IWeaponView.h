#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Callback.h"

namespace engine {
class SceneObject;
}
class BaseWeaponViewController;
class BattleWeapon;
struct BattleWeaponPart;
enum class WeaponPartType : uint8_t;
enum class ZoomState : int32_t;

// What a weapon needs from its model. Times are in milliseconds.
class IWeaponView {
 public:
  // Time for working the bolt, as a fraction of the interval between two shots, and of the duration of a reload.
  struct BoltRatios {
    float shotFraction = 0, reloadFraction = 0;
  };

  virtual ~IWeaponView() = default;
  virtual BaseWeaponViewController& View() = 0;

  // --- Properties of the model
  virtual std::optional<BoltRatios> FirstLookBoltRatios() const = 0;  // empty except for first-person guns
  virtual bool NeedBoltAfterShot() const = 0;
  virtual bool IsAutoshotEnabled() const = 0;
  virtual bool IsZoomEnabled() const = 0;
  virtual bool ImpliesSniperOverlay() const = 0;        // the sight needs a full-screen overlay
  virtual engine::SceneObject* ShotTarget() const = 0;  // the muzzle

  // --- Attachments
  virtual void SetWeapon(BattleWeapon* weapon) = 0;
  virtual int Layer() const = 0;
  virtual void Attach(BattleWeaponPart& part, int layer) = 0;  // also stores the part's model in `part`
  virtual void Dettach(WeaponPartType type) = 0;
  virtual void RefreshView() = 0;

  // --- Animations
  virtual void OnUpdateAmmo(int loaded, int magazineSize, int reserve) = 0;
  // Plays a reload of `durationMSec`, of which `elapsedMSec` are over.
  virtual void Reload(int durationMSec, bool isNeedBolt, int elapsedMSec) = 0;
  virtual void PlayPartialReload(int stepDurationMSec, int loaded, int magazineSize) = 0;
  virtual void InterruptReloading() = 0;
  virtual void Bolt(engine::Callback<> onComplete) = 0;
  virtual void SetZoomState(ZoomState zoomState) = 0;
  virtual void Aim(bool isOn) = 0;
};
