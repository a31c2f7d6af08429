/*
 * Sends the player's clan actions and searches to the web server and passes the texts from its
 * replies on to the clan server. An action first checks what it can on the device; if a check
 * fails, it returns the reason at once and does not call `done`. Otherwise Act sends the request,
 * and the outcome arrives later through `done`. Money is taken from the local balance only after
 * the server has agreed. Joining or creating a clan also loads the clan and makes it the local
 * user's clan before its room is entered.
 */
#include "game/social/ClansAjaxManager.h"

#include <algorithm>

#include "engine/json/Json.h"
#include "engine/text/Localisation.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/records/JsonClan.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/social/clans/ClanLists.h"
#include "game/social/net/clan/ClanNetworkManager.h"

using namespace engine;

namespace {

// Owns the handlers of all requests. They are removed when the player signs out, so that a late reply cannot affect the
// next player.
Subscriptions session;
// The variable is not read anywhere; it holds the registration of the handler.
[[maybe_unused]] const Subscription endsSession = ProfileParts::OnClean.Add(+[] { session.End(); });

void ShowErrorPopup(const JSON_Response& response) {
  const auto code = static_cast<ErrorInfo::CODE>(response.code);
  if (code == ErrorInfo::CODE::CLAN_BLUEPRINT_INCORRECT_COUNT) return;  // not an error: another member donated first
  Log::Error("[ClansAjaxManager.ShowErrorPopup(JSON_Response)] code={0}", code);
  const std::string term = "ErrorsInfoDescr/" + ErrorInfoHelper::GetLocalizationTerm(response.code);
  // A code without a localised text is shown by its enum name instead of by a key that has no
  // entry.
  ShowGameError({.title = "Clan error!", .text = Localisation::HasTerm(term) ? term : EnumText(code)});
}

// Creates a request. `handler` gets the decoded reply, or null if there was none or it could not be read. Repeats the
// request up to `maxRetries` times after a damaged reply.
template <class Reply>
std::shared_ptr<AjaxRequest> Prepare(const char* action, const std::string& url,
                                     std::function<void(const Reply*)> handler, std::optional<Ajax::Form> form = {},
                                     int maxRetries = 0) {
  // This only builds the request and adds its handlers. Nothing is sent until the caller passes it
  // to Ajax::Ask or Ajax::Request, so the caller can add handlers of its own before that.
  const auto request = Ajax::GetRequest(url, {}, form);
  // The handlers run after this function has returned, so they hold copies. Of `action` only the
  // pointer is copied: it must outlive the request, as the string literals passed in this file do.
  request->OnComplete.Add(session, [=](const std::string& body, AjaxRequest&) {
    std::optional<Reply> reply;
    try {
      reply = FromJson<Reply>(body);
    } catch (const JsonError& error) {
      Log::Exception(Format("ClansAjaxManager.{0}", action), error);
      // `handler` is not called for a reply that leads to a repeat. With `maxRetries` = 2, up to
      // three requests are sent, and only a third damaged reply gives null to `handler`.
      if (maxRetries > 0) return Ajax::Ask(Prepare<Reply>(action, url, handler, form, maxRetries - 1));
    }
    // The reply is a local variable, so the pointer is valid only during this call. A handler that
    // needs data later has to copy it.
    handler(reply ? &*reply : nullptr);
  });
  request->OnFail.Add(session, [=](const std::string& reason, AjaxRequest& failed) {
    // `handler` is not called at all in this case, so code that waits for it must not count on
    // getting an answer after a restart.
    if (failed.IsCancelled()) return;  // requests are cancelled by a restart, which loads everything again
    Log::Error("[ClansAjaxManager.{0}] {1}", action, reason);
    handler(nullptr);
  });
  return request;
}

// Shows an error if the request gets no reply. For requests whose caller does not show one.
void ShowErrorWithoutReply(AjaxRequest& request) {
  // This is added beside the handler from Prepare, which still reports null to the caller. The
  // popup therefore does not replace the caller's own handling of the failure.
  request.OnFail.Add(session, [](const std::string&, AjaxRequest& failed) {
    if (!failed.IsCancelled()) ShowGameError(GameError::Of(ErrorInfo::CODE::SERVER_NOT_RESPOND));
  });
}

template <class Reply>
void Ask(const char* action, const std::string& url, std::function<void(const Reply*)> handler,
         std::optional<Ajax::Form> form = {}, int maxRetries = 0) {
  Ajax::Ask(Prepare<Reply>(action, url, std::move(handler), std::move(form), maxRetries));
}

// How often an idempotent request is repeated after damaged replies. This takes about 20 s. Giving up earlier could
// leave the client unaware that the player is in a clan.
constexpr int kMaxRetries = 10;

using StateHandler = ClansAjaxManager::StateHandler;
using clan::OperationCode;

// Whether this file or the caller shows the reason of a refusal.
enum class Refusal { ShownHere, ShownByCaller };

// Sends a clan action. Returns UnknownError if the same request is pending already.
template <class Reply = JSON_ClanResponse>
ClanRequestState Act(const char* action, const std::string& url, int clanID, OperationCode operation, Refusal refusal,
                     const StateHandler& done, std::optional<Ajax::Form> form = {},
                     std::function<void(const Reply&)> onAgreed = {}) {
  // Once this handler runs, each path through it ends in exactly one call of either `done` or
  // `onAgreed`. A new path has to keep this, or the caller waits for a result that does not come.
  const auto request = Prepare<Reply>(
      action, url,
      [=](const Reply* reply) {
        // Called before the null test, so that GMNetworkManager is told of a missing reply as
        // well.
        GMNetworkManager::Instance().NoteReply(reply);
        if (!reply) return done(ClanRequestState::UnknownError);
        if (!reply->result) {
          const auto state = ClanUtils::ConvertErrorCodeToClanRequestState(reply->code);
          // The displayed balance is out of date: show the error and reload the profile.
          const bool isBalanceWrong = state == ClanRequestState::NotEnoughMoney;
          // A wrong balance is shown even if the caller shows refusals, because the profile is
          // reloaded as well. The caller still gets NotEnoughMoney below.
          if (refusal == Refusal::ShownHere || isBalanceWrong) ShowErrorPopup(*reply);
          if (isBalanceWrong) GMNetworkManager::Instance().ReloadProfile();
          // The server has refused here, so OK must not reach the caller. If the error code
          // converts to OK, UnknownError is reported instead.
          return done(state == ClanRequestState::OK ? ClanRequestState::UnknownError : state);
        }
        // After joining, the caller sends this text itself, once the clan is loaded.
        if (!reply->req.empty() && operation != OperationCode::Join)
          ClanNetworkManager::Instance().SendRequest(operation, clanID, reply->req);
        // `onAgreed` takes over the duty to call `done`. This lets it first book a payment or
        // start loading the clan.
        if (onAgreed) return onAgreed(*reply);
        done(ClanRequestState::OK);
      },
      std::move(form), operation == OperationCode::Join ? kMaxRetries : 0);
  // Added before the request is sent, so that no failure can come before the handler is in place.
  if (refusal == Refusal::ShownHere) ShowErrorWithoutReply(*request);
  // OK means only that the request is on its way. Whether the server agrees is known when `done`
  // is called.
  return Ajax::Request(request) ? ClanRequestState::OK : ClanRequestState::UnknownError;
}

bool CanPay(const std::optional<ShopCost>& price) {
  using enum ShopCostHelper::NotEnoughMoneyBehaviourType;
  // No price means that the action is free. This only checks the balance; the amount is subtracted
  // in the `onAgreed` handlers.
  return !price || ShopCostHelper::CanBuyCheck(*price, ShowAppropriateShopTab);
}

}  // namespace

