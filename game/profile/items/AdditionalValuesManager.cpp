#include "game/profile/items/AdditionalValuesManager.h"

#include <algorithm>
#include <span>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/profile/items/CCItem.h"
#include "game/records/CatalogueRecords.h"

using namespace engine;

namespace AVDesc {

namespace {

// The display order of the additional lines below an item's stats: values of AdditionalValueDesc::Type. Types that are
// missing here come last, in ascending order.
constexpr int kWearOrder[] = {69, 70,  71,  65,  72, 66, 74,  73,  75,   76,   98,   97,  96,
                              99, 101, 102, 103, 40, 41, 151, 100, 1073, 1098, 1097, 1151};
constexpr int kImpactOrder[] = {1, 2, 3, 5};

void Sort(std::vector<AdditionalValueDesc>& lines, std::span<const int> order) {
  std::ranges::stable_sort(lines, {}, [&](const AdditionalValueDesc& line) {
    return std::pair(std::ranges::find(order, line.Type) - order.begin(), line.Type);
  });
}

std::vector<std::string> SplitAtCommas(std::string_view text) {
  std::vector<std::string> pieces;
  if (!text.empty()) pieces.emplace_back();
  for (const char c : text) {
    if (c == ',') {
      pieces.emplace_back();
    } else {
      pieces.back() += c;
    }
  }
  return pieces;
}

}  // namespace

std::string AdditionalValueDesc::LocTerm() const {
  return Format("AdditionalValues/av_{0}", Type);
}

std::string AdditionalValueDesc::TitleTerm() const {
  return LocTerm() + "_t";
}

std::vector<AdditionalValueDesc> ParseLines(std::string_view text) {
  std::vector<AdditionalValueDesc> lines;
  for (const auto& line : FromJson<std::vector<JSON_AdditionalValueLine>>(text)) {
    lines.push_back({line.k, SplitAtCommas(line.v), line.l});
  }
  return lines;
}

void AdditionalValuesManager::InitValues(const JSON_AVDESC& json, CCItemType kind) {
  if (json.d.empty()) return Log::Info("[AdditionalValuesManager] InitValues json is null or empty");
  auto& table = _lines[kind];
  table.clear();
  for (const JSON_AdditionalValueDesc& item : json.d) {
    std::vector<AdditionalValueDesc>& lines = table[item.i];
    try {
      std::ranges::move(ParseLines(item.v), std::back_inserter(lines));
    } catch (const JsonError& error) {
      Log::Error("Error parsing JSON: {0}", error.what());
    }
    Sort(lines, kind == CCItemType::WEAR ? std::span<const int>(kWearOrder) : kImpactOrder);
  }
}

const std::vector<AdditionalValueDesc>& AdditionalValuesManager::GetAdditionalValues(const CCItem* item) const {
  static const std::vector<AdditionalValueDesc> kNone;
  const auto table = item ? _lines.find(item->ItemType()) : _lines.end();
  if (table == _lines.end()) return kNone;
  const auto lines = table->second.find(item->ItemID);
  return lines == table->second.end() ? kNone : lines->second;
}

bool AdditionalValuesManager::HasImpact(const CCItem* item, ImpactType impactType) const {
  return std::ranges::count(GetAdditionalValues(item), static_cast<int>(impactType), &AdditionalValueDesc::Type) > 0;
}

}  // namespace AVDesc
