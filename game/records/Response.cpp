/*
 * Describes the common reply fields and the records built on them, which add signed changes or
 * document versions.
 */
#include "game/records/Response.h"

ENGINE_DESCRIBE(JSON_Response) {
  is.Fields<&JSON_Response::result, &JSON_Response::page, &JSON_Response::code>();
}

ENGINE_DESCRIBE(JSON_SendToGMRequest) {
  is.Base<JSON_Response>();
  // The signed text is registered by an explicit name, so that Secret can be applied to this one
  // field.
  is.Field("gmreq", &JSON_SendToGMRequest::gmreq).Secret();
}

ENGINE_DESCRIBE(JSON_GameEventRequest) {
  is.Base<JSON_SendToGMRequest>();
  is.Field("ge", &JSON_GameEventRequest::ge).Secret();
}

ENGINE_DESCRIBE(JSON_GMRequestResponse) {
  is.Base<JSON_Response>();
  is.Field("req", &JSON_GMRequestResponse::req).Secret();
}

ENGINE_DESCRIBE(JSON_ClanResponse) {
  is.Base<JSON_Response>();
  is.Field("req", &JSON_ClanResponse::req).Secret();
}

ENGINE_DESCRIBE(CRC_ITEM) {
  is.Fields<&CRC_ITEM::t, &CRC_ITEM::v>();
}

ENGINE_DESCRIBE(JSON_DATA_CRC) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_DATA_CRC::crc>();
}

ENGINE_DESCRIBE(JSON_DATA_ITEM) {
  is.Base<JSON_Response>();
  // Here crc is a single version number, while in JSON_DATA_CRC it is a list.
  is.Fields<&JSON_DATA_ITEM::crc>();
}
