#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/core/types/ItemTypes.h"
#include "game/profile/items/AdditionalValues.h"

class CCItem;
struct JSON_AVDESC;

namespace AVDesc {

// An additional line below an item's stats, such as "Burns for 3 s".
struct AdditionalValueDesc {
  int Type = 0;                     // selects the text: an ImpactType, or for clothing a type of bonus
  std::vector<std::string> Values;  // values of the parameters "value_0", "value_1" and so on in the localised text
  int16_t NeededItemLevel = 0;

  bool IsDrawback() const { return Type > 999; }
  std::string LocTerm() const;
  std::string TitleTerm() const;
};

// Parses the additional lines of one item: a list of JSON_AdditionalValueLine as JSON text. Throws a JsonError if it is
// malformed.
std::vector<AdditionalValueDesc> ParseLines(std::string_view text);

// The additional lines of all items.
class AdditionalValuesManager : public Singleton<AdditionalValuesManager> {
 public:
  // Replace the additional lines of all items of one type. An empty document changes nothing.
  void InitWear(const JSON_AVDESC& json) { InitValues(json, CCItemType::WEAR); }
  void InitWeapon(const JSON_AVDESC& json) { InitValues(json, CCItemType::WEAPON); }
  void IniGrenade(const JSON_AVDESC& json) { InitValues(json, CCItemType::GRENADE); }
  void InitBooster(const JSON_AVDESC& json) { InitValues(json, CCItemType::BOOSTER); }
  void InitKillstreak(const JSON_AVDESC& json) { InitValues(json, CCItemType::KILLSTREAK); }
  void Clean() { _lines.clear(); }

  // Returns the item's additional lines in the order in which they are shown.
  const std::vector<AdditionalValueDesc>& GetAdditionalValues(const CCItem* item) const;
  bool HasImpact(const CCItem* item, ImpactType impactType) const;

 private:
  void InitValues(const JSON_AVDESC& json, CCItemType kind);

  std::map<CCItemType, std::map<int, std::vector<AdditionalValueDesc>>> _lines;  // by item type and item id
};

}  // namespace AVDesc
