#include <arpa/inet.h>
#include <netinet/tcp.h>

#include <array>

#include "engine/net/AddressLookup.h"
#include "engine/net/Link.h"
#include "engine/net/Socket.h"
#include "engine/wire/Bytes.h"

namespace engine {

namespace {

// A link over TCP. Each message is preceded by its length.
class TcpLink : public Link {
 public:
  TcpLink(const std::string& host, uint16_t port) : _socket(-1), _lookup(std::make_unique<AddressLookup>(host, port)) {}
  explicit TcpLink(Socket socket)
      : _socket(std::move(socket)), _state(State::Open), _maxIncomingSize(kMaxClientMessageSize) {
    Prepare();
  }

  void Poll() override {
    if (_state == State::Opening) ContinueOpening();
    if (_state != State::Open) return;
    ReadAll();
    Flush();
  }
  State GetState() const override { return _state; }

  bool Receive(std::string& message) override {
    const std::string_view rest = std::string_view(_in).substr(_inRead);
    if (rest.size() < kHeadSize) return false;
    const uint32_t size = ByteReader(rest).Read<uint32_t>();
    if (size > _maxIncomingSize) {
      _in.clear();
      _inRead = 0;
      _state = State::Closed;
      return false;
    }
    if (rest.size() < kHeadSize + size) return false;
    message = rest.substr(kHeadSize, size);
    _inRead += kHeadSize + size;
    return true;
  }

  void Send(std::string_view message, bool, uint8_t) override {
    const uint32_t head = SwapBigEndian(static_cast<uint32_t>(message.size()));
    _out.append(reinterpret_cast<const char*>(&head), kHeadSize).append(message);
  }

  void Flush() override {
    while (_state == State::Open && _outSent < _out.size()) {
      const ssize_t sent = send(_socket.Handle(), _out.data() + _outSent, _out.size() - _outSent, MSG_NOSIGNAL);
      if (sent < 0) {
        if (errno != EAGAIN) _state = State::Closed;
        return;
      }
      _outSent += sent;
    }
    _out.clear();
    _outSent = 0;
    if (_isClosing) shutdown(_socket.Handle(), SHUT_WR);
  }

  size_t Backlog() const override { return _out.size() - _outSent; }

  void Close() override {
    _isClosing = true;
    if (_state == State::Opening) _state = State::Closed;
    Flush();
  }

  int Handle() const override { return _state == State::Closed ? -1 : _socket.Handle(); }

  bool IsPrivate() const override {
    union {
      sockaddr_in v4;
      sockaddr_in6 v6{};
    } address;
    socklen_t size = sizeof address;
    getpeername(_socket.Handle(), reinterpret_cast<sockaddr*>(&address), &size);
    if (address.v6.sin6_family == AF_INET6) return IN6_IS_ADDR_LOOPBACK(&address.v6.sin6_addr);
    return ntohl(address.v4.sin_addr.s_addr) >> 24 == 127;
  }

 private:
  static constexpr size_t kHeadSize = sizeof(uint32_t);

  void Prepare() {
    const int yes = 1;
    setsockopt(_socket.Handle(), IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  }

  bool StartTo(int family, const auto* address) {
    if (!address) return false;
    _socket = Socket(family, SOCK_STREAM);
    Prepare();
    return _socket.Connect(*address) || errno == EINPROGRESS;
  }

  void ContinueOpening() {
    if (_lookup) {
      if (!_lookup->IsDone()) return;
      const std::unique_ptr<AddressLookup> lookup = std::move(_lookup);
      const bool isStarted = StartTo(AF_INET, lookup->Address()) || StartTo(AF_INET6, lookup->AddressV6());
      if (!isStarted) _state = State::Closed;
      if (!isStarted) return;
    }
    const std::optional<int> error = _socket.ConnectResult();
    if (!error) return;
    _state = *error == 0 ? State::Open : State::Closed;
  }

  void ReadAll() {
    _in.erase(0, _inRead);
    _inRead = 0;
    std::array<char, 16384> part;
    // Stop reading when the buffer contains more than one message of maximum size. The system keeps the rest until the
    // caller has taken a message.
    while (_in.size() <= kHeadSize + _maxIncomingSize) {
      const ssize_t read = recv(_socket.Handle(), part.data(), part.size(), 0);
      if (read <= 0) {
        if (read == 0 || errno != EAGAIN) _state = State::Closed;
        return;
      }
      _in.append(part.data(), read);
    }
  }

  Socket _socket;
  std::unique_ptr<AddressLookup> _lookup;  // null after the address was found
  State _state = State::Opening;
  size_t _maxIncomingSize = kMaxMessageSize;  // maximum size of an incoming message
  bool _isClosing = false;
  std::string _in, _out;
  size_t _inRead = 0, _outSent = 0;
};

class TcpLinkListener : public LinkListener {
 public:
  explicit TcpLinkListener(Socket socket) : _socket(std::move(socket)) {}
  std::unique_ptr<Link> Accept() override {
    std::optional<Socket> client = _socket.Accept();
    return client ? std::make_unique<TcpLink>(std::move(*client)) : nullptr;
  }
  int Handle() const override { return _socket.Handle(); }

 private:
  Socket _socket;
};

}  // namespace

std::unique_ptr<Link> OpenTcpLink(const std::string& host, uint16_t port) {
  return std::make_unique<TcpLink>(host, port);
}

std::unique_ptr<LinkListener> OpenTcpListener(const std::string& host, uint16_t& port) {
  std::optional<Socket> socket = Socket::Listen(host, port);
  return socket ? std::make_unique<TcpLinkListener>(std::move(*socket)) : nullptr;
}

}  // namespace engine
