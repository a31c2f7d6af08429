#include "game/profile/JsonRecords.h"

ENGINE_DESCRIBE(JSON_Response) {
  is.Field("result", &JSON_Response::result);
  is.Field("page", &JSON_Response::page);
  is.Field("code", &JSON_Response::code);
}

ENGINE_DESCRIBE(JSON_SendToGMRequest) {
  is.Base<JSON_Response>();
  is.Field("gmreq", &JSON_SendToGMRequest::gmreq);
}

ENGINE_DESCRIBE(JSON_DATA_ITEM) {
  is.Base<JSON_Response>();
  is.Field("crc", &JSON_DATA_ITEM::crc);
}

ENGINE_DESCRIBE(JSON_FrontConfig) {
  is.Field("i", &JSON_FrontConfig::i);
  is.Field("v", &JSON_FrontConfig::v);
}

ENGINE_DESCRIBE(JSON_SETTING) {
  is.Base<JSON_DATA_ITEM>();
  is.Field("d", &JSON_SETTING::d);
}

ENGINE_DESCRIBE(JSON_MapBase) {
  is.Field("i", &JSON_MapBase::i);
  is.Field("n", &JSON_MapBase::n);
  is.Field("m", &JSON_MapBase::m);
  is.Field("ena", &JSON_MapBase::ena);
  is.Field("nlvl", &JSON_MapBase::nlvl);
}

ENGINE_DESCRIBE(JSON_MAPS) {
  is.Base<JSON_DATA_ITEM>();
  is.Field("d", &JSON_MAPS::d);
}
