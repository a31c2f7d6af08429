/*
 * Reads a whole file at once: the string is sized beforehand and then cut to the bytes actually
 * read.
 */
#include "engine/storage/Files.h"

#include <fstream>

namespace engine {

std::string ReadFile(const std::filesystem::path& file) {
  std::error_code error;
  const uintmax_t size = std::filesystem::file_size(file, error);
  std::string bytes(error ? 0 : size, '\0');
  bytes.resize(std::ifstream(file, std::ios::binary).read(bytes.data(), bytes.size()).gcount());
  return bytes;
}

}  // namespace engine
