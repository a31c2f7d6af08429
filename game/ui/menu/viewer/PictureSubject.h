#pragma once

#include <compare>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/core/types/ItemTypes.h"

// The model that an icon shows, and the direction of the camera.
struct PictureSubject {
  enum class Kind { Thing, Weapon, Fighter, Bust };

  // Finds the subject for the name of an icon, such as "Items/Weapon/MG_Badger". Empty if there is no model.
  static std::optional<PictureSubject> Of(std::string_view icon);
  // The name of the vector image for an item without a model, which depends on the item's class. Empty if `icon` is not
  // the icon of an item.
  static std::string_view StandInSign(std::string_view icon);

  std::string model, skin;  // full resource paths
  Kind kind = Kind::Thing;
  int width = 0, height = 0;
  float yaw = 0, pitch = 0;                                   // degrees; a yaw of 0 shows the front, 90 the right side
  std::vector<std::pair<WeaponPartType, std::string>> parts;  // parts that are included with a weapon, by system name

  std::string ToString() const;
  auto operator<=>(const PictureSubject&) const = default;
};
