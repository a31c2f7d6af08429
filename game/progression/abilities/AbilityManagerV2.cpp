/*
 * Keeps the list of ability ranks from the server, answers questions about it, and lets the player
 * buy or craft ranks. What the player owns is not stored in the list but read from BaseData, so a
 * granted rank is visible to all queries at once. Buying and crafting each send a Purchase and,
 * once it is accepted, meet in ApplyBuyedAbility, which records the rank and raises the event.
 * Init must run before InitAdditionalValues, which adds description lines to entries that already
 * exist.
 */
#include "game/progression/abilities/AbilityManagerV2.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Blueprint.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;
using AbilityItem = AbilityData::AbilityItem;

namespace {

AbilityItem ReadAbility(const JSON_Ability_Item& json) {
  AbilityItem ability{.Id = json.i,
                      .Level = json.l,
                      .Type = static_cast<AbilityItem::AbilityType>(json.t),
                      .Order = json.o,
                      .NeedLevel = json.nl,
                      .Cost = json.sc ? json.sc->ToShopCost() : ShopCost(),
                      .BlueprintID = json.bid,
                      .BlueprintCountToUpgrade = json.bcn};
  if (json.v.empty()) return ability;  // an ability without properties stays disabled
  for (const auto& each : FromJson<std::vector<JSON_Ability_Property>>(json.v)) {
    ability.Property.push_back({static_cast<AbilityPropertyType>(each.t), each.v,
                                static_cast<AbilityData::AbilityProperty::AbilityPropertyValueType>(each.vt)});
  }
  // Set only after the properties were read. The early return above therefore leaves the default,
  // Disabled, whatever the server sent.
  ability.Availability = static_cast<AbilityAvailability>(json.en);
  return ability;
}

}  // namespace

// --- an ability

std::string AbilityData::AbilityAvDesc::DescriptionLocalizationTerm() const {
  // The key 5 gives "AbilityAvDesc/a_5", and the short form adds "_short" to it.
  return Format("AbilityAvDesc/a_{0}", Key);
}

std::string AbilityData::AbilityAvDesc::ShortDescriptionLocalizationTerm() const {
  return DescriptionLocalizationTerm() + "_short";
}

bool AbilityItem::IsBuyed() const {
  // A higher rank includes the lower ones: a player with rank 3 also has ranks 1 and 2.
  return AbilityManagerV2::OwnedRank(Id) >= Level;
}

std::string AbilityItem::NameTerm() const {
  // Only the id is used, so all ranks of an ability share one name.
  return Format("Ability/a_{0}_name", Id);
}

std::string AbilityItem::Ico() const {
  return Format("Abilities/{0}", Id);
}

std::string AbilityItem::ToString() const {
  return Format("[AbilityItem] {0} Level={1} Type={2} NeedLevel={3} ShopCost={4} Availability={5}", Id, Level, Type,
                NeedLevel, Cost.ToString(), Availability);
}

// --- the list of abilities

void AbilityManagerV2::Init(const JSON_ABILITIES& json) {
  // The list is built aside, so an ability that cannot be read leaves the old one in place. A
  // successful call replaces all items: their description lines are gone, and pointers from Find
  // are no longer valid.
  AbilityData data;
  std::ranges::transform(json.d, std::back_inserter(data.Items), &ReadAbility);
  _data = std::move(data);
}

void AbilityManagerV2::InitAdditionalValues(const JSON_AbilityAvDesc& json) {
  for (const JSON_AbilityAvDescData& line : json.d) {
    // The key joins id and rank: "12_3" or "12:3" means rank 3 of ability 12. Without a separator
    // the position is the end of the text, and the limit below keeps substr from throwing.
    const size_t separator = std::min(line.i.find_first_of("_:"), line.i.size());
    const auto id = ParseNumber<int>(line.i.substr(0, separator));
    const auto level = ParseNumber<int>(line.i.substr(std::min(separator + 1, line.i.size())));
    // Find is not used here, because it skips disabled abilities and returns a const item.
    const auto ability = std::ranges::find_if(
        _data.Items, [&](const AbilityItem& each) { return each.Id == id && each.Level == level; });
    if (ability == _data.Items.end()) {
      Log::Warning("[AbilityManagerV2] A description is for {0}, which is no ability", line.i);
      continue;
    }
    // Clearing first keeps a repeated call from doubling the lines. An entry with an empty value
    // thus removes them.
    ability->AdditionalValues.clear();
    if (line.v.empty()) continue;
    for (const auto& value : FromJson<std::vector<JSON_AdditionalValueLine>>(line.v))
      ability->AdditionalValues.push_back({value.k, value.v});
  }
}

// The pointer refers to an element of the list and must not be kept across Init.
const AbilityItem* AbilityManagerV2::Find(int id, int level) const {
  const auto found = std::ranges::find_if(_data.Items, [&](const AbilityItem& each) {
    return each.Id == id && each.Level == level && each.Availability != AbilityAvailability::Disabled;
  });
  return found == _data.Items.end() ? nullptr : &*found;
}

int AbilityManagerV2::OwnedRank(int id) {
  int rank = 0;
  // Each purchase appends its own entry, so an ability can occur several times. Entries for ranks
  // 1 and 2 give 2.
  for (const JSON_BaseDataAbility& own : BaseData::Instance().Abilities) {
    if (own.i == id) rank = std::max(rank, own.l);
  }
  return rank;
}

