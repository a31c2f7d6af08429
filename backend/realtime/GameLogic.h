#pragma once

#include <deque>
#include <map>

#include "backend/realtime/Application.h"
#include "backend/rules/Rules.h"
#include "game/net/protocol/GameLogicProtocol.h"

namespace backend {

// "GM" keeps the profiles: it changes them as the web server has approved it, and tells the player's client.
class GameLogic : public Application {
 public:
  explicit GameLogic(Accounts& accounts);

  // Why it could not be carried out, or NONE. What has been approved and is still on its way counts: a player may fill
  // a kit as soon as the web server has sold it to him.
  ErrorInfo::CODE Check(const Account& account, gamelogic::OperationCode operation, const Approval& approval) const;
  // The signed text with which the player's client asks for it, once. The rules are applied again then.
  std::string Approve(const Account& account, gamelogic::OperationCode operation, const Approval& approval);

  // Changes the profile, for instance after a battle; experience brings its levels with it. False when it cannot be
  // stored: the player is told, and nothing has changed.
  bool Save(Account& account, gamelogic::UserSaveData changes);
  void ReportError(const Account& account, GameLogicErrorType type, const std::string& message) const;

 protected:
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;

 private:
  gamelogic::ReturnCode CarryOut(Account& account, const engine::OperationRequest& request);
  void OnSessionOpened(const Account& account);

  struct Promise {
    std::string text;
    gamelogic::OperationCode operation;
    Approval approval;
  };
  std::map<int, std::deque<Promise>> _promises;  // approved and not yet redeemed, by account
  const engine::Object _listener;
};

}  // namespace backend
