#pragma once

#include <memory>
#include <string>
#include <vector>

#include "backend/Accounts.h"
#include "backend/Battles.h"
#include "backend/Clans.h"
#include "backend/Faults.h"
#include "backend/GameLogic.h"
#include "backend/HttpListener.h"
#include "backend/RealtimeServer.h"
#include "backend/Social.h"
#include "backend/web/WebServer.h"

namespace backend {

// Stands in the place of the maker's servers, so that the game can be played and tested without them: a web server,
// three game-logic servers, two battle, two clan and two social ones, which share their accounts.
//
//   backend::Backend backend;
//   backend.ServeInProcess();
//   Auth::Check();
class Backend : public engine::Object {
 public:
  // Accounts outlive the process in a file; ":memory:" forgets them.
  explicit Backend(const std::string& file = ":memory:");
  ~Backend() override;

  // One of these two, once. The first answers everything that the client of this process sends, whatever the address of
  // the web server. The second answers on loopback and returns the web server's port, 0 if it is taken; with port 0 the
  // system chooses one.
  void ServeInProcess();
  int Listen(int webPort);
  // What came over loopback is answered here: to be called often.
  void Service();

  std::vector<RealtimeServer*> Servers(ServerNetworkType type) const;  // as a login lists them
  void DropClients();                                                  // of all servers

  Faults faults;
  Accounts accounts;
  GameLogic gameLogic{accounts};
  Clans clans{accounts};
  Social social{accounts};
  WebServer web{*this};

 private:
  void ApplyFaults();
  void ListServers();  // in the login's reply

  std::vector<std::unique_ptr<Battles>> _battles;  // one for each battle server
  std::vector<std::unique_ptr<RealtimeServer>> _servers;
  std::unique_ptr<HttpListener> _http;
  bool _isInProcess = false;
};

}  // namespace backend
