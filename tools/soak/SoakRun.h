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
  int seconds = 600;  // duration of the faults, from the moment when all clients have reached the lobby
  int seed = 1;
  int pace = 1;                           // speed factor for players and faults
  std::filesystem::path folder;           // created for the run, and kept only after a failure
  std::vector<std::string> clientFaults;  // faults that clients cause on purpose, one client each
  int battles = 0;                        // run a Meeting with this many battles instead
};

// Starts the back end and the clients, causes the faults, and checks the results.
class SoakRun {
 public:
  explicit SoakRun(SoakOptions options);
  // Prints the report. Returns whether all is well. Throws if the run cannot continue.
  bool Run();

 private:
  struct Client {
    int number = 0;
    std::string Name() const;
    // Whether this client quits now and then, and is started again. The others play without a break, which shows leaks.
    bool QuitsNowAndThen() const { return number % 3 == 2; }

    std::unique_ptr<ChildProcess> process;
    int starts = 0;
    bool hasSeenLobby = false, isLeaving = false, isGivenUp = false;
    std::string place;
    double lastInLobby = 0, lastHeard = 0;
    std::optional<backend::Account> account;  // the account as the client knows it; reported when no request is pending
    LeakCheck leakCheck;
  };
  enum class Phase { Gathering, Faults, Calm, Leaving };

  // --- the steps of a run
  void MakeAccounts();
  void StartServers();
  bool LaunchServers();  // returns false if one of their ports is taken
  void Gather();
  void MakeFaults();
  void EndFaults();
  void SendHome();

  bool IsCrowd() const;

  // --- while the clients play
  // Watches servers and clients until `isDone` returns true. Returns false if `seconds` have passed before that.
  bool ServeUntil(double seconds, const std::function<bool()>& isDone);
  void ReadServersOutput();
  void Watch(Client& client);
  void Hear(Client& client, std::string_view word, const std::string& rest);
  void Start(Client& client);
  void GiveUp(Client& client, Report::Check check, const std::string& why);
  void Strike();
  void KillBackEnd();
  void KillBattleServers();
  void CauseClientFaults(bool isAtEnd);
  void SetFaults(bool areThere);
  // The time at which the clients' caches are full. Any growth after that is a leak.
  double CachesFullAt() const { return _faultsBegan + _options.seconds / 3.0; }
  bool AreAll(const std::function<bool(const Client&)>& holds) const;  // ignores clients that have been given up

  // --- checks at the end
  void CompareAccounts();
  void CheckPay();
  void JudgeLeaks();
  void SearchLogs();

  std::filesystem::path FolderOf(const Client& client) const { return _options.folder / client.Name(); }
  std::filesystem::path AccountsFile() const { return _options.folder / "accounts.db"; }

  const SoakOptions _options;
  Phase _phase = Phase::Gathering;
  double _faultsBegan = 0;  // seconds on the real clock, like all times here
  std::vector<Client> _clients;

  std::unique_ptr<ChildProcess> _servers;
  std::ofstream _serversLog;
  int _port = 0;
  bool _areServing = false;
  double _serversBegan = 0;              // when the servers were last started
  std::map<std::string, int> _payments;  // how often each battle report was paid
  int _serverKills = 0;
  std::map<std::string, LeakCheck> _serversLeakChecks;  // by name of the process
  std::map<std::string, backend::ProcessStats> _lastStats;
  double _nextStats = 0;
  std::multimap<double, std::string> _repairs;  // console lines that end an outage, by the time at which to run them

  Secrets _secrets;
  Report _report;
};

}  // namespace soak
