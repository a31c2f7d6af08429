#include "game/profile/kits/LocalPlayerView.h"

#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/Inventory.h"

namespace {

const ServerSlots::Route kWearsRoute{UrlType::USER_KIT_CHANGE_WEAR_URL,
                                     {"ha", "ma", "gl", "sh", "pa", "bo", "ba", "ot", "he"},
                                     &GMNetworkManager::SetWear,
                                     "LocalPlayerView.OnChangesHaveBeenSent(...)"};

}  // namespace

LocalPlayerView::LocalPlayerView(int userKitSlot, const std::vector<int>& ids)
    : _server(kWearsRoute, userKitSlot, ids,
              {{this, &LocalPlayerView::Assign}, {this, [this](bool result) { OnWearChangedResponse(result); }}}) {
  Assign(ids);
  Inventory::OnLoad.Add(this, &LocalPlayerView::BindOwnedWears);
}

void LocalPlayerView::SendChangesToAjax(bool delayedRequest) {
  std::vector<int> ids;
  for (int type = 1; type <= SlotsCount; ++type) ids.push_back(GetWearID(static_cast<CCWearType>(type)));
  _server.Send(std::move(ids), delayedRequest);
}

void LocalPlayerView::Assign(const std::vector<int>& ids) {
  Reset();
  int type = 0;
  for (const int id : ids) SetWearID(static_cast<CCWearType>(++type), id);
  if (Inventory::Instance().Initialized()) BindOwnedWears();
}

void LocalPlayerView::BindOwnedWears() {
  for (Wear* wear : Inventory::Instance().Wears()) {
    SlotData* const slot = SlotOf(wear->WearType);
    if (slot && slot->WearID != 0 && slot->WearID == wear->ItemID) slot->Wear = wear;
  }
}
