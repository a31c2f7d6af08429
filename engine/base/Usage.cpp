#include "engine/base/Usage.h"

#include <algorithm>
#include <cstdio>
#include <string_view>

namespace engine {

int ShowUsage(int argc, char** argv, const std::string& usage) {
  const bool isWanted = std::count(argv + 1, argv + argc, std::string_view("--help")) > 0;
  std::fputs(usage.c_str(), isWanted ? stdout : stderr);
  return isWanted ? 0 : 2;
}

}  // namespace engine