// --- membership

ClanRequestState ClansAjaxManager::TryEnterClan(const Clan& clan, StateHandler done) {
  const ClanRequestState refusal = ClanUtils::CanLocalUserEnterTheClan(&clan);
  if (refusal != ClanRequestState::OK) return refusal;
  // The founder is not bound by the invitation rule. In a clan of type ByInvite, the founder joins
  // directly with a URL of their own, while another player only sends a request to enter.
  const bool isFounder = clan.FounderID == LocalUser::UserID();
  if (isFounder && clan.IsFull()) return ClanRequestState::ClanIsFull;
  if (!isFounder && clan.ClanAccessType == ClanAccessType::ByInvite) {
    // OK in `done` means here that the request to enter was accepted for sending, not that the
    // player is a member. Act passes the reply's text to the clan server, because the operation is
    // not Join.
    return Act("SendEnterRequest", WebUrls::GetUrl(UrlType::CLAN_ADD_INVITE_URL, "&cid={0}", clan.ClanID), clan.ClanID,
               OperationCode::AddInvite, Refusal::ShownByCaller, done);
  }
  const UrlType url = isFounder ? UrlType::CLAN_JOIN_FOUNDER_URL : UrlType::CLAN_JOIN_MEMBER_URL;
  // The reply type is written out because it cannot be deduced from a lambda that is passed for a
  // std::function parameter. Calls without `onAgreed` use the default type.
  return Act<JSON_ClanResponse>("JoinClan", WebUrls::GetUrl(url, "&cid={0}", clan.ClanID), clan.ClanID,
                                OperationCode::Join, Refusal::ShownByCaller, done, {},
                                [this, clanID = clan.ClanID, done](const JSON_ClanResponse& reply) {
                                  // This only starts the load, and `done` is called right after
                                  // it. The caller must not expect LocalUserClan to hold the new
                                  // clan at that time. CreateClan differs: it calls `done` after
                                  // its load has ended.
                                  EnterJoinedClan(clanID, reply.req);
                                  done(ClanRequestState::OK);
                                });
}

