/*
 * Lets several client processes play battles against a server process and checks that they agree
 * on the scores, and at the end on the accounts. Run goes through Gather, one Play for each battle
 * and SendHome. The parent writes commands to the children and reads their lines only inside
 * AwaitThat, so a seat's place, scores and account change only during a wait. Fail notes a fault
 * and lets the meeting go on, while an exception breaks it off.
 */
#include "tools/soak/Meeting.h"

#include <sstream>
#include <thread>

#include "backend/accounts/Accounts.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/text/Unicode.h"
#include "tools/soak/AccountDiff.h"
#include "tools/soak/Client.h"
#include "tools/soak/MeetingPlayer.h"

using namespace engine;

namespace soak {

namespace {

// Long enough for a player whose connection was cut. It takes ten seconds until this is noticed, and he must return
// before the battle ends.
constexpr int kBattleSeconds = 40;
// Limits each single wait, not the whole meeting. It must exceed kBattleSeconds, because the wait
// for the results can last most of a battle.
constexpr double kMeetingTimeoutSeconds = 90;

void Announce(const std::string& line) {
  std::printf("%4.0f s  %s\n", Time::RealSinceStart(), line.c_str());
  std::fflush(stdout);
}

}  // namespace

// Counts from 0: at "room 12 3", Word(1) reads two words and returns "12".
std::string Meeting::Seat::Word(int index) const {
  std::istringstream words(place);
  std::string word;
  while (index-- >= 0) words >> word;
  return word;
}

Meeting::Meeting(std::filesystem::path folder) : _folder(std::move(folder)) {
  // create_directories returns false for an existing folder. A new one is required so that
  // accounts and logs of an earlier run do not mix with these.
  if (!std::filesystem::create_directories(_folder)) throw std::runtime_error(_folder.string() + " exists already");
}

bool Meeting::Run(int battles) {
  constexpr GameModeType kModes[] = {GameModeType::DEATHMATCH, GameModeType::TEAM_DEATHMATCH,
                                     GameModeType::SHORT_TEAM_DEATHMATCH};
  Announce(Format("{0} battles; the logs are in {1}", battles, _folder.string()));
  Gather();
  for (int battle = 0; battle < battles; ++battle) {
    // The second battle of each mode has no bots.
    _servers->Say(Format("BackendBots = {0}", battle / std::size(kModes) == 1 ? "false" : "true"));
    // Modes repeat after three battles and the roles after two. So battles 0 and 3 have the same
    // mode, but the steady and the unlucky player have changed places.
    Play(kModes[battle % std::size(kModes)], _seats[battle % 2], _seats[1 - battle % 2]);
  }
  SendHome();
  Announce(_hasPassed ? "PASSED" : "FAILED");
  return _hasPassed;
}

// --- the steps

void Meeting::Gather() {
  {
    // The enclosing block closes this file before the servers open it.
    backend::Accounts accounts(_folder / "accounts.db");
    accounts.beginning = backend::Account::kTrained;
    for (Seat& seat : _seats) {
      const std::string device = backend::RandomText();
      std::filesystem::create_directory(_folder / seat.name);
      std::ofstream(_folder / seat.name / "device-id") << device;
      backend::Account& account = accounts.CreateForDevice(device + device);
      seat.user = account.Id();
      MakeVeteran(account);   // raises the level, which opens every mode
      account.rights.cm = 1;  // gives the right to watch battles
      accounts.Store(account);
    }
  }
  // The clients are this same program, started with another option, and the server program must
  // lie in the same folder.
  const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
  _serversLog.open(_folder / "servers.log");
  _servers =
      std::make_unique<ChildProcess>(program.parent_path() / "backend_server",
                                     std::vector<std::string>{"--port", "0", "--accounts", _folder / "accounts.db"});
  // Port 0 lets the system choose a free port. The real address is known only after
  // ReadServersOutput has found it in the servers' output.
  AwaitThat("the servers start", [this] { return !_address.empty(); });
  _servers->Say(Format("BackendBattleSeconds = {0}", kBattleSeconds));
  for (Seat& seat : _seats) {
    const ClientOptions clientOptions{.server = _address, .folder = _folder / seat.name};
    seat.process =
        std::make_unique<ChildProcess>(program, std::vector<std::string>{MeetingPlayer::kOption, ToJson(clientOptions)},
                                       _folder / (seat.name + ".log"));
  }
  for (const Seat& seat : _seats) Await(seat, "lobby");
}

void Meeting::Play(GameModeType mode, Seat& steady, Seat& unlucky) {
  Seat &late = _seats[2], &watcher = _seats[3];
  const std::string search = Format("search {0}", mode), watch = Format("watch {0}", steady.user);
  // Old scores would end the wait for the results at once, so they are cleared before anyone
  // searches.
  for (Seat& seat : _seats) seat.scores.clear();
  for (const Seat* seat : {&steady, &unlucky}) seat->process->Say(search);
  Await(steady, "room");
  // The space at the end closes the number, so that room 1 is not taken for room 12.
  const std::string room = Format("room {0} ", steady.Word(1));
  Await(unlucky, room);

  Pause(3);
  late.process->Say(search);
  watcher.process->Say(watch);
  for (const Seat* seat : {&late, &watcher}) Await(*seat, room);

  Pause(3);
  const std::string seatInRoom = unlucky.place;
  // Set before the command is sent, since Hear then forgives the errors that the cut causes. It is
  // cleared only after the player is back.
  unlucky.isCut = true;
  unlucky.process->Say("cut");
  // Without this wait, the next one would succeed at once, because the old place still stands in
  // the seat.
  AwaitThat(unlucky.name + " notices his dead line", [&] { return !unlucky.IsAt(room); });
  Await(unlucky, seatInRoom);
  unlucky.isCut = false;

  for (const Seat& seat : _seats) AwaitThat(seat.name + " sees the results", [&] { return !seat.scores.empty(); });
  for (const Seat& seat : _seats) {
    if (seat.scores != steady.scores) Fail(Format("{0} sees other results: {1}", seat.name, seat.scores));
  }
  for (const Seat& seat : _seats) Await(seat, "lobby");
  Announce(Format("{0}: {1}", mode, steady.scores));
}

// Ends the clients and the servers. Then compares the clients' accounts with those in the servers' file.
void Meeting::SendHome() {
  Pause(2);
  for (Seat& seat : _seats) {
    seat.process->Say("quit");
    // Hear drops the process only after it has ended with 0 and reported its account, which is
    // compared below.
    AwaitThat(seat.name + " quits", [&] { return !seat.process; });
  }
  // The servers must end before their file is read, and only after the last wait, as
  // ReadServersOutput needs them.
  _servers.reset();
  backend::Accounts stored(_folder / "accounts.db");
  for (const Seat& seat : _seats) {
    const auto believed = FromJson<backend::Account>(seat.account);
    const backend::Account* const account = stored.Find(believed.Id());
    const std::string difference = account ? FirstDifference(believed, *account) : "he has no account";
    if (!difference.empty()) Fail(Format("{0}: {1}", seat.name, difference));
  }
}

// --- waiting

void Meeting::Await(const Seat& seat, std::string_view place) {
  AwaitThat(Format("{0} is at {1}", seat.name, place), [&] { return seat.IsAt(place); });
}

// The condition is tested before any output is read, so a wait that is already fulfilled returns
// without hearing the children.
void Meeting::AwaitThat(const std::string& what, const std::function<bool()>& isDone) {
  const double end = Time::RealSinceStart() + kMeetingTimeoutSeconds;
  for (; !isDone(); std::this_thread::sleep_for(std::chrono::milliseconds(20))) {
    ReadServersOutput();
    for (Seat& seat : _seats) Hear(seat);
    if (Time::RealSinceStart() < end) continue;
    for (const Seat& seat : _seats) Announce(Format("{0} is at {1}", seat.name, seat.place));
    throw std::runtime_error("it has waited in vain until " + what);
  }
}

void Meeting::Pause(double seconds) {
  // Waits instead of sleeping, so that faults and ended processes are noticed during the pause
  // too. It must stay shorter than the timeout.
  AwaitThat("time passes", [end = Time::RealSinceStart() + seconds] { return Time::RealSinceStart() >= end; });
}

void Meeting::ReadServersOutput() {
  static const Regex address(R"(answers at http://([\d.:]+)/)"), fault(R"(A foul of|^\S+ [EC] )");
  // The servers are expected to outlive every wait, so even an end with 0 breaks the meeting off.
  if (const auto outcome = _servers->Outcome())
    throw std::runtime_error(Format("the servers have ended with {0}", *outcome));
  while (const auto line = _servers->Hear()) {
    _serversLog << *line << std::endl;
    for (const auto& found : address.FindAll(*line)) _address = found.groups[0];
    if (!fault.FindAll(*line).empty()) Fail("servers: " + *line);
  }
}

void Meeting::Hear(Seat& seat) {
  if (!seat.process) return;
  // Asked before the lines are read: if the process has ended by now, the loop still gets its last
  // lines. Asked afterwards, it could miss an account written in between.
  const std::optional<int> outcome = seat.process->Outcome();
  while (const auto line = seat.process->Hear()) {
    const size_t space = line->find(' ');
    // For a line without a space, find gives npos and npos + 1 wraps to 0, so `word` and `rest`
    // are both the whole line.
    const std::string word = line->substr(0, space), rest = line->substr(space + 1);
    if (word == "at") seat.place = rest;
    if (word == "scores") seat.scores = rest;
    if (word == "account") seat.account = rest;
    if (word == "threw" || (word == "error" && !seat.isCut)) Fail(Format("{0}: {1}", seat.name, rest.substr(0, 200)));
  }
  if (!outcome) return;
  if (*outcome != 0 || seat.account.empty())
    throw std::runtime_error(Format("{0} has ended with {1}", seat.name, *outcome));
  seat.process.reset();
}

void Meeting::Fail(const std::string& why) {
  _hasPassed = false;
  Announce("FAULT " + why);
}

}  // namespace soak
