#include "backend/battle/kits/Dossier.h"

#include "backend/accounts/Accounts.h"
#include "backend/rules/Documents.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "game/records/Permission.h"

using namespace engine;

namespace backend {

ENGINE_DESCRIBE(OwnedGear) {
  is.Fields<&OwnedGear::kits, &OwnedGear::weapons, &OwnedGear::grenades, &OwnedGear::boosters, &OwnedGear::abilities>();
}

ENGINE_DESCRIBE(Dossier) {
  is.Key<&Dossier::profile>(0);
  is.Key<&Dossier::choosesRooms>(2);
  is.Fields<&Dossier::ownedGear>();
}

namespace {

// Dictionary key of the OwnedGear. Its value is JSON text, because it contains records that can only be written as
// JSON.
constexpr uint8_t kOwnedGearKey = 1;

Loadout OwnedOf(Loadout kit, const Account& account) {
  for (const auto& [ids, type] : {std::pair{&kit.weapons, CCItemType::WEAPON},
                                  {&kit.wears, CCItemType::WEAR},
                                  {&kit.grenades, CCItemType::GRENADE},
                                  {&kit.boosters, CCItemType::BOOSTER},
                                  {&kit.killStreaks, CCItemType::KILLSTREAK}}) {
    for (int& id : *ids) {
      if (!account.Owns(type, id)) id = 0;
    }
  }
  return kit;
}

}  // namespace

void Dossier::ReadRest(const Dictionary& table) {
  ownedGear = FromJson<OwnedGear>(table.Get<std::string>(kOwnedGearKey));
}

void Dossier::WriteRest(Dictionary& table) const {
  table.Set(kOwnedGearKey, ToJson(ownedGear));
}

Dossier Dossier::Of(const Account& account, const Clan* clan) {
  const int league = LeagueOf(account.info.trop);
  Dossier dossier{.profile = {.ActorInfo = battle::PlayerInfoDataContract{.ClanId = clan ? clan->id : 0,
                                                                          .ClanTag = clan ? clan->tag : "",
                                                                          .ClanLogoId = clan ? clan->logo : 0,
                                                                          .CardId = account.profile.cid,
                                                                          .Medal1 = account.profile.mid1,
                                                                          .Medal2 = account.profile.mid2,
                                                                          .LogoId = account.profile.lid,
                                                                          .League = league,
                                                                          .Level = account.info.lvl},
                              .AuthID = account.Id(),
                              .UserName = account.info.un,
                              .League = league,
                              .RewardLeague = RewardLeagueOf(account.info.trop)}};
  Permission permission;
  permission.Update(account.rights);
  dossier.choosesRooms = permission.CreateMap;
  OwnedGear& has = dossier.ownedGear;
  for (const auto& [number, kit] : account.kits) has.kits[number] = OwnedOf(kit, account);
  has.weapons = account.inventory.we;
  for (const auto& grenade : account.inventory.gr) has.grenades[grenade.id] = grenade.cnt;
  for (const auto& booster : account.inventory.bo) has.boosters[booster.id] = booster.cnt;
  for (const auto& own : account.abilities) has.abilities[own.i] = std::max(has.abilities[own.i], own.l);
  return dossier;
}

// Each league with its range of trophies, the lowest league first. Example: "v12": [450, 700].
static const std::vector<Json::Member>& Leagues() {
  static const Json leagues = Json::Parse(DocumentText("CRCD25"))["d"];
  return leagues.Members();
}

int LeagueOf(int trophies) {
  const int reached = RewardLeagueOf(trophies);
  return reached > 0 ? ParseNumber<int>(std::string_view(Leagues()[reached - 1].key).substr(1)).value() : 0;
}

int RewardLeagueOf(int trophies) {
  return static_cast<int>(
      std::ranges::count_if(Leagues(), [=](const Json::Member& league) { return trophies >= league.value[0].Int(); }));
}

}  // namespace backend
