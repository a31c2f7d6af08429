#include <semaphore.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <limits>
#include <sstream>

#include "backend/rules/Catalogue.h"
#include "engine/base/Time.h"
#include "engine/net/Peer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "engine/ui/InputField.h"
#include "engine/web/HeldReplies.h"
#include "engine/web/Http.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/protocol/ClanProtocol.h"
#include "game/net/protocol/GameLogicProtocol.h"
#include "game/net/protocol/SocialProtocol.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/social/TopNotices.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "tools/Controls.h"
#include "tools/tour/Fork.h"
#include "tools/tour/Tour.h"

using namespace engine;

namespace tour {

namespace {

ENGINE_ENUM(Reply, int, Late, LostOnce, Refused, Missing);

constexpr const char* kBattleButton = "Menu/Windows/Lobby/Fight/Battle";
constexpr const char* kEscape = "escape";

// Maximum number of processes that run at the same time.
constexpr int kMaxJobs = 4;

// Memory that all forks share.
struct Progress {
  std::atomic<int> questions = 0, combinations = 0, findings = 0;
  std::atomic<int> inBattle = 0;             // number of late replies that arrived during a battle
  std::atomic<uint64_t> seen[1 << 16] = {};  // hashes of the texts, in a hash table with open addressing
  sem_t freeJobs;

  // Returns true if no process has called this with the same text before.
  bool IsNew(const std::string& text) {
    const uint64_t hash = std::hash<std::string>()(text) | 1;
    for (size_t slot = hash % std::size(seen);; slot = (slot + 1) % std::size(seen)) {
      uint64_t found = 0;
      if (seen[slot].compare_exchange_strong(found, hash)) return true;
      if (found == hash) return false;
    }
  }
};

// Returns the lines that only one of the two outputs has. Ignores complaints and popups that are missing from `first`,
// because a popup may close with its window.
std::string Difference(const std::string& first, const std::string& second) {
  static const Regex numbers("[0-9]+");
  const auto linesOf = [](const std::string& text) {
    std::vector<std::string> lines;
    std::istringstream stream(text);
    for (std::string line; std::getline(stream, line);) {
      // Ignore stack traces, and the numbers in complaints, because they may differ each time.
      if (!line.starts_with("    at ")) lines.push_back(line.starts_with("! ") ? numbers.Replace(line, "#") : line);
    }
    return lines;
  };
  const std::vector<std::string> added = linesOf(first), missing = linesOf(second);
  std::string difference;
  for (const std::string& line : added) {
    if (std::ranges::count(missing, line) == 0) difference += "    + " + line + "\n";
  }
  for (const std::string& line : missing) {
    if (line.starts_with("! ") || line.starts_with("popup")) continue;
    if (std::ranges::count(added, line) == 0) difference += "    - " + line + "\n";
  }
  return difference;
}

// The connection of a friend who is online, but does nothing.
class FriendConnection : public PeerListener, public Object {
 public:
  void Connect(backend::Accounts& accounts, backend::Account& account, const JSON_SrvItem& server) {
    using Key = social::ParameterCode;
    Dictionary login;
    login.Set(Key::AuthID, account.Id());
    login.Set(Key::AuthKey, accounts.OpenSession(account));
    login.Set(Key::ApplicationVersion, 0);
    _peer.Connect(Format("{0}:{1}", server.h, server.tcp), "Social", login);
    FrameLoop::OnInput.Add(this, [this] { _peer.Service(); });
  }

 private:
  void DebugReturn(PeerDebugLevel, const std::string&) override {}
  void OnOperationResponse(const OperationResponse&) override {}
  void OnEvent(const EventData&) override {}
  void OnStatusChanged(StatusCode) override {}

  Peer _peer{this, PeerProtocol::Tcp};
};

// Explores the menu. A question is a press of a control that sends a request.
class Matrix : public Object {
 public:
  Matrix(TourPlayer& player, int step, bool tellsSteps)
      : _player(player), _servers(player.OwnServers()), _step(step), _tellsSteps(tellsSteps) {
    void* const memory = mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::runtime_error("There is no memory to share with forks");
    _progress = new (memory) Progress;
    sem_init(&_progress->freeJobs, true, kMaxJobs - 1);
    // Becomes the parent of forks whose own parent has ended, so that it can wait for them.
    prctl(PR_SET_CHILD_SUBREAPER, 1);
  }

