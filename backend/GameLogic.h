#pragma once

#include "backend/Application.h"
#include "game/net/gamelogic/GameLogicProtocol.h"

namespace backend {

// What the web server approves and the game-logic server carries out.
struct Approval {
  std::string name;                         // the player's new one; empty: stays as it is
  gamelogic::MainStat price;                // added to the profile; the client has already done the same
  std::optional<gamelogic::MainStat> gain;  // added to the profile; the client hears of it
  static void Describe(engine::ClassBuilder<Approval>& is);
};

// "GM" keeps the profiles: it changes them as the web server has approved it, and tells the player's client.
class GameLogic : public Application {
 public:
  explicit GameLogic(Accounts& accounts) : Application(accounts, "GM") {}

  // The signed text with which the player's client asks for it, once.
  std::string Approve(const Account& account, gamelogic::OperationCode operation, const Approval& approval) const;

  // Changes the profile, for instance after a battle.
  void Save(Account& account, const gamelogic::UserSaveData& changes);
  void ReportError(const Account& account, GameLogicErrorType type, const std::string& message) const;

 protected:
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;

 private:
  gamelogic::ReturnCode CarryOut(Account& account, const engine::OperationRequest& request);
};

}  // namespace backend
