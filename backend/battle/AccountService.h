#pragma once

#include <map>
#include <string>

#include "backend/battle/kits/Dossier.h"
#include "backend/battle/results/BattleReport.h"
#include "engine/base/Callback.h"
#include "engine/base/Event.h"
#include "engine/net/Server.h"
#include "game/core/types/GameModeType.h"

// Battle servers keep no accounts. They ask the account service, which stands beside the accounts, who a session is,
// and tell it what each has earned, in the same way whether they are in its process or in another.
namespace backend {

class Accounts;
class GameLogic;

// Somebody has begun to look for a battle.
struct SearchNotice {
  int user = 0;
  GameModeType mode = GameModeType::NONE;
  int server = 0;  // the battle server's id
  static void Describe(engine::ClassBuilder<SearchNotice>& is);
};

// The accounts' side. It talks only to those who know the secret.
class AccountService {
 public:
  AccountService(Accounts& accounts, GameLogic& gameLogic, std::string secret);

  // Both return its address; an empty one when it cannot listen.
  std::string ServeInProcess();
  std::string Listen();  // on loopback
  void Service() { _server.Service(); }
  const engine::Server& Server() const { return _server; }
  engine::NetworkFaults& Faults() { return _server.Faults(); }

  engine::Event<const SearchNotice&> OnSearch;

 private:
  void Answer(engine::ServerClient& client, const engine::OperationRequest& request) const;
  void TakeReport(engine::ServerClient& client, const BattleReport& report) const;

  Accounts& _accounts;
  GameLogic& _gameLogic;
  engine::Server _server;
};

// The battle servers' side. It comes back when the connection is lost, and asks again what is still open.
class AccountClient : private engine::PeerListener {
 public:
  AccountClient(std::string address, std::string secret);

  // The player whose session this is, or null. Never answered inside this call.
  using Answer = engine::Callback<const Dossier*>;
  void FindPlayer(int user, const std::string& sessionKey, Answer answer);
  void ReportSearch(const SearchNotice& search);  // lost while there is no connection
  // Again and again, until the accounts have stored it.
  void Report(const BattleReport& report, engine::Callback<> onStored = {});
  // Of a battle that goes on; lost while there is no connection.
  void ReportInterim(const BattleReport& soFar);
  void Service();
  // Whether Service has something to do although nothing has arrived on the socket.
  bool IsDue() const;
  int Handle() const { return _peer.Handle(); }  // of its socket, or -1
  int MSecToNextService() const;                 // before the next Service, unless something arrives there

 private:
  bool HasErrands() const { return !_open.empty() || !_reports.empty(); }
  void Say(uint8_t code, const engine::Dictionary& parameters);
  void SendReports();
  void DebugReturn(engine::PeerDebugLevel, const std::string& message) override;
  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnEvent(const engine::EventData&) override {}
  void OnStatusChanged(engine::StatusCode status) override;

  struct Open {
    engine::Dictionary question;
    Answer answer;
  };
  struct Unstored {
    engine::Dictionary report;
    engine::Callback<> onStored;
  };
  const std::string _address, _secret;
  engine::Peer _peer{this, engine::PeerProtocol::Tcp};
  bool _hasSpoken = false;  // since the last Service
  double _nextService = 0;  // seconds on the real clock, as the next
  double _nextAttempt = 0;
  std::map<int, Open> _open;  // by number
  int _lastNumber = 0;
  std::map<int64_t, Unstored> _reports;  // by id
  double _nextRepetition = 0;            // of them, on the real clock
};

}  // namespace backend
