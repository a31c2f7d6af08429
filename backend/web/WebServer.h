#pragma once

#include <map>
#include <string>
#include <vector>

#include "backend/web/Endpoint.h"
#include "engine/web/Http.h"
#include "game/net/protocol/ServerRecords.h"

// This folder is the web server: one file of endpoints for each topic, written with Endpoint.h.

namespace backend {

// The game web server: it signs players in, tells them their profile and the static documents, and approves what they
// want to buy or change. It finds the endpoint and checks the session; the answers are those of the topics beside it.
class WebServer {
 public:
  explicit WebServer(Backend& backend);

  // `target` is the address from its path on, `form` the body of a POST. Without a caller it is this process that asks.
  engine::HttpReply Answer(const std::string& target, const std::string& form, const std::string& caller = {});
  // Counts one more account that comes from there. A household shares one address, and a machine has its own servers.
  bool MayMakeAccount(const std::string& caller);

  std::vector<JSON_SrvItem> servers;  // as a login lists them
  std::string address;                // "host:port", once it listens

 private:
  std::string Serve(std::string_view target, const std::string& form, const std::string& caller);
  const web::Endpoint& Find(std::string_view path, web::Request& request) const;

  Backend& _backend;
  struct Counts {
    int asked = 0, denied = 0, answered = 0;
  };
  Counts _counts;                                                // for the faults that come like clockwork
  std::map<std::string, double> _accountsUntil;                  // by address: when all that it has made are forgotten
  std::map<std::string, web::Endpoint, std::less<>> _endpoints;  // by path
};

}  // namespace backend
