#include "game/progression/tracks/WayToGloryManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

void WayToGloryManager::Init(const JSON_GLORY& json) {
  _items.clear();
  for (const JSON_GloryItem& step : json.d) {
    const auto reward = Reward::Read(RewardSource::Glory, step.vT, step.v, step.vC);
    if (!reward) Log::Error("[WayToGloryManager] Step {0} has the unknown reward {1}", step.i, step.vT);
    _items.push_back({step.i, step.cV, reward.value_or(Reward())});
  }
  std::ranges::sort(_items, {}, &GloryItem::StepIndex);
}

int WayToGloryManager::StepNum() {
  return ProfileParts::UserGlory().s;
}

WayToGloryManager::GloryStepStateType WayToGloryManager::GetStepState(const GloryItem& item) const {
  using enum GloryStepStateType;
  if (item.StepIndex <= StepNum()) return DONE;
  if (LocalUser::Trophies() < item.NeededTrophiesCount) return LOCKED;
  return item.StepIndex == StepNum() + 1 ? CAN_OPEN : READY;
}

const WayToGloryManager::GloryItem* WayToGloryManager::NextReward() const {
  const auto next = std::ranges::find_if(
      _items, [this](const GloryItem& item) { return GetStepState(item) == GloryStepStateType::CAN_OPEN; });
  return next == _items.end() ? nullptr : &*next;
}

bool WayToGloryManager::IsJoinNewLeagueStep(const GloryItem& item) const {
  return std::ranges::count(LeagueManager::Instance().LeaguesList(), item.NeededTrophiesCount, &League::MinTrophies) >
         0;
}

bool WayToGloryManager::TakeWayToGloryStepReward(const GloryItem& item, Callback<std::optional<Reward>> done) {
  if (GetStepState(item) != GloryStepStateType::CAN_OPEN) return false;
  const int gloryId = ProfileParts::UserGlory().mid;
  const Purchase claim{.url = WebUrls::GetUrl(UrlType::COMPLETE_GLORY_STEP, "&mid={0}&st={1}", gloryId, item.StepIndex),
                       .operation = &GMNetworkManager::CompleteGloryItem};
  return claim.Start({this, [=, reward = item.reward, step = item.StepIndex](const Purchase::Reply& reply) {
                        if (!reply.IsAccepted()) return done(std::nullopt);
                        ProfileParts::SetUserGlory({.mid = gloryId, .s = step});
                        done(Rewards::GrantStep(reward, RewardSource::Glory, reply));
                      }});
}

int WayToGloryManager::GetNeededPointsToReward(const CCItem& item) const {
  const auto step = std::ranges::find_if(
      _items, [&](const GloryItem& each) { return each.reward.IsItem(item.ItemType(), item.ItemID); });
  return step == _items.end() ? -1 : step->NeededTrophiesCount;
}
