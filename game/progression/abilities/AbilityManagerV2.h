#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/ShopCost.h"
#include "game/records/AbilityPropertyType.h"

struct JSON_ABILITIES;
struct JSON_AbilityAvDesc;

// What a fighter learns for good. An ability has ranks, each of which is an entry of its own: whoever has learnt the
// first one goes on to the second.
struct AbilityData {
  struct AbilityProperty {
    ENGINE_NESTED_ENUM(AbilityPropertyValueType, int32_t, NONE, NUMBER, PERCENT);

    AbilityPropertyType Type = AbilityPropertyType::NONE;
    std::string Value;
    AbilityPropertyValueType ValueType = AbilityPropertyValueType::NONE;
    std::string Text() const { return Value + (ValueType == AbilityPropertyValueType::PERCENT ? "%" : ""); }
  };
  // A line that tells what a rank does in place of its properties.
  struct AbilityAvDesc {
    int Key = 0;
    std::string Value;
    std::string DescriptionLocalizationTerm() const;
    std::string ShortDescriptionLocalizationTerm() const;
  };
  struct AbilityItem {
    ENGINE_NESTED_ENUM(AbilityType, int32_t, NONE, ABILITY_TYPE_ATTACK, ABILITY_TYPE_GAIN, ABILITY_TYPE_DEFENSE,
                       ABILITY_TYPE_HEALTH, ABILITY_TYPE_ACCURACY);

    int Id = 0;
    int Level = 0;  // from 1
    AbilityType Type = AbilityType::NONE;
    int Order = 0;
    int NeedLevel = 0;  // of the player
    ShopCost Cost;
    std::vector<AbilityProperty> Property;
    std::vector<AbilityAvDesc> AdditionalValues;
    int BlueprintID = 0, BlueprintCountToUpgrade = 0;
    AbilityAvailability Availability = AbilityAvailability::Disabled;

    bool IsBuyed() const;  // at this rank, or one above it
    std::string NameTerm() const;
    std::string Ico() const;  // a sign
    bool operator==(const AbilityItem& other) const { return Id == other.Id && Level == other.Level; }
    std::string ToString() const;
  };

  std::vector<AbilityItem> Items;
};

class AbilityManagerV2 : public Singleton<AbilityManagerV2> {
 public:
  using AbilityItem = AbilityData::AbilityItem;

  void Init(const JSON_ABILITIES& json);  // engine::JsonError where one cannot be read
  void InitAdditionalValues(const JSON_AbilityAvDesc& json);
  const AbilityData& Data() const { return _data; }

  const AbilityItem* Find(int id, int level) const;  // null for one that cannot be had, too
  static int OwnedRank(int id);                      // 0: not learnt yet
  int GetLastRank(const AbilityItem& ability) const;
  const AbilityItem* GetLastRankAbility(const AbilityItem& ability) const;
  const AbilityItem* GetNextAbilityRank(const AbilityItem& ability) const {
    return Find(ability.Id, ability.Level + 1);
  }
  bool IsNextAbilityRankExist(const AbilityItem& ability) const { return GetNextAbilityRank(ability); }
  // One entry for each ability of the kind that is for sale: the rank that he has, or the first one.
  std::vector<AbilityItem> AbilitiesOf(AbilityItem::AbilityType type) const;

  // Both tell their end below, unless the player is shown where to get the money that he lacks.
  void BuyAbility(const AbilityItem& ability);
  void CraftAbility(const AbilityItem& ability);
  engine::Event<const AbilityItem&, bool> OnBuyAbilityRequestDone;  // however it has come to him
  engine::Event<const AbilityItem&, bool> OnCraftAbilityRequestDone;
  void ApplyBuyedAbility(const AbilityItem& ability);  // the servers have agreed

  static bool CanBuyNow(const AbilityItem& ability);
  bool CanBuyAnyAbility() const { return CanBuyAnyAbilityByType(std::nullopt); }
  bool CanBuyAnyAbilityByType(std::optional<AbilityItem::AbilityType> type) const;

 private:
  AbilityData _data;
};
