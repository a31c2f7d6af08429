#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>

// A typed id. It converts from and to a plain number, because the protocol's records store those, but ids of different
// kinds cannot be compared or assigned to each other.
template <std::integral Number, class Kind>
class Id {
 public:
  constexpr Id() = default;
  template <std::integral N>
  constexpr Id(N number) : _number(static_cast<Number>(number)) {}
  constexpr operator Number() const { return _number; }
  std::string ToString() const { return std::to_string(_number); }

  template <class N, class K>
  requires(!std::same_as<K, Kind>) bool operator==(Id<N, K>) const = delete;

 private:
  Number _number = 0;
};

template <class Number, class Kind>
struct std::hash<Id<Number, Kind>> : std::hash<Number> {};

using ActorId = Id<uint8_t, struct ActorKind>;  // a fighter's actor number in its room; a spectator has 0
using UnitId = Id<int16_t, struct UnitKind>;    // a battle unit, such as a grenade or a turret, in its battle
using UserId = Id<int32_t, struct UserKind>;    // an account; bots have one, too
