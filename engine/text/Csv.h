#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Reads rows of comma-separated cells. A quoted cell may contain commas, line breaks and doubled quotes. Empty lines
// are skipped. Returns nothing if a quote is not closed.
std::optional<std::vector<std::vector<std::string>>> ReadCsv(std::string_view text);

}  // namespace engine
