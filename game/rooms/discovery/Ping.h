#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/device/Network.h"

// Asks several IPv4 addresses at once whether the world can be reached. Dropping it ends the question.
class Ping {
 public:
  explicit Ping(const std::vector<std::string>& addresses);

  // As soon as one has answered, or at once when there is nobody to ask.
  bool IsDone();
  // Milliseconds of the fastest answer so far; -1 without any.
  int Time();

 private:
  struct Question {
    std::string address;
    std::unique_ptr<engine::PingRequest> ping;
  };
  std::vector<Question> _list;
};
