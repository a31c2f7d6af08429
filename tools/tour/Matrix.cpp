#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <deque>
#include <limits>
#include <optional>
#include <sstream>

#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"
#include "engine/text/Unicode.h"
#include "engine/web/HeldReplies.h"
#include "engine/web/Http.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "tools/Controls.h"
#include "tools/tour/Fork.h"
#include "tools/tour/Tour.h"

using namespace engine;

namespace tour {

namespace {

ENGINE_ENUM(Reply, int, Late, LostOnce, Refused, Missing);

constexpr const char* kBattleButton = "Menu/Windows/Lobby/Fight/Battle";

// Memory that all forks share.
struct Progress {
  int questions = 0, combinations = 0, findings = 0;
  std::atomic<int> inBattle = 0;  // replies that arrived in a battle
  uint64_t seen[1 << 16] = {};    // a hash table of texts with open addressing

  // Returns true at the first call with this text.
  bool IsNew(const std::string& text) {
    const uint64_t hash = std::hash<std::string>()(text) | 1;
    size_t slot = hash % std::size(seen);
    while (seen[slot] != 0 && seen[slot] != hash) slot = (slot + 1) % std::size(seen);
    return std::exchange(seen[slot], hash) == 0;
  }
};

// The lines that only one of two outputs has, without the complaints of the second.
std::string Difference(const std::string& first, const std::string& second) {
  static const Regex numbers("[0-9]+");
  const auto linesOf = [](const std::string& text) {
    std::set<std::string> lines;
    std::istringstream stream(text);
    for (std::string line; std::getline(stream, line);) {
      // Complaints may differ in their place and in the numbers of an address.
      if (!line.starts_with("    at ")) lines.insert(line.starts_with("! ") ? numbers.Replace(line, "#") : line);
    }
    return lines;
  };
  const std::set<std::string> added = linesOf(first), missing = linesOf(second);
  std::string difference;
  for (const std::string& line : added) difference += missing.contains(line) ? "" : "    + " + line + "\n";
  for (const std::string& line : missing) {
    if (!added.contains(line) && !line.starts_with("! ")) difference += "    - " + line + "\n";
  }
  return difference;
}

// Explores the menu. A question is a press of a control that sends a request.
class Matrix : public Object {
 public:
  Matrix(TourPlayer& player, int step, bool tellsSteps)
      : _player(player), _servers(player.OwnServers()), _step(step), _tellsSteps(tellsSteps) {
    void* const memory = mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::runtime_error("There is no memory to share with forks");
    _progress = new (memory) Progress;
  }

  bool Run() {
    AddCompany();
    InterceptRequests();
    GoHome();
    FindChangingWords();
    Explore("");
    std::printf("%d questions, %d combinations, %d of them with a late reply in a battle, %d findings\n",
                _progress->questions, _progress->combinations, _progress->inBattle.load(), _progress->findings);
    return _progress->findings == 0;
  }

 private:
  struct Action {
    std::string name;
    std::function<void()> play;
    bool isCompared = true;  // false: it ends differently each time, so only complaints count
  };

  // Adds friends, a clan and rewards, which lead to more questions.
  void AddCompany() {
    backend::Accounts& accounts = _servers.accounts;
    backend::Account &own = *accounts.Find(LocalUser::UserID()), &friendly = accounts.Create("Friendly"),
                     &asking = accounts.Create("Asking");
    own.luck = "the same chests in each fork";
    for (auto* events : {&own.timedEvents, &own.circularEvents}) {
      for (auto& event : *events) event.value = 100'000;
    }
    own.friends.push_back(friendly.Id());
    friendly.friends.push_back(own.Id());
    asking.requests.push_back(own.Id());
    const bool isFounder = own.info.lvl == TourPlayer::kTopLevel;
    backend::Clan& clan = accounts.CreateClan("Gulls", "GULL", isFounder ? own : friendly);
    if (isFounder) clan.applicants.push_back({.user = asking.Id(), .time = Time::UtcMilliseconds() / 1000});
    accounts.Store({&own, &friendly, &asking}, &clan);
    _player.Restart();
    _player.Settle();
  }

  void InterceptRequests() {
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string& body) {
      const size_t host = url.find("://") + 3;
      return ReplyTo(url.substr(std::min(url.find('/', host), url.size())), body);
    });
    for (const auto type : {ServerNetworkType::GameLogic, ServerNetworkType::Clan, ServerNetworkType::Social}) {
      for (backend::RealtimeServer* server : _servers.Servers(type)) {
        for (auto& [name, application] : server->Server().applications) {
          application.onOperation = [this, name = name, serve = application.onOperation](
                                        ServerClient& client, const OperationRequest& request) {
            if (_isAsking) _operations += Format("{0} {1} ", name, request.code);
            serve(client, request);
          };
        }
      }
    }
  }

