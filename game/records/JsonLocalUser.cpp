/*
 * Tells engine::ClassBuilder which members make up the records of the local player's profile, the
 * separately sent event and gacha replies, and the reply to a season activation. Nested records
 * have their own descriptions, and the outer ones list the members that hold them; derived records
 * name their base as well. JSON_LocalUserTotalInfo brings the profile's parts together in one
 * reply. The one calculation is AfterDailyClaim, which builds the next state of the daily bonus
 * and leaves the record it is called on unchanged.
 */
#include "game/records/JsonLocalUser.h"

#include "engine/base/Format.h"

ENGINE_DESCRIBE(JSON_Mdr) {
  is.Fields<&JSON_Mdr::a, &JSON_Mdr::r, &JSON_Mdr::k, &JSON_Mdr::ei, &JSON_Mdr::s, &JSON_Mdr::ui, &JSON_Mdr::cm,
            &JSON_Mdr::t>();
}

ENGINE_DESCRIBE(JSON_Config) {
  is.Fields<&JSON_Config::mdr>();
}

ENGINE_DESCRIBE(JSON_Quests) {
  using R = JSON_Quests;
  is.Fields<&R::c1, &R::c2, &R::c3, &R::cs1, &R::cs2, &R::cs3, &R::nT, &R::eT>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseCommonInfo::ExpInfo) {
  is.Fields<&ExpInfo::cur, &ExpInfo::min, &ExpInfo::max>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseCommonInfo) {
  using R = JSON_BaseCommonInfo;
  is.Fields<&R::u_id, &R::un, &R::lvl, &R::trop, &R::exp, &R::v>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_BaseInfo) {
  // Fields below names just the members added here, so the user id, name, level, trophies and
  // experience come in through the base.
  is.Base<JSON_BaseCommonInfo>();
  using R = JSON_BaseInfo;
  is.Fields<&R::vcur, &R::rcur, &R::pcur, &R::scur, &R::bcur, &R::gcur, &R::tcur, &R::acur, &R::dcur, &R::fcur, &R::pE,
            &R::fcn>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_Profile) {
  is.Fields<&JSON_Profile::cid, &JSON_Profile::mid1, &JSON_Profile::mid2, &JSON_Profile::lid>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_ClanInfo) {
  using R = JSON_ClanInfo;
  is.Fields<&R::cid, &R::n, &R::t, &R::tc, &R::fid, &R::lid>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserKits::JSON_Weapon) {
  using R = JSON_Weapon;
  // Loadout maps s1 to index 0 of its weapons and s7 to index 6. Another slot needs a member here,
  // an entry in Loadout's list of fields and a longer default vector there.
  is.Fields<&R::sid, &R::s1, &R::s2, &R::s3, &R::s4, &R::s5, &R::s6, &R::s7>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserKits::JSON_Wear) {
  // This order differs from Loadout::wears, which has `he` last. Loadout picks the members by
  // pointer, so its slot order doesn't depend on this list.
  is.Fields<&JSON_Wear::sid, &JSON_Wear::ha, &JSON_Wear::he, &JSON_Wear::ma, &JSON_Wear::gl, &JSON_Wear::sh,
            &JSON_Wear::pa, &JSON_Wear::bo, &JSON_Wear::ba, &JSON_Wear::ot>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserKits::JSON_Grenade) {
  is.Fields<&JSON_Grenade::sid, &JSON_Grenade::s1, &JSON_Grenade::s2, &JSON_Grenade::s3>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserKits::JSON_Booster) {
  is.Fields<&JSON_Booster::sid, &JSON_Booster::s1, &JSON_Booster::s2>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserKits::JSON_KillStreak) {
  is.Fields<&JSON_KillStreak::sid, &JSON_KillStreak::s1, &JSON_KillStreak::s2, &JSON_KillStreak::s3>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserKits) {
  using R = JSON_UserKits;
  is.Fields<&R::we, &R::wr, &R::gr, &R::bo, &R::ks>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_SEvent) {
  // `d` is listed as a plain string, so the new level inside it takes a second parse, into
  // JSON_SEventNewLvlAdditionalData.
  is.Fields<&JSON_SEvent::i, &JSON_SEvent::uid, &JSON_SEvent::et, &JSON_SEvent::d>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_SEventNewLvlAdditionalData) {
  is.Fields<&JSON_SEventNewLvlAdditionalData::lvl>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserAds) {
  using R = JSON_UserAds;
  is.Fields<&R::t, &R::u, &R::g, &R::h, &R::iS, &R::t1, &R::t2, &R::t3, &R::t4, &R::t5, &R::t6, &R::t7, &R::t8, &R::t9,
            &R::t10, &R::t11, &R::t12, &R::t13, &R::t14, &R::t15>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserSeason) {
  is.Fields<&JSON_UserSeason::sid, &JSON_UserSeason::st, &JSON_UserSeason::s, &JSON_UserSeason::d>();
}

auto JSON_LocalUserTotalInfo::JSON_UserSeason::AfterDailyClaim(int64_t now, int days) const -> JSON_UserSeason {
  constexpr int64_t kSecondsPerDay = 86'400;
  // Steps run from 1 to `days` and then start over: with 7 days, step 3 becomes 4 and step 7
  // becomes 1. `days` must not be 0, because of the remainder. The due time is the next multiple
  // of 86400: a claim at 100000 gives 172800, and a claim at exactly 86400 also gives 172800, a
  // full day later.
  return {.sid = sid, .st = st, .s = s % days + 1, .d = engine::ToText((now / kSecondsPerDay + 1) * kSecondsPerDay)};
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserSubscription) {
  is.Fields<&JSON_UserSubscription::sid, &JSON_UserSubscription::eD, &JSON_UserSubscription::nT,
            &JSON_UserSubscription::st>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserGlory) {
  is.Fields<&JSON_UserGlory::mid, &JSON_UserGlory::s>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserArmory) {
  is.Fields<&JSON_UserArmory::mid, &JSON_UserArmory::s>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserGameEventGroup) {
  using R = JSON_UserGameEventGroup;
  is.Fields<&R::gid, &R::s, &R::v, &R::d, &R::at>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserGameEventGroups) {
  is.Fields<&JSON_UserGameEventGroups::result, &JSON_UserGameEventGroups::d>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserGameEventCircularGroup) {
  using R = JSON_UserGameEventCircularGroup;
  is.Fields<&R::gid, &R::s, &R::v, &R::d, &R::et>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserGameEventCircularGroups) {
  is.Fields<&JSON_UserGameEventCircularGroups::result, &JSON_UserGameEventCircularGroups::d>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserGacha) {
  is.Fields<&JSON_UserGacha::gid, &JSON_UserGacha::itms>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo::JSON_UserGachas) {
  is.Fields<&JSON_UserGachas::result, &JSON_UserGachas::d>();
}

ENGINE_DESCRIBE(JSON_LocalUserTotalInfo) {
  is.Base<JSON_Response>();
  using R = JSON_LocalUserTotalInfo;
  // The optional parts can tell "not sent" from "sent but empty". `evs` and `sub` are plain
  // vectors, so for them both cases look the same.
  is.Fields<&R::info, &R::ukit, &R::cl, &R::pr, &R::dcon, &R::evs, &R::conf, &R::ads, &R::sea, &R::sub, &R::gl, &R::ar,
            &R::t2d, &R::iB>();
}

ENGINE_DESCRIBE(JSON_ActivateSeasonData) {
  is.Base<JSON_SendToGMRequest>();
  is.Fields<&JSON_ActivateSeasonData::d>();
}
