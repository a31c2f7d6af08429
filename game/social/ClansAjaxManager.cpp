#include "game/social/ClansAjaxManager.h"

#include "engine/json/Json.h"
#include "engine/text/Localisation.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/JsonClan.h"
#include "game/social/ClanExtended.h"
#include "game/social/net/clan/ClanNetworkManager.h"

using namespace engine;

namespace {

void ShowErrorPopup(const JSON_Response& response) {
  const auto code = static_cast<ErrorInfo::CODE>(response.code);
  Log::Error("[ClansAjaxManager.ShowErrorPopup(JSON_Response)] code={0}", code);
  const std::string term = "ErrorsInfoDescr/" + ErrorInfoHelper::GetLocalizationTerm(response.code);
  ShowGameError({.title = "Clan error!", .text = Localisation::HasTerm(term) ? term : EnumText(code)});
}

// Asks the web server. The handler gets the reply as this record, or null when none came or it could not be read.
template <class Reply>
void Ask(const char* action, const std::string& url, std::function<void(const Reply*)> handler) {
  const auto request = Ajax::GetRequest(url);
  request->OnComplete.Add(&ClansAjaxManager::Instance(), [=](const std::string& body, AjaxRequest&) {
    std::optional<Reply> reply;
    try {
      reply = FromJson<Reply>(body);
    } catch (const JsonError& error) {
      Log::Exception(Format("ClansAjaxManager.{0}", action), error);
    }
    handler(reply ? &*reply : nullptr);
  });
  request->OnFail.Add(&ClansAjaxManager::Instance(), [=](const std::string& reason, AjaxRequest&) {
    Log::Error("[ClansAjaxManager.{0}] {1}", action, reason);
    handler(nullptr);
  });
  Ajax::Request(request);
}

}  // namespace

ClanRequestState ClansAjaxManager::JoinRoom(const Clan* clan, Callback<bool> done) {
  Log::Info("[ClansAjaxManager.JoinRoom(...)]. clan={0}", clan);
  if (LocalUser::Level() < Configuration::MinLevelToEnterClan) return ClanRequestState::NotEnoughUserLevel;
  if (!clan) return ClanRequestState::UnknownError;
  Ask<JSON_ClanResponse>("JoinRoom", WebUrls::GetUrl(UrlType::CLAN_JOIN_ROOM_URL, "&cid={0}", clan->ClanID),
                         [clanID = clan->ClanID, done = std::move(done)](const JSON_ClanResponse* reply) {
                           if (reply && reply->result) {
                             ClanNetworkManager::Instance().SendRequest(clan::OperationCode::Join, clanID, reply->req);
                           } else if (reply) {
                             ShowErrorPopup(*reply);
                           } else {
                             // Outside of the room it is of no use; it comes back, and asks again.
                             ClanNetworkManager::Instance().Disconnect();
                           }
                           done(reply && reply->result);
                         });
  return ClanRequestState::OK;
}

void ClansAjaxManager::GetClanInfo(int clanID, ClanInfoHandler handler) {
  _clanInfoGettingHandler = std::move(handler);
  Ask<JSON_ClanExtended>("GetClanInfo", WebUrls::GetUrl(UrlType::CLAN_GET_CLAN_INFO_URL, "&cid={0}", clanID),
                         [this](const JSON_ClanExtended* reply) {
                           const bool isClan = reply && reply->i.cid != 0;
                           _clanInfoGettingHandler(isClan ? std::make_shared<ClanExtended>(*reply) : nullptr);
                         });
}

void ClansAjaxManager::SendSetClanToGM(const Clan* clan) {
  Log::Info("[ClansAjaxManager.SendChangesToGM(Clan)] clan={0}", clan);
  Ask<JSON_SendToGMRequest>("SendSetClanToGM",
                            WebUrls::GetUrl(UrlType::CLAN_SEND_CHANGES_TO_GM_URL, "&cid={0}", clan ? clan->ClanID : 0),
                            [](const JSON_SendToGMRequest* reply) {
                              if (reply && reply->result) ClanNetworkManager::Instance().SendSetClan(reply->gmreq);
                            });
}