  bool Run() {
    AddFriendsAndRewards();
    InterceptRequests();
    FindChangingWords();
    Explore("", "");
    sem_post(&_progress->freeJobs);
    while (wait(nullptr) > 0) {
    }
    std::printf("%d questions, %d combinations, %d of them with a late reply in a battle, %d findings\n",
                _progress->questions.load(), _progress->combinations.load(), _progress->inBattle.load(),
                _progress->findings.load());
    PrintUnasked();
    return _progress->findings == 0;
  }

 private:
  struct Action {
    std::string name;
    std::function<void()> play;
    bool isCompared = true;  // false: the outcome differs each time, so it is not compared, and only complaints count
  };

  // Adds friends, a clan, blueprints and rewards, which lead to more questions.
  void AddFriendsAndRewards() {
    backend::Accounts& accounts = _servers.accounts;
    backend::Account &own = *accounts.Find(LocalUser::UserID()), &friendly = accounts.Create("Friendly"),
                     &asking = accounts.Create("Asking"), &member = accounts.Create("Member");
    own.luck = "the same chests in each fork";
    for (auto* events : {&own.timedEvents, &own.circularEvents}) {
      for (auto& event : *events) event.value = 100'000;
    }
    own.achievements = {{.i = 11, .v = 50, .c = true}};
    own.info.trop = 300;
    own.Earn({.BCost = 1000, .GCost = 1000, .TCost = 1000, .ACost = 100});
    own.friends.push_back(friendly.Id());
    friendly.friends.push_back(own.Id());
    asking.requests.push_back(own.Id());
    for (const auto& [document, type] : {std::pair(CRCType::BLUEPRINT, CCItemType::BLUEPRINT),
                                         {CRCType::CARD, CCItemType::CARD},
                                         {CRCType::LOGO, CCItemType::LOGO},
                                         {CRCType::MEDAL, CCItemType::MEDAL},
                                         {CRCType::WEAPON_PARTS, CCItemType::WEAPON_PART}}) {
      for (const Json& item : backend::ItemRecords(document)) {
        const int id = item["i"].Int();
        if (id <= 0 || id % 2 != 0) continue;
        type == CCItemType::BLUEPRINT ? own.AddCopies(id, 100) : own.Give(type, id);
      }
    }
    // Completes the first quest. The client stores the progress; the server only requires that the player has fought a
    // new battle.
    Preferences::SetInt(Format("QuestValue__{0}_{1}", own.Id(), own.quests.ids.front()), 1000);
    own.paidBattles.push_back(1);
    // The player can join this clan with all rights, or found another one.
    backend::Clan& clan = accounts.CreateClan("Gulls", "GULL", friendly);
    friendly.clan = 0;
    member.clan = clan.id;
    clan.ranks[own.Id()] = static_cast<int>(MemberAccessLevel::Owner);
    const int64_t now = Time::UtcMilliseconds() / 1000;
    clan.applicants.push_back({.user = asking.Id(), .time = now});
    clan.wishes.push_back({.id = ++clan.lastWish,
                           .user = member.Id(),
                           .blueprint = own.inventory.bp.front().id,
                           .most = 10,
                           .time = now});
    accounts.Store({&own, &friendly, &asking, &member}, &clan);
    _friend.Connect(accounts, friendly, _servers.Servers(ServerNetworkType::Social).front()->Item());
    _player.Restart();
    _player.Settle();
  }

  // Prints the kinds of requests to the web server and the game-logic server that no press has sent.
  void PrintUnasked() {
    std::string unasked;
    for (const auto& [name, type] : EnumInfoOf(UrlType{}).Entries()) {
      const std::string url = WebUrls::GetUrl(static_cast<UrlType>(type));
      if (_progress->IsNew(TargetOf(url.substr(0, url.find('&'))))) unasked += " " + name;
    }
    for (const auto& [name, code] : EnumInfoOf(gamelogic::OperationCode{}).Entries()) {
      if (_progress->IsNew(Format("GM {0}", code))) unasked += " " + name;
    }
    std::printf("Never asked:%s\n", unasked.c_str());
  }