  HttpReply ReplyTo(const std::string& target, const std::string& body) {
    const HttpReply none{.status = 0, .error = "Connection refused"};
    if (_isAsking) _asked.emplace(target, _reply == Reply::Missing ? 1 + Ajax::ERROR_ATTEMPT : 1);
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

  // The controls on the screen by path. Some further rows of a list, which share their path, have an index.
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
    const auto controls = Controls();
    if (const auto control = controls.find(path); control != controls.end()) _player.Press(*control->second);
  }

  void PressKeys(std::initializer_list<const char*> keys) {
    for (const char* key : keys) _player.PressKey(key, 0.1f);
  }

  // Returns to the lobby with Escape, and where that does nothing with the controls on the screen.
  bool GoHome() {
    constexpr int kMaxSteps = 40;
    std::string before;
    int stuck = 0;  // steps in the same place; an animation may take the first two
    for (int i = 0; i < kMaxSteps && _player.Place() != "Lobby"; ++i) {
      const std::string place = _player.Place();
      stuck = place == before ? stuck + 1 : 0;
      before = place;
      if (CustomSceneManager::IsCurrentSceneIsGame()) CustomSceneManager::ForceBattleLeaveByPlayer();
      const auto controls = _player.Controls();
      if (stuck > 2 && !controls.empty() && !TourPlayer::IsTheWayOut()) {
        _player.Press(*std::next(controls.begin(), i % static_cast<int>(controls.size()))->second);
      } else {
        _player.PressKey("escape");
      }
      _player.Run(stuck > 0 ? 1 : 0.3f);  // does not wait for replies
      FrameLoop::RunUntil([] { return GlobalUIFaderV2::Instance().Value() == 0; }, 30, 1.0f / 30);
    }
    return _player.Place() == "Lobby";
  }

