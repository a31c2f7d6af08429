#pragma once

// A weapon's slot as the player counts it, from 1: on the weapon buttons and in the switching rules. The kit and the
// server count from 0, and call that a slot index.
enum class SlotNumber : int {};

constexpr SlotNumber SlotNumberOf(int slotIndex) {
  return SlotNumber{slotIndex + 1};
}
constexpr int SlotIndexOf(SlotNumber slot) {
  return static_cast<int>(slot) - 1;
}
