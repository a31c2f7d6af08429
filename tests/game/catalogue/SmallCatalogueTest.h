#pragma once

#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Preferences.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/ItemRecords.h"
#include "tests/game/Support.h"
#include "tests/game/profile/Profile.h"

// Creates a document from the JSON of its records.
template <class Document>
Document Listing(const std::string& d) {
  return engine::FromJson<Document>(R"({"result":true,"d":)" + d + "}");
}

// A player of level 5, and a small catalogue with known ids.
class SmallCatalogueTest : public testing::Test, public engine::Object {
 protected:
  SmallCatalogueTest() {
    engine::Time::UseManualClock();
    engine::Preferences::Open(":memory:");
    shop.InitBegin();
    // The upgrades of the rifle are 11, 12 and 13. The sniper rifle has a scope that cannot be removed.
    shop.InitWeapons(Listing<JSON_WEAPONS>(R"([
        {"i":10,"sn":"Rifle","wt":4,"ws":1,"ena":1,"stDa":40,"stPo":100},
        {"i":11,"sn":"Rifle","wt":4,"ws":1,"ena":2}, {"i":12,"sn":"Rifle","wt":4,"ws":1,"ena":2},
        {"i":13,"sn":"Rifle","wt":4,"ws":1,"ena":2,"stDa":55,"stPo":160},
        {"i":20,"sn":"Secret","wt":4,"ws":2,"ena":0,"stDa":99},
        {"i":30,"sn":"Sniper_Sup","wt":10,"ws":1,"ena":1,"nl":6,"bS1":3,"bS1d":1}])"));
    shop.InitWeaponsParts(Listing<JSON_WEAPON_PARTS>(R"([
        {"i":1,"wpt":2,"stDa":5,"wids":["10","10"]}, {"i":2,"wpt":2,"stDa":12,"stPo":7,"wids":["10"]},
        {"i":3,"wpt":1,"stDa":3,"stDi":-4,"wids":["10","30"]}])"));
    shop.InitWears(Listing<JSON_WEARS>(R"([{"i":1,"sn":"Visor","wt":2,"ena":1},{"i":2,"sn":"Charm","wt":8}])"));
    shop.InitKillstreaks(Listing<JSON_KILLSTREAKS>(R"([{"i":1,"t":4,"ena":1},{"i":2,"t":4,"ena":2}])"));
    shop.InitBlueprints(Listing<JSON_BLUEPRINTS>(R"([
        {"i":1,"it":1,"iid":10,"cnt":10}, {"i":2,"it":10,"iid":1,"cnt":1},
        {"i":3,"it":1,"iid":30,"cnt":10,"sc":{"r":2},"ssc":{"v":3},"csc":{"v":100}}])"));
    shop.InitGrenades(Listing<JSON_GRENADES>(R"([{"i":7,"sn":"Smoke","gt":3},{"i":8,"sn":"Frag","gt":1,"stDa":90}])"));
    shop.InitWeaponUpgrades(Listing<JSON_WEAPON_UPGRADES>(R"([
        {"u_id":10,"lvl":3,"w_id":12,"rw_id":13,"ena":false},
        {"u_id":10,"lvl":1,"w_id":10,"rw_id":11,"ena":true,"nlvl":5},
        {"u_id":10,"lvl":2,"w_id":11,"rw_id":12,"ena":true,"nlvl":6,"bid":1,"bcn":4},
        {"u_id":10,"lvl":1,"w_id":20,"rw_id":30}])"));
    shop.InitKillstreakUpgrades(Listing<JSON_KILLSTREAK_UPGRADES>(R"([{"u_id":10,"lvl":1,"sid":1,"rid":2,"tm":30}])"));
    shop.InitEnd();
    GiveProfile(R"({"info":{"u_id":7,"lvl":5,"vcur":500,"rcur":200}})");
    Errors();
  }

  Weapon& Gun(int id) { return *FindItem(shop.Weapons, id); }
  WeaponPart& Part(int id) { return *FindItem(shop.WeaponParts, id); }
  std::vector<std::string> Errors() { return log.Take(engine::LogLevel::Error); }
  // Returns the messages that the exception reporter has received.
  std::vector<std::string> Reports() {
    engine::FrameLoop::Run(0.2f);
    return log.Take(engine::LogLevel::Exception);
  }

  ShopManager& shop = ShopManager::Instance();
  LoggedLines log;
};
