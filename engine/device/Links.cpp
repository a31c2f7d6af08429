#include <algorithm>

#include "engine/base/Log.h"
#include "engine/device/SystemActions.h"

namespace engine {

bool Links::Open(const std::string& address) {
  // The address may come from a server and is passed to another program, so it must be checked.
  const auto hasScheme = [&](std::string_view scheme) {
    return address.size() > scheme.size() &&
           std::ranges::equal(scheme, std::string_view(address).substr(0, scheme.size()),
                              [](char a, char b) { return a == (b >= 'A' && b <= 'Z' ? b + 32 : b); });
  };
  const bool isPlain = std::ranges::none_of(address, [](unsigned char c) { return c <= ' ' || c == 0x7f; });
  if (!isPlain || !(hasScheme("https://") || hasScheme("http://"))) {
    Log::Error("[Links] Refused to open '{0}'", address);
    return false;
  }
  return Launch(address);
}

}  // namespace engine
