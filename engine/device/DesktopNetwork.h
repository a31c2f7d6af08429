#pragma once

#include "engine/device/Network.h"

namespace engine {

class DesktopNetwork : public Network {
 public:
  NetworkKind Reachability() const override;
  bool HasIpv6() const override;
  std::string OwnAddress() const override;
  std::unique_ptr<PingRequest> StartPing(const std::string& ipv4) const override;
};

}  // namespace engine
