/*
 * Maps the JSON names of a login reply to the fields of JSON_Auth, in addition to those of
 * JSON_Response.
 */
#include "game/startup/JsonAuth.h"

ENGINE_DESCRIBE(JSON_Auth) {
  is.Base<JSON_Response>();
  is.Field("user_id", &JSON_Auth::user_id);
  is.Field("key", &JSON_Auth::key);
  is.Field("v", &JSON_Auth::v);
  is.Field("error", &JSON_Auth::error);
  is.Field("reguid", &JSON_Auth::reguid);
  is.Field("regtoken", &JSON_Auth::regtoken);
  is.Field("srvs", &JSON_Auth::srvs);
}
