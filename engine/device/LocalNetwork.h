#pragma once

#include <memory>
#include <string>

#include "engine/device/DesktopNetwork.h"

namespace engine {

// The network of a game whose servers run on the same machine: always connected, even without the internet. Tests may
// disconnect it.
class LocalNetwork : public DesktopNetwork {
 public:
  NetworkKind kind = NetworkKind::Local;
  bool hasIpv6 = DesktopNetwork::HasIpv6();
  bool answersPings = true;

  NetworkKind Reachability() const override { return kind; }
  bool HasIpv6() const override { return hasIpv6; }
  std::unique_ptr<PingRequest> StartPing(const std::string&) const override {
    return std::make_unique<LocalPing>(answersPings);
  }

 private:
  class LocalPing : public PingRequest {
   public:
    explicit LocalPing(bool isAnswered) : _isAnswered(isAnswered) {}
    bool IsDone() override { return _isAnswered; }
    int Milliseconds() const override { return _isAnswered ? 0 : -1; }

   private:
    const bool _isAnswered;
  };
};

}  // namespace engine
