#include "backend/HttpListener.h"

#include <deque>
#include <future>
#include <mutex>
#include <thread>

// As the library was built.
#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>

#include "engine/base/Parse.h"

using namespace engine;

namespace backend {

struct HttpListener::Listening {
  struct Waiting {
    std::string target, body;
    std::promise<HttpReply> reply;
  };

  // On a thread of the library's.
  void Serve(const httplib::Request& request, httplib::Response& response) {
    std::future<HttpReply> waiting;
    {
      const std::lock_guard lock(mutex);
      if (isOver) return BreakOff(response);
      requests.push_back({request.target, request.body, {}});
      waiting = requests.back().reply.get_future();
    }
    HttpReply reply;
    try {
      reply = waiting.get();
    } catch (const std::future_error&) {
      return BreakOff(response);
    }
    std::this_thread::sleep_for(std::chrono::duration<float>(reply.delaySeconds));
    if (reply.status == 0) return BreakOff(response);
    response.status = reply.status;
    // The library packs the bare type as tightly as it can, which takes longer than any local network.
    response.set_content(reply.body, "application/json; charset=utf-8");
  }

  // The library would read a body of any size into memory, and unpack it. The game's are short forms.
  static httplib::Server::HandlerResponse RefuseLargeBody(const httplib::Request& request,
                                                          httplib::Response& response) {
    constexpr int kLargestBody = 64 * 1024, kTooLarge = 413;
    const int size = ParseNumber<int>(request.get_header_value("Content-Length")).value_or(-1);
    const bool isPlain = !request.has_header("Content-Encoding") && !request.has_header("Transfer-Encoding");
    if (request.method == "GET" || (isPlain && size >= 0 && size <= kLargestBody)) {
      return httplib::Server::HandlerResponse::Unhandled;
    }
    response.status = kTooLarge;
    return httplib::Server::HandlerResponse::Handled;
  }

  // Announces more than it sends.
  static void BreakOff(httplib::Response& response) {
    response.set_content_provider(1, "text/plain", [](size_t, size_t, httplib::DataSink&) { return false; });
  }

  httplib::Server server;
  socket_t socket = INVALID_SOCKET;  // the one that it listens on
  std::thread thread;
  std::mutex mutex;  // guards what follows
  std::deque<Waiting> requests;
  bool isOver = false;
};

HttpListener::HttpListener(const std::string& address, int port, Answer answer)
    : _listening(std::make_unique<Listening>()), _answer(std::move(answer)) {
  httplib::Server& server = _listening->server;
  const auto serve = [listening = _listening.get()](const httplib::Request& request, httplib::Response& response) {
    listening->Serve(request, response);
  };
  server.set_pre_routing_handler(&Listening::RefuseLargeBody);
  server.Get(".*", serve);
  server.Post(".*", serve);
  server.set_keep_alive_max_count(1);  // it would wait for more before it stops
  // By default a second server would share the port, and get every other request.
  server.set_socket_options([listening = _listening.get()](socket_t socket) {
    listening->socket = socket;
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  if (port == 0) {
    _port = std::max(server.bind_to_any_port(address), 0);
  } else {
    _port = server.bind_to_port(address, port) ? port : 0;
  }
  if (_port != 0) {
    // The library lets five callers wait, and a sixth tries again after a second. A client asks for all new documents
    // at once.
    listen(_listening->socket, SOMAXCONN);
    _listening->thread = std::thread([&server] { server.listen_after_bind(); });
  }
}

HttpListener::~HttpListener() {
  {
    const std::lock_guard lock(_listening->mutex);
    _listening->isOver = true;
    _listening->requests.clear();
  }
  if (!_listening->thread.joinable()) return;
  // Before it runs, it cannot be stopped.
  while (!_listening->server.is_running()) std::this_thread::yield();
  _listening->server.stop();
  _listening->thread.join();
}

void HttpListener::Service() {
  std::deque<Listening::Waiting> requests;
  {
    const std::lock_guard lock(_listening->mutex);
    requests.swap(_listening->requests);
  }
  for (Listening::Waiting& request : requests) request.reply.set_value(_answer(request.target, request.body));
}

}  // namespace backend
