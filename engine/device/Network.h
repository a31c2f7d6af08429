#pragma once

#include <memory>
#include <string>

#include "engine/device/Service.h"

namespace engine {

ENGINE_ENUM(NetworkKind, uint8_t, None, Carrier, Local);

// One question whether an address answers. Polled; dropping it ends it.
class PingRequest {
 public:
  virtual ~PingRequest() = default;
  virtual bool IsDone() = 0;
  virtual int Milliseconds() const = 0;  // -1 until it is done
};

// The device's own view of the networks that it is in.
class Network : public Service<Network> {
 public:
  virtual NetworkKind Reachability() const { return NetworkKind::None; }
  virtual bool HasIpv6() const { return false; }
  virtual std::string OwnAddress() const { return {}; }  // empty without a network
  virtual std::unique_ptr<PingRequest> StartPing(const std::string& ipv4) const;
};

}  // namespace engine
