#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/web/Http.h"

namespace backend {

// Takes web requests at an address of this machine. They wait until Service answers them, so that the servers' data
// stays with one thread.
class HttpListener {
 public:
  // Gets the address from its path on, and the body.
  using Answer = std::function<engine::HttpReply(const std::string& target, const std::string& body)>;

  // Port 0 lets the system choose one.
  HttpListener(const std::string& address, int port, Answer answer);
  ~HttpListener();

  int Port() const { return _port; }  // 0: it was taken
  void Service();

 private:
  struct Listening;
  std::unique_ptr<Listening> _listening;
  Answer _answer;
  int _port;
};

}  // namespace backend
