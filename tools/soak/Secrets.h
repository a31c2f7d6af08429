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
  // Returns the secrets in a reply of the web server. For a signed text, returns only the signature at its start.
  static std::vector<std::string_view> In(std::string_view reply);

  void Add(std::string_view secret);
  size_t Count() const { return _count; }
  // The number of the first line that contains a secret or half of one; 0: none.
  int FirstLineIn(const std::filesystem::path& file) const;

 private:
  std::unordered_set<uint64_t> _pieces;  // all secrets, in parts of sixteen digits
  size_t _count = 0;
};

}  // namespace soak
