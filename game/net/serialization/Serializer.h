#pragma once

#include <cstdint>
#include <span>

// This folder packs single values into bytes, for records that travel without tags.

// Single values in a caller's bytes, high byte first. Each call moves the position on by what it handled.
// std::out_of_range where the bytes end too early; nothing is touched outside of them.
struct ByteWriter {
  static void WriteByte(std::span<uint8_t> destination, int& position, uint8_t value);
  static void WriteBool(std::span<uint8_t> destination, int& position, bool value);
  static void WriteShort(std::span<uint8_t> destination, int& position, int16_t value);
  static void WriteInt(std::span<uint8_t> destination, int& position, int32_t value);
  static void WriteFloat(std::span<uint8_t> destination, int& position, float value);
  static void WriteBytes(std::span<uint8_t> destination, int& position, std::span<const uint8_t> source);
};
struct ByteReader {
  static uint8_t ReadByte(std::span<const uint8_t> source, int& position);
  static bool ReadBool(std::span<const uint8_t> source, int& position);  // any byte but 0 is true
  static int16_t ReadShort(std::span<const uint8_t> source, int& position);
  static int32_t ReadInt(std::span<const uint8_t> source, int& position);
  static float ReadFloat(std::span<const uint8_t> source, int& position);
  static void ReadBytes(std::span<const uint8_t> source, int& position, std::span<uint8_t> destination);
};
