#include "tools/tour/TourPlayer.h"

#include <chrono>
#include <cstdio>
#include <thread>

#include "backend/battle/BattleServer.h"
#include "backend/battle/kits/Tuning.h"
#include "backend/rules/Catalogue.h"
#include "engine/base/Time.h"
#include "engine/debug/Console.h"
#include "engine/device/LocalNetwork.h"
#include "engine/device/LocalServices.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/CustomLanguageManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/web/Ajax.h"
#include "game/platform/SimulatedDevice.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/startup/ConnectionManager.h"
#include "game/startup/Launch.h"
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/motion/BaseSideActionMenuV2.h"
#include "tools/Controls.h"
#include "tools/soak/AccountDiff.h"

using namespace engine;

namespace tour {

namespace {

constexpr float kTimeoutSeconds = 30;
constexpr float kLongTimeoutSeconds = 200;  // timeout while the servers fail on purpose

PopupInfoV2* TopPopup() {
  return PopupManagerV2::HasInstance() ? PopupManagerV2::Instance().TopPopup() : nullptr;
}

// Makes the manual clock follow the real one. After a slow frame, the game only catches up `kMaxLag` seconds, and skips
// the rest. Otherwise the player and his bots would move faster than the servers allow.
void KeepPace() {
  using Clock = std::chrono::steady_clock;
  using Seconds = std::chrono::duration<double>;
  constexpr double kMaxLag = 0.2;  // seconds
  static const double begin = Time::RealSinceStart();
  static const Clock::time_point realBegin = Clock::now();
  const double lag = Seconds(Clock::now() - realBegin).count() - (Time::RealSinceStart() - begin);
  if (lag > kMaxLag) Time::AdvanceReal(lag - kMaxLag);
  std::this_thread::sleep_for(Seconds(-lag));
}

// Gives every second weapon, piece of gear and killstreak that the level unlocks.
void GiveHalf(backend::Account& account, int level) {
  constexpr std::pair<CRCType, CCItemType> kKinds[] = {{CRCType::WEAPONS, CCItemType::WEAPON},
                                                       {CRCType::WEARS, CCItemType::WEAR},
                                                       {CRCType::KILLSTREAK, CCItemType::KILLSTREAK}};
  for (const auto& [document, type] : kKinds) {
    bool isOwned = false;
    for (const Json& item : backend::ItemRecords(document)) {
      if (item["ena"].Int() != static_cast<int>(ItemStateType::Enable) || item["nl"].Int() > level) continue;
      isOwned = !isOwned;
      if (isOwned) account.Give(type, item["i"].Int());
    }
  }
}

}  // namespace

TourPlayer::TourPlayer(int level, const std::string& server, bool hasStore) : _level(level) {
  Log::SetConsole(false);
  Log::OnLine.Add(this, &TourPlayer::OnLine);
  if (server.empty()) {
    OpenOwnServers(hasStore);
  } else {
    Launch::OpenDevice();
    Launch::UseIdentityFor(server);
    Launch::UseBackend(server);
    FrameLoop::OnDraw.Add(this, &KeepPace);
  }
  Launch::WakeManagers();
  FrameLoop::OnInput.Add(this, &TourPlayer::OnFrame);
}

void TourPlayer::OpenOwnServers(bool hasStore) {
  Preferences::Open(":memory:");
  Credentials::Open(":memory:");
  CustomLanguageManager::FollowDevice();
  Network::Install(std::make_unique<LocalNetwork>());
  _servers.emplace();
  _servers->hasTestStore = hasStore;
  _servers->ServeInProcess();
  Console::Run("BackendBots = true");
  Console::Run("BackendBattleSeconds = 90");
  BaseData::Instance().OnBaseDataInited.Add(this, [hasStore] {
    if (!hasStore) {
      DevelopmentStore::Close();  // a simulated device may have installed a store
      return SimulatedDevice::RemoveAdverts();
    }
    DevelopmentStore::Open();
    // Keeps the tour's purchases in memory, apart from those of the player who uses this computer.
    dynamic_cast<LocalStore&>(Store::Get()).SaveIn(":memory:");
  });
}

TourPlayer::~TourPlayer() {
  FrameLoop::Shutdown();
}

void TourPlayer::Start() {
  CustomSceneManager::LoadScene(SceneNames::FirstLoadingPerfomance);
}

bool TourPlayer::Enter() {
  FirstLoadingPerfomanceManager::UseDefaultAnswers();
  Start();
  bool isThere = FrameLoop::RunUntil(&ConnectionManager::IsOnline, kLongTimeoutSeconds);
  if (_level > 0 && _servers) {
    backend::Account& account = *_servers->accounts.Find(LocalUser::UserID());
    _level == kTopLevel ? backend::GiveEverything(account) : GiveHalf(account, _level);
    const int missing = backend::Tuning::Get().levels[_level - 1] - account.info.exp.cur;
    account.Apply(gamelogic::MainStat{.Lvl = _level - account.info.lvl, .Exp = missing});
    account.events.clear();  // otherwise a popup would appear for each skipped level
    account.info.vcur = 200'000;
    account.info.rcur = 5000;
    isThere &= Restart();
  }
  Settle();
  return isThere;
}

bool TourPlayer::Restart() {
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "The tour");
  Run(0.1f);
  return FrameLoop::RunUntil(&ConnectionManager::IsOnline, kLongTimeoutSeconds);
}

void TourPlayer::Run(float seconds) {
  FrameLoop::Run(seconds, 1.0f / 30);
}

