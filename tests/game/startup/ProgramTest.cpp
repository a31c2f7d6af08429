// Tests the game as a program that is started, observed and killed from outside.

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/base/Format.h"
#include "engine/device/Programs.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "engine/storage/SettingsFile.h"
#include "engine/text/Unicode.h"
#include "tests/TestFolder.h"

using namespace engine;
using namespace testing;
namespace fs = std::filesystem;

namespace {

constexpr const char* kWholeTest = "800";  // seconds; longer than any test, even on a slow computer

// Gives each test its own folder and starts the programs as child processes whose output the test
// reads through a pipe. The games keep their data under `data`, so two starts in a test are the
// same computer until the test changes that path. A process has to be finished with End, which
// also collects its exit status; a program that does not stop by itself must be killed before.
class GameProgram : public Test {
 protected:
  struct Process {
    pid_t id;
    FILE* output;
    std::string text;  // output that has been read

    // Returns false at the end of the output.
    bool ReadLine() {
      char line[4096];
      // A line longer than the buffer arrives in several pieces. The comma expression appends the
      // piece and yields true.
      return std::fgets(line, sizeof line, output) && (text += line, true);
    }
    // Reads the rest first, because a child whose pipe is full would block and not exit. Returns
    // the exit code, or -1 if a signal ended the process.
    int End() {
      while (ReadLine()) continue;
      std::fclose(output);
      int status = 0;
      waitpid(id, &status, 0);
      return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
  };

  Process Start(const fs::path& program, std::vector<std::string> arguments) const {
    int ends[2];
    // With O_CLOEXEC, programs that are started later do not keep these ends open. Otherwise one
    // of them could hold back the end of another's output. The copies that dup2 makes in the child
    // lack the flag and survive execv.
    EXPECT_EQ(pipe2(ends, O_CLOEXEC), 0);
    const pid_t id = fork();
    if (id == 0) {
      dup2(ends[1], STDOUT_FILENO);
      dup2(ends[1], STDERR_FILENO);
      // Keeps the program away from the data of the person who runs the tests.
      setenv("XDG_DATA_HOME", data.c_str(), 1);
      arguments.insert(arguments.begin(), program);
      // The alarm outlasts execv and ends a program that hangs, so that End does not wait forever.
      // It comes later than the 800 seconds of kWholeTest, which lets the game's own limit act
      // first.
      alarm(880);
      execv(program.c_str(), engine::ToArgv(arguments).data());
      // Reached only if execv fails. _exit skips the cleanup that belongs to the test's process,
      // and 127 is the shell's usual code for a command that was not found.
      _exit(127);
    }
    // While the parent holds the writing end, reading would not come to an end after the child has
    // exited.
    close(ends[1]);
    return {id, fdopen(ends[0], "r")};
  }
  Process StartGame(std::vector<std::string> arguments = {"--until", "menu"}) const {
    arguments.push_back("--headless");
    return Start(programs / "shooter", std::move(arguments));
  }

  // Starts a back end as a separate process in the folder `from`. `address` receives its address.
  Process StartServer(const fs::path& from, std::string& address,
                      std::vector<std::string> arguments = {"--port", "0"}) const {
    // Port 0 lets the system choose a free port, so the address has to be read from the server's
    // output.
    Process server = Start(from / "backend_server", std::move(arguments));
    const Regex told(R"(http://([\d.]+:\d+)/)");
    while (!told.Matches(server.text) && server.ReadLine()) continue;
    // Takes the host and port without the scheme and the slash, in the form that --server expects.
    // If the server ended without telling its address, there is no match to take.
    address = told.FindAll(server.text).at(0).groups[0];
    return server;
  }
  // Copies the program and the assets to `folder`, because programs use the assets in their own folder.
  void CopyWithAssets(const char* program) const {
    fs::copy(Resources::Root(), folder / "assets", fs::copy_options::recursive);
    fs::copy(programs / program, folder / program);
  }

