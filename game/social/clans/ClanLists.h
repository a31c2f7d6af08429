#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/core/types/ShopCost.h"

struct JSON_CLAN_LOGOS;
struct JSON_CLAN_UPGRADES;

// A logo that clans can choose.
struct ClanLogo {
  int ItemId = 0;
  int Order = 0;
  int NeedLvl = 0;  // the clan level that the logo needs
};

// All logos, sorted by `Order`.
class ClanLogoList : public Singleton<ClanLogoList> {
 public:
  void Init(const JSON_CLAN_LOGOS& json);
  const std::vector<ClanLogo>& Logos() const { return _logos; }
  const ClanLogo* GetLogo(int logoID) const;  // the first one if the id is unknown; null before Init
  std::string IcoOf(int logoID) const;        // the name of the icon

 private:
  std::vector<ClanLogo> _logos;
};

// An upgrade that raises the maximum number of members.
struct ClanUpgrade {
  int NeededLevel = 0;   // the clan's level before the upgrade
  int NeededMember = 0;  // members that the clan must have
  int MaxMemberInClan = 0;
  std::optional<::ShopCost> ShopCost;
  bool Enabled = false;
};

class ClanUpgradeList : public Singleton<ClanUpgradeList> {
 public:
  void Init(const JSON_CLAN_UPGRADES& json);
  const std::vector<ClanUpgrade>& Upgrades() const { return _upgrades; }
  const ClanUpgrade* GetClanUpgrade(int currentClanLvl) const;  // null at the last level

 private:
  std::vector<ClanUpgrade> _upgrades;
};
