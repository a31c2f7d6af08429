#include "game/net/realtime/QueuedListener.h"

#include <algorithm>
#include <iterator>

#include "engine/base/Log.h"
#include "game/core/LocalAccount.h"

using namespace engine;

std::string QueuedListener::OpData::ToString() const {
  // Logs only the keys, because the values include signed texts.
  std::string keys;
  for (const auto& [key, value] : *customOpParameters) keys += (keys.empty() ? "" : ", ") + key.ToString();
  if (encrypt) {
    return Format("[OpData_3] customOpCode={0}, sendReliable={1}, channelId={2}, encrypt={3}, customOpParameters={4}",
                  customOpCode, sendReliable, channelId.value_or(0), *encrypt, keys);
  }
  if (channelId) {
    return Format("[OpData_2] customOpCode={0}, sendReliable={1}, channelId={2}, customOpParameters={3}", customOpCode,
                  sendReliable, *channelId, keys);
  }
  return Format("[OpData_1] customOpCode={0}, sendReliable={1}, customOpParameters={2}", customOpCode, sendReliable,
                keys);
}

bool QueuedListener::OpCustom(uint8_t customOpCode, std::shared_ptr<const Dictionary> customOpParameters,
                              bool sendReliable, std::optional<uint8_t> channelId, std::optional<bool> encrypt) {
  return Send(
      {LocalAccount::SessionUserID, customOpCode, std::move(customOpParameters), sendReliable, channelId, encrypt});
}

bool QueuedListener::Send(OpData operation) {
  if (Peer().OpCustom(operation.customOpCode, *operation.customOpParameters, operation.sendReliable,
                      operation.channelId.value_or(0), operation.encrypt.value_or(false))) {
    _unanswered.push_back(std::move(operation));
    return true;
  }
  _notSentOperationsQueue.push_back(std::move(operation));
  Log::Info("<color=#00ff00>[{0}]</color> Enqueue operations. OpData={1}. Items in queue={2}", TypeName(),
            _notSentOperationsQueue.back(), _notSentOperationsQueue.size());
  return false;
}

void QueuedListener::ProcessEnqueuedOperations() {
  // Tries each waiting operation once. Send puts an operation back into the queue if it cannot be sent.
  for (size_t left = _notSentOperationsQueue.size(); left > 0; --left) {
    OpData operation = std::move(_notSentOperationsQueue.front());
    _notSentOperationsQueue.pop_front();
    Log::Info("<color=#00ff00>[{0}]</color> Dequeue operations. OpData={1}. Items in queue={2}", TypeName(), operation,
              _notSentOperationsQueue.size());
    if (operation.account != LocalAccount::SessionUserID) {
      Log::Error("[{0}] An operation of another account is dropped. OpData={1}", TypeName(), operation);
      continue;
    }
    Send(std::move(operation));
  }
}

void QueuedListener::OnAnswered(uint8_t customOpCode) {
  const auto answered = std::ranges::find(_unanswered, customOpCode, &OpData::customOpCode);
  if (answered != _unanswered.end()) _unanswered.erase(answered);
}

void QueuedListener::EnqueueUnanswered() {
  _notSentOperationsQueue.insert(_notSentOperationsQueue.begin(), std::make_move_iterator(_unanswered.begin()),
                                 std::make_move_iterator(_unanswered.end()));
  _unanswered.clear();
}