  static std::string LastLine(const Process& process) {
    // The search starts before the final line break. In "a\nb\n" it finds the break at index 1 and
    // returns "b\n". A text with a single line gives npos, which wraps to 0 when 1 is added, so
    // the whole text is returned.
    return process.text.substr(process.text.rfind('\n', process.text.size() - 2) + 1);
  }
  static std::string PlayerOf(const Process& process) {
    const auto found = Regex(R"re("user_id":(\d+))re").FindAll(process.text);
    // Takes the last match, the most recent player in the output; empty if nobody has signed in
    // yet.
    return found.empty() ? "" : found.back().groups[0];
  }

  // The programs are expected beside the test's own executable, wherever the test is called from.
  const fs::path programs = fs::read_symlink("/proc/self/exe").parent_path();
  const TestFolder files;
  // Members are initialized in the order of their declaration, so `files` must stand before
  // `folder`, and `folder` before `data`.
  const fs::path folder = files.path;
  fs::path data = folder / "data";
};

// The parameter is the log message at which the game is killed.
class KilledAt : public GameProgram, public WithParamInterface<const char*> {};

}  // namespace

// The first start of the game is killed as soon as its log contains one of these messages.
TEST_P(KilledAt, LeavesWhatTheNextStartCanUse) {
  Process killed = StartGame({"--for", kWholeTest});
  while (killed.text.find(GetParam()) == std::string::npos) ASSERT_TRUE(killed.ReadLine()) << killed.text;
  kill(killed.id, SIGKILL);
  // Confirms that the signal ended the game and that it had not already exited by itself.
  EXPECT_EQ(killed.End(), -1);

  Process next = StartGame({"--until", "online"});
  EXPECT_EQ(next.End(), 0) << LastLine(next);
  EXPECT_THAT(next.text, Not(HasSubstr("RestartGame")));
  // A game killed early has no player yet. If it had one, the next start must be the same player
  // and not register another.
  EXPECT_THAT(PlayerOf(killed), AnyOf("", PlayerOf(next)));
}

// Makes a separate test of each message, so the kill falls into a different phase of the start.
INSTANTIATE_TEST_SUITE_P(GameProgram, KilledAt,
                         Values("CheckGDPR]", "RequestAuth:", "OnCheck:", "Save reguid", "DataManager Init",
                                "AllData ready", "STARTED Inventory", "LoadManagersComplete"));

TEST_F(GameProgram, PlaysAgainstABackEndThatRunsByItself) {
  std::string address;
  Process server = StartServer(programs, address);
  Process game = StartGame({"--until", "online", "--server", address});
  EXPECT_EQ(game.End(), 0) << LastLine(game);
  EXPECT_THAT(game.text, ContainsRegex("AuthLoadManager +[0-9.]+ ms"));
  kill(server.id, SIGKILL);
  server.End();
  // The accounts belong to the separate server. A file here would mean that the game had used a
  // back end of its own.
  EXPECT_FALSE(fs::exists(folder / "data/com.example.shooter/accounts.db"));
}

// Every document on the server is newer than the shipped one.
TEST_F(GameProgram, NewerDocumentsAreFetchedOnceAndAKillMeanwhileDoesNoHarm) {
  constexpr int kNewer = 99;
  CopyWithAssets("backend_server");
  // Reads from the shipped assets, which stay as they are; the changed documents go to the copy.
  const auto read = [](const std::string& name) {
    std::string text;
    Resources::ReadText("Config/CRC/" + name, text);
    return Json::Parse(text);
  };
  const Json shipped = read("CRC");
  for (const auto& [number, version] : shipped.Members()) {
    Json document = read(Format("CRCD{0}", number));
    // The changed field serves below as the mark of a newer document.
    document.Set("edit", kNewer);
    std::ofstream(folder / Format("assets/Config/CRC/CRCD{0}.json", number)) << document.Write();
  }
  std::string address;
  Process server = StartServer(folder, address);
  std::thread reader([&] { server.End(); });  // a server blocks when nobody reads its log

  const size_t all = shipped.Members().size();
  // The expression is compiled once, when the lambda is created, and reused in every call.
  const auto fetched = [reply = Regex(R"(AjaxRequest\] url: \S+/d/\d+/)")](const Process& game) {
    return reply.FindAll(game.text).size();
  };
  const auto start = [&] {
    Process game = StartGame({"--until", "menu", "--server", address});
    EXPECT_EQ(game.End(), 0) << LastLine(game);
    EXPECT_THAT(game.text, Not(HasSubstr("RestartGame")));
    return fetched(game);
  };
  EXPECT_EQ(start(), all);
  // The second start finds the documents on the device and fetches none.
  EXPECT_EQ(start(), 0u);

  const fs::path preferences = folder / "data/com.example.shooter/preferences.db";
  for (const size_t arrived : {size_t{1}, all / 2, all}) {
    SCOPED_TRACE(arrived);
    // Removes the downloads, so that the next start has to fetch them again. SQLite's two side
    // files must go as well, because they belong to the deleted database.
    for (const char* ending : {"", "-wal", "-shm"}) fs::remove(preferences.string() + ending);
    Process killed = StartGame({"--for", kWholeTest, "--server", address});
    // Counts the fetched documents line by line. The text is cleared after each line, or earlier
    // requests would be counted again.
    for (size_t seen = 0; seen < arrived && killed.ReadLine(); killed.text.clear()) seen += fetched(killed);
    kill(killed.id, SIGKILL);
    EXPECT_EQ(killed.End(), -1);
    start();
    // The second start must have stored every newer document, wherever the first download was interrupted.
    Preferences::Open(preferences);
    for (const auto& [number, version] : shipped.Members()) {
      EXPECT_THAT(Preferences::GetString(Format("CRCD{0}", number)), HasSubstr(Format("\"edit\":{0}", kNewer)));
    }
    // The file must be closed before the next round deletes it and the game opens a new one.
    Preferences::Close();
  }
  // The reader returns at the end of the server's output, so the server has to be killed before
  // the join.
  kill(server.id, SIGKILL);
  reader.join();
}

TEST_F(GameProgram, SaysOnOneLineWhichAssetIsDamaged) {
  CopyWithAssets("shooter");
  // In reverse order of reading, so that the game finds each newly damaged file before the previous ones, which stay
  // damaged.
  const std::pair<const char*, const char*> cases[] = {
      {"Config/CRC/CRCD27.json", "Stage menu not reached: Shop: WEAPONS"},
      {"scenes/FirstLoadingMain.json", "Stage menu not reached: .*FirstLoadingMain.json cannot be read"},
      {"scenes/FirstLoadingPerfomance.json", "Stage menu not reached: .*FirstLoadingPerfomance.json cannot be read"},
      {"Config/Deployment.json", "cannot start: .*Deployment.json"}};
  for (const auto& [file, reason] : cases) {
    // One text serves for the four files: it is valid JSON, but "d" and "regions" are numbers.
    std::ofstream(folder / "assets" / file) << R"({"result":true,"d":7,"regions":7})";
    // Starts the copy in the test's folder, as only that one uses the damaged assets.
    Process game = Start(folder / "shooter", {"--headless", "--until", "menu"});
    EXPECT_EQ(game.End(), 1) << file;
    EXPECT_THAT(LastLine(game), ContainsRegex(reason));
  }
}

TEST_F(GameProgram, NamesAFileThatIsCutShort) {
  CopyWithAssets("shooter");
  // The files stay damaged here, too. Each must therefore be read before those that precede it in
  // this list.
  for (const char* name : {"scenes/LumenMenu.json", "Config/NewAccount.json", "Config/LocCRC/LOC_CRC.json",
                           "Config/ItemRules.json", "Config/GameConfig.json", "Config/CRC/CRC.json"}) {
    const fs::path file = folder / "assets" / name;
    // Half of a JSON document lacks its closing brackets, so it cannot be parsed.
    fs::resize_file(file, fs::file_size(file) / 2);
    Process game = Start(folder / "shooter", {"--headless", "--until", "lobby"});
    EXPECT_EQ(game.End(), 1) << name;
    EXPECT_THAT(LastLine(game), HasSubstr(Format("{0} cannot be read", name)));
  }
}

TEST_F(GameProgram, NobodyBecomesANewPlayerWithoutBeingTold) {
  Process first = StartGame();
  ASSERT_EQ(first.End(), 0);
  const fs::path file = data / "com.example.shooter/accounts.db";
  // Returns the stored account and replaces it unless `text` is empty. The file is a local
  // variable, so it is closed again before the next game starts.
  const auto store = [&](const std::string& text) {
    SettingsFile accounts;
    accounts.Open(file);
    const std::string before = std::get<std::string>(*accounts.Find("account.1000"));
    if (!text.empty()) accounts.Set("account.1000", text);
    return before;
  };
  const std::string whole = store("");
  Json damaged = Json::Parse(whole);
  // The account is still valid JSON, but the clan has become a string, which the game refuses to
  // read.
  damaged.Set("clan", "none");
  store(damaged.Write());
  Process refused = StartGame();
  // One unreadable account stops the game with a message that names it, instead of silently
  // creating another player. The file is left as it was, so restoring the text brings the player
  // back.
  EXPECT_EQ(refused.End(), 1);
  EXPECT_THAT(LastLine(refused), HasSubstr("account.1000"));
  store(whole);
  Process mended = StartGame();
  EXPECT_EQ(mended.End(), 0);
  EXPECT_EQ(PlayerOf(mended), PlayerOf(first));

  // Now the whole database is unreadable, along with the log that SQLite could recover from. In
  // this case the game does start, but it tells the player.
  for (const char* ending : {"", "-wal"}) std::ofstream(file.string() + ending) << std::string(5000, 'x');
  Process anew = StartGame();
  EXPECT_EQ(anew.End(), 0);
  EXPECT_THAT(anew.text, HasSubstr("you begin anew"));
}

TEST_F(GameProgram, APlayerCanCopyHisAccountToAnotherComputer) {
  const fs::path file = "com.example.shooter/accounts.db", before = data;
  Process first = StartGame();
  ASSERT_EQ(first.End(), 0);
  // From here on the games run with another data folder, which stands for the other computer.
  data = folder / "another computer";
  fs::create_directories((data / file).parent_path());
  // Only the accounts are copied, so the player must be recognized without the preferences of the
  // first computer. The first game has exited by then and its file is complete.
  fs::copy(before / file, data / file);
  Process second = StartGame();
  EXPECT_EQ(second.End(), 0);
  EXPECT_EQ(PlayerOf(second), PlayerOf(first));
}

TEST_F(GameProgram, DoesNotRegisterElsewhereWhenItCannotKeepItsId) {
  // A folder in the place of the file prevents writing even for a user whom file permissions do
  // not stop.
  fs::create_directories(data / "com.example.shooter/device-id");
  Process game = StartGame({"--until", "menu", "--server", "127.0.0.1:9"});
  EXPECT_EQ(game.End(), 1);
  EXPECT_THAT(LastLine(game), HasSubstr("Nothing can be saved"));
}

TEST_F(GameProgram, ADesktopKeepsItsAccountButNotTheOptionsOfASimulatedPhone) {
  Process before = StartGame();
  ASSERT_EQ(before.End(), 0) << LastLine(before);
  Process phone = StartGame({"--until", "menu", "--device", "assets/Devices/Phone.json"});
  EXPECT_EQ(phone.End(), 0) << LastLine(phone);
  Process after = StartGame();
  EXPECT_EQ(after.End(), 0) << LastLine(after);
  EXPECT_EQ(PlayerOf(after), PlayerOf(before));
  Preferences::Open(folder / "data/com.example.shooter/preferences.db");
  // The fallback of 2 differs from the expected 0, so a missing entry would fail the check, too.
  EXPECT_EQ(Preferences::GetInt("uautosh", 2), 0);
  Preferences::Close();
}

TEST_F(GameProgram, RefusesAServersAddressThatIsAUrlOrHasNoPort) {
  for (const char* option : {"--server", "--account-at"}) {
    for (const char* address : {"http://127.0.0.1:9/", "127.0.0.1", "127.0.0.1:"}) {
      // The tested option comes last. For --server it follows a valid address, and --account-at
      // gets the valid server it goes with.
      Process game = StartGame({"--until", "menu", "--server", "127.0.0.1:9", option, address});
      // Code 2 stands for a wrong command line, whereas a start that fails gives 1.
      EXPECT_EQ(game.End(), 2) << option << " " << address;
    }
  }
}

TEST_F(GameProgram, BattleServersThatHaveDiedStartAgain) {
  std::string address;
  Process server = StartServer(programs, address, {"--port", "0", "--company", "9"});
  pid_t battles = 0;
  // Linux lists the children of a process in this file. The first number is taken, and 0 remains
  // if there is none.
  std::ifstream(Format("/proc/{0}/task/{0}/children", server.id)) >> battles;
  ASSERT_NE(battles, 0);
  kill(battles, SIGKILL);
  while (server.text.find("have ended (Killed)") == std::string::npos) ASSERT_TRUE(server.ReadLine());
  std::thread reader([&] { server.End(); });
  Process game = StartGame({"--until", "room", "--server", address});
  EXPECT_EQ(game.End(), 0) << LastLine(game);
  kill(server.id, SIGKILL);
  reader.join();
}

// As after "nohup backend_server &": the terminal closes, or somebody types a command in it.
TEST_F(GameProgram, ServersInTheBackgroundOfATerminalGoOn) {
  std::string address;
  const auto before = std::signal(SIGHUP, SIG_IGN);  // the server inherits this
  Process server = StartServer(programs, address);
  // The child has its copy of the setting since the fork, so the test can return to its own.
  std::signal(SIGHUP, before);
  // By default the first signal ends a process and the second stops it. The game below gets an
  // answer only if the server has withstood both.
  for (const int signal : {SIGHUP, SIGTTIN}) kill(server.id, signal);
  Process game = StartGame({"--until", "menu", "--server", address});
  EXPECT_EQ(game.End(), 0) << LastLine(game);
  kill(server.id, SIGKILL);
  server.End();
}

TEST_F(GameProgram, ServersDoNotReplaceDamagedAccountsUnasked) {
  const std::string file = folder / "shared accounts.db";
  std::ofstream(file) << std::string(5000, 'x');
  Process server = Start(programs / "backend_server", {"--port", "0", "--accounts", file});
  while (server.text.find("answers at") == std::string::npos && server.ReadLine()) continue;
  kill(server.id, SIGKILL);  // does nothing if the server has refused to start
  // A server that had started would have been killed, and End would return -1 instead of 1.
  EXPECT_EQ(server.End(), 1);
  EXPECT_THAT(server.text, HasSubstr(file + ".damaged"));
}

TEST_F(GameProgram, StartsAnewAsTheSamePlayer) {
  Process game = StartGame({"--until", "menu", "--console", "TryRestartActivity"});
  while (game.text.find("auth/au/") == std::string::npos) ASSERT_TRUE(game.ReadLine()) << LastLine(game);
  const std::string first = PlayerOf(game);
  // Forgets the first run, so that the next player found comes from the game after its restart.
  game.text.clear();
  while (PlayerOf(game).empty()) ASSERT_TRUE(game.ReadLine()) << game.text;
  EXPECT_EQ(PlayerOf(game), first);
  kill(game.id, SIGHUP);  // as when its terminal is closed
  // A result other than -1 means that the game handled the signal and exited by itself.
  EXPECT_NE(game.End(), -1) << "it was killed";
}

TEST_F(GameProgram, ALonePlayerFindsNineOthersAndComesBackAsHimself) {
  Process game = StartGame({"--until", "room", "--console", "wait 3", "--console", "Show players"});
  EXPECT_EQ(game.End(), 0) << LastLine(game);
  EXPECT_THAT(game.text, HasSubstr("Room of 10: "));
  // The two times follow each other directly, so the lobby was passed on the way to the room.
  EXPECT_THAT(game.text, ContainsRegex("\nlobby +[0-9.]+ ms\nroom +[0-9.]+ ms\n"));
  Process next = StartGame({"--until", "lobby"});
  EXPECT_EQ(next.End(), 0) << LastLine(next);
  EXPECT_EQ(PlayerOf(next), PlayerOf(game));
}

TEST_F(GameProgram, APlayerKeepsHisAccountIfTheServersAddressChanges) {
  std::string address;
  const auto play = [&](const char* host, std::vector<std::string> arguments) {
    // Each call runs a new server on another host, but with the same accounts file. `address`
    // keeps the value of the latest one.
    Process server =
        StartServer(programs, address, {"--address", host, "--port", "0", "--accounts", folder / "shared accounts.db"});
    arguments.insert(arguments.end(), {"--until", "menu", "--server", address});
    Process game = StartGame(arguments);
    EXPECT_EQ(game.End(), 0) << LastLine(game);
    kill(server.id, SIGKILL);
    server.End();
    return PlayerOf(game);
  };
  const std::string player = play("127.0.0.2", {});
  ASSERT_FALSE(player.empty());
  const std::string earlier = address;
  // The former address tells the game where its account was made, and it signs in as the same
  // player at the new one.
  EXPECT_EQ(play("127.0.0.3", {"--account-at", earlier}), player);
}

TEST_F(GameProgram, TwoPlayersMeetOnABackEndThatRunsByItself) {
  std::string address;
  Process server = StartServer(programs, address, {"--address", "127.0.0.2", "--port", "0", "--company", "3"});
  std::vector<std::string> search{"--until", "room", "--server", address, "--for", kWholeTest};
  const auto add = [&search](const char* line) { search.insert(search.end(), {"--console", line}); };
  // A battle accepts new players only for a minute. On a busy computer, one client can start later than that, so both
  // search again every minute until they meet.
  for (int battle = 0; battle < 10; ++battle) {
    for (int look = 0; look < 20; ++look) {
      add("wait 3");
      add("Show players");
    }
    for (const char* line : {"Leave the battle", "wait 5", "Find a battle"}) add(line);
  }
  Process ann = StartGame(search);
  // The second game starts with other data, or it would sign in as the first player.
  data = folder / "another machine";
  Process bob = StartGame(search);
  while (PlayerOf(ann).empty()) ASSERT_TRUE(ann.ReadLine()) << LastLine(ann);
  while (PlayerOf(bob).empty()) ASSERT_TRUE(bob.ReadLine()) << LastLine(bob);
  // The spaces prevent a short number from matching the beginning of a longer one, as Player10
  // would in Player100.
  const std::string names[] = {Format(" Player{0} ", PlayerOf(ann)), Format(" Player{0} ", PlayerOf(bob))};
  EXPECT_NE(names[0], names[1]);

  // Ann's output must be read on, or her game would block. The names are built before this,
  // because the thread changes her text from now on.
  std::thread reader([&] { ann.End(); });
  const auto seesBoth = [&] {
    const std::string line = LastLine(bob);
    // Both names must appear in one line, so that earlier lines about different rooms do not count
    // as a meeting.
    return line.starts_with("Room of 10:") && line.find(names[0]) != line.npos && line.find(names[1]) != line.npos;
  };
  bool haveMet = false;
  while (!haveMet && bob.ReadLine()) haveMet = seesBoth();
  EXPECT_TRUE(haveMet) << LastLine(bob);
  // The reading thread ends when Ann's output does, so the processes are killed before it is
  // joined.
  for (const Process* process : {&ann, &bob, &server}) kill(process->id, SIGKILL);
  reader.join();
  bob.End();
  server.End();
}

TEST_F(GameProgram, SurvivesAShortSoak) {
  Process soak =
      Start(programs / "soak", {"--clients", "4", "--seconds", "12", "--pace", "5", "--folder", folder / "soak"});
  EXPECT_EQ(soak.End(), 0) << soak.text;
  // A successful exit alone would not show that the four clients were really compared.
  EXPECT_THAT(soak.text, HasSubstr("4 compared"));
}

TEST_F(GameProgram, TheSoakNoticesWhatGoesWrong) {
  Process soak = Start(programs / "soak", {"--clients", "4", "--seconds", "1", "--folder", folder / "soak", "--spoil",
                                           "account", "--spoil", "crash", "--spoil", "error", "--spoil", "secret"});
  // Four kinds of damage are ordered, and the soak must fail and report a finding for each of
  // them.
  EXPECT_EQ(soak.End(), 1);
  for (const char* finding : {"client0: balances", "client1 has ended", "client2: .*on purpose", "client3.log:"}) {
    EXPECT_THAT(soak.text, ContainsRegex(finding));
  }
}
