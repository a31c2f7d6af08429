#pragma once

#include <map>
#include <string>

#include "game/core/singletons/Singleton.h"
#include "game/records/BankRecords.h"

// The names of set packs, which come with the packs and not with the game's texts.
class LangBankPackManager : public Singleton<LangBankPackManager> {
 public:
  void InitLoc(const JSON_LANG_BANK_PACKAGE& loc);
  // In the player's language, or else in English; empty for a pack that has none.
  std::string GetLocBankPack(int id) const;

 private:
  std::map<int, JSON_LangBankPackage> _locDict;
};
