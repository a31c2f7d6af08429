#include "backend/realtime/GameLogic.h"

#include "backend/progression/Progression.h"
#include "engine/base/Log.h"

using namespace engine;
using Code = ErrorInfo::CODE;
using GameLogicKey = gamelogic::GameLogicClientParameterCode;

namespace backend {

namespace {

std::string PurposeOf(gamelogic::OperationCode operation) {
  return Format("GM.{0}", operation);
}

EventData MakeEvent(const Account& account, gamelogic::GameLogicEventCode code, const Dictionary& data) {
  return {.code = static_cast<uint8_t>(code),
          .parameters = {{GameLogicKey::AuthID, account.Id()}, {GameLogicKey::Data, data}}};
}

EventData MakeError(const Account& account, GameLogicErrorType type, const std::string& message) {
  return MakeEvent(account, gamelogic::GameLogicEventCode::OnError,
                   {{GameLogicKey::ErrorType, type}, {GameLogicKey::ErrorMessage, message}});
}

constexpr const char* kSignedInElsewhere = "The account has signed in elsewhere";

}  // namespace

GameLogic::GameLogic(Accounts& accounts) : Application(accounts, "GM") {
  accounts.OnSessionOpened.Add(&_listener, [this](const Account& account) { OnSessionOpened(account); });
}

// Notifies clients that still use the account's previous session, because it has just ended.
void GameLogic::OnSessionOpened(const Account& account) {
  ReportError(account, GameLogicErrorType::MultijoinError, kSignedInElsewhere);
}

// Notifies a client that had no connection when its session ended, for example because the computer was asleep.
void GameLogic::OnOldSession(ServerClient& client, const Account& account) {
  client.Send(MakeError(account, GameLogicErrorType::MultijoinError, kSignedInElsewhere));
}

Code GameLogic::Check(const Account& account, gamelogic::OperationCode operation, const Approval& approval) const {
  const auto tryWith = [&](Account draft) { return ApplyRules(operation, {draft, approval, _accounts}); };
  const Code now = tryWith(account);
  const auto pending = _pendingApprovals.find(account.Id());
  if (now == Code::NONE || pending == _pendingApprovals.end()) return now;

  Account withPendingApprovals = account;
  for (const PendingApproval& promise : pending->second) {
    Account draft = withPendingApprovals;
    if (ApplyRules(promise.operation, {draft, promise.approval, _accounts}) == Code::NONE)
      withPendingApprovals = std::move(draft);
  }
  return tryWith(withPendingApprovals) == Code::NONE ? Code::NONE : now;
}

std::string GameLogic::Approve(const Account& account, gamelogic::OperationCode operation, const Approval& approval) {
  constexpr size_t kMaxPending = 32;  // limits the memory for approvals that clients never use
  std::deque<PendingApproval>& pending = _pendingApprovals[account.Id()];
  if (pending.size() == kMaxPending) pending.pop_front();
  pending.push_back(
      {_accounts.signatures.Sign(account.Id(), PurposeOf(operation), WriteRecord(approval)), operation, approval});
  return pending.back().text;
}

void GameLogic::OnOperation(ServerClient& client, Account& account, const OperationRequest& request) {
  const int requestId = request.parameters.GetOr<uint8_t>(GameLogicKey::RequestId, 0);
  const gamelogic::ReturnCode result = CarryOut(account, request);
  client.Send(OperationResponse{.code = request.code,
                                .returnCode = static_cast<int16_t>(requestId << 8 | static_cast<int>(result))});
}

gamelogic::ReturnCode GameLogic::CarryOut(Account& account, const OperationRequest& request) {
  const auto operation = static_cast<gamelogic::OperationCode>(request.code);
  if (EnumName(operation).empty()) return gamelogic::ReturnCode::OperationInvalid;
  const auto text = request.parameters.GetOr<std::string>(GameLogicKey::Signature, "");
  const auto content = _accounts.signatures.Redeem(text, account.Id(), PurposeOf(operation));
  if (!content) return gamelogic::ReturnCode::Failed;
  if (const auto pending = _pendingApprovals.find(account.Id()); pending != _pendingApprovals.end()) {
    // Also forgets earlier approvals of the same operation. The client uses them in order, so their replies were lost.
    std::deque<PendingApproval>& approvals = pending->second;
    const auto used = std::ranges::find(approvals, text, &PendingApproval::text);
    const auto end = used == approvals.end() ? approvals.begin() : used + 1;
    const auto isSame = [&](const PendingApproval& each) { return each.operation == operation; };
    approvals.erase(std::remove_if(approvals.begin(), end, isSame), end);
    if (approvals.empty()) _pendingApprovals.erase(pending);
  }

  // Check again, because the profile may have changed since the approval.
  const auto approval = ReadRecord<Approval>(*content);
  Account draft = account;
  if (const Code refusal = ApplyRules(operation, {draft, approval, _accounts}); refusal != Code::NONE) {
    Log::Warning("[GM] {0} of player {1} is refused: {2}", operation, account.Id(), refusal);
    return gamelogic::ReturnCode::Failed;
  }
  gamelogic::UserSaveData changes{.MainStat = approval.gain};
  const auto achievements = ChangedAchievements(account, draft);
  if (!achievements.empty()) changes.Achievement = achievements;
  account = std::move(draft);
  return Save(account, std::move(changes)) ? gamelogic::ReturnCode::Ok : gamelogic::ReturnCode::Failed;
}

bool GameLogic::Save(Account& account, gamelogic::UserSaveData changes) {
  if (changes.MainStat && changes.MainStat->Exp > 0) {
    changes.MainStat->Lvl = std::max(changes.MainStat->Lvl, account.LevelsGainedBy(changes.MainStat->Exp));
    changes.SystemEvent |= changes.MainStat->Lvl > 0;
  }
  account.Apply(changes);
  try {
    _accounts.Store(account);
  } catch (const StorageError& error) {
    ReportError(account, GameLogicErrorType::SaveError, error.what());
    return false;
  }
  const Dictionary record = WriteRecord(changes);
  if (!record.Empty())
    SendTo(account.Id(),
           MakeEvent(account, gamelogic::GameLogicEventCode::OnSave, {{GameLogicKey::SaveResult, record}}));
  return true;
}

void GameLogic::ReportError(const Account& account, GameLogicErrorType type, const std::string& message) const {
  SendTo(account.Id(), MakeError(account, type, message));
}

}  // namespace backend
