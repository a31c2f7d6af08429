#include "game/social/clans/ClanLists.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/records/JsonClan.h"

using namespace engine;

void ClanLogoList::Init(const JSON_CLAN_LOGOS& json) {
  _logos.clear();
  for (const JSON_ClanLogo& logo : json.d) _logos.push_back({logo.i, logo.ord, logo.l});
  std::ranges::stable_sort(_logos, {}, &ClanLogo::Order);
}

const ClanLogo* ClanLogoList::GetLogo(int logoID) const {
  if (_logos.empty()) return nullptr;
  const auto found = std::ranges::find(_logos, logoID, &ClanLogo::ItemId);
  return found != _logos.end() ? &*found : &_logos.front();
}

std::string ClanLogoList::IcoOf(int logoID) const {
  const ClanLogo* const logo = GetLogo(logoID);
  return logo ? Format("ClanLogo/{0}", logo->ItemId) : "Clan";
}

void ClanUpgradeList::Init(const JSON_CLAN_UPGRADES& json) {
  _upgrades.clear();
  for (const JSON_ClanUpgrade& step : json.d) {
    _upgrades.push_back({.NeededLevel = step.i,
                         .NeededMember = step.nm,
                         .MaxMemberInClan = step.mm,
                         .ShopCost = step.sc ? std::optional(step.sc->ToShopCost()) : std::nullopt,
                         .Enabled = step.ena});
  }
  std::ranges::stable_sort(_upgrades, {}, &ClanUpgrade::NeededLevel);
}

const ClanUpgrade* ClanUpgradeList::GetClanUpgrade(int currentClanLvl) const {
  const auto found = std::ranges::find(_upgrades, currentClanLvl, &ClanUpgrade::NeededLevel);
  return found != _upgrades.end() ? &*found : nullptr;
}
