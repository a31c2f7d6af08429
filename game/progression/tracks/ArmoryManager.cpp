/*
 * Adds up the experience of the owned upgradable items and compares it with a sorted list of
 * steps, each with a threshold and a reward. The sum is computed anew on each call, and _lastExp
 * serves only to detect changes. Steps are claimed strictly in order: armorySteps comes with the
 * profile and moves on with each accepted claim.
 */
#include "game/progression/tracks/ArmoryManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/ProfileParts.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;
using ArmoryItem = ArmoryManager::ArmoryItem;

namespace {

int armorySteps = 0;  // the number of steps that the player has claimed
[[maybe_unused]] const bool followsArmory =
    (ProfileParts::OnArmory.Add([](const ProfileParts::Document::JSON_UserArmory& armory) { armorySteps = armory.s; }),
     true);

}  // namespace

ArmoryManager::ArmoryManager() {
  // Takes any arguments, so that one lambda fits events with different parameters.
  const auto check = [this](auto&&...) { CheckExp(); };
  Inventory::OnLoad.Add(this, check);
  Inventory::Instance().OnAddedSomeItem.Add(this, check);
  ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  upgrades.OnBuyWeaponUpgradeRequestDone.Add(this, check);
  upgrades.OnBuyWearUpgradeRequestDone.Add(this, check);
  upgrades.OnBuyKillStreakUpgradeRequestDone.Add(this, check);
}

void ArmoryManager::CheckExp() {
  const int experience = TotalArmoryExp();
  // The new sum is stored before the event is raised, and events that leave the sum unchanged
  // raise nothing.
  if (std::exchange(_lastExp, experience) != experience) OnArmoryExpChanged();
}

void ArmoryManager::Init(const JSON_ARMORY& json) {
  _items.clear();
  for (const JSON_ArmoryItem& step : json.d) {
    const auto reward = Reward::Read(RewardSource::Armory, step.vT, step.v, step.vC);
    if (!reward) Log::Error("[ArmoryManager] Step {0} has the unknown reward {1}", step.i, step.vT);
    // A step with an unknown reward is kept with an empty one. Without it, Level() would be too
    // low and the claims could not get past the gap.
    _items.push_back({step.i, step.cV, reward.value_or(Reward())});
  }
  std::ranges::sort(_items, {}, &ArmoryItem::StepIndex);
}

int ArmoryManager::TotalArmoryExp() {
  int sum = 0;
  for (const IUpgradableCCItem* const item : Inventory::Instance().Owned<IUpgradableCCItem>()) {
    if (item->IsBuyed) sum += item->ArmoryExp;
  }
  return sum;
}

int ArmoryManager::Level() const {
  const int experience = TotalArmoryExp();
  // With the thresholds 100, 250 and 400, an experience of 300 gives level 2.
  return static_cast<int>(
      std::ranges::count_if(_items, [&](const ArmoryItem& item) { return item.NeededArmoryXp <= experience; }));
}

float ArmoryManager::LevelProgress() const {
  const int level = Level();
  if (level == 0) return 0;
  // After the last step there is no next threshold, and _items[level] would be past the end.
  if (level == std::ssize(_items)) return 1;
  // The same example gives (300 - 250) / (400 - 250), about 0.33. This needs thresholds that rise
  // with StepIndex.
  const int from = _items[level - 1].NeededArmoryXp, to = _items[level].NeededArmoryXp;
  return static_cast<float>(TotalArmoryExp() - from) / static_cast<float>(to - from);
}

ArmoryManager::ArmoryStepStateType ArmoryManager::GetStepState(const ArmoryItem& item) const {
  using enum ArmoryStepStateType;
  // With 2 claimed steps and enough experience for all, steps 1 and 2 are DONE, 3 is CAN_OPEN and
  // 4 is READY. Claimed steps are tested first, so they stay DONE whatever the experience is.
  if (item.StepIndex <= armorySteps) return DONE;
  if (TotalArmoryExp() < item.NeededArmoryXp) return LOCKED;
  return item.StepIndex == armorySteps + 1 ? CAN_OPEN : READY;
}

bool ArmoryManager::IsHaveReward() const {
  return std::ranges::any_of(
      _items, [this](const ArmoryItem& item) { return GetStepState(item) == ArmoryStepStateType::CAN_OPEN; });
}

bool ArmoryManager::TakeArmoryStepReward(Callback<bool> done) {
  const auto next = std::ranges::find(_items, armorySteps + 1, &ArmoryItem::StepIndex);
  // In this case `done` is not called; the caller learns of it only from the returned false.
  if (next == _items.end() || GetStepState(*next) != ArmoryStepStateType::CAN_OPEN) return false;
  const Purchase claim{.url = WebUrls::GetUrl(UrlType::COMPLETE_ARMORY_STEP, "&mid={0}&st={1}",
                                              ProfileParts::UserArmory().mid, next->StepIndex),
                       .operation = &GMNetworkManager::CompleteArmoryItem};
  // The step is copied, because Init() may refill _items before the reply.
  return claim.Start({this, [done, item = *next](const Purchase::Reply& reply) {
                        if (reply.IsAccepted()) {
                          // Set before the grant, so that code reacting to the reward already sees
                          // this step as DONE.
                          armorySteps = item.StepIndex;
                          Rewards::Grant(item.reward, RewardSource::Armory);
                        }
                        done(reply.IsAccepted());
                      }});
}

int ArmoryManager::GetNeededArmoryXpToReward(const CCItem& item) const {
  const auto step = std::ranges::find_if(
      _items, [&](const ArmoryItem& each) { return each.reward.IsItem(item.ItemType(), item.ItemID); });
  // If several steps bring the item, this is the earliest one; -1 means none.
  return step == _items.end() ? -1 : step->NeededArmoryXp;
}
