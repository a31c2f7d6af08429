#pragma once

#include "engine/base/Math.h"
#include "engine/wire/Wrapped.h"

// Field types that are sent with less precision than the game uses. Each is constructed from the game's value and
// stores the rounded one.
namespace battle {

// Euler angles in whole degrees, 9 bits each.
class PackedAngles {
 public:
  using Carrier = int32_t;

  PackedAngles() = default;
  // Accepts any angles. Each is wrapped to 0..359 and rounded down.
  PackedAngles(const engine::Vec3& degrees);
  static PackedAngles FromBits(int32_t bits);

  engine::Vec3 Degrees() const;
  int32_t Bits() const { return _bits; }
  std::string ToString() const { return Degrees().ToString(); }

 private:
  int32_t _bits = 0;
};

// The direction of a shot, one byte for each axis.
class PackedDirection {
 public:
  using Carrier = int32_t;

  // `direction` need not be normalised. If it is too short to be normalised, the result is zero.
  PackedDirection(const engine::Vec3& direction = {});

  // The unit vector, with an error of at most 1/127 in each component.
  engine::Vec3 Vector() const;
  int32_t Bits() const { return _bits; }
  std::string ToString() const { return Vector().ToString(); }

 private:
  int32_t _bits;
};

// A float that is sent in hundredths.
class Hundredths {
 public:
  using Carrier = float;

  Hundredths(float units = 0) : _hundredths(units * 100) {}
  float Units() const { return _hundredths * 0.01f; }
  std::string ToString() const;

 private:
  float _hundredths;
};

}  // namespace battle