  // The address without the server's name.
  static std::string TargetOf(const std::string& url) {
    return url.substr(std::min(url.find('/', url.find("://") + 3), url.size()));
  }

  void InterceptRequests() {
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string& body) {
      return ReplyTo(TargetOf(url), body);
    });
    for (const auto type : {ServerNetworkType::GameLogic, ServerNetworkType::Clan, ServerNetworkType::Social}) {
      for (backend::RealtimeServer* server : _servers.Servers(type)) {
        for (auto& [name, application] : server->Server().applications) {
          application.onOperation = [this, name = name, serve = application.onOperation](
                                        ServerClient& client, const OperationRequest& request) {
            const std::string operation = Format("{0} {1}", name, request.code);
            _progress->IsNew(operation);  // marks the operation as sent, for PrintUnasked
            if (_isAsking) _operations += operation + " ";
            if (_isAsking && _isHeld) _player.SetRoundTrip(6);  // delays the reply by 3 s, but not the request
            serve(client, request);
            _player.SetRoundTrip(0);
          };
        }
      }
    }
  }

  HttpReply ReplyTo(const std::string& target, const std::string& body) {
    const HttpReply none{.status = 0, .error = "Connection refused"};
    if (_isAsking) {
      _asked.emplace(target, _reply == Reply::Missing ? 1 + Ajax::ERROR_ATTEMPT : 1);
      _progress->IsNew(target.substr(0, target.find('&')));  // marks the address as requested, for PrintUnasked
    }
    const auto asked = _asked.find(target);
    if (asked == _asked.end() || asked->second-- <= 0) return _servers.web.Answer(target, body);
    if (_reply == Reply::Missing) return none;
    _servers.faults.denyEveryNth.Set(_reply == Reply::Refused);
    HttpReply reply = _servers.web.Answer(target, body);
    _servers.faults.denyEveryNth.Set(0);
    if (_reply == Reply::LostOnce) return none;
    if (_isHeld) reply.delaySeconds = std::numeric_limits<float>::infinity();
    return reply;
  }

  void Deliver() {
    _isHeld = false;
    DeliverHeldReplies();
    _player.Run(0.3f);
  }

  // The controls on the screen by path. All rows of a list have the same path, so some of the later rows are added as
  // "PATH@ROW".
  static std::map<std::string, Selectable*> Controls() {
    constexpr int kRows[] = {2, 3, 5, 8, 12, 18};
    std::map<std::string, Selectable*> controls;
    std::map<std::string, int> counts;
    for (const Canvas* screen : Screens()) {
      for (Selectable* control : screen->Owner().GetComponentsInChildren<Selectable>()) {
        if (!FocusNavigation::IsReachable(*control)) continue;
        const std::string path = PathOf(*control);
        const int row = ++counts[path];
        if (row == 1) controls[path] = control;
        if (std::ranges::count(kRows, row) > 0) controls[Format("{0}@{1}", path, row)] = control;
      }
    }
    return controls;
  }

  void Press(const std::string& path) {
    if (path == kEscape) return _player.PressKey(kEscape);
    const auto controls = Controls();
    if (const auto control = controls.find(path); control != controls.end()) _player.Press(*control->second);
  }

  void PressKeys(std::initializer_list<const char*> keys) {
    for (const char* key : keys) _player.PressKey(key, 0.1f);
  }

  // Returns to the lobby with Escape and, where that does nothing, with the controls on the screen.
  bool GoHome() {
    constexpr int kMaxSteps = 40;
    std::string before;
    int stuck = 0;  // consecutive steps that did not leave the screen; an animation may take two
    for (int i = 0; i < kMaxSteps && _player.Place() != "Lobby"; ++i) {
      const std::string place = _player.Place();
      stuck = place == before ? stuck + 1 : 0;
      before = place;
      if (CustomSceneManager::IsCurrentSceneIsGame()) CustomSceneManager::ForceBattleLeaveByPlayer();
      const auto controls = _player.Controls();
      if (stuck > 2 && !controls.empty() && !TourPlayer::IsQuitPopupOpen()) {
        _player.Press(*std::next(controls.begin(), i % static_cast<int>(controls.size()))->second);
      } else {
        _player.PressKey("escape");
      }
      _player.Run(stuck > 0 ? 1 : 0.3f);  // not Settle, because that would wait for replies that are held back
      FrameLoop::RunUntil([] { return GlobalUIFaderV2::Instance().Value() == 0; }, 30, 1.0f / 30);
    }
    return _player.Place() == "Lobby";
  }

