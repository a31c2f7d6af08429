// Gallery pages of clans.

#include "engine/json/Json.h"
#include "engine/scene/FrameLoop.h"
#include "engine/web/Http.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/clan/ClanAskBlueprintsPopupV2.h"
#include "game/ui/menu/clan/ClanPopups.h"
#include "game/ui/menu/clan/ClanWindowV2.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

// The second clan has a name and a tag of wide letters and is full, 50 of 50, which shows how a
// row copes with long text and with a clan that has no room.
constexpr const char* kClans =
    R"({"result":true,"d":[
  {"cid":3,"n":"Harbour Owls","t":"OWL","fid":1,"a":2,"mcnt":12,"macnt":30,"tr":18450},
  {"cid":4,"n":"WWWWWWWWWWWWWWWW","t":"WWWW","fid":1,"a":1,"mcnt":50,"macnt":50,"tr":1234500},
  {"cid":5,"n":"Night Shift","t":"NS_","fid":1,"a":1,"mcnt":4,"macnt":30,"tr":920},
  {"cid":6,"n":"Old Salts","t":"SALT","fid":1,"a":0,"mcnt":9,"macnt":30,"tr":7300}]})";
// LeadClan turns the last member into the player, so the order of the members matters. The
// description and one name contain size markup, which would be visible as huge text if a label
// applied it.
constexpr const char* kClan =
    R"({"i":{"cid":3,"n":"Harbour Owls","t":"OWL","fid":1,"l":2,"lid":2,"a":2,"alvl":5,"atr":100,"mcnt":5,"macnt":15,"tr":18450,
  "d":"We hold the crane on Harbour every evening. New players are welcome: we show you the way up. <size=99>Be kind."},
  "m":[{"uid":1,"mlvl":5,"n":"Anchor_Anna","utr":4200,"ul":42},{"uid":2,"mlvl":4,"n":"WWWWWWWWWWWWWWWW","utr":14820,"ul":74},
  {"uid":4,"mlvl":3,"n":"Gull","utr":900,"ul":31},{"uid":5,"mlvl":2,"n":"<size=99>Marks","utr":310,"ul":7},
  {"uid":7,"mlvl":2,"n":"Ranger_07","utr":12,"ul":2}]})";

// Shows a window with fixed replies, because the gallery has no servers.
void ShowClans(WindowType type, const char* clans = kClans) {
  // A URL with "/clan/i/" gets the single clan, and any other URL gets the list, so one handler
  // serves all the windows shown here. The lambda keeps only the pointer `clans`, so the text must
  // outlive the handler; string literals do.
  Http::SetLocalHandler([clans](const std::string&, const std::string& url, const std::string&) {
    return HttpReply{.body = url.find("/clan/i/") != std::string::npos ? kClan : clans};
  });
  MenuGallery::ShowWindow(type, SamplePlayer::kVeteran);
  // The handler has to stay in place while the frame loop runs, so that requests sent by the
  // opening window get their replies. It is then removed, so that it does not answer for later
  // pages.
  FrameLoop::Run(1);
  Http::SetLocalHandler(nullptr);
}

template <class Popup>
void ShowClanPopup() {
  // Signing in comes first, because a popup can read the player's data as soon as it is enabled,
  // as ClanAskBlueprintsPopupV2 does with his level.
  SamplePlayer::SignIn(SamplePlayer::kVeteran);
  PopupManagerV2::Instance().Show<Popup>();
}

