#pragma once

#include <map>
#include <string>
#include <vector>

#include "backend/web/Endpoint.h"
#include "engine/web/Http.h"
#include "game/net/protocol/ServerRecords.h"

// This folder is the web server, with one file of endpoints for each topic. See Endpoint.h.

namespace backend {

// The game's web server. It signs players in, sends profiles and static documents, and approves purchases and other
// changes. This class checks the session and finds the endpoint for a request. The endpoints are in the other files of
// this folder, and write the replies.
class WebServer {
 public:
  explicit WebServer(Backend& backend);

  // Replies to a request. `target` is the URL from its path on, `form` the body of a POST. An empty `caller` stands for
  // this process.
  engine::HttpReply Answer(const std::string& target, const std::string& form, const std::string& caller = {});
  // Returns whether one more account may be made from this address, and counts it. The limit allows for a household
  // that shares one address, and does not apply to this machine.
  bool MayMakeAccount(const std::string& caller);

  std::vector<JSON_SrvItem> servers;  // the list of servers that each login returns
  std::string address;                // "host:port"; empty if the server is not in the network

 private:
  std::string Serve(std::string_view target, const std::string& form, const std::string& caller);
  const web::Endpoint& Find(std::string_view path, web::Request& request) const;

  Backend& _backend;
  struct Counts {
    int asked = 0, denied = 0, answered = 0;
  };
  Counts _counts;                                // numbers of requests, to find every n-th one for simulated faults
  std::map<std::string, double> _accountsUntil;  // rate limit for new accounts by address; see MayMakeAccount
  std::map<std::string, web::Endpoint, std::less<>> _endpoints;  // by path
};

}  // namespace backend
