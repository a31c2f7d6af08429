/*
 * Describes the replies for linking, deleting and loading an account, together with the slot
 * records. Whole replies take the common fields from JSON_Response, while the smaller records name
 * no base and are either parts of a reply or, like the slots, separate.
 */
#include "game/records/JsonAccount.h"

ENGINE_DESCRIBE(JSON_ConnectioRegData) {
  is.Fields<&JSON_ConnectioRegData::reguid, &JSON_ConnectioRegData::regtoken>();
}

ENGINE_DESCRIBE(JSON_Uinfo) {
  is.Fields<&JSON_Uinfo::u_id, &JSON_Uinfo::un, &JSON_Uinfo::lvl, &JSON_Uinfo::vcur, &JSON_Uinfo::rcur,
            &JSON_Uinfo::isP, &JSON_Uinfo::pE, &JSON_Uinfo::dN, &JSON_Uinfo::dT>();
}

ENGINE_DESCRIBE(JSON_ConnectSocial) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_ConnectSocial::reg, &JSON_ConnectSocial::uinfo>();
}

ENGINE_DESCRIBE(JSON_DeleteUser) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_DeleteUser::t2d>();
}

ENGINE_DESCRIBE(JSON_BaseDataAchievement) {
  // An achievement with c true and r false is completed, but its reward has not been taken yet.
  is.Fields<&JSON_BaseDataAchievement::i, &JSON_BaseDataAchievement::v, &JSON_BaseDataAchievement::c,
            &JSON_BaseDataAchievement::r>();
}

ENGINE_DESCRIBE(JSON_BaseDataAbility) {
  is.Fields<&JSON_BaseDataAbility::i, &JSON_BaseDataAbility::l>();
}

ENGINE_DESCRIBE(JSON_BaseDataPig) {
  is.Fields<&JSON_BaseDataPig::lpig, &JSON_BaseDataPig::lpigD>();
}

ENGINE_DESCRIBE(JSON_BaseData) {
  is.Base<JSON_Response>();
  using R = JSON_BaseData;
  // Unlike the vectors beside it, bpa is one comma-separated text. Split it before looking for an
  // id, because a plain search for 1 also matches inside 12.
  is.Fields<&R::bpa, &R::uach, &R::abi, &R::pig, &R::uig, &R::ts>();
}

ENGINE_DESCRIBE(JSON_WeaponSlot) {
  using R = JSON_WeaponSlot;
  is.Fields<&R::id1, &R::id2, &R::id3, &R::id4, &R::id5, &R::id6, &R::id7>();
}

ENGINE_DESCRIBE(JSON_WearSlot) {
  using R = JSON_WearSlot;
  is.Fields<&R::hat, &R::head, &R::mask, &R::gloves, &R::shirt, &R::pants, &R::boots, &R::backpack, &R::other>();
}
