#include "game/animation/weapon/Holds.h"

#include <algorithm>

#include "engine/storage/Resources.h"

using namespace engine;

const Hold& Holds::Of(std::string_view systemName) {
  static const Hold kRifle{.style = "Rifle", .view = "WeaponViewController"};
  const Holds* const holds = Resources::Load<Holds>("Animations/Holds");
  if (!holds) return kRifle;
  const auto row =
      std::ranges::find_if(holds->rows, [&](const Hold& hold) { return systemName.starts_with(hold.weapons); });
  return row == holds->rows.end() ? kRifle : *row;
}

ENGINE_DESCRIBE(Hold) {
  is.Fields<&Hold::weapons, &Hold::style, &Hold::ownStyle, &Hold::view, &Hold::isBlade, &Hold::needsBolt,
            &Hold::reloadsByShell, &Hold::isFlamer, &Hold::kick>();
}

ENGINE_DESCRIBE(Holds) {
  is.Fields<&Holds::rows>();
}
