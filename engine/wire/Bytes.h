#pragma once

#include <bit>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/wire/Value.h"

namespace engine {

template <class T>
concept PlainNumber = std::is_arithmetic_v<T> || std::is_enum_v<T>;

// The bytes of a number in the order of the wire, or back.
template <PlainNumber T>
T SwapBigEndian(T v) {
  char bytes[sizeof v];
  std::memcpy(bytes, &v, sizeof v);
  if constexpr (std::endian::native == std::endian::little) std::reverse(bytes, bytes + sizeof v);
  std::memcpy(&v, bytes, sizeof v);
  return v;
}

// Writes numbers one after the other, big-endian, as packed types hold them.
class ByteWriter {
 public:
  template <PlainNumber T>
  ByteWriter& Write(T v) {
    v = SwapBigEndian(v);
    std::memcpy(Room(sizeof v), &v, sizeof v);
    _size += sizeof v;
    return *this;
  }
  ByteWriter& Write(std::string_view bytes) {
    if (!bytes.empty()) std::memcpy(Room(bytes.size()), bytes.data(), bytes.size());
    _size += bytes.size();
    return *this;
  }
  // Seven bits a byte, the lowest first.
  void WriteCount(size_t count) {
    for (; count >= 0x80; count >>= 7) Write(static_cast<uint8_t>(count | 0x80));
    Write(static_cast<uint8_t>(count));
  }

  std::string_view Bytes() const { return {_bytes.data(), _size}; }
  // Begins anew in the same memory.
  void Clear() { _size = 0; }

 private:
  char* Room(size_t size) {
    if (_bytes.size() - _size < size) _bytes.resize((_size + size) * 2);
    return _bytes.data() + _size;
  }

  std::string _bytes;
  size_t _size = 0;
};

// Reads them again; WireError when the bytes end too early.
class ByteReader {
 public:
  explicit ByteReader(std::string_view bytes) : _bytes(bytes) {}

  template <PlainNumber T>
  T Read() {
    T v;
    std::memcpy(&v, Read(sizeof v).data(), sizeof v);
    return SwapBigEndian(v);
  }
  std::string_view Read(size_t size) {
    if (size > _bytes.size()) throw WireError("ends too early");
    const std::string_view read = _bytes.substr(0, size);
    _bytes.remove_prefix(size);
    return read;
  }
  size_t ReadCount() {
    size_t count = 0;
    for (int shift = 0; shift < 35; shift += 7) {
      const uint8_t byte = Read<uint8_t>();
      count |= static_cast<size_t>(byte & 0x7f) << shift;
      if (byte < 0x80) return count;
    }
    throw WireError("not a count");
  }
  size_t Left() const { return _bytes.size(); }

 private:
  std::string_view _bytes;
};

}  // namespace engine
