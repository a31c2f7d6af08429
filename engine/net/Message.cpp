#include "engine/net/Message.h"

#include <boost/crc.hpp>

namespace engine {

uint32_t ChecksumOf(std::string_view message) {
  boost::crc_32_type sum;
  sum.process_bytes(message.data(), message.size());
  return sum.checksum();
}

bool RemoveChecksum(std::string& message) {
  constexpr size_t kChecksumSize = sizeof(uint32_t);
  if (message.size() <= kChecksumSize) return false;
  const size_t size = message.size() - kChecksumSize;
  const uint32_t sum = ByteReader(std::string_view(message).substr(size)).Read<uint32_t>();
  message.resize(size);
  return sum == ChecksumOf(message);
}

}  // namespace engine
