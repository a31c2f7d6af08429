#pragma once

#include <map>
#include <string>

#include "game/core/singletons/Singleton.h"
#include "game/records/BankRecords.h"

// The names of set packs. They are in a server document, not in the game's localisation files.
class LangBankPackManager : public Singleton<LangBankPackManager> {
 public:
  void InitLoc(const JSON_LANG_BANK_PACKAGE& loc);
  // Returns the name in the player's language, or in English if it is not translated. Empty if the pack has no name.
  std::string GetLocBankPack(int id) const;

 private:
  std::map<int, JSON_LangBankPackage> _locDict;
};
