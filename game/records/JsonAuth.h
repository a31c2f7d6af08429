#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/net/protocol/ServerRecords.h"
#include "game/records/Response.h"

// The reply to a registration and to a login.
struct JSON_Auth : JSON_Response {
  uint32_t user_id = 0;  // 0: no session
  std::string key;       // session key; empty: no session
  std::string v;         // the required version of the client; older ones must be updated
  int error = 0;         // an ErrorInfo::CODE
  // The login data to store on the device. Both are present, or neither.
  std::optional<std::string> reguid, regtoken;
  bool ig = false;                 // the account is a guest's
  bool ipv6 = false;               // the request came over IPv6
  std::vector<JSON_SrvItem> srvs;  // the realtime servers
  bool oam = false;                // all modes and maps are open on this server, whatever the player's level
  static void Describe(engine::ClassBuilder<JSON_Auth>& is);
};

// The region that the web server has chosen for a player.
struct RegionResponse : JSON_Response {
  std::string region;
  std::string uc;  // the player's country, which the client keeps and sends back
  int pas = 0;     // the age limit in the law of the player's country
  int ardsm = 0;
  static void Describe(engine::ClassBuilder<RegionResponse>& is);
};
