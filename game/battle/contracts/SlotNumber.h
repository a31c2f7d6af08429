#pragma once

// A weapon slot as players count it, from 1: used by the weapon buttons and the switching rules. The kit and the server
// count from 0, which is called a slot index.
enum class SlotNumber : int {};

constexpr SlotNumber SlotNumberOf(int slotIndex) {
  return SlotNumber{slotIndex + 1};
}
constexpr int SlotIndexOf(SlotNumber slot) {
  return static_cast<int>(slot) - 1;
}