void ClansAjaxManager::EnterJoinedClan(int clanID, const std::string& signedEntry) {
  GetClanInfo(clanID, {this, [signedEntry](std::shared_ptr<ClanExtended> clan) {
                         if (!clan) return;
                         // The clan is set before the room is entered, so that it is in place when
                         // the room's first events arrive.
                         LocalUserClan::SetClan(clan, true);
                         ClanNetworkManager& room = ClanNetworkManager::Instance();
                         room.SendRequest(OperationCode::Join, clan->ClanID, signedEntry);
                         room.NotificationManager.OnLocalUserJoinedOpenClan(*clan);
                       }});
}

ClanRequestState ClansAjaxManager::CreateClan(const std::string& name, const std::string& tag, const std::string& desc,
                                              StateHandler done) {
  if (LocalUser::Level() < Configuration::MinLevelToCreateClan) return ClanRequestState::NotEnoughUserLevel;
  if (const auto fault = ClanUtils::IsValidName(name); fault != ClanRequestState::OK) return fault;
  if (const auto fault = ClanUtils::IsValidTag(tag); fault != ClanRequestState::OK) return fault;
  // The price is checked last, so that a level, name or tag that does not pass is reported first
  // and the balance is not looked at.
  if (!CanPay(Configuration::ClanCreationCost)) return ClanRequestState::NotEnoughMoney;
  // The clan has no id yet, so 0 is passed. Act needs the id only to send the reply's text, which
  // it does not do for Join. The same operation code also allows the request to be repeated after
  // a damaged reply.
  return Act<JSON_CreationClanResponse>(
      "CreateClan", WebUrls::GetUrl(UrlType::CLAN_CREATE_URL), 0, OperationCode::Join, Refusal::ShownByCaller, done,
      Ajax::Form{{"data[name]", name}, {"data[tag]", tag}, {"data[desc]", desc}},
      [this, done](const JSON_CreationClanResponse& reply) {
        // The price is optional. Without one, an empty cost is subtracted and reported, so the
        // steps below need no special case.
        const ShopCost cost = Configuration::ClanCreationCost.value_or(ShopCost());
        LocalUser::SubShopCost(cost);
        LocalUserClan::SetHaveUserCreatedClan(true);
        Analytic::BuyClanCreate(reply.id, cost);
        GetClanInfo(reply.id, {this, [this, done](std::shared_ptr<ClanExtended> clan) {
                                 // The clan exists and has been paid for by now; only loading it
                                 // has failed. UnknownError from here therefore does not mean that
                                 // the creation was refused.
                                 if (!clan) return done(ClanRequestState::UnknownError);
                                 LocalUserClan::SetClan(clan, true);
                                 // JoinRoom asks the web server for the text that opens the room,
                                 // whereas EnterJoinedClan already has one from the reply to
                                 // joining. A raw pointer is enough, because JoinRoom reads the id
                                 // before it returns and does not keep the pointer.
                                 JoinRoom(clan.get(), {});
                                 done(ClanRequestState::OK);
                               }});
      });
}

