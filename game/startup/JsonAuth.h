#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/net/servers/ServerConfig.h"
#include "game/profile/records/Response.h"

// The reply to a registration and to a login.
struct JSON_Auth : JSON_Response {
  uint32_t user_id = 0;  // 0: no session
  std::string key;       // of the session; empty: no session
  std::string v;         // the newest version of the client that must be installed
  int error = 0;         // an ErrorInfo::CODE
  // The registration that the device is to keep; both or none.
  std::optional<std::string> reguid, regtoken;
  bool ig = false;                 // the account is a guest's
  bool ipv6 = false;               // the request came over IPv6
  std::vector<JSON_SrvItem> srvs;  // the realtime servers
  static void Describe(engine::ClassBuilder<JSON_Auth>& is);
};
