/*
 * Starts a ping to each address on construction and is then polled, with the fastest reply so far
 * as the result.
 */
#include "game/rooms/discovery/Ping.h"

#include <algorithm>

#include "engine/base/Log.h"

using engine::Log;

Ping::Ping(const std::vector<std::string>& addresses) {
  for (const std::string& address : addresses) {
    _list.push_back({address, engine::Network::Get().StartPing(address)});
  }
}

bool Ping::IsDone() {
  return _list.empty() ||
         std::ranges::any_of(_list, [](const PendingPing& question) { return question.ping->IsDone(); });
}

int Ping::Time() {
  const PendingPing* fastest = nullptr;
  for (const PendingPing& question : _list) {
    if (!question.ping->IsDone()) continue;
    if (!fastest || question.ping->Milliseconds() < fastest->ping->Milliseconds()) fastest = &question;
  }
  // IsDone is also true for an empty list, so -1 is possible even after it has returned true.
  if (!fastest) return -1;
  Log::Info("[Ping] time: {0} ip: {1}", fastest->ping->Milliseconds(), fastest->address);
  return fastest->ping->Milliseconds();
}