ClanRequestState ClansAjaxManager::LeaveClan(const Clan& clan, StateHandler done) {
  // LocalUserClan is not changed here. When `done` gets OK, the server has agreed and Act has
  // passed on the reply's text, if there was one.
  return Act("LeaveClan", WebUrls::GetUrl(UrlType::CLAN_LEAVE_URL, "&cid={0}", clan.ClanID), clan.ClanID,
             OperationCode::Leave, Refusal::ShownHere, done);
}

ClanRequestState ClansAjaxManager::RemoveMember(const ClanMember& member, const Clan& clan, StateHandler done) {
  // A lack of rights is returned as UnknownError without a popup, since no request was made. The
  // same holds for ChangeMemberAccessLevel.
  if (!ClanUtils::CanLocalUserRemoveMember(member)) return ClanRequestState::UnknownError;
  const std::string url =
      WebUrls::GetUrl(UrlType::CLAN_REMOVE_MEMBER_URL, "&uid={0}&cid={1}", member.UserID, clan.ClanID);
  return Act("RemoveMember", url, clan.ClanID, OperationCode::Remove, Refusal::ShownHere, done);
}

ClanRequestState ClansAjaxManager::ApproveRequest(const Clan& clan, const ClanRequest& request, StateHandler done) {
  // A full clan is refused on the device, without a request. Other refusals come from the server
  // through `done`, and the caller shows both kinds.
  if (clan.IsFull()) return ClanRequestState::ClanIsFull;
  const std::string url =
      WebUrls::GetUrl(UrlType::CLAN_REQUEST_APPROVE_URL, "&cid={0}&uid={1}", clan.ClanID, request.InvitedUserID);
  return Act("ApproveRequest", url, clan.ClanID, OperationCode::AcceptInvite, Refusal::ShownByCaller, done);
}

ClanRequestState ClansAjaxManager::RejectRequest(const Clan& clan, const ClanRequest& request, StateHandler done) {
  const std::string url = WebUrls::GetUrl(UrlType::CLAN_REQUEST_REJECT_URL, "&cid={0}&uid={1}&iuid={2}", clan.ClanID,
                                          request.InvitedUserID, request.InviterID);
  return Act("RejectRequest", url, clan.ClanID, OperationCode::DeclineInvite, Refusal::ShownHere, done);
}

ClanRequestState ClansAjaxManager::JoinRoom(const Clan* clan, Callback<bool> done) {
  Log::Info("[ClansAjaxManager.JoinRoom(...)]. clan={0}", clan);
  // Both refusals are only returned, and `done` is not called for them. The level is tested first,
  // so a low level is reported even if `clan` is null.
  if (LocalUser::Level() < Configuration::MinLevelToEnterClan) return ClanRequestState::NotEnoughUserLevel;
  if (!clan) return ClanRequestState::UnknownError;
  // The handler keeps the id and not the pointer, because the clan may have been replaced by the
  // time of the reply.
  Ask<JSON_ClanResponse>("JoinRoom", WebUrls::GetUrl(UrlType::CLAN_JOIN_ROOM_URL, "&cid={0}", clan->ClanID),
                         [clanID = clan->ClanID, done = std::move(done)](const JSON_ClanResponse* reply) {
                           if (reply && reply->result) {
                             ClanNetworkManager::Instance().SendRequest(clan::OperationCode::Join, clanID, reply->req);
                           } else if (reply) {
                             // Access denied: the player was excluded while the connection was lost. This is no error,
                             // and ClanNetworkManager removes the clan.
                             const auto code = static_cast<ErrorInfo::CODE>(reply->code);
                             if (code != ErrorInfo::CODE::CLAN_ACCESS_DENIED) ShowErrorPopup(*reply);
                           } else {
                             // Without the clan's room, the connection receives no events. Close it: ClanNetworkManager
                             // reconnects, and then tries to enter the room again.
                             ClanNetworkManager::Instance().Disconnect();
                           }
                           // True means that the text for the room was handed to
                           // ClanNetworkManager, not that the clan server has let the player in.
                           done(reply && reply->result);
                         });
  return ClanRequestState::OK;
}

