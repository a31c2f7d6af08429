#include "game/profile/JsonRecords.h"

ENGINE_DESCRIBE(JSON_Response) {
  is.Fields<&JSON_Response::result, &JSON_Response::page, &JSON_Response::code>();
}

ENGINE_DESCRIBE(JSON_SendToGMRequest) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_SendToGMRequest::gmreq>();
}

ENGINE_DESCRIBE(JSON_DATA_ITEM) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_DATA_ITEM::crc>();
}

ENGINE_DESCRIBE(JSON_SETTING) {
  is.Base<JSON_DATA_ITEM>();
  is.Fields<&JSON_SETTING::d>();
}

ENGINE_DESCRIBE(JSON_MapBase) {
  is.Fields<&JSON_MapBase::i, &JSON_MapBase::n, &JSON_MapBase::m, &JSON_MapBase::ena, &JSON_MapBase::nlvl>();
}

ENGINE_DESCRIBE(JSON_MAPS) {
  is.Base<JSON_DATA_ITEM>();
  is.Fields<&JSON_MAPS::d>();
}
