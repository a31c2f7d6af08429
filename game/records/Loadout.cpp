/*
 * Converts kits between the profile's form, with one list per type of item, and a map from kit
 * number to Loadout. Read and Write share ForEachList, which pairs each list with its Loadout
 * member and slot fields, so both directions use the same slot order.
 */
#include "game/records/Loadout.h"

ENGINE_DESCRIBE(Loadout) {
  is.Fields<&Loadout::weapons, &Loadout::wears, &Loadout::grenades, &Loadout::boosters, &Loadout::killStreaks>();
}

namespace {

using Kits = JSON_LocalUserTotalInfo::JSON_UserKits;

// Calls `visit` for each type of item with three arguments. For weapons, these are the list of weapon records in
// `kits`, the member Loadout::weapons, and the fields s1 to s7 of a record.
void ForEachList(auto& kits, const auto& visit) {
  using We = Kits::JSON_Weapon;
  using Wr = Kits::JSON_Wear;
  using Gr = Kits::JSON_Grenade;
  using Bo = Kits::JSON_Booster;
  using Ks = Kits::JSON_KillStreak;
  // The number of fields must match the default size of the Loadout vector, because Read writes to
  // the slots without a bounds check.
  visit(kits.we, &Loadout::weapons, std::vector{&We::s1, &We::s2, &We::s3, &We::s4, &We::s5, &We::s6, &We::s7});
  visit(kits.wr, &Loadout::wears,
        std::vector{&Wr::ha, &Wr::ma, &Wr::gl, &Wr::sh, &Wr::pa, &Wr::bo, &Wr::ba, &Wr::ot, &Wr::he});
  visit(kits.gr, &Loadout::grenades, std::vector{&Gr::s1, &Gr::s2, &Gr::s3});
  visit(kits.bo, &Loadout::boosters, std::vector{&Bo::s1, &Bo::s2});
  visit(kits.ks, &Loadout::killStreaks, std::vector{&Ks::s1, &Ks::s2, &Ks::s3});
}

}  // namespace

std::map<int, Loadout> Loadout::Read(const Kits& kits) {
  std::map<int, Loadout> loadouts;
  ForEachList(kits, [&](const auto& records, auto row, const auto& fields) {
    if (!records) return;
    // Going backwards, the first record of a repeated kit is written last and replaces the later
    // ones.
    for (auto record = records->rbegin(); record != records->rend(); ++record) {
      // Creates the kit with empty slots if no earlier list had it.
      std::vector<int>& ids = loadouts[record->sid].*row;
      for (size_t slot = 0; slot < fields.size(); ++slot) ids[slot] = (*record).*fields[slot];
    }
  });
  return loadouts;
}

Kits Loadout::Write(const std::map<int, Loadout>& loadouts) {
  Kits kits;
  ForEachList(kits, [&](auto& records, auto row, const auto& fields) {
    // Without this, the list would stay absent when there are no kits.
    records.emplace();
    for (const auto& [number, loadout] : loadouts) {
      auto& record = records->emplace_back();
      record.sid = number;
      // `at` throws std::out_of_range if a loadout has too few slots; extra ones are ignored.
      for (size_t slot = 0; slot < fields.size(); ++slot) record.*fields[slot] = (loadout.*row).at(slot);
    }
  });
  return kits;
}
