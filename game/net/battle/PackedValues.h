#pragma once

#include "engine/base/Math.h"
#include "engine/wire/Wrapped.h"

// Fields that travel in a coarser form than the game uses. Each is made from the game's value and keeps what travels.
namespace battle {

// Euler angles in whole degrees, nine bits each.
class PackedAngles {
 public:
  using Carrier = int32_t;

  PackedAngles() = default;
  // Any angles: each is wrapped into 0..359 and loses its fraction.
  PackedAngles(const engine::Vec3& degrees);
  static PackedAngles FromBits(int32_t bits);

  engine::Vec3 Degrees() const;
  int32_t Bits() const { return _bits; }
  std::string ToString() const { return Degrees().ToString(); }

 private:
  int32_t _bits = 0;
};

// The way that a shot flies, one byte for each axis.
class PackedDirection {
 public:
  using Carrier = int32_t;

  // Of any length; one that is too short to point anywhere is sent as zero.
  PackedDirection(const engine::Vec3& direction = {});

  // Within 1/127 of the unit vector in each component.
  engine::Vec3 Vector() const;
  int32_t Bits() const { return _bits; }
  std::string ToString() const { return Vector().ToString(); }

 private:
  int32_t _bits;
};

// A float that the server counts in hundredths.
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
