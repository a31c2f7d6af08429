#pragma once

#include <bit>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/wire/Value.h"

namespace engine {

template <class T>
concept PlainNumber = (std::is_arithmetic_v<T> && !std::same_as<T, bool>) || std::is_enum_v<T>;

// Converts a number from native byte order to big-endian, or back.
template <PlainNumber T>
T SwapBigEndian(T v) {
  if constexpr (sizeof v == 1 || std::endian::native == std::endian::big) {
    return v;
  } else if constexpr (sizeof v == 2) {
    return std::bit_cast<T>(__builtin_bswap16(std::bit_cast<uint16_t>(v)));
  } else if constexpr (sizeof v == 4) {
    return std::bit_cast<T>(__builtin_bswap32(std::bit_cast<uint32_t>(v)));
  } else {
    return std::bit_cast<T>(__builtin_bswap64(std::bit_cast<uint64_t>(v)));
  }
}

// Writes numbers and bytes in sequence. Numbers are big-endian.
class ByteWriter {
 public:
  template <PlainNumber T>
  ByteWriter& Write(T v) {
    v = SwapBigEndian(v);
    std::memcpy(Room(sizeof v), &v, sizeof v);
    return Advance(sizeof v);
  }
  ByteWriter& Write(std::string_view bytes) {
    if (!bytes.empty()) std::memcpy(Room(bytes.size()), bytes.data(), bytes.size());
    return Advance(bytes.size());
  }

  // Returns where to write the next bytes, with room for at least `size`. Call Advance with the number of bytes
  // written.
  char* Room(size_t size) {
    if (_bytes.size() - _size < size) [[unlikely]]
      _bytes.resize((_size + size) * 2);
    return _bytes.data() + _size;
  }
  ByteWriter& Advance(size_t size) {
    _size += size;
    return *this;
  }

  std::string_view Bytes() const { return {_bytes.data(), _size}; }
  // Starts again, reusing the memory.
  void Clear() { _size = 0; }

 private:
  std::string _bytes;
  size_t _size = 0;
};

// Reads what ByteWriter wrote. Throws WireError if there is not enough data.
class ByteReader {
 public:
  explicit ByteReader(std::string_view bytes) : _at(bytes.data()), _end(bytes.data() + bytes.size()) {}
  explicit ByteReader(std::span<const uint8_t> bytes)
      : ByteReader(std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size())) {}

  template <PlainNumber T>
  T Read() {
    T v;
    std::memcpy(&v, Take(sizeof v), sizeof v);
    return SwapBigEndian(v);
  }
  std::string_view Read(size_t size) { return {Take(size), size}; }
  size_t Left() const { return _end - _at; }
  std::string_view Rest() const { return {_at, Left()}; }

 private:
  const char* Take(size_t size) {
    if (size > Left()) throw WireError("ends too early");
    return std::exchange(_at, _at + size);
  }

  const char* _at;
  const char* _end;
};

}  // namespace engine
