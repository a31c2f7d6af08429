#include "game/shop/LangBankPackManager.h"

#include <string_view>

#include "engine/text/Localisation.h"

namespace {

using PackName = JSON_LangBankPackage;

// The record's field for each language code.
constexpr std::pair<std::string_view, std::string PackName::*> kLanguages[] = {
    {"en", &PackName::en},      {"ru", &PackName::ru},      {"de", &PackName::de},      {"fr", &PackName::fr},
    {"es", &PackName::es},      {"pt-BR", &PackName::ptBR}, {"zh-CN", &PackName::zhCN}, {"ja", &PackName::ja},
    {"ko", &PackName::ko},      {"th", &PackName::th},      {"it-IT", &PackName::itIT}, {"tr", &PackName::tr},
    {"zh-TW", &PackName::zhTW}, {"pl", &PackName::pl},      {"id", &PackName::id},      {"hi", &PackName::hi}};

}  // namespace

void LangBankPackManager::InitLoc(const JSON_LANG_BANK_PACKAGE& loc) {
  _locDict.clear();
  for (const PackName& name : loc.d) _locDict.insert_or_assign(name.i, name);
}

std::string LangBankPackManager::GetLocBankPack(int id) const {
  const auto names = _locDict.find(id);
  if (names == _locDict.end()) return "";
  for (const auto& [code, name] : kLanguages) {
    if (code == engine::Localisation::CurrentLanguageCode() && !(names->second.*name).empty())
      return names->second.*name;
  }
  return names->second.en;
}
