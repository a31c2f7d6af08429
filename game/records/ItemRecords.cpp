/*
 * Describes the priced items of the static documents. Each kind of item builds on JSON_BaseItem,
 * which carries the names, prices and state, and adds its own statistics. The same field name can
 * have another unit in another kind, so a value has to be read by the record it came from.
 */
#include "game/records/ItemRecords.h"

ENGINE_DESCRIBE(JSON_AdditionalValues::JSON_Value) {
  using R = JSON_AdditionalValues::JSON_Value;
  is.Fields<&R::t, &R::it, &R::v, &R::vt>();
}

ENGINE_DESCRIBE(JSON_AdditionalValues) {
  is.Fields<&JSON_AdditionalValues::items>();
}

ENGINE_DESCRIBE(JSON_BaseItem) {
  using R = JSON_BaseItem;
  // Here val is plain text, so its list of impact values has to be parsed separately as
  // JSON_AdditionalValues entries.
  is.Fields<&R::sn, &R::sname, &R::val, &R::sc, &R::psc, &R::d, &R::p, &R::rar, &R::ena, &R::nl>();
}

ENGINE_DESCRIBE(JSON_Weapon) {
  using R = JSON_Weapon;
  is.Base<JSON_BaseItem>();
  // The fields bS1 to bS8 pair with bS1d to bS8d by number: bS3 = 120 with bS3d = 1 means that
  // part 120 is included in slot 3 and cannot be removed.
  is.Fields<&R::i, &R::wt, &R::ws, &R::ws2, &R::am, &R::amt, &R::stRa, &R::stDi, &R::stDa, &R::stDe, &R::stPo, &R::stRt,
            &R::stSp, &R::ord, &R::eD, &R::krit, &R::bS1, &R::bS2, &R::bS3, &R::bS4, &R::bS5, &R::bS6, &R::bS7, &R::bS8,
            &R::bS1d, &R::bS2d, &R::bS3d, &R::bS4d, &R::bS5d, &R::bS6d, &R::bS7d, &R::bS8d, &R::stLv, &R::aXp>();
}

ENGINE_DESCRIBE(JSON_WeaponPart) {
  using R = JSON_WeaponPart;
  is.Base<JSON_BaseItem>();
  // As changes to a weapon, stRa and stRt are percentages here, but shots per minute and seconds
  // in JSON_Weapon.
  is.Fields<&R::i, &R::wpt, &R::stRa, &R::stDi, &R::stDa, &R::stDe, &R::stPo, &R::stOp, &R::stRt, &R::stAm, &R::stVi,
            &R::ord, &R::wids, &R::stDaM, &R::stDeR, &R::stAmM, &R::stPe, &R::stDl, &R::stDaH, &R::stSp>();
}

ENGINE_DESCRIBE(JSON_Wear) {
  using R = JSON_Wear;
  is.Base<JSON_BaseItem>();
  is.Fields<&R::i, &R::wt, &R::ord, &R::stArm, &R::stMSp, &R::stPHe, &R::stAHe, &R::stAGr, &R::stPEx, &R::stDHe,
            &R::stDGr, &R::stPen, &R::stPDa, &R::stD01, &R::stD03, &R::stD04, &R::stD06, &R::stD07, &R::stD10,
            &R::stD17, &R::stPD01, &R::stPD03, &R::stPD04, &R::stPD06, &R::stPD07, &R::stPD10, &R::stPD17, &R::stLv,
            &R::aXp>();
}

ENGINE_DESCRIBE(JSON_WearRefKillstrike) {
  using R = JSON_WearRefKillstrike;
  is.Base<JSON_BaseItem>();
  is.Fields<&R::i, &R::i1, &R::i2>();
}

ENGINE_DESCRIBE(JSON_Grenade) {
  using R = JSON_Grenade;
  is.Base<JSON_BaseItem>();
  is.Fields<&R::i, &R::gt, &R::ws, &R::am, &R::stRa, &R::stDa, &R::stDi, &R::stDe, &R::ord, &R::lt, &R::scnt>();
}

ENGINE_DESCRIBE(JSON_Booster) {
  using R = JSON_Booster;
  is.Base<JSON_BaseItem>();
  is.Fields<&R::i, &R::bt, &R::bv, &R::bti, &R::bc, &R::bs, &R::ord, &R::am, &R::scnt>();
}

ENGINE_DESCRIBE(JSON_KillStreak) {
  using R = JSON_KillStreak;
  is.Base<JSON_BaseItem>();
  // The cooldown cd is in seconds, while a booster's bc is in milliseconds: 5 here lasts as long
  // as 5000 there.
  is.Fields<&R::i, &R::t, &R::c, &R::cd, &R::ord, &R::stDi, &R::stDa, &R::stSp, &R::stAm, &R::stHe, &R::stAr, &R::stSt,
            &R::stDu, &R::stLv, &R::stDps, &R::aXp>();
}
