#pragma once

namespace engine {

// Tells a client where something has come. The system answers for all of its sockets together, which is much quicker
// than asking each in turn: nearly always, nothing has.
class Arrivals {
 public:
  Arrivals() = default;  // of no socket: something may always have come
  explicit Arrivals(int socket);
  // False: neither a byte nor the connection's end waits, or only for a millisecond.
  bool Any() const;

 private:
  int _socket = -1;
};

}  // namespace engine
