#pragma once

#include <optional>
#include <string>

namespace backend {

// Takes whole lines from a terminal, a pipe or a socket, which somebody else closes.
class LineReader {
 public:
  explicit LineReader(int handle) : _handle(handle) {}

  // The next line without its end. Waits so long for more of it, also when the other side has closed.
  std::optional<std::string> Read(int milliseconds);
  bool IsOpen() const { return _handle >= 0; }
  int Handle() const { return _handle; }

 private:
  int _handle;  // -1 once the other side has closed
  std::string _taken;
};

}  // namespace backend
