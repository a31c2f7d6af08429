/*
 * Requests the parts of the player's profile from the web server and passes each reply to the
 * class that keeps it. The full refresh is a chain in which each reply handler sends the next
 * request: inventory, then profile, then base data. The first failure ends the chain with
 * done(false), but the parts taken before it are kept. The replies are bound to the player's
 * session.
 */
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/profile/user/WebQuery.h"
#include "game/records/InventoryRecords.h"
#include "game/records/Loadout.h"

using namespace engine;

namespace {

template <class Record>
void Ask(UrlType type, auto onReply) {
  AskWebServer<Record>(Ajax::GetRequest(WebUrls::GetUrl(type)), {&LocalUser::Session(), std::move(onReply)});
}

// Requests the inventory again if the player's items changed meanwhile, because the reply lacks the latest changes.
// After three repetitions, uses the reply anyway.
void AskForInventory(const Callback<const JSON_Inventory*>& done, int moreTries = 3) {
  // Read before the request is sent, so that a change made while it is in transit makes the counts
  // differ.
  const int changes = GMNetworkManager::Instance().ChangeCount();
  Ask<JSON_Inventory>(UrlType::USER_INVENTORY, [=](const JSON_Inventory* inventory) {
    const bool isOld = GMNetworkManager::Instance().ChangeCount() != changes;
    // A failed request is not repeated: a null inventory goes straight to `done`. With the default
    // of 3, at most four requests are sent.
    if (inventory && isOld && moreTries > 0) return AskForInventory(done, moreTries - 1);
    done(inventory);
  });
}

}  // namespace

void LocalUser::RequestRefreshLite() {
  Ask<Document>(UrlType::USER_INFO_URL, [](const Document* document) {
    if (document && document->result) ParseRefreshResponse(*document);
  });
}

void LocalUser::RequestDelayBaseInfoRefresh() {
  AskWebServer<Document::JSON_BaseInfo>(Ajax::GetRequestDelayed(WebUrls::GetUrl(UrlType::USER_INFO_BASE_URL)),
                                        {&Session(), [](const Document::JSON_BaseInfo* info) {
                                           // The record has no `result`, so a refusal looks like a player with id 0 and
                                           // without money.
                                           if (info && info->u_id == LocalAccount::UserID) return ParseUserData(*info);
                                           Log::Error("[LocalUser.OnRefreshBaseInfoResponse] jsonData is null");
                                         }});
}

// Calls `done` with true only after all three replies have been taken. The handlers are defined in
// reverse order, because each one captures the next.
void LocalUser::RequestRefreshAll(Callback<bool> done) {
  const auto onBaseData = [done](const JSON_BaseData* data) {
    if (!data || !data->result) return done(false);
    BaseData::Instance().Take(*data);
    done(true);
  };
  const auto onProfile = [done, onBaseData](const Document* document) {
    // Both `info` and `ukit` are required before anything is taken, so an incomplete document does
    // not change the profile halfway.
    if (!document || !document->result || !document->info || !document->ukit) return done(false);
    ParseRefreshResponse(*document);
    KitsCtrl().Restore(Loadout::Read(*document->ukit));
    ParseProfile(document->pr);
    // A document without a clan resets the value, so that the clan of an earlier document does not
    // remain.
    ProfileParts::ClanInDocument = document->cl.value_or(Document::JSON_ClanInfo());
    ProfileParts::OnSubscriptions(document->sub);
    Ask<JSON_BaseData>(UrlType::BASE_DATA_URL, onBaseData);
  };
  // The inventory must be loaded first, because the kits look up their items in it.
  const auto onInventory = [done, onProfile](const JSON_Inventory* inventory) {
    if (!inventory || !inventory->result) return done(false);
    Inventory::Instance().Refresh(*inventory);
    // Sent only now, because onProfile restores the kits from the refreshed inventory.
    Ask<Document>(UrlType::USER_INFO_EXTENDED_URL, onProfile);
  };
  AskForInventory({&Session(), onInventory});
}