void ClansAjaxManager::SendSetClanToGM(const Clan* clan) {
  Log::Info("[ClansAjaxManager.SendChangesToGM(Clan)] clan={0}", clan);
  // A null clan is sent as id 0, which stands for no clan. GetClanInfo reads an id of 0 in a reply
  // in the same way.
  Ask<JSON_SendToGMRequest>("SendSetClanToGM",
                            WebUrls::GetUrl(UrlType::CLAN_SEND_CHANGES_TO_GM_URL, "&cid={0}", clan ? clan->ClanID : 0),
                            [](const JSON_SendToGMRequest* reply) {
                              if (reply && reply->result) ClanNetworkManager::Instance().SendSetClan(reply->gmreq);
                            });
}

// --- management

ClanRequestState ClansAjaxManager::ChangeMemberAccessLevel(const ClanMember& member, const Clan& clan,
                                                           MemberAccessLevel newLevel, StateHandler done) {
  if (!ClanUtils::CanLocalUserChangeMemberAccessLevel(member, newLevel)) return ClanRequestState::UnknownError;
  const std::string url = WebUrls::GetUrl(UrlType::CLAN_CHANGE_MEMBER_ACCESS_LEVEL_URL, "&uid={0}&cid={1}&mlvl={2}",
                                          member.UserID, clan.ClanID, static_cast<int>(newLevel));
  return Act("ChangeMemberAccessLevel", url, clan.ClanID, OperationCode::ChangeMemberLevel, Refusal::ShownHere, done);
}

ClanRequestState ClansAjaxManager::ChangeNameAndTag(const Clan& clan, const std::string& newName,
                                                    const std::string& newTag, StateHandler done) {
  if (const auto fault = ClanUtils::IsValidName(newName); fault != ClanRequestState::OK) return fault;
  if (const auto fault = ClanUtils::IsValidTag(newTag); fault != ClanRequestState::OK) return fault;
  // Only a request that changes neither value is refused. With name "Wolves" and tag "WLF", a
  // change to "Wolves" and "WLV" goes on to the price check.
  if (newName == clan.Name && newTag == clan.Tag) return ClanRequestState::NameAlreadyExists;
  if (!CanPay(Configuration::ClanNameTagChangingCost)) return ClanRequestState::NotEnoughMoney;
  return Act<JSON_ClanResponse>("ChangeNameAndTag",
                                WebUrls::GetUrl(UrlType::CLAN_CHANGE_NAME_TAG_URL, "&cid={0}", clan.ClanID),
                                clan.ClanID, OperationCode::ChangeNameTag, Refusal::ShownByCaller, done,
                                Ajax::Form{{"data[name]", newName}, {"data[tag]", newTag}},
                                [clanID = clan.ClanID, done](const JSON_ClanResponse&) {
                                  // Subtracted only after the server has agreed, so a refusal or a
                                  // missing reply leaves the local balance as it was.
                                  const ShopCost cost = Configuration::ClanNameTagChangingCost.value_or(ShopCost());
                                  LocalUser::SubShopCost(cost);
                                  Analytic::BuyChangeClanTag(clanID, cost);
                                  done(ClanRequestState::OK);
                                });
}

ClanRequestState ClansAjaxManager::ChangeDescription(const Clan& clan, const std::string& newDesc, StateHandler done) {
  if (const auto fault = ClanUtils::IsValidDesc(newDesc); fault != ClanRequestState::OK) return fault;
  return Act("ChangeDescription", WebUrls::GetUrl(UrlType::CLAN_CHANGE_DESC_URL, "&cid={0}", clan.ClanID), clan.ClanID,
             OperationCode::ChangeDescription, Refusal::ShownByCaller, done, Ajax::Form{{"data[desc]", newDesc}});
}