// Disabled ranks do not count. If all ranks are disabled the result is 0, and GetLastRankAbility
// then finds nothing, as ranks start at 1.
int AbilityManagerV2::GetLastRank(const AbilityItem& ability) const {
  int rank = 0;
  for (const AbilityItem& each : _data.Items) {
    if (each.Id == ability.Id && each.Availability != AbilityAvailability::Disabled) rank = std::max(rank, each.Level);
  }
  return rank;
}

const AbilityItem* AbilityManagerV2::GetLastRankAbility(const AbilityItem& ability) const {
  return Find(ability.Id, GetLastRank(ability));
}

std::vector<AbilityItem> AbilityManagerV2::AbilitiesOf(AbilityItem::AbilityType type) const {
  std::vector<AbilityItem> abilities;
  for (const AbilityItem& each : _data.Items) {
    // A rank of 0 is raised to 1, so an ability not yet bought appears with its first rank, and
    // one owned at rank 3 with its third. Abilities from the gacha are left out by the
    // availability check.
    if (each.Type == type && each.Availability == AbilityAvailability::Available &&
        each.Level == std::max(OwnedRank(each.Id), 1))
      abilities.push_back(each);
  }
  // Abilities with the same order value stay in the order of the list.
  std::ranges::stable_sort(abilities, {}, &AbilityItem::Order);
  return abilities;
}

// --- learning

void AbilityManagerV2::BuyAbility(const AbilityItem& ability) {
  const Purchase purchase{
      .url = WebUrls::GetUrl(UrlType::BUY_ABILITY_URL, "&id={0}&lvl={1}", ability.Id, ability.Level),
      .operation = &GMNetworkManager::AddAbility,
      .price = ability.Cost};
  // The ability is captured by value, because the caller's reference may be gone when the reply
  // arrives.
  purchase.Start({this, [this, ability](const Purchase::Reply& reply) {
                    if (!reply.IsAccepted()) return OnBuyAbilityRequestDone(ability, false);
                    // Raises the event with true, so each reply leads to one event, whether
                    // accepted or refused.
                    ApplyBuyedAbility(ability);
                    Analytic::BuyAbility(ability.Id, ability.Cost, ability.Level);
                  }});
}

void AbilityManagerV2::CraftAbility(const AbilityItem& ability) {
  Blueprint* const blueprint = ShopManager::Instance().GetBlueprintByID(ability.BlueprintID);
  const int copies = ability.BlueprintCountToUpgrade;
  // With a count of 0 no blueprint is needed, and a null one is accepted. If plans are lacking, no
  // request is sent and no event is raised.
  if (copies > 0 && (!blueprint || blueprint->CurrentCount() < copies)) {
    return Log::Info("[AbilityManagerV2] Not enough plans for {0}", ability.ToString());
  }
  const Purchase purchase{
      .url = WebUrls::GetUrl(UrlType::CRAFT_ABILITY_URL, "&id={0}&lvl={1}", ability.Id, ability.Level),
      .operation = &GMNetworkManager::AddAbility,
      .price = ability.Cost};
  purchase.Start({this, [=, this](const Purchase::Reply& reply) {
                    if (reply.IsAccepted()) {
                      // The blueprint cannot be null here, since a positive count passed the check
                      // above. The plans are deducted before the events, so listeners already see
                      // the new count.
                      if (copies > 0) blueprint->SetCurrentCount(blueprint->CurrentCount() - copies);
                      ApplyBuyedAbility(ability);
                      Analytic::BuyAbilityBlueprint(ability.Id, ability.Cost, ability.Level, ability.BlueprintID,
                                                    copies);
                    }
                    // A successful craft raises two events, OnBuyAbilityRequestDone first and then
                    // this one. A refused craft raises only this one.
                    OnCraftAbilityRequestDone(ability, reply.IsAccepted());
                  }});
}

void AbilityManagerV2::ApplyBuyedAbility(const AbilityItem& ability) {
  // The rank must be recorded before the event, so that listeners calling IsBuyed or OwnedRank get
  // the new state.
  BaseData::Instance().Abilities.push_back({.i = ability.Id, .l = ability.Level});
  OnBuyAbilityRequestDone(ability, true);
}

bool AbilityManagerV2::CanBuyNow(const AbilityItem& ability) {
  // Ranks cannot be skipped: a player with rank 2 can buy only rank 3, and a new ability starts
  // with rank 1.
  return ability.Availability == AbilityAvailability::Available && ability.Level == OwnedRank(ability.Id) + 1 &&
         LocalUser::Level() >= ability.NeedLevel &&
         ShopCostHelper::CanBuyCheck(ability.Cost, ShopCostHelper::NotEnoughMoneyBehaviourType::None);
}

bool AbilityManagerV2::CanBuyAnyAbilityByType(std::optional<AbilityItem::AbilityType> type) const {
  // Without a type, abilities of all types are considered.
  return std::ranges::any_of(_data.Items,
                             [&](const AbilityItem& each) { return (!type || each.Type == *type) && CanBuyNow(each); });
}
