#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/web/Http.h"

namespace backend {

// Accepts HTTP requests at an address of this machine. It never blocks: each connection has a small buffer and a
// deadline, so slow and hostile clients delay nobody.
class HttpListener {
 public:
  // Handles a request and returns the response. Gets the URL without the server's name, the body, and the client's
  // address.
  using Answer =
      std::function<engine::HttpReply(const std::string& target, const std::string& body, const std::string& caller)>;

  // Port 0: the system chooses one.
  HttpListener(const std::string& address, int port, Answer answer);
  ~HttpListener();

  int Port() const { return _port; }  // 0: the port was taken
  // Receives data, handles complete requests, and sends responses.
  void Service();
  // The sockets to wait on for incoming data, see engine::WaitForAny.
  std::vector<int> Handles() const;
  int MSecToNextService() const;

 private:
  class Listening;
  std::unique_ptr<Listening> _listening;
  int _port = 0;
};

}  // namespace backend