ClanRequestState ClansAjaxManager::SetLogoId(const Clan& clan, int logoId, StateHandler done) {
  const std::string url = WebUrls::GetUrl(UrlType::CLAN_CHANGE_LOGO_URL, "&cid={0}&lid={1}", clan.ClanID, logoId);
  return Act("SetLogoId", url, clan.ClanID, OperationCode::ChangeLogo, Refusal::ShownByCaller, done);
}

ClanRequestState ClansAjaxManager::UpgradeClan(const Clan& clan, StateHandler done) {
  // The upgrade is looked up by the clan's current level. Without an entry there is neither a
  // price nor a level to send, so the method stops here.
  const ClanUpgrade* const next = ClanUpgradeList::Instance().GetClanUpgrade(clan.ClanLevel);
  if (!next) {
    Log::Error("Clan upgrade is null");
    return ClanRequestState::UnknownError;
  }
  // Money is tested before members. If both are short, the player hears only about the money.
  if (!CanPay(next->ShopCost)) return ClanRequestState::NotEnoughMoney;
  // With NeededMember = 10, a clan of 9 is refused and a clan of 10 passes. The popup is shown
  // here because the returned UnknownError does not tell the caller the reason.
  if (clan.MembersCount < next->NeededMember) {
    ShowGameError({.title = "Clan error!", .text = "Clans/requestState_NotEnoughPlayers"});
    return ClanRequestState::UnknownError;
  }
  const std::string url = WebUrls::GetUrl(UrlType::CLAN_UPGRADE_URL, "&cid={0}&l={1}", clan.ClanID, next->NeededLevel);
  // The values are copied now because `clan` may have changed before the reply arrives. An upgrade
  // event could already have raised its level, while the analytics call is to get the level from
  // before the upgrade.
  const auto onAgreed = [clanID = clan.ClanID, level = clan.ClanLevel, cost = next->ShopCost.value_or(ShopCost()),
                         done](const JSON_ClanResponse&) {
    LocalUser::SubShopCost(cost);
    Analytic::BuyClanLevelup(clanID, cost, level);
    done(ClanRequestState::OK);
  };
  return Act<JSON_ClanResponse>("UpgradeClan", url, clan.ClanID, OperationCode::UpgradeClan, Refusal::ShownHere, done,
                                {}, onAgreed);
}

bool ClansAjaxManager::ChangeClanAccessLevel(const Clan& clan, ClanAccessType newType, int minLevel, int minTrophies) {
  // One difference is enough. If only the minimum trophies go from 100 to 200, all three values
  // are sent, the unchanged ones too.
  const bool isNew = newType != clan.ClanAccessType || minLevel != clan.MinUserLevelToEnterClan ||
                     minTrophies != clan.MinUserTropiesToEnterClan;
  if (!isNew || !ClanUtils::CanMemberChangeClanAccessRules(LocalUserClan::ClanMember())) return false;
  const std::string url = WebUrls::GetUrl(UrlType::CLAN_CHANGE_ACCESS_URL, "&cid={0}&type={1}&lvl={2}&trop={3}",
                                          clan.ClanID, static_cast<int>(newType), minLevel, minTrophies);
  // True means that the request was sent, not that the rules have changed. The caller gets no
  // later result, so Act shows a refusal itself.
  return Act("ChangeClanAccessLevel", url, clan.ClanID, OperationCode::ChangeAccess, Refusal::ShownHere, {}) ==
         ClanRequestState::OK;
}

// --- blueprints

ClanRequestState ClansAjaxManager::AskBlueprints(const Clan& clan, const Blueprint& blueprint, StateHandler done) {
  if (blueprint.CurrentCount() < 1) return ClanRequestState::UnknownError;
  const std::string url = WebUrls::GetUrl(UrlType::CLAN_REQUEST_BP_URL, "&cid={0}&bid={1}", clan.ClanID, blueprint.ID);
  return Act("AskBlueprints", url, clan.ClanID, OperationCode::BlueprintRequest, Refusal::ShownHere, done);
}

