#pragma once

#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/describe/ClassInfo.h"

ENGINE_ENUM(ServerNetworkType, int32_t, None, GameLogic, Battle, Clan, Master, Social);

// A server, as listed in the login reply, and as squad members send it to each other.
struct JSON_SrvItem {
  int i = 0;                    // id
  int t = 0;                    // ServerNetworkType
  std::string h, h6;            // IPv4 and IPv6 address
  int tcp = 0, udp = 0;         // TCP and UDP port; used if the lists below are missing or empty
  std::vector<std::string> uP;  // UDP ports in decimal
  std::vector<std::string> tP;  // TCP ports
  static void Describe(engine::ClassBuilder<JSON_SrvItem>& is);
};
