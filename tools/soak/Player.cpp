#include "tools/soak/Player.h"

#include <malloc.h>
#include <unistd.h>

#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/scene/SceneInternals.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Unicode.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/session/LastFinishedBattleDataContainer.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/social/SquadController.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/Auth.h"
#include "game/startup/ConnectionManager.h"
#include "game/startup/scenes/FirstLoadingMainManagerV2.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "game/uikit/popups/PurchaseConfirmationPopupV2.h"
#include "game/uikit/popups/RestartGamePopup.h"
#include "tools/soak/AccountDiff.h"
#include "tools/soak/LobbyActions.h"
#include "tools/soak/Secrets.h"

using namespace engine;

namespace soak {

namespace {

constexpr int kFrameRate = 10;  // low, so that hundreds of clients can run on one machine

// Returns which request is pending, or an empty string.
std::string PendingWork() {
  if (!IsInLobby()) return Place();
  if (!ConnectionManager::IsOnline()) return "connecting";
  if (!Ajax::Complete()) return "a web request";
  if (!InAppPurchasesManager::Instance().IsSettled()) return "a purchase without an answer";
  if (!ConnectionManager::GMNetworkManager().IsSettled()) return "the game-logic server";
  return SquadController::Instance().CurrentSquad() ? "a squad" : "";
}

// Answers the popup. Returns the action's name for the report, or an empty text if the popup is still open.
std::string_view Answer(PopupInfoV2& popup, bool agrees) {
  if (auto* const purchase = dynamic_cast<PurchaseConfirmationPopupV2*>(&popup); purchase && agrees) {
    purchase->OnBuyBtnClicked();
    return "purchases confirmed";
  }
  if (auto* const prompt = dynamic_cast<PromptPopupV2*>(&popup); prompt && agrees) {
    prompt->OnYesBtnClicked();
  } else if (auto* const restart = dynamic_cast<RestartGamePopup*>(&popup)) {
    restart->OnRestartBtnClicked();
  } else {
    popup.OnCloseBtnClicked();
  }
  return popup.IsDestroyed() ? "popups answered" : "";
}

// Clicks on the cancel button that the window shows. Returns the action's name for the report, or an empty text.
std::string_view Cancel(LoadingBattleWindowV2& window) {
  using State = LoadingBattleWindowV2::ViewState;
  if (window.CurrentViewState() == State::Searching) {
    window.OnBackBtnClicked();
  } else if (window.CurrentViewState() == State::WaitingPlayers) {
    window.OnCancelWaitingPlayersBtnClicked();
  } else {
    return {};
  }
  return "searches cancelled";
}

int CountObjects(const SceneObject& object) {
  int count = 1;
  for (int i = 0; i < object.ChildCount(); ++i) count += CountObjects(object.Child(i));
  return count;
}

// Counts objects by their names and their parents' names.
void CountObjects(const SceneObject& object, std::map<std::string, int>& counts) {
  for (int i = 0; i < object.ChildCount(); ++i) {
    ++counts[object.Name() + "/" + object.Child(i).Name()];
    CountObjects(object.Child(i), counts);
  }
}

}  // namespace

int Player::Run(std::vector<std::string> arguments) {
  std::optional<Player> player;
  return RunClient(std::move(arguments), [&](const ClientOptions& clientOptions) { player.emplace(clientOptions); });
}

Player::Player(ClientOptions clientOptions) : _options(std::move(clientOptions)), _orders(STDIN_FILENO) {
  Random::Seed(_options.seed);
  Say("hello");
  FrameLoop::OnInput.Add(this, &Player::OnFrame);
  Ajax::OnReply.Add(this, [](const std::string& reply) {
    for (const std::string_view secret : Secrets::In(reply)) Say("secret", secret);
  });
  Log::OnLine.Add(this, [](const LogLine& line) {
    if (line.level != LogLevel::Exception) return;
    // Errors that the test's deliberate faults cause: late frames and truncated replies.
    static const Regex due(R"(^\[EA\w+\.OnLateFrame\]|incomplete JSON$)");
    due.Matches(line.text) ? Say("did", "faults noticed") : Say("threw", line.text);
  });
  LastFinishedBattleDataContainer::OnShowResults.Add(this, [] { Say("did", "battles fought out"); });
  CustomSceneManager::OnRestart.Add(this, [this](CustomSceneManager::RestartType, const std::string&) {
    Say("did", "restarts by the game");
    _isListening = false;
  });
}

// Listens to events that otherwise only windows handle.
void Player::Listen() {
  _isListening = true;
  const auto count = [this](auto& event, const char* what) {
    event.RemoveReceiver(*this);
    event.Add(this, [what](auto&&...) { Say("did", what); });
  };
  SocialNetworkManager& social = ConnectionManager::SocialNetworkManager();
  count(ConnectionManager::ClanNetworkManager().OnMessageReceivedEvent, "clan lines heard");
  ConnectionManager::ClanNetworkManager().OnMessageReceivedEvent.Add(this, [this](const ClanChatMessage& line) {
    _hasHeardItself |= _isCalm && line.SenderID == LocalUser::UserID();
  });
  count(social.OnNewSquadChatMessageEvent, "squad lines heard");
  count(social.OnPrivateChatMsgReceivedEvent, "friends' lines heard");
  count(social.OnBattleSquadReadyEvent, "calls to a squad's battle");
  count(social.OnDisconnectedEvent, "social connections lost");
  count(SquadController::Instance().OnLocalUserJoinedEvent, "squads joined");
}

void Player::OnFrame() {
  Time::SetTargetFrameRate(kFrameRate);
  while (const auto order = _orders.Read(0)) ExecuteOrder(*order);
  if (!_isListening && IsInLobby()) Listen();
  const double now = Time::RealSinceStart();
  Fight(now);
  if (now >= _nextReport) {
    _nextReport = now + 1;
    Report();
  }
  // Load all models at the start. They stay in memory, so loading them later would look like a leak.
  if (!_options.quitsNowAndThen && !_isCalm && IsInLobby() && TryOn(_triedOn)) {
    ++_triedOn;
  } else if (now >= _nextAct) {
    // Often acts again after 0.1 s, which is faster than a server can respond.
    _nextAct = now + (_isCalm || Random::Value() < 0.3f ? 0.1f : Random::Range(0.5f, 5.f) / _options.pace);
    Act();
  }
}

// Lets `_autoPlayer` play while the client is in a battle. For half of the battles, chooses a time to leave early.
void Player::Fight(double now) {
  const BattleManager* const battle = ReadyBattle();
  const bool wasInRoom = std::exchange(_isInRoom, battle != nullptr);
  if (_isInRoom && !wasInRoom) {
    Say("did", "rooms entered");
    _hasSeenRoom = true;
    constexpr double kNever = std::numeric_limits<double>::infinity();
    _leavesRoom = Random::Value() < 0.5f ? now + Random::Range(5.f, 40.f) : kNever;
  }
  const bool isAlive = battle && battle->IsPlayed() && !battle->LocalPlayer()->IsDead();
  if (std::exchange(_isAlive, isAlive) < isAlive) Say("did", "lives begun");
  if (_isInRoom && !_isCalm) {
    _autoPlayer.OnFrame();
  } else if (wasInRoom) {
    AutoPlayer::Rest();
  }
}

void Player::ExecuteOrder(std::string_view order) {
  constexpr std::string_view kSpoil = "spoil ";
  if (order == "calm") _isCalm = true;
  if (order == "quit") Quit();
  if (order.starts_with(kSpoil)) CauseFault(order.substr(kSpoil.size()));
}

void Player::CauseFault(std::string_view kind) {
  if (kind == "account") LocalUser::SetVCur(LocalUser::VCur() + 1);
  if (kind == "crash") std::abort();
  if (kind == "error") throw std::logic_error("spoilt on purpose");
  if (kind == "hang") pause();
  if (kind == "leak") _isLeaking = true;
  if (kind == "secret") Log::Info("The session is {0}...", Auth::Key().substr(0, 20));
}

void Player::Report() {
  Say("at", Place());
  malloc_trim(0);  // releases the memory that was needed to load a map, for the other clients
  if (_isLeaking) _leaked.emplace_back(30'000, 'x');
  // Stats are only sent from the lobby, and only after this many reports in the menu. By then, everything that stays in
  // memory has been loaded, and the fighter is shown.
  constexpr int kMinReportsFromMenu = 3;
  _reportsFromMenu = CustomSceneManager::IsCurrentSceneIsMenu() ? _reportsFromMenu + 1 : 0;
  if (_hasSeenRoom && IsInLobby() && _reportsFromMenu > kMinReportsFromMenu) Say("stats", CollectStats().ToString());
  if (!_isCalm) return;
  std::string business = PendingWork();
  if (business.empty() && LocalUserClan::Clan() && !_hasHeardItself &&
      ConnectionManager::ClanNetworkManager().SendChatMessage("Anybody there?")) {
    business = "its own line in the clan's chat";
  }
  _quietReports = business.empty() ? _quietReports + 1 : 0;
  _quietReports > 1 ? Say("account", ToJson(AccountOfLocalUser())) : Say("busy", business);
}

backend::ProcessStats Player::CollectStats() {
  NoteObjects();
  backend::ProcessStats stats = backend::ProcessStats::Collect();
  stats.counts["objects"] = _objects;
  return stats;
}

// Logs which objects have increased.
void Player::NoteObjects() {
  const int objects = CountObjects(SceneInternals::Get().Scene()) + CountObjects(SceneInternals::Get().Kept());
  if (std::exchange(_objects, objects) == objects) return;
  std::map<std::string, int> counts;
  CountObjects(SceneInternals::Get().Scene(), counts);
  CountObjects(SceneInternals::Get().Kept(), counts);
  for (const auto& [name, count] : std::exchange(_objectsByName, counts)) counts[name] -= count;
  std::string changes;
  for (const auto& [name, change] : counts) {
    if (change != 0) changes += Format(" {0} {1}", name, change);
  }
  constexpr size_t kMaxLength = 1000;
  Log::Info("[Soak] {0} objects:{1}", objects, changes.substr(0, kMaxLength));
}

void Player::Act() {
  const auto happens = [this](float chance) { return _isCalm || Random::Value() < chance; };
  std::string_view action;
  if (!_isCalm && _options.quitsNowAndThen && happens(0.01f)) {
    action = "games quit";
    Quit();
  } else if (PopupInfoV2* const popup = TopPopup()) {
    action = Answer(*popup, !happens(0.3f));
  } else if (IsInLobby()) {
    action = _isCalm ? LeaveSquad() : DoSomething();
  } else if (auto* const search = Scenes::FindComponent<LoadingBattleWindowV2>()) {
    if (happens(0.12f)) action = Cancel(*search);
  } else if (ReadyBattle()) {
    if (_isCalm || Time::RealSinceStart() >= _leavesRoom) {
      BattleServerConnectionController::Instance().LeaveRoomByUser();
      action = "battles left";
    }
  } else if (Scenes::FindObject("TryAgain")) {
    action = "starts tried again";
    Scenes::FindComponent<FirstLoadingMainManagerV2>()->OnTryAgainBtnClicked();
  }
  if (!action.empty()) Say("did", action);
}

void Player::Quit() {
  Say("bye");
  CustomSceneManager::CloseTheGame("The player has had enough");
}

}  // namespace soak
