#pragma once

#include <filesystem>
#include <string>

namespace engine {

// All bytes of a file anywhere on the device; none when it cannot be read. Assets come from Resources.
std::string ReadFile(const std::filesystem::path& file);

}  // namespace engine
