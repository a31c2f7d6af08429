// The menu in the gallery, with a player who exists only there.

#include "engine/json/Json.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/profile/records/InventoryRecords.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/steps/Documents.h"
#include "game/ui/kit/PopupManagerV2.h"
#include "game/ui/kit/gallery/Gallery.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/lobby/BannedUserPopup.h"
#include "game/ui/menu/modes/BattleModeInfoPopup.h"
#include "game/ui/menu/modes/GameModesGridV2.h"

using namespace engine;

namespace {

constexpr const char* kNewcomer =
    R"({"u_id":7,"un":"Ranger_07","lvl":2,"exp":{"cur":340,"min":100,"max":500},"vcur":1500,"rcur":20})";
// The widest that the top bar has to hold.
constexpr const char* kVeteran =
    R"({"u_id":8,"un":"WWWWWWWWWWWWWWWW","lvl":74,"exp":{"cur":2410000,"min":2300000,"max":2500000},
  "trop":14820,"vcur":12480500,"rcur":128400,"pcur":9400,"pE":2000000000})";

constexpr const char* kProfile = R"({"result":true,"dcon":{},"conf":{},"gl":[],"ar":[],"ukit":{
  "we":[{"sid":1,"s1":110,"s2":310,"s3":410},{"sid":2}],"wr":[{"sid":1,"gl":301,"sh":401,"pa":501}],
  "gr":[{"sid":1,"s1":2,"s2":3}],"bo":[{"sid":1,"s1":1}],"ks":[{"sid":1,"s1":110}]}})";
constexpr const char* kInventory = R"({"result":true,"data":{"we":[{"id":110},{"id":310},{"id":410}],
  "wr":[{"id":301},{"id":401},{"id":501}],"gr":[{"id":2,"cnt":20},{"id":3,"cnt":8}],"bo":[{"id":1,"cnt":10}],"ks":[{"id":110}]}})";

WindowBaseV2& ShowWindow(WindowType type, const char* player) {
  LocalUser::Clean();
  HandOutBaseDocuments();
  HandOutShopDocuments();
  Json profile = Json::Parse(kProfile);
  profile.Set("info", Json::Parse(player));
  LocalUser::Init(profile.Write());
  Inventory::Instance().Init(FromJson<JSON_Inventory>(kInventory));

  auto& windows = *Templates::Instantiate("Menu/Windows")->GetComponent<WindowsManagerV2>();
  return *windows.ShowInstantly(windows.FindWindow(type), false, MainMenuHeadV2::ViewState::NotInited, true);
}

void ShowChosenMode() {
  auto& grid = *ShowWindow(WindowType::BattleModes, kVeteran).Owner().GetComponentInChildren<GameModesGridV2>();
  FrameLoop::Run(0.5f);
  grid.SelectMode(GameModeType::CONTROL_POINTS);
}

void ShowModeInfo() {
  ShowWindow(WindowType::BattleModes, kVeteran);
  PopupManagerV2::Instance().Show<BattleModeInfoPopup>()->Fill(GameModeType::BOMB);
}

const Gallery::Pages pages = {
    {"MenuLobbyNewcomer", [] { ShowWindow(WindowType::Lobby, kNewcomer); }},
    {"MenuLobbyVeteran", [] { ShowWindow(WindowType::Lobby, kVeteran); }},
    {"MenuModesNewcomer", [] { ShowWindow(WindowType::BattleModes, kNewcomer); }},
    {"MenuModesVeteran", &ShowChosenMode},
    {"MenuModeInfo", &ShowModeInfo},
    {"MenuBanned", [] { PopupManagerV2::Instance().Show<BannedUserPopup>(); }},
};

}  // namespace