void TourPlayer::Settle() {
  Run(0.5f);
  const bool isSettled =
      FrameLoop::RunUntil([] { return Ajax::Complete() && GlobalUIFaderV2::Instance().Value() == 0; },
                          _isImpatient ? kLongTimeoutSeconds : kTimeoutSeconds, 1.0f / 30);
  if (!isSettled) Complain("The screen stays dark, or an answer does not come");
  Run(0.5f);
}

std::string TourPlayer::Place() const {
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  const WindowBaseV2* const window = windows ? windows->ActiveWindow() : nullptr;
  const PopupInfoV2* const popup = TopPopup();
  return (window ? EnumText(window->Type()) : Scenes::Active().name) +
         (popup ? Format(" > {0}", popup->CurrentType()) : "");
}

std::map<std::string, Selectable*> TourPlayer::Controls() const {
  return ControlsOnScreen();
}

void TourPlayer::Press(Selectable& control) {
  _last = PathOf(control);
  PressControl(control, Format("Tour{0}", ++_words), _isImpatient ? 2 : 1);
}

void TourPlayer::PressKey(std::string_view key, float seconds) {
  _last = key;
  Devices::SimulateKey(key, true);
  FrameLoop::Step();
  Run(seconds);
  Devices::SimulateKey(key, false);
  FrameLoop::Step();
}

bool TourPlayer::IsQuitPopupOpen() {
  const PopupInfoV2* const popup = TopPopup();
  if (!popup) return false;
  const auto texts = popup->Owner().GetComponentsInChildren<LocalisedText>();
  return std::ranges::any_of(texts, [](const LocalisedText* text) { return text->Term() == "Popups/txtExitPopup"; });
}

void TourPlayer::BreakConnections() {
  _hasBrokenConnections = true;
  if (_servers) _servers->DropClients();
}

void TourPlayer::SetRoundTrip(float seconds) {
  if (_servers) _servers->faults.roundTripSeconds.Set(seconds);
}

void TourPlayer::StartFaults() {
  if (!_servers) return Complain("These servers are somebody else's, and do not fail on purpose");
  _isImpatient = true;
  backend::Faults& faults = _servers->faults;
  faults.webDelaySeconds.Set(3);
  faults.dropEveryNth.Set(5);
  faults.loseReplyEveryNth.Set(10);
}

std::string TourPlayer::FindDifference() {
  const backend::Account* const account = _servers->accounts.Find(LocalUser::UserID());
  if (!account) return "the servers have none";
  const std::string difference = soak::FirstDifference(soak::AccountOfLocalUser(), *account);
  const backend::Clan* const clan = _servers->accounts.FindClan(account->clan);
  return difference.empty() && clan ? soak::FirstDifference(*LocalUserClan::Clan(), *clan) : difference;
}

void TourPlayer::CompareAccounts(bool isEnd) {
  if (!_servers) return;
  const auto isSettled = [] {
    return Ajax::Complete() && ConnectionManager::IsOnline() && ConnectionManager::GMNetworkManager().IsSettled();
  };
  // The accounts are compared several times, because some changes are sent with a delay, and a reply may lead to
  // another request.
  constexpr int kMaxAttempts = 4;
  std::string difference;
  for (int i = 0; i < kMaxAttempts; ++i) {
    if (isEnd && !FrameLoop::RunUntil(isSettled, kLongTimeoutSeconds, 1.0f / 30))
      return Complain("A request gets no reply");
    if (!isSettled()) return;
    difference = FindDifference();
    if (difference.empty()) return;
    Run(2);
  }
  Complain("The client's account is another than the servers': " + difference);
}

void TourPlayer::ReadScreen() {
  static const Regex looksLikeTerm("^[A-Za-z][A-Za-z0-9_]*/[A-Za-z0-9_/]+$");
  FrameLoop::Step();  // a new screen may fill in its texts only during its first frame
  if (GlobalUIFaderV2::Instance().Value() > 0) return;
  for (const Canvas* screen : Screens()) {
    for (const Text* text : screen->Owner().GetComponentsInChildren<Text>()) {
      if (!text->Owner().IsActive()) continue;
      const auto* const menu = text->Owner().GetComponentInParent<BaseSideActionMenuV2>();
      if (menu && !menu->IsShown()) continue;  // this menu is outside of the screen, and gets its texts when it opens
      const std::string& words = text->GetText();
      if (looksLikeTerm.Matches(words)) Complain("A text is missing: " + words);
      if (words.find("{[") != std::string::npos) Complain("A text lacks a part: " + words);
    }
  }
}

void TourPlayer::Complain(const std::string& about) {
  const std::string complaint = Format("{0}\n    at {1}, after {2}", about, Place(), _last);
  // Complaints that differ only in their numbers are of one kind.
  static const Regex numbers("[0-9]+");
  if (!_complaints.insert(numbers.Replace(about, "#")).second) return;
  std::printf("! %s\n", complaint.c_str());
  std::fflush(stdout);
}

void TourPlayer::OnLine(const LogLine& line) {
  if (line.level != LogLevel::Error && line.level != LogLevel::Exception) return;
  // Errors that are expected after BreakConnections.
  static const Regex due(
      R"(OnStatusChanged|OnDisconnect|^\[SEH\.|onnectionError|LeaveRoomByError|Must be connected|Can.t send|was not sent|[Rr]econnect|availServers)");
  static const Regex late("Waiter will be executed");  // expected if the game starts slowly
  const bool isDue = (_hasBrokenConnections && due.Matches(line.text)) || (_isImpatient && late.Matches(line.text));
  if (!isDue) Complain(line.text);
}

void TourPlayer::OnFrame() {
  _places.insert(Place());
}

}  // namespace tour
