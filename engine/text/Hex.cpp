/*
 * Converts between bytes and hexadecimal digits, and hashes text through OpenSSL.
 */
#include "engine/text/Hex.h"

#include <openssl/evp.h>

#include <charconv>

namespace engine {

std::string ToHex(std::string_view bytes) {
  constexpr const char* kDigits = "0123456789abcdef";
  std::string text;
  for (const unsigned char byte : bytes) text += {kDigits[byte >> 4], kDigits[byte & 15]};
  return text;
}

std::string FromHex(std::string_view text) {
  std::string bytes;
  for (size_t at = 0; at + 1 < text.size(); at += 2) {
    int byte = 0;
    // A pair without digits, such as "zz", leaves 0 in `byte`, and an odd digit at the end is
    // ignored.
    std::from_chars(text.data() + at, text.data() + at + 2, byte, 16);
    bytes += static_cast<char>(byte);
  }
  return bytes;
}

std::string Sha256Hex(std::string_view text) {
  unsigned char sum[EVP_MAX_MD_SIZE];
  unsigned int size = 0;
  // Sets `size` to 32, the part of the buffer that is used.
  EVP_Digest(text.data(), text.size(), sum, &size, EVP_sha256(), nullptr);
  return ToHex({reinterpret_cast<char*>(sum), size});
}

}  // namespace engine
