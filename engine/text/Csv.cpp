/*
 * Splits CSV text into rows of cells in one pass, with a flag for whether the current character is
 * inside quotes.
 */
#include "engine/text/Csv.h"

namespace engine {

std::optional<std::vector<std::vector<std::string>>> ReadCsv(std::string_view text) {
  std::vector<std::vector<std::string>> rows;
  std::vector<std::string> row(1);
  bool isQuoted = false;
  const auto endRow = [&] {
    if (row.size() > 1 || !row[0].empty()) rows.push_back(std::move(row));
    row = std::vector<std::string>(1);
  };
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    // Inside quotes, two quotes add one to the cell, and the second is skipped below.
    const bool isDoubled = isQuoted && text.substr(i, 2) == "\"\"";
    if (c == '"' && !isDoubled) {
      isQuoted = !isQuoted;
    } else if (c == ',' && !isQuoted) {
      row.emplace_back();
    } else if (c == '\n' && !isQuoted) {
      endRow();
    } else if (c != '\r') {
      row.back() += c;
      if (isDoubled) ++i;
    }
  }
  if (isQuoted) return std::nullopt;
  // The last line may lack a line break.
  endRow();
  return rows;
}

}  // namespace engine
