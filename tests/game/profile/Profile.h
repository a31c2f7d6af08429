#pragma once

#include <string_view>

#include "engine/json/Json.h"
#include "game/profile/user/LocalUser.h"

// Signs in a player without a server. `document` has the data that matters to the test; everything else is that of a
// player without any items.
//
//   GiveProfile(R"({"info":{"u_id":7,"lvl":20}})");
inline void GiveProfile(std::string_view document) {
  engine::Json profile = engine::Json::Parse(R"({"result":true,"info":{"u_id":7},"dcon":{},"conf":{},"gl":[],"ar":[],
                                                 "ukit":{"we":[{"sid":1}],"wr":[],"gr":[],"bo":[],"ks":[]}})");
  for (const auto& [key, value] : engine::Json::Parse(document).Members()) profile.Set(key, value);
  LocalUser::Init(profile.Write());
}