  static bool IsLobbyReady() {
    return FrameLoop::RunUntil([] { return Controls().contains(kBattleButton); }, 5, 1.0f / 30);
  }

  // Plays a short battle. The reply that was held back arrives at `moment`, such as "loading" or "results".
  void Fight(std::string_view moment) {
    const auto runUntil = [this](const char* popup, float seconds) {
      return FrameLoop::RunUntil([&] { return _player.Place().find(popup) != std::string::npos; }, seconds, 1.0f / 30);
    };
    const auto reach = [&](std::string_view now) {
      if (now != moment) return;
      _progress->inBattle += _isHeld && CustomSceneManager::IsCurrentSceneIsGame();
      Deliver();
    };
    if (moment == "results") Console::Run("BackendBattleSeconds = 12");
    if (!GoHome() || !IsLobbyReady()) return;
    Press(kBattleButton);
    _player.Run(1.5f);
    reach("loading");
    if (!runUntil("RespawnPopup", 30)) return;
    reach("kits");
    PressKeys({"2", "3", "1", "return"});
    _player.Run(1.5f);
    reach("alive");
    PressKeys({"1", "2", "3", "g", "b", "8", "tab"});
    if (moment == "results" && runUntil("Result", 60)) reach(moment);
  }

  // Returns the actions to try after a press of the control `question`. Battles take the longest, so `withBattles` is
  // false if they have already been tried with the same requests.
  std::vector<Action> Actions(const std::string& question, Reply reply, bool withBattles) {
    std::vector<Action> actions = {
        {"nothing", [] {}},
        // Only compared after a late reply: if the first reply has failed, the second press may succeed.
        {"the same again", [=, this] { Press(question); }, reply == Reply::Late},
        {"Escape twice",
         [this] {
           PressKeys({"escape", "escape"});
         }},
        {"the way home",
         [this] {
           GoHome();
           _player.Run(1);
         }},
        {"a lost connection",
         [this] {
           _mayFail = true;
           _player.BreakConnections();
         }},
        {"a restart", [this] { _player.Restart(); }, false},
    };
    if (withBattles && reply == Reply::Missing) actions.push_back({"a battle", [this] { Fight(""); }, false});
    if (reply != Reply::Late) return actions;
    for (const char* moment : {"loading", "kits", "alive", "results"}) {
      if (withBattles) actions.push_back({Format("a battle ({0})", moment), [=, this] { Fight(moment); }, false});
    }
    for (const auto& [path, control] : _player.Controls()) {
      if (path != question) actions.push_back({"a press of " + path, [=, this, path = path] { Press(path); }, false});
    }
    return actions;
  }

  // Presses the control, and returns the requests that this has sent. Waits a moment, because windows that close send
  // their changes a little later.
  std::string Ask(const std::string& question) {
    _asked.clear();
    _operations.clear();
    _isAsking = true;
    Press(question);
    FrameLoop::RunUntil([this] { return !_asked.empty() || !_operations.empty(); }, 0.5f, 1.0f / 30);
    _player.Run(0.07f);
    _isAsking = false;
    std::string asked = _operations;
    for (const auto& [target, left] : _asked) asked += target.substr(0, target.find('&')) + " ";
    return asked;
  }

  // Presses the control `question`, carries out `action`, and prints what the player saw and how it ended. With
  // `isWaiting`, the reply arrives only after the action.
  void Play(const std::string& question, Reply reply, const Action& action, bool isWaiting) {
    std::set<std::string> seen;
    FrameLoop::OnInput.Add(this, [&] {
      const std::string place = _player.Place(), popup = place.substr(std::min(place.find(" > "), place.size()));
      const bool isExpected = TourPlayer::IsQuitPopupOpen() || popup.find("Waiting") != popup.npos ||
                              (_mayFail && popup.find("GameError") != popup.npos);
      if (!popup.empty() && !isExpected) seen.insert("popup" + popup);
      if (popup == " > RewardPopup" || place.starts_with("ChestOpening")) seen.insert("The player sees a reward");
    });
    _reply = reply;
    _isHeld = isWaiting && (reply == Reply::Late || reply == Reply::Refused);
    Ask(question);
    if (!isWaiting) _player.Settle();
    action.play();
    Deliver();
    _player.Settle();
    _player.Run(2);
    _player.ReadScreen();
    if (!GoHome()) _player.Complain("There is no way home");
    _player.CompareAccounts(true);
    Devices::SimulateMouse({});  // closes a tooltip
    _player.Run(1.5f);
    GoHome();  // a reward may have opened a popup late
    if (!IsLobbyReady()) _player.Complain("The lobby does not react");
    if (!action.isCompared) return;
    for (const std::string& line : seen) std::printf("%s\n", line.c_str());
    for (const std::string& word : Words()) std::printf("lobby: %s\n", word.c_str());
  }

