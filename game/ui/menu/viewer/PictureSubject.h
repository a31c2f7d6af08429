#pragma once

#include <compare>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/core/types/ItemTypes.h"

// What an item's picture shows, and from where.
struct PictureSubject {
  enum class Kind { Thing, Weapon, Fighter, Bust };

  // By the name of a picture, such as "Items/Weapon/MG_Badger". Nothing for one that no model stands behind.
  static std::optional<PictureSubject> Of(std::string_view icon);
  // The sign of its class, which stands in for an item without a model. Empty for what is no item's picture.
  static std::string_view StandInSign(std::string_view icon);

  std::string model, skin;  // by their whole paths
  Kind kind = Kind::Thing;
  int width = 0, height = 0;
  float yaw = 0, pitch = 0;  // degrees: a yaw of 0 sees its front, one of 90 its right side
  std::vector<std::pair<WeaponPartType, std::string>> parts;  // that a weapon comes with, by system names

  std::string ToString() const;
  auto operator<=>(const PictureSubject&) const = default;
};
