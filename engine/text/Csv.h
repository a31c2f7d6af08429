#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The rows of a table with commas between its cells. A cell may stand in quotes and then hold commas, line breaks and
// doubled quotes. Empty lines are left out; none for a text whose quotes do not close.
std::optional<std::vector<std::vector<std::string>>> ReadCsv(std::string_view text);

}  // namespace engine
