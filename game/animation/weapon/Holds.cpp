/*
 * Looks up how weapons and calling devices are held, with built-in entries if the asset or a
 * matching row is absent. Preloading uses the same lookup to find the arms' controller and collect
 * its clips.
 */
#include "game/animation/weapon/Holds.h"

#include <algorithm>

#include "engine/animation/AnimatorController.h"
#include "engine/animation/ClipSet.h"
#include "engine/storage/Resources.h"

using namespace engine;

const Hold& Holds::Of(std::string_view systemName) {
  static const Hold kRifle{.style = "Rifle", .view = "WeaponViewController"};
  const Holds* const holds = Resources::Load<Holds>("Animations/Holds");
  if (!holds) return kRifle;
  // The order of the rows matters: "GunLong" must come before "Gun", and an empty prefix must come
  // last, or the later rows are never reached.
  const auto row =
      std::ranges::find_if(holds->rows, [&](const Hold& hold) { return systemName.starts_with(hold.weapons); });
  return row == holds->rows.end() ? kRifle : *row;
}

void Holds::PreloadArms(std::string_view systemName, Callback<> done) {
  constexpr int kMaxBaseControllers = 8;
  std::vector<std::string> clips;
  const auto* arms = Resources::Load<AnimatorController>("Animations/FirstLook/" + Of(systemName).ArmsStyle());
  // Collects the clips of the controller and its bases. The limit of 8 controllers also ends a
  // circular chain.
  for (int i = 0; arms && i < kMaxBaseControllers; ++i, arms = arms->base.Get()) {
    clips.insert(clips.end(), arms->clips.begin(), arms->clips.end());
  }
  // Also called with an empty list if the controller is not found, so `done` is handed over in any
  // case.
  ClipSet::LoadAsync(clips, std::move(done));
}

const CallingDevice& Holds::DeviceOf(std::string_view killstreak) {
  static const CallingDevice kTablet;
  const Holds* const holds = Resources::Load<Holds>("Animations/Holds");
  if (!holds) return kTablet;
  // The whole name must match here, not just its beginning.
  const auto row = std::ranges::find(holds->devices, killstreak, &CallingDevice::killstreak);
  return row == holds->devices.end() ? kTablet : *row;
}

ENGINE_DESCRIBE(Hold) {
  is.Fields<&Hold::weapons, &Hold::style, &Hold::ownStyle, &Hold::view, &Hold::isBlade, &Hold::needsBolt,
            &Hold::reloadsByShell, &Hold::isFlamer, &Hold::kick, &Hold::cases, &Hold::magazine>();
}

ENGINE_DESCRIBE(CallingDevice) {
  is.Fields<&CallingDevice::killstreak, &CallingDevice::model, &CallingDevice::style, &CallingDevice::view,
            &CallingDevice::isInRightHand>();
}

ENGINE_DESCRIBE(Holds) {
  is.Fields<&Holds::rows, &Holds::devices>();
}
