#include "game/profile/JsonLocalUser.h"

ENGINE_DESCRIBE(JSON_Mdr)
{
  is.Field("a", &JSON_Mdr::a);
  is.Field("r", &JSON_Mdr::r);
  is.Field("k", &JSON_Mdr::k);
  is.Field("ei", &JSON_Mdr::ei);
  is.Field("s", &JSON_Mdr::s);
  is.Field("ui", &JSON_Mdr::ui);
  is.Field("cm", &JSON_Mdr::cm);
  is.Field("t", &JSON_Mdr::t);
}

ENGINE_DESCRIBE(JSON_Config)
{ is.Field("mdr", &JSON_Config::mdr); }

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseCommonInfo::ExpInfo)
{
  is.Field("cur", &ExpInfo::cur);
  is.Field("min", &ExpInfo::min);
  is.Field("max", &ExpInfo::max);
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseCommonInfo)
{
  is.Field("u_id", &JSON_BaseCommonInfo::u_id);
  is.Field("un", &JSON_BaseCommonInfo::un);
  is.Field("lvl", &JSON_BaseCommonInfo::lvl);
  is.Field("trop", &JSON_BaseCommonInfo::trop);
  is.Field("exp", &JSON_BaseCommonInfo::exp);
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseInfo)
{
  is.Base<JSON_BaseCommonInfo>();
  is.Field("vcur", &JSON_BaseInfo::vcur);
  is.Field("rcur", &JSON_BaseInfo::rcur);
  is.Field("pcur", &JSON_BaseInfo::pcur);
  is.Field("scur", &JSON_BaseInfo::scur);
  is.Field("bcur", &JSON_BaseInfo::bcur);
  is.Field("gcur", &JSON_BaseInfo::gcur);
  is.Field("tcur", &JSON_BaseInfo::tcur);
  is.Field("acur", &JSON_BaseInfo::acur);
  is.Field("dcur", &JSON_BaseInfo::dcur);
  is.Field("fcur", &JSON_BaseInfo::fcur);
  is.Field("fcn", &JSON_BaseInfo::fcn);
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo)
{
  is.Base<JSON_Response>();
  is.Field("info", &JSON_LocalUserTotalInfo::info);
  is.Field("conf", &JSON_LocalUserTotalInfo::conf);
  is.Field("ads", &JSON_LocalUserTotalInfo::ads);
}
