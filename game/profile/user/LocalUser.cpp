/*
 * Reads the web server's profile documents into the static state of the local player, and passes
 * other parts on through ProfileParts. Init takes the full document: first the parts that change
 * often, through ParseRefreshResponse, then kits, decorations and clan. Premium time, medals, card
 * and logo live in one SessionObjects, which Clean replaces as a whole. The setters store the
 * value before they raise their event, so handlers read the new state.
 */
#include "game/profile/user/LocalUser.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/core/config/UnixTime.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/ADSSetting.h"
#include "game/platform/Analytic.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUserPremiumData.h"
#include "game/profile/user/PlayerName.h"
#include "game/profile/user/ProfileParts.h"
#include "game/records/Loadout.h"

using namespace engine;

namespace {

const ServerSlots::Route kCardRoute{
    UrlType::USER_CHANGE_CARD_URL, {"cid"}, &GMNetworkManager::SetCardRequest, "LocalUser.OnSetCardId"};
const ServerSlots::Route kLogoRoute{
    UrlType::USER_CHANGE_LOGO_URL, {"lid"}, &GMNetworkManager::SetLogoRequest, "LocalUser.OnSetLogoId"};

// The player's card or logo. Uses ServerSlots with a single slot to send and revert changes.
struct Emblem : Object {
  // The callback captures this, so an Emblem has to stay where it was built. SessionObjects holds
  // both emblems as members and lives on the heap.
  explicit Emblem(const ServerSlots::Route& route)
      : server(route, 0, {0}, {.assign = {this, [this](const ServerSlots::Ids& ids) { id = ids.front(); }}}) {}

  void Choose(int chosen, bool delayedRequest) {
    // Stored before sending, so that an id assigned later by `server`, for example on a revert,
    // has the last word.
    id = chosen;
    server.Send({id}, delayedRequest);
  }

  // Declared before `server`, so that it is initialised before `server` receives the callback that
  // writes it.
  int id = 0;
  ServerSlots server;
};

// The objects that exist only while a player is logged in.
struct SessionObjects : Object {
  LocalUserPremiumData premium;
  LocalMedalSlot medals;
  Emblem card{kCardRoute}, logo{kLogoRoute};
};

// The pointer is never destroyed, so this also works while the program's other static objects are
// being destroyed. It is returned by reference for Clean to replace. Don't keep references to the
// members, because they end with the session.
std::unique_ptr<SessionObjects>& Current() {
  static auto& sessionObjects = *new std::unique_ptr(std::make_unique<SessionObjects>());
  return sessionObjects;
}

void CheckKits(const LocalUser::Document& document) {
  const int userID = LocalUser::UserID();
  if (!document.ukit)
    throw std::runtime_error(Format("[LocalUser.Init(...)] jsonData.ukit is null! UserID={0}", userID));
  // Stops at the first missing list, and names its key in the exception.
  const auto check = [userID](const auto& list, const char* key) {
    if (list) return;
    throw std::runtime_error(
        Format("[LocalUser.CollectBoughtKitsSlotIDs(...)] kits.{0} is null! UserID={1}", key, userID));
  };
  check(document.ukit->we, "we");
  check(document.ukit->wr, "wr");
  check(document.ukit->gr, "gr");
  check(document.ukit->bo, "bo");
  check(document.ukit->ks, "ks");
}

}  // namespace

// --- documents

void LocalUser::Init(const std::string& jsonDataStr) {
  const auto document = FromJson<Document>(jsonDataStr);
  if (!document.result) {
    throw std::runtime_error(
        Format("[LocalUser.Init(...)] jsonData.result is false! UserID={0}, jsonData.page={1}, jsonData.code={2}",
               LocalAccount::UserID, document.page, document.code));
  }
  // Comes first because it sets the user id that CheckKits reports. If CheckKits then throws, the
  // new id, balances and progress are already in place, but the kits are untouched.
  ParseRefreshResponse(document);
  CheckKits(document);
  // CheckKits has made sure that ukit exists before it is dereferenced here.
  KitsCtrl().Init(Loadout::Read(*document.ukit));
  ParseProfile(document.pr);
  ProfileParts::OnClan(document.cl);
  _time2Delete = document.t2d;
  _isBanned = document.iB;
  ProfileParts::OnSubscriptions(document.sub);
}

void LocalUser::ParseRefreshResponse(const Document& document) {
  // Without `info` there is no user id, so reading stops before anything is changed. A missing
  // `conf` is only logged.
  if (!document.info)
    throw std::runtime_error(Format("[LocalUser] jsonData.info is null! UserID={0}", LocalAccount::UserID));
  ParseBaseUserData(*document.info);
  ProfileParts::ParseEvents(document);
  ParseConfigData(document.conf);
  if (document.ads) ADSSetting::UpdatePlayerSetting(*document.ads);
  ProfileParts::ParseProgress(document);
}

