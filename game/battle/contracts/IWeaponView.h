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

// What a weapon asks of its model. Times are milliseconds.
class IWeaponView {
 public:
  // The parts of a shot's interval, and of a reload, that the bolt takes.
  struct BoltRatios {
    float toShot = 0, toReload = 0;
  };

  virtual ~IWeaponView() = default;
  virtual BaseWeaponViewController& View() = 0;

  // --- how the model is made
  virtual std::optional<BoltRatios> FirstLookBoltRatios() const = 0;  // only the player's own guns have them
  virtual bool NeedBoltAfterShot() const = 0;
  virtual bool IsAutoshotEnabled() const = 0;
  virtual bool IsZoomEnabled() const = 0;
  virtual bool ImpliesSniperOverlay() const = 0;        // the sight asks for the whole screen
  virtual engine::SceneObject* ShotTarget() const = 0;  // the muzzle

  // --- dressing
  virtual void SetWeapon(BattleWeapon* weapon) = 0;
  virtual int Layer() const = 0;
  virtual void Attach(BattleWeaponPart& part, int layer) = 0;  // and notes the part's model in it
  virtual void Dettach(WeaponPartType type) = 0;
  virtual void RefreshView() = 0;

  // --- moving
  virtual void OnUpdateAmmo(int loaded, int magazineSize, int reserve) = 0;
  virtual void Reload(int durationMSec, bool isNeedBolt) = 0;
  virtual void PlayPartialReload(int stepDurationMSec, int loaded, int magazineSize) = 0;
  virtual void InterruptReloading() = 0;
  virtual void Bolt(engine::Callback<> onComplete) = 0;
  virtual void SetZoomState(ZoomState zoomState) = 0;
  virtual void Aim(bool isOn) = 0;
};
