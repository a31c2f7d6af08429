/*
 * Lists the members of the records about other players: search results, short and advanced
 * profiles, league tables, yesterday's best players and medals. Records that are whole replies
 * also name JSON_Response as their base, while rows such as JSON_UserRating and JSON_DailyBestUser
 * have no base and appear inside a reply. Profile, clan and experience parts reuse the types of
 * JSON_LocalUserTotalInfo, so a change to those types affects these replies too.
 */
#include "game/records/JsonRatings.h"

ENGINE_DESCRIBE(JSON_Friend) {
  using R = JSON_Friend;
  is.Fields<&R::i, &R::n, &R::l, &R::t, &R::pr>();
}

ENGINE_DESCRIBE(JSON_FindUsers) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_FindUsers::names>();
}

ENGINE_DESCRIBE(JSON_UserRatingShort) {
  is.Base<JSON_Response>();
  using R = JSON_UserRatingShort;
  is.Fields<&R::i, &R::n, &R::l, &R::tr, &R::e, &R::v, &R::cl, &R::pr>();
}

ENGINE_DESCRIBE(JSON_UserRatingAdvanced::Stats::WeaponsData::Weapon) {
  is.Fields<&Weapon::wid, &Weapon::k, &Weapon::hs, &Weapon::ns, &Weapon::sh, &Weapon::hi>();
}

ENGINE_DESCRIBE(JSON_UserRatingAdvanced::Stats::WeaponsData) {
  is.Fields<&WeaponsData::items>();
}

ENGINE_DESCRIBE(JSON_UserRatingAdvanced::Stats::UserData) {
  is.Fields<&UserData::k, &UserData::ka, &UserData::d, &UserData::s, &UserData::hs, &UserData::ns, &UserData::pt,
            &UserData::w, &UserData::l, &UserData::dhs, &UserData::dns, &UserData::dom, &UserData::re, &UserData::mdo,
            &UserData::mre, &UserData::mpo, &UserData::mki, &UserData::sh, &UserData::hi, &UserData::lid>();
}

ENGINE_DESCRIBE(JSON_UserRatingAdvanced::Stats) {
  // Both members are strings, so describing Stats does not lead to WeaponsData or UserData. Their
  // own descriptions serve a separate parse of each text.
  is.Fields<&Stats::wd, &Stats::ud>();
}

ENGINE_DESCRIBE(JSON_UserRatingAdvanced) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_UserRatingAdvanced::info, &JSON_UserRatingAdvanced::pr, &JSON_UserRatingAdvanced::sA,
            &JSON_UserRatingAdvanced::cl>();
}

ENGINE_DESCRIBE(JSON_UserRating) {
  using R = JSON_UserRating;
  // `kd` is a whole number of thousandths: 1500 stands for 1.5 kills per death.
  is.Fields<&R::i, &R::n, &R::l, &R::kd, &R::tr, &R::cid, &R::ct>();
}

ENGINE_DESCRIBE(JSON_Leagues) {
  is.Base<JSON_Response>();
  using R = JSON_Leagues;
  // Lists and totals belong together by number: `c3` counts the whole league whose listed rows are
  // in `l3`, so it can exceed the size of `l3`.
  is.Fields<&R::l1, &R::l2, &R::l3, &R::l4, &R::l5, &R::l6, &R::l7, &R::l8, &R::l9, &R::l10, &R::l11, &R::l12, &R::l13,
            &R::l14, &R::l15, &R::c1, &R::c2, &R::c3, &R::c4, &R::c5, &R::c6, &R::c7, &R::c8, &R::c9, &R::c10, &R::c11,
            &R::c12, &R::c13, &R::c14, &R::c15, &R::u>();
}

ENGINE_DESCRIBE(JSON_DailyBestUser) {
  using R = JSON_DailyBestUser;
  is.Fields<&R::i, &R::un, &R::ctag, &R::e, &R::k, &R::d, &R::h, &R::a, &R::cid, &R::lid>();
}

ENGINE_DESCRIBE(JSON_DailyBestUsers) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_DailyBestUsers::yb>();
}

ENGINE_DESCRIBE(JSON_UserMedals) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_UserMedals::d>();
}
