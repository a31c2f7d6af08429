#pragma once

#include <map>
#include <string>

#include "backend/battle/kits/Dossier.h"
#include "backend/battle/results/BattleReport.h"
#include "engine/base/Callback.h"
#include "engine/base/Event.h"
#include "engine/net/Server.h"
#include "game/core/types/GameModeType.h"

// Battle servers store no accounts. They ask the account service who the player of a client is, and report to it what
// each player has earned. The service runs in the process that stores the accounts. The battle servers use the same
// protocol whether they run in that process or in another one.
namespace backend {

class Accounts;
class GameLogic;

// A player has started to search for a battle.
struct SearchNotice {
  int user = 0;
  GameModeType mode = GameModeType::NONE;
  int server = 0;  // the battle server's id
  static void Describe(engine::ClassBuilder<SearchNotice>& is);
};

// Lets the battle servers look up players and report results. Runs in the process that stores the accounts, and accepts
// only clients that know the secret.
class AccountService {
 public:
  AccountService(Accounts& accounts, GameLogic& gameLogic, std::string secret);

  // ServeInProcess and Listen return the service's address, or an empty string if it cannot listen.
  std::string ServeInProcess();
  std::string Listen();  // only on the loopback address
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

// The battle servers' connection to the AccountService. Reconnects if it is lost, and repeats requests that have no
// response yet.
class AccountClient : private engine::PeerListener {
 public:
  AccountClient(std::string address, std::string secret);

  // Receives the data of the player who has this session, or null. Never called before FindPlayer returns.
  using Answer = engine::Callback<const Dossier*>;
  void FindPlayer(int user, const std::string& sessionKey, Answer answer);
  void ReportSearch(const SearchNotice& search);  // not sent if there is no connection
  // Repeats the report until the account service confirms that it is stored.
  void Report(const BattleReport& report, engine::Callback<> onStored = {});
  // Reports a player's current earnings while his battle is still running. Not sent if there is no connection.
  void ReportInterim(const BattleReport& soFar);
  void Service();
  // Whether Service must be called now, even if the socket has received nothing.
  bool IsDue() const;
  int Handle() const { return _peer.Handle(); }  // handle of the socket, or -1
  // Returns the milliseconds until Service must be called again. Call it earlier if the socket receives something.
  int MSecToNextService() const;

 private:
  bool HasPendingRequests() const { return !_pendingRequests.empty() || !_reports.empty(); }
  void SendRequest(uint8_t code, const engine::Dictionary& parameters);
  void SendReports();
  void DebugReturn(engine::PeerDebugLevel, const std::string& message) override;
  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnEvent(const engine::EventData&) override {}
  void OnStatusChanged(engine::StatusCode status) override;

  struct PendingRequest {
    engine::Dictionary question;
    Answer answer;
  };
  struct UnstoredReport {
    engine::Dictionary report;
    engine::Callback<> onStored;
  };
  const std::string _address, _secret;
  engine::Peer _peer{this, engine::PeerProtocol::Tcp};
  bool _hasSent = false;    // a message was sent since the last call of Service
  double _nextService = 0;  // when Service has work again; seconds on the real clock, like all times here
  double _nextAttempt = 0;
  std::map<int, PendingRequest> _pendingRequests;  // requests without a response, by request number
  int _lastNumber = 0;
  std::map<int64_t, UnstoredReport> _reports;  // reports that the account service has not confirmed yet, by report id
  double _nextRepetition = 0;                  // when unconfirmed reports are sent again
};

}  // namespace backend
