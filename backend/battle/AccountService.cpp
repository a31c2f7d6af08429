/*
 * Identifies players and stores battle reports on the service's side, and on the battle servers'
 * side keeps each question and report until it is settled. AccountClient stores a question by
 * number or a report by id before it sends it, and OnOperationResponse removes the entry that a
 * response names. Service drives the connection, reconnects while something is pending, and
 * repeats reports on a timer. After each connect, OnStatusChanged sends everything pending again,
 * so the same report can reach the service more than once.
 */
#include "backend/battle/AccountService.h"

#include "backend/accounts/Accounts.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/text/Hex.h"

using namespace engine;

namespace backend {

struct AccountQuestion {
  int number = 0, user = 0;
  std::string sessionKey;
  static void Describe(ClassBuilder<AccountQuestion>& is);
};
ENGINE_DESCRIBE(AccountQuestion) {
  is.Key<&AccountQuestion::number>(0);
  is.Key<&AccountQuestion::user>(1);
  is.Key<&AccountQuestion::sessionKey>(2).Secret();
}

struct AccountAnswer {
  int number = 0;
  std::optional<Dossier> player;
  static void Describe(ClassBuilder<AccountAnswer>& is);
};
ENGINE_DESCRIBE(AccountAnswer) {
  is.Key<&AccountAnswer::number>(0);
  is.OptionalKey<&AccountAnswer::player>(1);
}

ENGINE_DESCRIBE(SearchNotice) {
  is.Key<&SearchNotice::user>(0);
  is.Key<&SearchNotice::mode>(1);
  is.Key<&SearchNotice::server>(2);
}

namespace {

constexpr const char* kApplication = "ACCOUNTS";
// These are operation codes, except kSecretKey and kReportIdKey. Those two are keys in different
// dictionaries, the authentication and the response to a report, so both can be 0.
constexpr uint8_t kSecretKey = 0, kFindPlayer = 1, kSearch = 2, kReport = 3, kInterimReport = 4, kReportIdKey = 0;
constexpr double kRepetitionSeconds = 5;

}  // namespace

AccountService::AccountService(Accounts& accounts, GameLogic& gameLogic, std::string secret)
    : _accounts(accounts), _gameLogic(gameLogic) {
  _server.applications[kApplication] = {
      .onConnect =
          [sum = Sha256Hex(secret)](ServerClient& client) {
            // The handler keeps only the hash of the secret. Because hashes are compared, the time
            // this takes does not show how many leading characters were right.
            const auto given = client.Authentication().value_or(Dictionary()).GetOr<std::string>(kSecretKey, "");
            return Sha256Hex(given) == sum ? StatusCode::Connect : StatusCode::DisconnectByServerLogic;
          },
      .onOperation =
          [this](ServerClient& client, const OperationRequest& request) {
            if (request.code == kReport) return TakeReport(client, ReadRecord<BattleReport>(request.parameters));
            if (request.code == kInterimReport)
              return SaveInterimReport(ReadRecord<BattleReport>(request.parameters), _accounts, _gameLogic);
            if (request.code != kSearch) return Answer(client, request);
            OnSearch(ReadRecord<SearchNotice>(request.parameters));
          }};
}

std::string AccountService::ServeInProcess() {
  constexpr const char* kAddress = "accounts.inproc:4530";
  return _server.ListenInProcess(kAddress) ? kAddress : "";
}

std::string AccountService::Listen() {
  const int port = _server.Listen(PeerProtocol::Tcp);
  return port != 0 ? Format("127.0.0.1:{0}", port) : "";
}

// Returns the question's number, by which the client finds the callback. Without a matching
// session the player stays empty, and the client's callback receives null.
void AccountService::Answer(ServerClient& client, const OperationRequest& request) const {
  const auto question = ReadRecord<AccountQuestion>(request.parameters);
  AccountAnswer answer{.number = question.number};
  if (const Account* account = _accounts.FindSession(question.user, question.sessionKey)) {
    answer.player = Dossier::Of(*account, _accounts.FindClan(account->clan));
  }
  client.Send(OperationResponse{.code = kFindPlayer, .parameters = WriteRecord(answer)});
}

void AccountService::TakeReport(ServerClient& client, const BattleReport& report) const {
  // Without a response the client keeps the report and sends it again later.
  if (!ApplyReport(report, _accounts, _gameLogic)) return;
  client.Send(OperationResponse{.code = kReport, .parameters = {{kReportIdKey, report.id}}});
}

// --- the battle servers' side

AccountClient::AccountClient(std::string address, std::string secret)
    : _address(std::move(address)), _secret(std::move(secret)) {
  // Both ends run on this machine, so an open connection is alive. Frequent pings would only wake both processes.
  _peer.pingSeconds = 10;
}

void AccountClient::SendRequest(uint8_t code, const Dictionary& parameters) {
  _peer.OpCustom(code, parameters, true);
  // Makes IsDue true, so that BattleHost::Service services this client once more after the battle
  // servers have advanced, instead of at the next scheduled time.
  _hasSent = true;
}

void AccountClient::FindPlayer(int user, const std::string& sessionKey, Answer answer) {
  const Dictionary question = WriteRecord(AccountQuestion{++_lastNumber, user, sessionKey});
  // Stored before it is sent, so that a question asked without a connection goes out once there is
  // one.
  _pendingRequests[_lastNumber] = {question, std::move(answer)};
  SendRequest(kFindPlayer, question);
}

void AccountClient::ReportSearch(const SearchNotice& search) {
  SendRequest(kSearch, WriteRecord(search));
}

void AccountClient::Report(const BattleReport& report, Callback<> onStored) {
  // Only the first unconfirmed report starts the timer, so that a steady flow of new ones cannot
  // postpone the repetition. Reports made at 10 and 13 seconds are both repeated at 15.
  if (_reports.empty()) _nextRepetition = Time::RealSinceStart() + kRepetitionSeconds;
  const UnstoredReport& kept = _reports[report.id] = {WriteRecord(report), std::move(onStored)};
  SendRequest(kReport, kept.report);
}

void AccountClient::ReportInterim(const BattleReport& soFar) {
  SendRequest(kInterimReport, WriteRecord(soFar));
}

void AccountClient::SendReports() {
  _nextRepetition = Time::RealSinceStart() + kRepetitionSeconds;
  for (const auto& [id, kept] : _reports) SendRequest(kReport, kept.report);
}

void AccountClient::Service() {
  // Questions whose callback is no longer set need no answer. Dropping them first keeps them from
  // causing a reconnection.
  std::erase_if(_pendingRequests, [](const auto& entry) { return !entry.second.answer; });
  // A lost connection stays closed while nothing is pending. Otherwise there is at most one
  // attempt every half second.
  if (_peer.State() == PeerState::Disconnected && HasPendingRequests() && Time::RealSinceStart() >= _nextAttempt) {
    constexpr double kPauseSeconds = 0.5;
    _nextAttempt = Time::RealSinceStart() + kPauseSeconds;
    _peer.Connect(_address, kApplication, Dictionary{{kSecretKey, _secret}});
  }
  if (!_reports.empty() && Time::RealSinceStart() >= _nextRepetition) SendReports();
  // Cleared before the peer runs, because callbacks inside its Service can send new requests and
  // set the flag again. Clearing it afterwards would lose that.
  _hasSent = false;
  _peer.Service();
  _nextService = Time::RealSinceStart() + MSecToNextService() * 0.001;
}

bool AccountClient::IsDue() const {
  // Without a socket nothing can wake the caller, so Service is due at once.
  return _hasSent || Handle() < 0 || Time::RealSinceStart() >= _nextService;
}

// Waits 5 ms while a connection is being opened or closed, 50 ms while a response is missing, and
// 500 ms when idle.
int AccountClient::MSecToNextService() const {
  constexpr int kConnectingMSec = 5, kAskingMSec = 50, kIdleMSec = 500;
  const PeerState state = _peer.State();
  if (state != PeerState::Connected && state != PeerState::Disconnected) return kConnectingMSec;
  return HasPendingRequests() ? kAskingMSec : kIdleMSec;
}

void AccountClient::OnStatusChanged(StatusCode status) {
  if (status != StatusCode::Connect) return;
  // Send the reports first. Otherwise a player could start the next battle with items that he has already used up.
  SendReports();
  for (const auto& [number, open] : _pendingRequests) SendRequest(kFindPlayer, open.question);
}

void AccountClient::OnOperationResponse(const OperationResponse& response) {
  if (response.code == kReport) {
    // Taking the entry out of the map before its callback runs lets the callback add new reports,
    // and makes a repeated confirmation find nothing.
    if (const auto kept = _reports.extract(response.parameters.Get<int64_t>(kReportIdKey))) kept.mapped().onStored();
    return;
  }
  const auto answer = ReadRecord<AccountAnswer>(response.parameters);
  if (const auto open = _pendingRequests.extract(answer.number))
    open.mapped().answer(answer.player ? &*answer.player : nullptr);
}

void AccountClient::DebugReturn(PeerDebugLevel, const std::string& message) {
  Log::Error("[AccountClient] {0}", message);
}

}  // namespace backend
