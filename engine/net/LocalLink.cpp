#include <map>
#include <random>

#include "engine/base/Time.h"
#include "engine/net/Link.h"
#include "engine/net/Server.h"

namespace engine {

namespace {

class LocalLinkListener;

std::map<std::string, LocalLinkListener*>& OpenListeners() {
  static std::map<std::string, LocalLinkListener*> listeners;
  return listeners;
}

// One direction of a link: the messages in transit.
struct Direction {
  struct Message {
    double arrival;  // seconds on the real clock
    std::string bytes;
  };
  std::deque<Message> messages;
  size_t bytes = 0;  // total size of `messages`
  double lastArrival = 0;
  double endArrival = -1;  // when the other end notices that this end has closed the link; negative: it is still open
};

// The state shared by both ends of a link.
struct SharedState {
  std::shared_ptr<NetworkFaults> faults;
  std::mt19937 random{1};  // fixed seed, so that a failing test can be repeated
  Direction directions[2];

  bool IsHit(double share) { return share > 0 && std::uniform_real_distribution<>()(random) < share; }
};

class LocalLink : public Link {
 public:
  // The client is end 0, the server end 1.
  LocalLink(std::shared_ptr<SharedState> shared, int end, std::weak_ptr<std::function<void()>> serve)
      : _shared(std::move(shared)),
        _in(_shared->directions[1 - end]),
        _out(_shared->directions[end]),
        _serve(std::move(serve)) {}
  ~LocalLink() override { Close(); }

  void Poll() override {
    if (const auto serve = _serve.lock()) (*serve)();
  }
  State GetState() const override {
    const bool isOver = !_shared->faults->isCut && _in.endArrival >= 0 && _in.endArrival <= Time::RealSinceStart();
    return isOver && _in.messages.empty() ? State::Closed : State::Open;
  }
  bool Receive(std::string& message) override {
    if (_shared->faults->isCut || _in.messages.empty()) return false;
    if (_in.messages.front().arrival > Time::RealSinceStart()) return false;
    message = std::move(_in.messages.front().bytes);
    _in.messages.pop_front();
    _in.bytes -= message.size();
    return true;
  }
  void Send(std::string_view message, bool isReliable, uint8_t) override {
    const NetworkFaults& faults = *_shared->faults;
    if (_out.endArrival >= 0) return;
    double arrival = Time::RealSinceStart() + faults.delay;
    if (faults.jitter > 0) arrival += std::uniform_real_distribution(-faults.jitter, faults.jitter)(_shared->random);
    if (!isReliable && (faults.isCut || _shared->IsHit(faults.loss))) return;
    // A lost reliable message arrives later, because it is resent when its acknowledgement is overdue.
    while (isReliable && _shared->IsHit(std::min(faults.loss, 0.9))) arrival += 2 * faults.delay;
    std::string bytes(message);
    if (_shared->IsHit(faults.damage)) bytes[_shared->random() % bytes.size()] ^= 1 << _shared->random() % 8;
    _out.lastArrival = std::max(_out.lastArrival, arrival);
    _out.bytes += bytes.size();
    _out.messages.push_back({_out.lastArrival, std::move(bytes)});
  }
  void Flush() override {}
  size_t Backlog() const override { return _out.bytes; }
  void Close() override {
    if (_out.endArrival >= 0) return;
    _out.endArrival = std::max(_out.lastArrival, Time::RealSinceStart() + _shared->faults->delay);
  }
  bool IsPrivate() const override { return true; }

 private:
  std::shared_ptr<SharedState> _shared;
  Direction& _in;
  Direction& _out;
  std::weak_ptr<std::function<void()>> _serve;  // runs the server; set only at the client's end
};

class LocalLinkListener : public LinkListener {
 public:
  LocalLinkListener(const std::string& address, std::shared_ptr<NetworkFaults> faults, std::function<void()> serve)
      : _address(address),
        _faults(std::move(faults)),
        _serve(std::make_shared<std::function<void()>>(std::move(serve))) {
    OpenListeners()[address] = this;
  }
  ~LocalLinkListener() override { OpenListeners().erase(_address); }

  std::unique_ptr<Link> Accept() override {
    if (_waiting.empty()) return nullptr;
    std::unique_ptr<Link> link = std::move(_waiting.front());
    _waiting.pop_front();
    return link;
  }
  std::unique_ptr<Link> Connect() {
    const auto shared = std::make_shared<SharedState>();
    shared->faults = _faults;
    _waiting.push_back(std::make_unique<LocalLink>(shared, 1, std::weak_ptr<std::function<void()>>()));
    return std::make_unique<LocalLink>(shared, 0, _serve);
  }

 private:
  std::string _address;
  std::shared_ptr<NetworkFaults> _faults;
  std::shared_ptr<std::function<void()>> _serve;
  std::deque<std::unique_ptr<Link>> _waiting;
};

}  // namespace

std::unique_ptr<Link> OpenLocalLink(const std::string& address) {
  const auto listener = OpenListeners().find(address);
  if (listener != OpenListeners().end()) return listener->second->Connect();
  const auto shared = std::make_shared<SharedState>();
  shared->faults = std::make_shared<NetworkFaults>();
  shared->directions[1].endArrival = 0;
  return std::make_unique<LocalLink>(shared, 0, std::weak_ptr<std::function<void()>>());
}

std::unique_ptr<LinkListener> OpenLocalListener(const std::string& address, std::shared_ptr<NetworkFaults> faults,
                                                std::function<void()> serve) {
  if (OpenListeners().contains(address)) return nullptr;
  return std::make_unique<LocalLinkListener>(address, std::move(faults), std::move(serve));
}

}  // namespace engine
