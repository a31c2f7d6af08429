#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/core/types/ShopCost.h"

struct JSON_CLAN_LOGOS;
struct JSON_CLAN_UPGRADES;

// A clan's coat of arms.
struct ClanLogo {
  int ItemId = 0;
  int Order = 0;
  int NeedLvl = 0;  // of the clan
};

// All that clans choose from, by their order.
class ClanLogoList : public Singleton<ClanLogoList> {
 public:
  void Init(const JSON_CLAN_LOGOS& json);
  const std::vector<ClanLogo>& Logos() const { return _logos; }
  const ClanLogo* GetLogo(int logoID) const;  // the first one for an id that none has; null before Init
  std::string IcoOf(int logoID) const;        // the name of its sign

 private:
  std::vector<ClanLogo> _logos;
};

// A step by which a clan gets room for more members.
struct ClanUpgrade {
  int NeededLevel = 0;   // the clan's level before it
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
