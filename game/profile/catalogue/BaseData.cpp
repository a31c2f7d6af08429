#include "game/profile/catalogue/BaseData.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Parse.h"

using namespace engine;

namespace {

// "12,15,31"
std::vector<int> ReadIds(std::string_view text) {
  std::vector<int> ids;
  for (size_t start = 0; !text.empty() && start <= text.size();) {
    const size_t end = std::min(text.find(',', start), text.size());
    const std::optional<int> id = ParseNumber<int>(Trim(text.substr(start, end - start)));
    if (!id) throw std::runtime_error(Format("[BaseDataJsonLoadManager] '{0}' is no list of packs", text));
    ids.push_back(*id);
    start = end + 1;
  }
  return ids;
}

}  // namespace

void BaseData::Take(const JSON_BaseData& json) {
  if (!json.result) throw std::runtime_error("[BaseDataJsonLoadManager] OnLoadItems result is false");
  BoughtBankPacksIDs = ReadIds(json.bpa);
  UserAchievements = json.uach;
  Abilities = json.abi;
  Pig = json.pig;
  UserIapGroup = json.uig;
  OnBaseDataInited();
}