ClanRequestState ClansAjaxManager::DonateBlueprints(const Clan& clan, const ClanBlueprintRequest& request, int count,
                                                    StateHandler done) {
  const Blueprint* const blueprint = ShopManager::Instance().GetBlueprintByID(request.BlueprintID);
  // A finished request, an unknown blueprint and a current count below 1 are all refused with
  // UnknownError before anything is sent.
  if (request.IsRequestDone() || !blueprint || blueprint->CurrentCount() < 1) return ClanRequestState::UnknownError;
  // `sum` is the player's total after this donation, which makes the request idempotent.
  const std::string url =
      WebUrls::GetUrl(UrlType::CLAN_DONATE_BP_URL, "&cid={0}&rid={1}&cnt={2}&uid={3}&sum={4}", clan.ClanID,
                      request.RequestID, count, request.UserID, request.DonatedByLocalUser + count);
  // If the player has given 3 and now gives 2, cnt=2 and sum=5 are sent. A repeat still says
  // sum=5, whereas a further donation of 2 would say sum=7. If another member was first,
  // ShowErrorPopup stays silent, but `done` still gets the refusal.
  return Act("DonateBlueprints", url, clan.ClanID, OperationCode::BlueprintDonate, Refusal::ShownHere, done);
}

// --- search

void ClansAjaxManager::GetClanInfo(int clanID, ClanInfoHandler handler) {
  // Loading changes nothing on the server, so damaged replies can be followed by repeats.
  Ask<JSON_ClanExtended>(
      "GetClanInfo", WebUrls::GetUrl(UrlType::CLAN_GET_CLAN_INFO_URL, "&cid={0}", clanID),
      [handler = std::move(handler)](const JSON_ClanExtended* reply) {
        // The handler gets null both for a missing reply and for a reply without a clan, so it
        // cannot tell the two apart. Otherwise it gets a newly built object, which does not
        // replace the local user's clan until someone calls LocalUserClan::SetClan.
        handler(reply && reply->i.cid != 0 ? std::make_shared<ClanExtended>(*reply) : nullptr);
      },
      {}, kMaxRetries);
}

namespace {

void AskForClans(const char* action, UrlType url, const ClansAjaxManager::ClansHandler& handler,
                 std::optional<Ajax::Form> form = {}) {
  const auto onReply = [handler](const JSON_ClansList* reply) {
    if (reply && !reply->result) ShowErrorPopup(*reply);
    // Null means that the request failed, whereas a search without a match gives a pointer to an
    // empty list. Handlers have to tell these two apart.
    if (!reply || !reply->result) return handler(nullptr);
    std::vector<std::shared_ptr<Clan>> clans;
    for (const JSON_Clan& each : reply->d) clans.push_back(std::make_shared<Clan>(each));
    // Clans with the most trophies come first, and equal ones keep the server's order. Trophies of
    // 50, 80 and 50 become 80, the first 50, the second 50.
    std::ranges::stable_sort(clans, std::ranges::greater(), &Clan::ClanTropiesCount);
    // The list is destroyed after this call, so a handler that keeps it must copy it. The clans
    // themselves live on through the copied shared pointers.
    handler(&clans);
  };
  const auto request = Prepare<JSON_ClansList>(action, WebUrls::GetUrl(url), onReply, std::move(form));
  ShowErrorWithoutReply(*request);  // without an error, an empty list would look like the result
  Ajax::Ask(request);
}

}  // namespace

void ClansAjaxManager::GetClansList(ClansHandler handler) {
  AskForClans("GetClansList", UrlType::CLAN_GET_LIST_URL, handler);
}

void ClansAjaxManager::SearchClan(const Wanted& wanted, ClansHandler handler) {
  Ajax::Form form;
  // A condition that is not set is left out of the form. For the optional numbers this differs
  // from 0: a minimum of 0 trophies is sent as trop=0, and no minimum sends no field.
  if (!wanted.query.empty()) form.emplace_back("val", wanted.query);
  if (wanted.minTrophies) form.emplace_back("trop", ToText(*wanted.minTrophies));
  if (wanted.accessType) form.emplace_back("type", ToText(static_cast<int>(*wanted.accessType)));
  if (wanted.hasFreePlaces) form.emplace_back("fs", "1");
  if (wanted.level) form.emplace_back("lvl", ToText(*wanted.level));
  AskForClans("SearchClan", UrlType::CLAN_SEARCH_URL, handler, form);
}
