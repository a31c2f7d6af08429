#pragma once

#include <optional>
#include <string>

namespace backend {

// Reads whole lines from a terminal, pipe or socket. The caller closes the handle.
class LineReader {
 public:
  explicit LineReader(int handle) : _handle(handle) {}

  // Returns the next line without its line break, or nothing if none arrives within `milliseconds`. Also waits for this
  // time if the other side has already closed.
  std::optional<std::string> Read(int milliseconds);
  bool IsOpen() const { return _handle >= 0; }
  int Handle() const { return _handle; }

 private:
  int _handle;  // -1 once the other side has closed
  std::string _received;
};

}  // namespace backend
