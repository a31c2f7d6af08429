/*
 * Describes the records of the signed-in player's profile to the engine's ClassBuilder, from the
 * small nested ones up to JSON_LocalUserTotalInfo, which contains them. Derived records name their
 * base and then list just their own fields.
 */
#include "game/profile/records/JsonLocalUser.h"

ENGINE_DESCRIBE(JSON_Mdr) {
  is.Fields<&JSON_Mdr::a, &JSON_Mdr::r, &JSON_Mdr::k, &JSON_Mdr::ei, &JSON_Mdr::s, &JSON_Mdr::ui, &JSON_Mdr::cm,
            &JSON_Mdr::t>();
}

ENGINE_DESCRIBE(JSON_Config) {
  is.Fields<&JSON_Config::mdr>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseCommonInfo::ExpInfo) {
  is.Fields<&ExpInfo::cur, &ExpInfo::min, &ExpInfo::max>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseCommonInfo) {
  is.Fields<&JSON_BaseCommonInfo::u_id, &JSON_BaseCommonInfo::un, &JSON_BaseCommonInfo::lvl, &JSON_BaseCommonInfo::trop,
            &JSON_BaseCommonInfo::exp>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseInfo) {
  // Brings in the id, name, level, trophies and experience of the common part, so they are not
  // repeated below.
  is.Base<JSON_BaseCommonInfo>();
  is.Fields<&JSON_BaseInfo::vcur, &JSON_BaseInfo::rcur, &JSON_BaseInfo::pcur, &JSON_BaseInfo::scur,
            &JSON_BaseInfo::bcur, &JSON_BaseInfo::gcur, &JSON_BaseInfo::tcur, &JSON_BaseInfo::acur,
            &JSON_BaseInfo::dcur, &JSON_BaseInfo::fcur, &JSON_BaseInfo::fcn>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserAds) {
  // The fifteen counters are separate members, not an array, so a further place needs a new member
  // and an entry here.
  is.Fields<&JSON_UserAds::t, &JSON_UserAds::u, &JSON_UserAds::g, &JSON_UserAds::h, &JSON_UserAds::iS,
            &JSON_UserAds::t1, &JSON_UserAds::t2, &JSON_UserAds::t3, &JSON_UserAds::t4, &JSON_UserAds::t5,
            &JSON_UserAds::t6, &JSON_UserAds::t7, &JSON_UserAds::t8, &JSON_UserAds::t9, &JSON_UserAds::t10,
            &JSON_UserAds::t11, &JSON_UserAds::t12, &JSON_UserAds::t13, &JSON_UserAds::t14, &JSON_UserAds::t15>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo) {
  is.Base<JSON_Response>();
  // All four parts are optional, so code that reads a profile must check each one before using it.
  is.Fields<&JSON_LocalUserTotalInfo::info, &JSON_LocalUserTotalInfo::cl, &JSON_LocalUserTotalInfo::conf,
            &JSON_LocalUserTotalInfo::ads>();
}
