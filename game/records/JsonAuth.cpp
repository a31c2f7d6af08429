/*
 * Describes the login and region replies, each of which adds its own fields to the common ones of
 * JSON_Response.
 */
#include "game/records/JsonAuth.h"

ENGINE_DESCRIBE(JSON_Auth) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_Auth::user_id, &JSON_Auth::key, &JSON_Auth::v, &JSON_Auth::error, &JSON_Auth::reguid,
            &JSON_Auth::regtoken, &JSON_Auth::ig, &JSON_Auth::ipv6, &JSON_Auth::srvs, &JSON_Auth::oam>();
}

ENGINE_DESCRIBE(RegionResponse) {
  is.Base<JSON_Response>();
  is.Fields<&RegionResponse::region, &RegionResponse::uc, &RegionResponse::pas, &RegionResponse::ardsm>();
}
