#include "backend/HttpListener.h"

#include <chrono>
#include <deque>

// Must match the options with which the library was built.
#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>

#include "engine/base/Parse.h"
#include "engine/net/Socket.h"

using namespace engine;

namespace backend {

namespace {

using CallClock = std::chrono::steady_clock;

constexpr size_t kMaxHeaderSize = 12 * 1024, kMaxBodySize = 64 * 1024;
constexpr auto kCallTimeout = std::chrono::seconds(15);  // time limit for a request, and again for its response
constexpr size_t kMaxCalls = 256;

// One connection with one request. The library reads and writes these buffers instead of the socket.
struct WebCall final : httplib::Stream {
  explicit WebCall(Socket socket) : line(std::move(socket)) {}

  bool is_readable() const override { return true; }
  bool is_writable() const override { return true; }
  ssize_t read(char* bytes, size_t size) override {
    const size_t count = request.copy(bytes, size, readUntil);
    readUntil += count;
    wantsMore |= count == 0;
    return count > 0 ? static_cast<ssize_t>(count) : -1;
  }
  ssize_t write(const char* bytes, size_t size) override { return reply.append(bytes, size), size; }
  void get_remote_ip_and_port(std::string& ip, int&) const override { ip = line.PeerAddress(); }
  void get_local_ip_and_port(std::string&, int&) const override {}
  // a dummy, because the library refuses real handles that are too large for select()
  socket_t socket() const override { return 0; }

  // Returns whether more data has arrived.
  bool Receive() {
    const size_t before = request.size();
    for (char part[4096]; request.size() <= kMaxHeaderSize + kMaxBodySize;) {
      const ssize_t count = recv(line.Handle(), part, sizeof part, 0);
      if (count <= 0) {
        isOver = request.size() == before && (count == 0 || errno != EAGAIN);
        break;
      }
      request.append(part, count);
    }
    return request.size() > before;
  }
  void SendReply() {
    const ssize_t sent = send(line.Handle(), reply.data(), reply.size(), MSG_NOSIGNAL);
    if (sent > 0) reply.erase(0, sent);
    isOver = reply.empty() || (sent < 0 && errno != EAGAIN);
  }

  Socket line;
  std::string request, reply;
  size_t readUntil = 0;
  bool wantsMore = false, isAnswered = false, isOver = false;
  // When the time limit starts. At first, this is when the connection was accepted. Once the request is handled, it is
  // when the response may be sent, which a simulated fault can delay.
  CallClock::time_point since = CallClock::now();
};

}  // namespace

class HttpListener::Listening : httplib::Server {
 public:
  Listening(Socket door, Answer answer) : _listener(std::move(door)), _answer(std::move(answer)) {
    const auto serve = [this](const httplib::Request& request, httplib::Response& response) {
      _reply = _answer(request.target, request.body, request.remote_addr);
      response.status = _reply.status;
      // Without the charset, the library would compress the response at the highest level, which takes longer than
      // sending it over a local network.
      response.set_content(_reply.body, "application/json; charset=utf-8");
    };
    set_pre_routing_handler(&RefuseUnusualRequest);
    Get(".*", serve);
    Post(".*", serve);
  }

  void Service() {
    // Limits the new connections per call. Otherwise they could fill the list and close older connections that were
    // never served.
    for (size_t taken = 0; taken < kMaxCalls / 2; ++taken) {
      std::optional<Socket> caller = _listener.Accept();
      if (!caller) break;
      _calls.push_back(std::make_unique<WebCall>(std::move(*caller)));
    }
    for (const std::unique_ptr<WebCall>& call : _calls) {
      if (!call->isAnswered && call->Receive()) TryToAnswer(*call);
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
  void TryToAnswer(WebCall& call) {
    if (call.request.find("\r\n\r\n") > kMaxHeaderSize) {
      call.isOver = call.request.size() > kMaxHeaderSize;
      return;
    }
    _reply = {.status = -1};
    call.readUntil = 0;
    call.wantsMore = false;
    bool isClosed = false;
    process_request(call, true, isClosed, nullptr);
    if (call.wantsMore) return call.reply.clear();
    if (_reply.status == 0) call.reply.clear();  // simulated fault: closes the connection without a response
    call.isAnswered = true;
    call.since = CallClock::now() + std::chrono::milliseconds(static_cast<int>(_reply.delaySeconds * 1000));
  }

  // Refuses what the game never sends: large or compressed bodies, which the library would unpack to any size, and
  // requests for ranges, because the library would repeat the reply for each range.
  static HandlerResponse RefuseUnusualRequest(const httplib::Request& request, httplib::Response& response) {
    constexpr int kBodyTooLarge = 413, kRangeNotSatisfiable = 416;
    if (request.has_header("Range")) {
      response.status = kRangeNotSatisfiable;
      return HandlerResponse::Handled;
    }
    const std::optional<size_t> size = ParseNumber<size_t>(request.get_header_value("Content-Length"));
    const bool isPlain = !request.has_header("Content-Encoding") && !request.has_header("Transfer-Encoding");
    if (request.method == "GET" || (isPlain && size && *size <= kMaxBodySize)) return HandlerResponse::Unhandled;
    response.status = kBodyTooLarge;
    return HandlerResponse::Handled;
  }

  const Socket _listener;
  const Answer _answer;
  std::deque<std::unique_ptr<WebCall>> _calls;  // oldest first
  HttpReply _reply;                             // the reply to the request in progress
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
