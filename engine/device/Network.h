#pragma once

#include <memory>
#include <string>

#include "engine/device/Service.h"

namespace engine {

ENGINE_ENUM(NetworkKind, uint8_t, None, Carrier, Local);

// Checks whether an address replies. Poll IsDone. Destroying the request cancels it.
class PingRequest {
 public:
  virtual ~PingRequest() = default;
  virtual bool IsDone() = 0;
  virtual int Milliseconds() const = 0;  // -1 until done
};

// The device's network connections.
class Network : public Service<Network> {
 public:
  virtual NetworkKind Reachability() const { return NetworkKind::None; }
  virtual bool HasIpv6() const { return false; }
  virtual std::string OwnAddress() const { return {}; }  // empty if not connected
  virtual std::unique_ptr<PingRequest> StartPing(const std::string& ipv4) const;
};

}  // namespace engine
