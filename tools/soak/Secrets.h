#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

namespace soak {

// The session keys, tokens, device ids and signatures of one run. All of them are long rows of hexadecimal digits.
class Secrets {
 public:
  // Those that stand in a reply of the web server; of a signed text, the signature at its head.
  static std::vector<std::string_view> In(std::string_view reply);

  void Add(std::string_view secret);
  size_t Count() const { return _count; }
  // The number of the first line that shows one, or even half of one; 0 when none does.
  int FirstLineIn(const std::filesystem::path& file) const;

 private:
  std::unordered_set<uint64_t> _pieces;  // sixteen digits each
  size_t _count = 0;
};

}  // namespace soak
