#include "backend/HttpListener.h"

#include <boost/asio/buffer.hpp>
#include <boost/beast/http.hpp>
#include <chrono>
#include <deque>

#include "engine/base/Format.h"
#include "engine/net/Socket.h"

using namespace engine;
namespace http = boost::beast::http;

namespace backend {

namespace {

using CallClock = std::chrono::steady_clock;

constexpr size_t kMaxHeaderSize = 12 * 1024, kMaxBodySize = 64 * 1024;
constexpr auto kCallTimeout = std::chrono::seconds(15);  // time limit for a request, and again for its response
constexpr size_t kMaxCalls = 256;

// The status for a request that the parser refuses.
http::status StatusOf(const boost::system::error_code& error) {
  if (error == http::error::header_limit) return http::status::request_header_fields_too_large;
  if (error == http::error::body_limit) return http::status::payload_too_large;
  return http::status::bad_request;
}

// One connection with one request.
struct WebCall {
  explicit WebCall(Socket socket) : line(std::move(socket)) {
    parser.header_limit(kMaxHeaderSize);
    parser.body_limit(kMaxBodySize);
    parser.eager(true);  // parses the body together with the header
  }

  // Parses the data that has arrived. Returns the status as soon as the request can be answered: 200 if it is complete,
  // or an error if the game never sends such a request.
  std::optional<http::status> Receive() {
    for (char part[4096];;) {
      const ssize_t count = recv(line.Handle(), part, sizeof part, 0);
      if (count <= 0) {
        isOver = count == 0 || errno != EAGAIN;
        return std::nullopt;
      }
      _unparsed.append(part, count);
      boost::system::error_code error;
      _unparsed.erase(0, parser.put(boost::asio::buffer(_unparsed), error));
      if (error && error != http::error::need_more) return StatusOf(error);
      if (!parser.is_header_done()) continue;
      const http::status status = StatusOfHeader();
      if (status != http::status::ok || parser.is_done()) return status;
    }
  }
  void SendReply() {
    const ssize_t sent = send(line.Handle(), reply.data(), reply.size(), MSG_NOSIGNAL);
    if (sent > 0) reply.erase(0, sent);
    isOver = reply.empty() || (sent < 0 && errno != EAGAIN);
  }

  Socket line;
  http::request_parser<http::string_body> parser;
  std::string reply;
  bool isAnswered = false, isOver = false;
  // When the time limit starts. At first, this is when the connection was accepted. Once the request is handled, it is
  // when the response may be sent, which a simulated fault can delay.
  CallClock::time_point since = CallClock::now();

 private:
  // Refuses what the game never sends, without waiting for the body. The parser's limits do not apply to the number of
  // chunks and to the fields after them, so a body must come in one piece.
  http::status StatusOfHeader() const {
    const auto& request = parser.get();
    const bool isPost = request.method() == http::verb::post;
    if (!isPost && request.method() != http::verb::get) return http::status::method_not_allowed;
    const bool isPlain = !parser.chunked() && request.count(http::field::content_encoding) == 0;
    return isPlain && (!isPost || parser.content_length()) ? http::status::ok : http::status::payload_too_large;
  }

  std::string _unparsed;
};

}  // namespace

class HttpListener::Listening {
 public:
  Listening(Socket door, Answer answer) : _listener(std::move(door)), _answer(std::move(answer)) {}

  void Service() {
    // Limits the new connections per call. Otherwise they could fill the list and close older connections that were
    // never served.
    for (size_t taken = 0; taken < kMaxCalls / 2; ++taken) {
      std::optional<Socket> caller = _listener.Accept();
      if (!caller) break;
      _calls.push_back(std::make_unique<WebCall>(std::move(*caller)));
    }
    for (const std::unique_ptr<WebCall>& call : _calls) {
      if (!call->isAnswered) {
        if (const std::optional<http::status> status = call->Receive()) Reply(*call, *status);
      }
      const auto now = CallClock::now();
      if (call->isAnswered && now >= call->since) call->SendReply();
      call->isOver |= now - call->since > kCallTimeout;
    }
    std::erase_if(_calls, [](const auto& call) { return call->isOver; });
    while (_calls.size() > kMaxCalls) _calls.pop_front();
  }

  std::vector<int> Handles() const {
    std::vector<int> handles{_listener.Handle()};
    for (const std::unique_ptr<WebCall>& call : _calls) {
      if (!call->isAnswered) handles.push_back(call->line.Handle());
    }
    return handles;
  }
  int MSecToNextService() const {
    constexpr int kSendingMSec = 2, kIdleMSec = 1000;
    return std::ranges::any_of(_calls, [](const auto& call) { return call->isAnswered; }) ? kSendingMSec : kIdleMSec;
  }

 private:
  void Reply(WebCall& call, http::status status) {
    HttpReply reply{.status = static_cast<int>(status)};
    if (status == http::status::ok) {
      const auto& request = call.parser.get();
      reply = _answer(std::string(request.target()), request.body(), call.line.PeerAddress());
    }
    if (reply.status != 0) {  // 0: a simulated fault closes the connection without a response
      const std::string reason(http::obsolete_reason(static_cast<http::status>(reply.status)));
      call.reply =
          Format("HTTP/1.1 {0} {1}\r\nContent-Type: application/json; charset=utf-8\r\n", reply.status, reason) +
          Format("Content-Length: {0}\r\nConnection: close\r\n\r\n", reply.body.size()) + reply.body;
    }
    call.isAnswered = true;
    call.since = CallClock::now() + std::chrono::milliseconds(static_cast<int>(reply.delaySeconds * 1000));
  }

  const Socket _listener;
  const Answer _answer;
  std::deque<std::unique_ptr<WebCall>> _calls;  // oldest first
};

HttpListener::HttpListener(const std::string& address, int port, Answer answer) {
  auto taken = static_cast<uint16_t>(port);
  std::optional<Socket> door = Socket::Listen(address, taken);
  if (!door) return;
  _listening = std::make_unique<Listening>(std::move(*door), std::move(answer));
  _port = taken;
}

HttpListener::~HttpListener() = default;

void HttpListener::Service() {
  if (_listening) _listening->Service();
}

std::vector<int> HttpListener::Handles() const {
  return _listening ? _listening->Handles() : std::vector<int>();
}

int HttpListener::MSecToNextService() const {
  return _listening ? _listening->MSecToNextService() : std::numeric_limits<int>::max();
}

}  // namespace backend
