#pragma once

#include <filesystem>
#include <string>

namespace engine {

// Returns the content of any file on the device, or an empty string if it cannot be read. Use Resources for assets.
std::string ReadFile(const std::filesystem::path& file);

}  // namespace engine
