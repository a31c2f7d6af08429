#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/web/Http.h"

namespace backend {

// Takes web requests at an address of this machine. It waits for no caller: each has a small buffer and a deadline, so
// that the slow and the hostile hold nobody up.
class HttpListener {
 public:
  // Gets the address from its path on, and the body.
  using Answer = std::function<engine::HttpReply(const std::string& target, const std::string& body)>;

  // Port 0 lets the system choose one.
  HttpListener(const std::string& address, int port, Answer answer);
  ~HttpListener();

  int Port() const { return _port; }  // 0: it was taken
  // Reads what has come, answers the requests that are whole, and sends what the callers take.
  void Service();

 private:
  class Listening;
  std::unique_ptr<Listening> _listening;
  int _port = 0;
};

}  // namespace backend