  static std::string WithoutTime(const std::string& text) {
    static const Regex time("[0-9]+:[0-9][0-9](:[0-9][0-9])?|[0-9]+ ?(h|m|s|min|d)\\b( [0-9]+ ?(m|s|h)\\b)?|\n");
    return time.Replace(text, "_");
  }

  std::set<std::string> Words() const {
    std::set<std::string> words;
    for (const Canvas* screen : Screens()) {
      for (const Text* text : screen->Owner().GetComponentsInChildren<Text>()) {
        const std::string line = WithoutTime(text->GetText());
        if (text->Owner().GetComponentInParent<TopNoticeView>()) continue;  // disappears by itself
        if (text->Owner().IsActive() && !line.empty() && !_changingWords.contains(line)) words.insert(line);
      }
    }
    return words;
  }

  // Finds the texts of the lobby that change without the player, such as those of banners.
  void FindChangingWords() {
    constexpr int kLooks = 60;
    std::map<std::string, int> counts;
    for (int look = 0; look < kLooks; ++look) {
      for (const std::string& word : Words()) ++counts[word];
      _player.Run(1);
    }
    for (const auto& [word, count] : counts) {
      if (count < kLooks) _changingWords.insert(word);
    }
  }

  // Tests a press that sends a request, with every kind of reply and every next action. Prints what differs if the
  // player acts before the reply arrives.
  void TestQuestion(const std::string& question) {
    const std::string asked = Fork([&] { std::printf("%s", Ask(question).c_str()); }).Finish();
    const bool isWeb = asked.find('/') != asked.npos, isNew = isWeb && _progress->IsNew(asked);
    const std::string title = Format("{0}: {1} asks {2}\n", _player.Place(), question, asked);
    if (_tellsSteps) Print(title);
    for (const Reply reply : {Reply::Late, Reply::LostOnce, Reply::Refused, Reply::Missing}) {
      if (!isWeb && reply != Reply::Late) break;
      std::string usual;
      for (const Action& action : Actions(question, reply, isNew)) {
        const auto play = [&](bool isWaiting) {
          return Fork([&] { Play(question, reply, action, isWaiting); }).Finish();
        };
        if (usual.empty()) usual = play(false);
        const std::string output = play(true);
        ++_progress->combinations;
        // An output that equals the usual one needs no check. Others are compared with a second run, in which the reply
        // arrives before the action.
        const std::string difference =
            output == (action.isCompared ? usual : "") ? "" : Difference(output, play(false));
        if (difference.empty()) continue;
        ++_progress->findings;
        Print(Format("! {0}    {1} reply, meanwhile {2}\n{3}", title, reply, action.name, difference));
      }
    }
  }

  // Writes the text in one piece, because other processes print at the same time.
  static void Print(const std::string& text) {
    std::fflush(stdout);
    if (write(STDOUT_FILENO, text.data(), text.size()) < 0) throw std::runtime_error("The output is closed");
  }

  // Returns the texts on a control, which tell what a press would do. Leaves out times, because they change without the
  // player.
  static std::string LabelOf(const Selectable& control) {
    std::string label;
    for (const Text* text : control.Owner().GetComponentsInChildren<Text>()) {
      if (text->Owner().IsActive()) label += " " + WithoutTime(text->GetText());
    }
    return label;
  }

