#include "game/profile/JsonRecords.h"

ENGINE_DESCRIBE(JSON_Response)
{
  is.Field("result", &JSON_Response::result);
  is.Field("page", &JSON_Response::page);
  is.Field("code", &JSON_Response::code);
}

ENGINE_DESCRIBE(JSON_SendToGMRequest)
{
  is.Base<JSON_Response>();
  is.Field("gmreq", &JSON_SendToGMRequest::gmreq);
}

ENGINE_DESCRIBE(JSON_DATA_ITEM)
{
  is.Base<JSON_Response>();
  is.Field("crc", &JSON_DATA_ITEM::crc);
}

ENGINE_DESCRIBE(JSON_FrontConfig)
{
  is.Field("i", &JSON_FrontConfig::i);
  is.Field("v", &JSON_FrontConfig::v);
}

ENGINE_DESCRIBE(JSON_SETTING)
{
  is.Base<JSON_DATA_ITEM>();
  is.Field("d", &JSON_SETTING::d);
}