// Makes the player the owner of a clan with members, requests and chat lines.
void LeadClan() {
  auto json = FromJson<JSON_ClanExtended>(kClan);
  // Replaces uid 7 with the player's id and raises mlvl from 2 to 5, the value that the first
  // member has.
  json.m.back().uid = LocalUser::UserID();
  json.m.back().mlvl = 5;
  json.inv = {{.uid = 20, .n = "Dock_Rat", .tr = 310, .l = 7}, {.uid = 21, .n = "Lighthouse", .tr = 1200, .l = 22}};
  // The requests use the first and the fourth blueprint of the catalogue, so it must hold at least
  // four: std::next must not step past the end.
  const auto blueprints = ShopManager::Instance().Blueprint.begin();
  json.br = {{.i = 1, .uid = 1, .bid = blueprints->first, .c = 3, .mc = 10},
             {.i = 2, .uid = LocalUser::UserID(), .bid = std::next(blueprints, 3)->first, .c = 9, .mc = 10}};
  // Drops the clan that an earlier page may have left, so that each page starts from the same
  // data.
  LocalUserClan::RemoveClan(false);
  LocalUserClan::SetClan(std::make_shared<ClanExtended>(json), false);
  ClanExtended& clan = *LocalUserClan::Clan();
  int64_t time = UnixTime::CurrentClanServerTime() - 300;
  // Each call also moves `time` on by 70, so the order of the calls sets the times. Starting 300
  // before the present, the three lines below are dated 230, 160 and 90 before it. Code that uses
  // `time` between the calls depends on its place.
  const auto say = [&](int user, const char* text) { clan.ProcessChatMessage({{user, time += 70}, text}); };
  clan.GetMember(1)->UpdateState(true, 0, 0, time);
  clan.GetMember(5)->UpdateState(true, 3, 1, time);  // in a battle
  clan.MemberLeftEvents.push_back({.LeftMemberName = "Old Salt", .Time = time - 90'000});
  say(1, "Who is in for a round at the harbour tonight?");
  say(5, "<size=99>Me!");
  say(LocalUser::UserID(), "Give me ten minutes, and I will bring two more.");
  clan.InvitationAcceptedEvents.push_back({.InvitedUserName = "Gull", .Time = time + 280});
}

void ShowOwnClan(WindowType type, int tab = 0) {
  WindowBaseV2& window = MenuGallery::ShowWindow(type, SamplePlayer::kVeteran, [](WindowBaseV2&) { LeadClan(); });
  FrameLoop::Run(0.1f);  // lets the tabs initialise
  // Only the clan menu is searched for a tab strip; for other windows `tab` has no effect.
  if (type != WindowType::ClanMenu) return;
  window.Owner().GetComponentInChildren<TabStripView>(true)->ShowTab(tab);
}

// Each entry pairs a page's name with the function that builds it. ClanSearchEmpty replaces the
// list with a reply that has no "d", to show a search without results.
const Gallery::Pages clanPages = {
    {"ClanSearch", [] { ShowClans(WindowType::ClanSearch); }},
    {"ClanSearchEmpty", [] { ShowClans(WindowType::ClanSearch, R"({"result":true})"); }},
    {"ClanTopList", [] { ShowClans(WindowType::ClanTopList); }},
    {"ClanInfo", [] { ShowClans(WindowType::ClanInfo); }},
    {"ClanChat", [] { ShowOwnClan(WindowType::ClanMenu, ClanWindowV2::Chat); }},
    {"ClanMembers", [] { ShowOwnClan(WindowType::ClanMenu, ClanWindowV2::Info); }},
    {"ClanRequests", [] { ShowOwnClan(WindowType::ClanRequestsHandling); }},
    {"ClanSettings", [] { ShowOwnClan(WindowType::ClanSettings); }},
    {"ClanUpgrade",
     [] {
       // The settings window opens first, because this also gives the player the sample clan that
       // the popup is about. The logo page does the same.
       ShowOwnClan(WindowType::ClanSettings);
       PopupManagerV2::Instance().Show<ClanUpgradePopupV2>();
     }},
    {"ClanLogo",
     [] {
       ShowOwnClan(WindowType::ClanSettings);
       PopupManagerV2::Instance().Show<ChangeClanLogoPopupV2>();
     }},
    {"ClanAskBlueprints", &ShowClanPopup<ClanAskBlueprintsPopupV2>},
    {"ClanCreate", &ShowClanPopup<ClanCreatePopupV2>},
    {"ClanDescription", &ShowClanPopup<ClanChangeDescriptionPopupV2>},
};

}  // namespace