  // Whether the control has this label for the first time, and has had fewer than `maxLabels` different ones before.
  bool IsWorthTrying(const std::string& control, const std::string& label, int maxLabels) {
    if (!_progress->IsNew(control + label)) return false;
    for (int i = 0; i < maxLabels; ++i) {
      if (_progress->IsNew(Format("{0} {1}", control, i))) return true;
    }
    return false;
  }

  // Presses each control on the screen in a fork, and explores whatever opens or changes. Controls are pressed again if
  // their label has changed or, in a popup, if another control (`opener`) has opened it. `change` is the control that
  // was pressed last, or empty if its window has closed. If the window is still open, Escape is pressed, too, because
  // some windows send their changes only when they close.
  void Explore(const std::string& opener, const std::string& change) {
    const std::string place = _player.Place();
    if (CustomSceneManager::IsCurrentSceneIsGame() || TourPlayer::IsQuitPopupOpen()) return;
    if (Localisation::CurrentLanguage() != _language) return;  // in another language, all labels would count as new
    std::vector<std::string> fields;  // fields to fill in: all of them in a new window, later only the empty ones
    for (const auto& [path, control] : Controls()) {
      const auto* const field = dynamic_cast<InputField*>(control);
      if (field && (change.empty() || field->GetText().empty())) fields.push_back(path);
    }
    for (const std::string& path : fields) Press(path);
    const bool isPopup = place.find(" > ") != place.npos;
    std::map<std::string, std::string> openers;  // path of each control to press, and the control that opened its popup
    for (const auto& [path, control] : Controls()) {
      const std::string label = LabelOf(*control);
      const std::string area = path.starts_with("Menu/Head/") ? "" : place + (isPopup ? opener : "");
      if (path == kBattleButton || !IsWorthTrying(area + path, label, isPopup ? 2 : 8)) continue;
      openers[path] = isPopup ? opener : path + label;
    }
    if (!isPopup && !change.empty() && _progress->IsNew(place + change + kEscape)) openers[kEscape] = kEscape;
    for (const auto& [path, nextOpener] : openers) {
      Fork::EndThreads();
      if (sem_trywait(&_progress->freeJobs) != 0) {
        Try(path, nextOpener);
      } else if (fork() == 0) {
        Try(path, nextOpener);
        sem_post(&_progress->freeJobs);
        _exit(0);
      }
    }
  }

  // Presses the control in a fork, and explores from there. If the press sent a new request, tests all combinations for
  // it.
  void Try(const std::string& path, const std::string& opener) {
    constexpr int kIsQuestion = 3;  // exit status that tells the parent process: this press sends a new request
    const std::string place = _player.Place();
    const pid_t explorer = fork();
    if (explorer == 0) {
      const size_t complaints = _player.Complaints().size();
      const std::string asked = Ask(path);
      // A press that restarts the game does not count as a question, because the login cannot continue without the
      // replies.
      const bool isQuestion = !asked.empty() && asked.find(WebUrls::Path(UrlType::GET_REGION_URL)) == asked.npos &&
                              _progress->IsNew(place + asked) && std::hash<std::string>()(place + asked) % _step == 0;
      _player.Settle();
      _progress->findings += static_cast<int>(_player.Complaints().size() - complaints);
      Explore(opener, _player.Place() == place ? path : "");
      _exit(isQuestion ? kIsQuestion : 0);
    }
    int status = 0;
    waitpid(explorer, &status, 0);
    if (WIFEXITED(status) && WEXITSTATUS(status) == kIsQuestion) {
      ++_progress->questions;
      TestQuestion(path);
    } else if (status != 0) {
      ++_progress->findings;
      Print(Format("! {0}: {1} ends the game with status {2}\n", place, path, status));
    }
  }

  TourPlayer& _player;
  backend::Backend& _servers;
  FriendConnection _friend;
  const int _step;
  const bool _tellsSteps;
  const std::string _language = Localisation::CurrentLanguage();
  Progress* _progress;
  std::set<std::string> _changingWords;

  Reply _reply = Reply::Late;
  bool _isAsking = false, _isHeld = false, _mayFail = false;
  std::map<std::string, int> _asked;  // how many requests to each address still get _reply
  std::string _operations;            // operations that the press has sent to the realtime servers
};

}  // namespace

bool TryCombinations(TourPlayer& player, int step, bool tellsSteps) {
  return Matrix(player, step, tellsSteps).Run();
}

}  // namespace tour
