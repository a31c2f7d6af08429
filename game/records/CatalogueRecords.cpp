/*
 * Prices the skipping of an upgrade's remaining time, and lists the JSON fields of the catalogue
 * records for ClassBuilder. Weapon and wear upgrades extend the description of JSON_BaseUpgrade.
 * Some contents, such as a chest's possible drops, are held as text inside another record and need
 * a separate parse with the inner record's description.
 */
#include "game/records/CatalogueRecords.h"

#include <cmath>

uint32_t GoldToSkip(double seconds) {
  // The price in gold is 1 for a minute, 12 for an hour and 150 for a day, with linear interpolation in between. Each
  // further day costs 75.
  struct PriceSegment {
    double fromSec, gold, goldPerSec;
  };
  // Must run from the longest time down, because the loop takes the first segment that starts
  // below `seconds`. Each rate leads up to the next price: 12 + 82800 * 0.0016667 = 150.
  constexpr PriceSegment kPriceSegments[] = {
      {86400, 150, 0.00086805555555556}, {3600, 12, 0.0016666666666667}, {60, 1, 0.0031073446327684}};
  if (seconds <= 0) return 0;
  for (const auto& [fromSec, gold, goldPerSec] : kPriceSegments) {
    // Two hours cost (7200 - 3600) * 0.0016667 + 12 = 18. Exactly 3600 seconds falls to the minute
    // segment, which also gives 12.
    if (seconds > fromSec) return static_cast<uint32_t>(std::llrint((seconds - fromSec) * goldPerSec + gold));
  }
  // Any time above 0 and up to 60 seconds costs the minimum of 1.
  return 1;
}

ENGINE_DESCRIBE(JSON_BaseUpgrade) {
  using R = JSON_BaseUpgrade;
  is.Fields<&R::u_id, &R::lvl, &R::sid, &R::rid, &R::nlvl, &R::ena, &R::bid, &R::bcn, &R::tm, &R::sc>();
}

ENGINE_DESCRIBE(JSON_WeaponUpgrade) {
  is.Base<JSON_BaseUpgrade>();
  is.Fields<&JSON_WeaponUpgrade::w_id, &JSON_WeaponUpgrade::rw_id>();
}

ENGINE_DESCRIBE(JSON_WearUpgrade) {
  is.Base<JSON_BaseUpgrade>();
  is.Fields<&JSON_WearUpgrade::w_id, &JSON_WearUpgrade::rw_id>();
}

ENGINE_DESCRIBE(JSON_Blueprint) {
  using R = JSON_Blueprint;
  is.Fields<&R::i, &R::it, &R::iid, &R::cnt, &R::ord, &R::sc, &R::csc, &R::ssc>();
}

ENGINE_DESCRIBE(JSON_Assemblage) {
  is.Fields<&JSON_Assemblage::id, &JSON_Assemblage::ord, &JSON_Assemblage::items>();
}

ENGINE_DESCRIBE(JSON_Chest) {
  using R = JSON_Chest;
  is.Fields<&R::t, &R::oM, &R::ena, &R::d, &R::p, &R::sc, &R::psc, &R::iS>();
}

ENGINE_DESCRIBE(JSON_ChestLoc) {
  using R = JSON_ChestLoc;
  is.Fields<&R::t, &R::i, &R::l, &R::lm>();
}

ENGINE_DESCRIBE(JSON_ChestPossibleDrop::DropItem) {
  using R = JSON_ChestPossibleDrop::DropItem;
  // `c` and `p` are strings, so the amount and probability need converting before any arithmetic.
  is.Fields<&R::t, &R::i, &R::r, &R::c, &R::p>();
}

ENGINE_DESCRIBE(JSON_ChestPossibleDrop) {
  using R = JSON_ChestPossibleDrop;
  is.Fields<&R::info_tip, &R::curS, &R::otherS, &R::items>();
}

ENGINE_DESCRIBE(JSON_Card) {
  using R = JSON_Card;
  is.Fields<&R::i, &R::ord, &R::rar, &R::ena>();
}

ENGINE_DESCRIBE(JSON_Logo) {
  using R = JSON_Logo;
  is.Fields<&R::i, &R::ord, &R::sn, &R::rar, &R::ena>();
}

ENGINE_DESCRIBE(JSON_Medal) {
  using R = JSON_Medal;
  is.Fields<&R::i, &R::ena, &R::ord, &R::sn, &R::rar>();
}

ENGINE_DESCRIBE(JSON_Flag) {
  using R = JSON_Flag;
  is.Fields<&R::i, &R::ena, &R::ord, &R::c>();
}

ENGINE_DESCRIBE(JSON_AdditionalValueLine) {
  using R = JSON_AdditionalValueLine;
  is.Fields<&R::k, &R::v, &R::l>();
}

ENGINE_DESCRIBE(JSON_AdditionalValueDesc) {
  is.Fields<&JSON_AdditionalValueDesc::i, &JSON_AdditionalValueDesc::v>();
}