  // Plays a short battle. The reply arrives at `moment`.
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
    if (!GoHome() || !FrameLoop::RunUntil([] { return Controls().contains(kBattleButton); }, 5)) return;
    Press(kBattleButton);
    _player.Run(1.5f);
    reach("loading");
    runUntil("RespawnPopup", 30);
    reach("kits");
    PressKeys({"2", "3", "1", "return"});
    _player.Run(1.5f);
    reach("alive");
    PressKeys({"1", "2", "3", "g", "b", "8", "tab"});
    if (moment == "results" && runUntil("Result", 60)) reach(moment);
  }

  std::vector<Action> Actions(const std::string& question, Reply reply) {
    std::vector<Action> actions = {
        {"nothing", [] {}},
        {"the same again", [=, this] { Press(question); }},
        {"Escape", [this] { PressKeys({"escape"}); }},
        {"Escape twice",
         [this] {
           PressKeys({"escape", "escape"});
         }},
        {"a lost connection", [this] { _player.CutLines(); }},
        {"a restart", [this] { _player.Restart(); }, false},
    };
    if (reply != Reply::Late) {
      actions.push_back({"a battle", [this] { Fight(""); }, false});
      return actions;
    }
    for (const char* moment : {"loading", "kits", "alive", "results"}) {
      actions.push_back({Format("a battle ({0})", moment), [=, this] { Fight(moment); }, false});
    }
    for (const auto& [path, control] : _player.Controls()) {
      if (path != question) actions.push_back({"a press of " + path, [=, this, path = path] { Press(path); }, false});
    }
    return actions;
  }

  // Presses the control, and returns what that asked the servers.
  std::string Ask(const std::string& question) {
    _isAsking = true;
    Press(question);
    _player.Run(0.07f);
    _isAsking = false;
    std::string asked = _operations;
    for (const auto& [target, left] : _asked) asked += target.substr(0, target.find('&')) + " ";
    return asked;
  }

  // Prints what the player saw and how it ended. With `isWaiting`, the reply comes after the action.
  void Play(const std::string& question, bool isWeb, Reply reply, const Action& action, bool isWaiting) {
    std::set<std::string> popups;
    FrameLoop::OnInput.Add(this, [&] {
      const std::string place = _player.Place();
      const size_t popup = place.find(" > ");
      if (popup != place.npos && place.find("Waiting") == place.npos) popups.insert(place.substr(popup));
    });
    _reply = reply;
    _isHeld = isWaiting && reply == Reply::Late;
    _player.SlowLines(isWaiting && !isWeb ? 3 : 0);
    Ask(question);
    _player.SlowLines(0);
    if (!isWaiting) _player.Settle();
    action.play();
    Deliver();
    _player.Settle();
    _player.Run(2);
    _player.ReadScreen();
    if (!GoHome()) _player.Complain("There is no way home");
    _player.CompareAccounts(true);
    _player.Run(1.5f);
    if (!_player.Controls().contains(kBattleButton)) _player.Complain("The lobby does not react");
    if (!action.isCompared) return;
    for (const std::string& popup : popups) std::printf("popup%s\n", popup.c_str());
    for (const std::string& word : Words()) std::printf("lobby: %s\n", word.c_str());
  }

  std::set<std::string> Words() const {
    static const Regex time("[0-9]+:[0-9][0-9](:[0-9][0-9])?|[0-9]+ ?(h|m|s|min|d)\\b( [0-9]+ ?(m|s|h)\\b)?|\n");
    std::set<std::string> words;
    for (const Canvas* screen : Screens()) {
      for (const Text* text : screen->Owner().GetComponentsInChildren<Text>()) {
        const std::string line = time.Replace(text->GetText(), "_");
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

  void Examine(const std::string& question, const std::string& asked) {
    constexpr size_t kAtOnce = 3;
    struct Combination {
      Reply reply;
      Action action;
      Fork during;                // the action comes before the reply
      std::optional<Fork> after;  // the same after the reply
    };
    std::deque<Combination> running;
    const bool isWeb = asked.find('/') != asked.npos;
    const auto play = [&](Reply reply, const Action& action, bool isWaiting) {
      return Fork([&] { Play(question, isWeb, reply, action, isWaiting); });
    };
    const auto finishFirst = [&] {
      Combination& first = running.front();
      const std::string during = first.during.Finish();
      if (!first.after && !during.empty()) first.after = play(first.reply, first.action, false);
      const std::string difference = first.after ? Difference(during, first.after->Finish()) : "";
      ++_progress->combinations;
      if (!difference.empty()) {
        // A popup that no longer appears may have closed with its window, so that alone is only a note.
        const bool isFinding = difference.find("    + ") != difference.npos ||
                               difference.find("    - lobby") != difference.npos ||
                               difference.find("    - Process") != difference.npos;
        _progress->findings += isFinding;
        std::printf("%s %s: %s asks %s\n    %s reply, meanwhile %s\n%s", isFinding ? "!" : "?", _player.Place().c_str(),
                    question.c_str(), asked.c_str(), EnumText(first.reply).c_str(), first.action.name.c_str(),
                    difference.c_str());
      }
      running.pop_front();
    };
    if (_tellsSteps) std::printf("%s: %s asks %s\n", _player.Place().c_str(), question.c_str(), asked.c_str());
    for (const Reply reply : {Reply::Late, Reply::LostOnce, Reply::Refused, Reply::Missing}) {
      if (!isWeb && reply != Reply::Late) break;
      for (const Action& action : Actions(question, reply)) {
        running.push_back({reply, action, play(reply, action, true)});
        if (action.isCompared) running.back().after = play(reply, action, false);
        if (running.size() == kAtOnce) finishFirst();
      }
    }
    while (!running.empty()) finishFirst();
  }

  // Tries each control of this place, and whatever opens behind it. The controls of a popup count again for each
  // control that opens it.
  void Explore(const std::string& opener) {
    const std::string place = _player.Place();
    if (CustomSceneManager::IsCurrentSceneIsGame() || TourPlayer::IsTheWayOut()) return;
    const bool isPopup = place.find(" > ") != place.npos;
    const std::string key = place + (isPopup ? opener : "");
    std::vector<std::string> paths;
    for (const auto& [path, control] : Controls()) {
      const bool isNew = _progress->IsNew((path.starts_with("Menu/Head/") ? "" : key) + path);
      if (isNew && path != kBattleButton) paths.push_back(path);
    }
    for (const std::string& path : paths) {
      Fork::EndThreads();
      const std::string asked = Fork([&] { std::printf("%s", Ask(path).c_str()); }).Finish();
      if (!asked.empty() && _progress->IsNew(key + asked) && ++_progress->questions % _step == 0) Examine(path, asked);
      std::fflush(stdout);
      const pid_t explorer = fork();
      if (explorer == 0) {
        const size_t complaints = _player.Complaints().size();
        Press(path);
        _player.Settle();
        _progress->findings += static_cast<int>(_player.Complaints().size() - complaints);
        Explore(isPopup ? opener : path);
        std::fflush(stdout);
        _exit(0);
      }
      int status = 0;
      waitpid(explorer, &status, 0);
      if (status == 0) continue;
      ++_progress->findings;
      std::printf("! %s: %s ends the game with status %d\n", place.c_str(), path.c_str(), status);
    }
  }

  TourPlayer& _player;
  backend::Backend& _servers;
  const int _step;
  const bool _tellsSteps;
  Progress* _progress;
  std::set<std::string> _changingWords;

  Reply _reply = Reply::Late;
  bool _isAsking = false, _isHeld = false;
  std::map<std::string, int> _asked;  // by address: how many requests still get _reply
  std::string _operations;            // sent to the realtime servers
};

}  // namespace

bool TryCombinations(TourPlayer& player, int step, bool tellsSteps) {
  return Matrix(player, step, tellsSteps).Run();
}

}  // namespace tour