void LocalUser::ParseBaseUserData(const Document::JSON_BaseInfo& info) {
  if (info.u_id == 0)
    ExceptionAnalytic::Instance().AddException("[LocalUser.ParseBaseUserData(...)] info.u_id is null!");
  LocalAccount::UserID = info.u_id;
  std::string name = ReadPlayerName(info.un);
  // Also true if the server has restored the old name, because another player has taken the new one.
  const bool isRenamed = name != LocalAccount::Name;
  LocalAccount::Name = std::move(name);
  SetLevel(info.lvl);
  // The bounds are stored before SetExp, so that handlers of its event see the experience and its
  // range from the same document. The balances are still old at that point; handlers that need the
  // whole document wait for OnInfoRefreshChangedEvent.
  _minExp = info.exp.min;
  _maxExp = info.exp.max;
  SetExp(info.exp.cur);
  ParseBalances(info);
  SetTrophies(info.trop);
  _freeChangeName = info.fcn;
  // Premium time is cleared first and set again only if its end lies ahead. At server time 1000, a
  // pE of 1000 gives no premium and 1001 does.
  DurationManager::Instance().Remove(&PremiumData());
  PremiumData().Duration().reset();
  if (info.pE > UnixTime::CurrentPHPTime()) {
    PremiumData().Duration() = Duration::Until(info.pE);
    DurationManager::Instance().Add(&PremiumData());
  }
  Analytic::UpdateUserID();
  // The comparison was made before the name was overwritten, but the event waits until here, when
  // the other fields have been read too.
  if (isRenamed) OnNameChangedEvent();
  OnInfoRefreshChangedEvent();
}

void LocalUser::ParseUserData(const Document::JSON_BaseInfo& info) {
  ParseBalances(info);
  SetTrophies(info.trop);
  OnBaseInfoRefreshChangedEvent();
}

void LocalUser::ParseConfigData(const std::optional<JSON_Config>& config) {
  if (!config) {
    return ExceptionAnalytic::Instance().AddException(
        "[LocalUserLoadManager.ParseConfigData(JSON_LocalUserTotalInfo.JSON_Contracts)] conf is null");
  }
  // Without `mdr` the flags come from a default record, so those of an earlier document are
  // replaced. If `conf` is missing altogether, the return above keeps them.
  _permission.Update(config->mdr.value_or(JSON_Mdr()));
  if (_permission.Admin || _permission.Tester) Log::Info("{0}", _permission);
}

void LocalUser::ParseProfile(const std::optional<Document::JSON_Profile>& profile) {
  if (!profile) return;
  // Uses Restore and not Choose, because these ids come from the server and need no request.
  Current()->card.server.Restore({profile->cid});
  Current()->logo.server.Restore({profile->lid});
  MedalSlot().Init(profile->mid1, profile->mid2);
}

void LocalUser::UpdateSeasonsPointAfterSeasonActivation(const JSON_ActivateSeasonData& sd) {
  if (!sd.d) return Log::Error("[LocalUser.ParseUserData] JSON_LocalUserTotalInfo.JSON_BaseInfo is NULL");
  ParseUserData(*sd.d);
}

void LocalUser::ProcessBoughtUserSeasonPass(const Document::JSON_UserSeason& pass) {
  Log::Info("[LocalUser.ProcessBoughtUserSeasonPass] ID:{0} State:{1} Step:{2} Data:{3}", pass.sid, pass.st, pass.s,
            pass.d);
  ProfileParts::TakeSeasons({pass});
}

void LocalUser::Clean() {
  _permission = {};
  // The new objects are built before the old ones are destroyed, so Current() is not null in
  // between.
  Current() = std::make_unique<SessionObjects>();
  // Written directly and not through the setters, so that logging out raises none of their events.
  _exp = _minExp = _maxExp = _level = _trophies = 0;
  _time2Delete = 0;
  _balances = {};
  LocalAccount::Name.clear();
  ADSSetting::UpdatePlayerSetting({});  // the next account's document has no counts if it has watched no adverts
  ProfileParts::OnClean();
  ProfileParts::_seasons.clear();
  ProfileParts::_glory = {};
  ProfileParts::_armory = {};
  ProfileParts::ClanInDocument = {};
  KitsCtrl().Dispose();
  // Reset last, so that the calls above still see the id of the player who is leaving.
  LocalAccount::UserID = -1;
}

// --- data of the session

const Object& LocalUser::Session() {
  return *Current();
}

int LocalUser::CardID() {
  return Current()->card.id;
}

void LocalUser::SetCardId(int card_id, bool delayedRequest) {
  Current()->card.Choose(card_id, delayedRequest);
}

int LocalUser::LogoID() {
  return Current()->logo.id;
}

void LocalUser::SetLogoId(int logo_id, bool delayedRequest) {
  Current()->logo.Choose(logo_id, delayedRequest);
}

LocalMedalSlot& LocalUser::MedalSlot() {
  return Current()->medals;
}

UserKitsController& LocalUser::KitsCtrl() {
  // Unlike the session's objects, the controller is created once and kept. Clean only calls its
  // Dispose, and Init fills it again.
  static UserKitsController& controller = *new UserKitsController;
  return controller;
}

LocalUserPremiumData& LocalUser::PremiumData() {
  return Current()->premium;
}

bool LocalUser::HavePremium() {
  return PremiumData().IsRentActive();
}

void LocalUser::ExtendPremium(int durationSec) {
  // Extended first, so that the premium time is added to the manager with its new end.
  PremiumData().ExtendPremiumRent(durationSec);
  DurationManager::Instance().Add(&PremiumData());
}

// --- setters

void LocalUser::SetName(std::string name) {
  LocalAccount::Name = std::move(name);
  // A count of 0 stays 0, so a change that was not free does not make it negative.
  if (_freeChangeName > 0) --_freeChangeName;
  OnNameChangedEvent();
}

void LocalUser::SetLevel(int16_t level) {
  _level = level;
  OnLevelChangedEvent();
}

void LocalUser::SetExp(int exp) {
  _exp = exp;
  OnExpChangedEvent();
}

void LocalUser::SetTrophies(int trophies) {
  // Clamped before the comparison: with 0 trophies stored, -5 becomes 0 and raises no event.
  trophies = std::max(trophies, 0);
  if (trophies == _trophies) return;
  _trophies = trophies;
  OnTrophiesChangedEvent();
}
