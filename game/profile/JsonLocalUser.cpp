#include "game/profile/JsonLocalUser.h"

ENGINE_DESCRIBE(JSON_Mdr) {
  is.Field("a", &JSON_Mdr::a);
  is.Field("r", &JSON_Mdr::r);
  is.Field("k", &JSON_Mdr::k);
  is.Field("ei", &JSON_Mdr::ei);
  is.Field("s", &JSON_Mdr::s);
  is.Field("ui", &JSON_Mdr::ui);
  is.Field("cm", &JSON_Mdr::cm);
  is.Field("t", &JSON_Mdr::t);
}

ENGINE_DESCRIBE(JSON_Config) {
  is.Field("mdr", &JSON_Config::mdr);
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseCommonInfo::ExpInfo) {
  is.Field("cur", &ExpInfo::cur);
  is.Field("min", &ExpInfo::min);
  is.Field("max", &ExpInfo::max);
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseCommonInfo) {
  is.Field("u_id", &JSON_BaseCommonInfo::u_id);
  is.Field("un", &JSON_BaseCommonInfo::un);
  is.Field("lvl", &JSON_BaseCommonInfo::lvl);
  is.Field("trop", &JSON_BaseCommonInfo::trop);
  is.Field("exp", &JSON_BaseCommonInfo::exp);
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseInfo) {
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

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserAds) {
  is.Field("t", &JSON_UserAds::t);
  is.Field("u", &JSON_UserAds::u);
  is.Field("g", &JSON_UserAds::g);
  is.Field("h", &JSON_UserAds::h);
  is.Field("iS", &JSON_UserAds::iS);
  is.Field("t1", &JSON_UserAds::t1);
  is.Field("t2", &JSON_UserAds::t2);
  is.Field("t3", &JSON_UserAds::t3);
  is.Field("t4", &JSON_UserAds::t4);
  is.Field("t5", &JSON_UserAds::t5);
  is.Field("t6", &JSON_UserAds::t6);
  is.Field("t7", &JSON_UserAds::t7);
  is.Field("t8", &JSON_UserAds::t8);
  is.Field("t9", &JSON_UserAds::t9);
  is.Field("t10", &JSON_UserAds::t10);
  is.Field("t11", &JSON_UserAds::t11);
  is.Field("t12", &JSON_UserAds::t12);
  is.Field("t13", &JSON_UserAds::t13);
  is.Field("t14", &JSON_UserAds::t14);
  is.Field("t15", &JSON_UserAds::t15);
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo) {
  is.Base<JSON_Response>();
  is.Field("info", &JSON_LocalUserTotalInfo::info);
  is.Field("cl", &JSON_LocalUserTotalInfo::cl);
  is.Field("conf", &JSON_LocalUserTotalInfo::conf);
  is.Field("ads", &JSON_LocalUserTotalInfo::ads);
}
