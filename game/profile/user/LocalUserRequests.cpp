#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/web/WebUrls.h"
#include "game/profile/kits/Loadout.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/records/InventoryRecords.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/WebQuery.h"

using namespace engine;

namespace {

// `chosen` takes the id at once, and gives it up again if the server does not agree.
void Choose(int& chosen, int id, const SignedChange& change) {
  change.Send({&LocalUser::Session(), [&chosen, before = chosen](const SignedChange::Reply& reply) {
                 if (reply.IsAnswered() && !reply.IsAccepted()) chosen = before;
               }});
  chosen = id;
}

template <class Record>
bool Ask(UrlType type, auto onReply) {
  return AskWebServer<Record>(Ajax::GetRequest(WebUrls::GetUrl(type)), {&LocalUser::Session(), std::move(onReply)});
}

}  // namespace

void LocalUser::SetCardId(int card_id, bool delayedRequest) {
  const std::string url = WebUrls::GetUrl(UrlType::USER_CHANGE_CARD_URL, "&cid={0}", card_id);
  Choose(_cardID, card_id, {url, &GMNetworkManager::SetCardRequest, delayedRequest});
}

void LocalUser::SetLogoId(int logo_id, bool delayedRequest) {
  const std::string url = WebUrls::GetUrl(UrlType::USER_CHANGE_LOGO_URL, "&lid={0}", logo_id);
  Choose(_logoID, logo_id, {url, &GMNetworkManager::SetLogoRequest, delayedRequest});
}

void LocalUser::RequestRefreshLite() {
  Ask<Document>(UrlType::USER_INFO_URL, [](const Document* document) {
    if (document && document->result) ParseRefreshResponse(*document);
  });
}

void LocalUser::RequestDelayBaseInfoRefresh() {
  AskWebServer<Document::JSON_BaseInfo>(Ajax::GetRequestDelayed(WebUrls::GetUrl(UrlType::USER_INFO_BASE_URL)),
                                        {&Session(), [](const Document::JSON_BaseInfo* info) {
                                           // The record has no result: a refusal reads as nobody's, and as penniless.
                                           if (info && info->u_id == _userID) return ParseUserData(*info);
                                           Log::Error("[LocalUser.OnRefreshBaseInfoResponse] jsonData is null");
                                         }});
}

void LocalUser::RequestRefreshAll(Callback<bool> done) {
  const auto onProfile = [done](const Document* document) {
    if (!document || !document->result || !document->info || !document->ukit) return done(false);
    ParseRefreshResponse(*document);
    KitsCtrl().Restore(Loadout::Read(*document->ukit));
    ParseProfile(document->pr);
    done(true);
  };
  // The kits find their items in the inventory.
  const auto onInventory = [done, onProfile](const JSON_Inventory* inventory) {
    if (!inventory || !inventory->result) return done(false);
    Inventory::Instance().Refresh(*inventory);
    if (!Ask<Document>(UrlType::USER_INFO_EXTENDED_URL, onProfile)) done(false);
  };
  if (!Ask<JSON_Inventory>(UrlType::USER_INVENTORY, onInventory)) done(false);
}
