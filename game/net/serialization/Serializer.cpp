/*
 * Moves single values between variables and a caller's byte array. Numbers and bools go through
 * Write or Read, which convert the byte order and copy, while raw bytes are copied as they are.
 * Both ways get their place from Take, the one spot that checks the bounds and advances the
 * position. No tag or length is stored, so a reader must make the matching calls in the order of
 * the writer.
 */
#include "game/net/serialization/Serializer.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/wire/Bytes.h"

namespace {

// The next bytes of the caller's array.
template <class Byte>
Byte* Take(std::span<Byte> bytes, int& position, size_t count) {
  // The position is checked first, because the unsigned subtraction would wrap around for a
  // position past the end. Four bytes at position 8 of 10 fail, as 4 > 2, and the position stays
  // 8.
  if (position < 0 || position > static_cast<int>(bytes.size()) || count > bytes.size() - position) {
    throw std::out_of_range(engine::Format("{0} bytes at {1} of {2}", count, position, bytes.size()));
  }
  Byte* const taken = bytes.data() + position;
  position += static_cast<int>(count);
  return taken;
}

template <class T>
void Write(std::span<uint8_t> destination, int& position, T value) {
  // The int16_t 258 is stored as the bytes 1 and 2.
  value = engine::SwapBigEndian(value);
  // memcpy also works where the position is not aligned for T.
  std::memcpy(Take(destination, position, sizeof value), &value, sizeof value);
}
template <class T>
T Read(std::span<const uint8_t> source, int& position) {
  T value;
  std::memcpy(&value, Take(source, position, sizeof value), sizeof value);
  return engine::SwapBigEndian(value);
}

}  // namespace

void ByteWriter::WriteByte(std::span<uint8_t> destination, int& position, uint8_t value) {
  Write(destination, position, value);
}
void ByteWriter::WriteBool(std::span<uint8_t> destination, int& position, bool value) {
  // The explicit type makes a bool one byte, 1 or 0.
  Write<uint8_t>(destination, position, value);
}
void ByteWriter::WriteShort(std::span<uint8_t> destination, int& position, int16_t value) {
  Write(destination, position, value);
}
void ByteWriter::WriteInt(std::span<uint8_t> destination, int& position, int32_t value) {
  Write(destination, position, value);
}
void ByteWriter::WriteFloat(std::span<uint8_t> destination, int& position, float value) {
  Write(destination, position, value);
}
void ByteWriter::WriteBytes(std::span<uint8_t> destination, int& position, std::span<const uint8_t> source) {
  std::ranges::copy(source, Take(destination, position, source.size()));
}

uint8_t ByteReader::ReadByte(std::span<const uint8_t> source, int& position) {
  return Read<uint8_t>(source, position);
}
bool ByteReader::ReadBool(std::span<const uint8_t> source, int& position) {
  return Read<uint8_t>(source, position) != 0;
}
int16_t ByteReader::ReadShort(std::span<const uint8_t> source, int& position) {
  return Read<int16_t>(source, position);
}
int32_t ByteReader::ReadInt(std::span<const uint8_t> source, int& position) {
  return Read<int32_t>(source, position);
}
float ByteReader::ReadFloat(std::span<const uint8_t> source, int& position) {
  return Read<float>(source, position);
}
void ByteReader::ReadBytes(std::span<const uint8_t> source, int& position, std::span<uint8_t> destination) {
  // The size of the destination decides how many bytes are read.
  std::copy_n(Take(source, position, destination.size()), destination.size(), destination.data());
}
