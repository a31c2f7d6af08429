#include "backend/LineReader.h"

#include <poll.h>
#include <unistd.h>

namespace backend {

std::optional<std::string> LineReader::Read(int milliseconds) {
  size_t end;
  while ((end = _received.find('\n')) == std::string::npos) {
    pollfd input{.fd = _handle, .events = POLLIN, .revents = 0};
    if (poll(&input, 1, milliseconds) <= 0) return std::nullopt;
    char bytes[256];
    const ssize_t count = read(_handle, bytes, sizeof bytes);
    if (count <= 0) {
      _handle = -1;
      return std::nullopt;
    }
    _received.append(bytes, static_cast<size_t>(count));
  }
  const std::string line = _received.substr(0, end);
  _received.erase(0, end + 1);
  return line;
}

}  // namespace backend
