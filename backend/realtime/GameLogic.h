#pragma once

#include <deque>
#include <map>

#include "backend/realtime/Application.h"
#include "backend/rules/Rules.h"
#include "game/net/protocol/GameLogicProtocol.h"

namespace backend {

// The application "GM": changes profiles as approved by the web server, and notifies the player's client.
class GameLogic : public Application {
 public:
  explicit GameLogic(Accounts& accounts);

  // Returns the reason why the operation would fail, or NONE. Includes approved operations that are still in transit,
  // so that a player can fill a kit right after buying it.
  ErrorInfo::CODE Check(const Account& account, gamelogic::OperationCode operation, const Approval& approval) const;
  // Returns the signed text with which the client requests the operation, once. The rules are checked again then.
  std::string Approve(const Account& account, gamelogic::OperationCode operation, const Approval& approval);

  // Changes the profile, for instance after a battle. Experience also raises the level. Returns false and notifies the
  // client if the change cannot be stored.
  bool Save(Account& account, gamelogic::UserSaveData changes);
  void ReportError(const Account& account, GameLogicErrorType type, const std::string& message) const;

 protected:
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;

 private:
  gamelogic::ReturnCode CarryOut(Account& account, const engine::OperationRequest& request);
  void OnSessionOpened(const Account& account);

  struct PendingApproval {
    std::string text;
    gamelogic::OperationCode operation;
    Approval approval;
  };
  std::map<int, std::deque<PendingApproval>> _pendingApprovals;  // approved, but not redeemed yet; by account
  const engine::Object _listener;
};

}  // namespace backend
