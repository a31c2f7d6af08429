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

// Abilities: permanent bonuses that the player buys. An ability has several ranks. Each rank is an AbilityItem of its
// own, and the player buys the ranks in ascending order.
struct AbilityData {
  struct AbilityProperty {
    ENGINE_NESTED_ENUM(AbilityPropertyValueType, int32_t, NONE, NUMBER, PERCENT);

    AbilityPropertyType Type = AbilityPropertyType::NONE;
    std::string Value;
    AbilityPropertyValueType ValueType = AbilityPropertyValueType::NONE;
    std::string Text() const { return Value + (ValueType == AbilityPropertyValueType::PERCENT ? "%" : ""); }
  };
  // A description line. If a rank has such lines, they are shown instead of its properties.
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
    int Level = 0;  // the rank; starts at 1
    AbilityType Type = AbilityType::NONE;
    int Order = 0;
    int NeedLevel = 0;  // minimum player level
    ShopCost Cost;
    std::vector<AbilityProperty> Property;
    std::vector<AbilityAvDesc> AdditionalValues;
    int BlueprintID = 0, BlueprintCountToUpgrade = 0;
    AbilityAvailability Availability = AbilityAvailability::Disabled;

    bool IsBuyed() const;  // whether the player has this rank or a higher one
    std::string NameTerm() const;
    std::string Ico() const;  // name of a vector icon, see Signs
    bool operator==(const AbilityItem& other) const { return Id == other.Id && Level == other.Level; }
    std::string ToString() const;
  };

  std::vector<AbilityItem> Items;
};

class AbilityManagerV2 : public Singleton<AbilityManagerV2> {
 public:
  using AbilityItem = AbilityData::AbilityItem;

  void Init(const JSON_ABILITIES& json);  // throws engine::JsonError if an ability cannot be read
  void InitAdditionalValues(const JSON_AbilityAvDesc& json);
  const AbilityData& Data() const { return _data; }

  const AbilityItem* Find(int id, int level) const;  // null also for disabled abilities
  static int OwnedRank(int id);                      // 0: not bought yet
  int GetLastRank(const AbilityItem& ability) const;
  const AbilityItem* GetLastRankAbility(const AbilityItem& ability) const;
  const AbilityItem* GetNextAbilityRank(const AbilityItem& ability) const {
    return Find(ability.Id, ability.Level + 1);
  }
  bool IsNextAbilityRankExist(const AbilityItem& ability) const { return GetNextAbilityRank(ability); }
  // One entry for each ability of this type that is for sale: the player's rank, or rank 1 if the player does not have
  // it.
  std::vector<AbilityItem> AbilitiesOf(AbilityItem::AbilityType type) const;

  // BuyAbility and CraftAbility raise their event when the request ends, with whether it succeeded. A player who lacks
  // money is led to the shop instead, without an event.
  void BuyAbility(const AbilityItem& ability);
  void CraftAbility(const AbilityItem& ability);
  engine::Event<const AbilityItem&, bool> OnBuyAbilityRequestDone;  // also raised for abilities that are crafted or won
  engine::Event<const AbilityItem&, bool> OnCraftAbilityRequestDone;
  void ApplyBuyedAbility(const AbilityItem& ability);  // grants an ability whose purchase the servers have accepted

  static bool CanBuyNow(const AbilityItem& ability);
  bool CanBuyAnyAbility() const { return CanBuyAnyAbilityByType(std::nullopt); }
  bool CanBuyAnyAbilityByType(std::optional<AbilityItem::AbilityType> type) const;

 private:
  AbilityData _data;
};
