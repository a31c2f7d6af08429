#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/web/Http.h"

namespace backend {

// Takes web requests at an address of this machine. It waits for no caller: each has a small buffer and a deadline, so
// that the slow and the hostile hold nobody up.
class HttpListener {
 public:
  // Gets the address from its path on, the body, and the caller's own address.
  using Answer =
      std::function<engine::HttpReply(const std::string& target, const std::string& body, const std::string& caller)>;

  // Port 0 lets the system choose one.
  HttpListener(const std::string& address, int port, Answer answer);
  ~HttpListener();

  int Port() const { return _port; }  // 0: it was taken
  // Reads what has come, answers the requests that are whole, and sends what the callers take.
  void Service();
  // As of a realtime server.
  std::vector<int> Handles() const;
  int MSecToNextService() const;

 private:
  class Listening;
  std::unique_ptr<Listening> _listening;
  int _port = 0;
};

}  // namespace backend
