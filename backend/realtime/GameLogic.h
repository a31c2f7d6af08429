#pragma once

#include <deque>
#include <map>

#include "backend/realtime/Application.h"
#include "backend/rules/Rules.h"
#include "game/net/protocol/GameLogicProtocol.h"

namespace backend {

// The application "GM". It changes players' profiles after the web server has approved the change, and notifies the
// clients.
class GameLogic : public Application {
 public:
  explicit GameLogic(Accounts& accounts);

  // Returns NONE if the operation is possible, otherwise the reason why it is not. Also returns NONE if earlier
  // approvals that the client has not used yet make it possible. So a player can buy a kit and fill it immediately.
  ErrorInfo::CODE Check(const Account& account, gamelogic::OperationCode operation, const Approval& approval) const;
  // Returns a signed text. The client sends it to this application to request the operation. It is valid once, and the
  // rules are checked again then.
  std::string Approve(const Account& account, gamelogic::OperationCode operation, const Approval& approval);

  // Changes the profile, for instance after a battle. Experience also raises the level. Returns false and notifies the
  // client if the change cannot be stored.
  bool Save(Account& account, gamelogic::UserSaveData changes);
  void ReportError(const Account& account, GameLogicErrorType type, const std::string& message) const;

 protected:
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;
  void OnOldSession(engine::ServerClient& client, const Account& account) override;

 private:
  gamelogic::ReturnCode CarryOut(Account& account, const engine::OperationRequest& request);
  void OnSessionOpened(const Account& account);

  struct PendingApproval {
    std::string text;
    gamelogic::OperationCode operation;
    Approval approval;
  };
  std::map<int, std::deque<PendingApproval>> _pendingApprovals;  // approvals that the client has not used, by account
  const engine::Object _listener;
};

}  // namespace backend
