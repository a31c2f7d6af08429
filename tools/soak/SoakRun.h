#pragma once

#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>

#include "backend/accounts/Account.h"
#include "tools/soak/ChildProcess.h"
#include "tools/soak/LeakCheck.h"
#include "tools/soak/Report.h"
#include "tools/soak/Secrets.h"

namespace soak {

struct SoakOptions {
  int clients = 200;
  int seconds = 600;  // of faults, from the moment when all clients have seen the lobby
  int seed = 1;
  int pace = 1;                       // players and faults are so many times as fast
  std::filesystem::path folder;       // made for the run; it stays only when that has failed
  std::vector<std::string> spoilers;  // each for another client
  int battles = 0;                    // so many of a Meeting take the place of all else
};

// Starts the back end and the clients, makes the faults, and judges.
class SoakRun {
 public:
  explicit SoakRun(SoakOptions options);
  // Prints the report, and answers whether all is well. Throws when the run cannot go on.
  bool Run();

 private:
  struct Client {
    int number = 0;
    std::string Name() const;
    // The others play from the first minute to the last, and show what grows.
    bool QuitsNowAndThen() const { return number % 3 == 2; }

    std::unique_ptr<ChildProcess> process;
    int starts = 0;
    bool hasSeenLobby = false, isLeaving = false, isGivenUp = false;
    std::string place;
    double lastInLobby = 0, lastHeard = 0;
    std::optional<backend::Account> account;  // while nothing is on its way
    LeakCheck leakCheck;
  };
  enum class Phase { Gathering, Faults, Calm, Leaving };

  // --- the steps of a run
  void MakeAccounts();
  void StartServers();
  bool LaunchServers();  // false when one of their ports is taken
  void Gather();
  void MakeFaults();
  void CalmDown();
  void SendHome();

  bool IsCrowd() const;

  // --- meanwhile. False when the time was over first.
  bool ServeUntil(double seconds, const std::function<bool()>& isDone);
  void HearServers();
  void Watch(Client& client);
  void Hear(Client& client, std::string_view word, const std::string& rest);
  void Start(Client& client);
  void GiveUp(Client& client, Report::Check check, const std::string& why);
  void Strike();
  void KillBackEnd();
  void KillBattleServers();
  void Spoil(bool isAtEnd);
  void SetFaults(bool areThere);
  double WarmFrom() const { return _faultsBegan + _options.seconds / 3.0; }  // until then caches fill
  bool AreAll(const std::function<bool(const Client&)>& holds) const;        // of those that are not given up

  // --- afterwards
  void CompareAccounts();
  void CheckPay();
  void JudgeLeaks();
  void SearchLogs();

  std::filesystem::path FolderOf(const Client& client) const { return _options.folder / client.Name(); }
  std::filesystem::path AccountsFile() const { return _options.folder / "accounts.db"; }

  const SoakOptions _options;
  Phase _phase = Phase::Gathering;
  double _faultsBegan = 0;  // seconds on the real clock, as all moments here
  std::vector<Client> _clients;

  std::unique_ptr<ChildProcess> _servers;
  std::ofstream _serversLog;
  int _port = 0;
  bool _areServing = false;
  double _serversBegan = 0;              // after they were killed last
  std::map<std::string, int> _payments;  // how often each report of a battle has paid
  int _strikes = 0;
  std::map<std::string, LeakCheck> _serversLeakChecks;  // by process
  std::map<std::string, backend::ProcessStats> _lastStats;
  double _nextStats = 0;
  std::multimap<double, std::string> _repairs;  // console lines that end an outage, by their moment

  Secrets _secrets;
  Report _report;
};

}  // namespace soak
