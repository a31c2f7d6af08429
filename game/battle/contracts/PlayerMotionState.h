#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Format.h"

// Bits of the byte in which a fighter's stance is sent.
ENGINE_ENUM(MotionStateType, uint8_t, NONE = 0, CROUCH = 1, WALK = 2, AIR = 4, MOVE = 8, AIM = 16, SHOOTING = 64,
            DEAD = 128);

constexpr MotionStateType operator|(MotionStateType a, MotionStateType b) {
  return static_cast<MotionStateType>(static_cast<uint8_t>(a) | static_cast<uint8_t>(b));
}

// A fighter's stance and movement.
struct PlayerMotionState {
  bool Crouch = false;
  bool InAir = false;
  bool InAirLocal = false;  // in the air at the displayed position, which may lag behind the one that is sent
  bool Aim = false;
  bool Walk = false;  // moves slowly, or not at all
  bool Move = false;
  bool Stunned = false;
  bool Shooting = false;
  bool Sprinting = false;
  bool Dead = false;

  // Returns whether the flag has changed. Ignores a value that is not exactly one flag.
  constexpr bool SetState(MotionStateType state, bool value) {
    bool* const flag = FlagOf(state);
    if (!flag || *flag == value) return false;
    *flag = value;
    return true;
  }
  constexpr void SetInAirLocal(bool inAirLocal) { InAirLocal = inAirLocal; }
  constexpr void ResetState() { *this = {}; }

  // The bits that are sent to the other clients.
  constexpr uint8_t ToByte() const {
    using enum MotionStateType;
    return static_cast<uint8_t>((Crouch ? CROUCH : NONE) | (Walk ? WALK : NONE) | (InAir ? AIR : NONE) |
                                (Aim ? AIM : NONE));
  }
  // Whether the byte `state` has all bits of `stateType`.
  static constexpr bool ReadState(MotionStateType stateType, uint8_t state) {
    return (state & static_cast<uint8_t>(stateType)) == static_cast<uint8_t>(stateType);
  }
  // Whether the byte `statesValue` has any bit of `motionState`.
  static constexpr bool IsMotionStateActive(uint8_t statesValue, MotionStateType motionState) {
    return (statesValue & static_cast<uint8_t>(motionState)) != 0;
  }

  std::string ToString() const {
    return engine::Format(
        "[PlayerMotionState] Crouch={0}, InAir={1}, InAirLocal={2}, Aim={3}, Walk={4}, Move={5}, Stunned={6}, "
        "Shooting={7}, Dead={8}",
        Crouch, InAir, InAirLocal, Aim, Walk, Move, Stunned, Shooting, Dead);
  }
  constexpr bool operator==(const PlayerMotionState&) const = default;

 private:
  constexpr bool* FlagOf(MotionStateType state) {
    switch (state) {
      case MotionStateType::CROUCH:
        return &Crouch;
      case MotionStateType::WALK:
        return &Walk;
      case MotionStateType::AIR:
        return &InAir;
      case MotionStateType::MOVE:
        return &Move;
      case MotionStateType::AIM:
        return &Aim;
      case MotionStateType::SHOOTING:
        return &Shooting;
      case MotionStateType::DEAD:
        return &Dead;
      default:
        return nullptr;
    }
  }
};
