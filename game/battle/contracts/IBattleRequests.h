#pragma once

#include <map>
#include <optional>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/battle/contracts/Ids.h"
#include "game/net/battle/Messages.h"

namespace battle {
struct MoveRequest;
}

// Sends requests to the battle server, for the local player or for a bot. Each call returns whether the request was
// sent.
//
//   requests.Send(battle::ReloadWeaponRequest{.WpnID = id, .TimeWhenReloadingWasStarted = now});
class IBattleRequests {
 public:
  virtual ~IBattleRequests() = default;

  // Sends any record of protocol/operations/.
  template <class Request>
  bool Send(Request request);
  // For requests that must not be duplicated: returns false also while the reply to this player's last request of the
  // same kind is pending. Without a reply the wait ends after five seconds.
  template <class Request>
  bool SendOnce(const Request& request) {
    if (IsAwaited<Request>() || !Send(request)) return false;
    _awaitedUntil[KindOf(request)] = engine::Time::Now() + 5;
    return true;
  }
  template <class Request>
  bool IsAwaited() {
    return engine::Time::Now() < _awaitedUntil[KindOf(Request())];
  }
  template <class Answer>
  void OnAnswer(const Answer& answer) {
    _awaitedUntil.erase(KindOf(answer));
  }
  virtual bool OperationRequest(battle::OperationCode code, const engine::Dictionary& data,
                                battle::Delivery delivery) = 0;
  // Send a fighter's pose. Use SendMoveNew if ENABLE_SIM_TICK is set, and SendMove otherwise. Ignored unless the battle
  // is running. `rotation.y` is the yaw in degrees, and `rotation.x` the normalised pitch from
  // ISoldierController::Orientation(). For SendMove, multiply the pitch by Configuration::MoveRotationDataSendKoef.
  bool SendMove(const engine::Vec3& position, const engine::Vec3& rotation, int timeStamp);
  bool SendMoveNew(const engine::Vec3& position, const engine::Vec3& rotation, uint8_t animState, uint8_t sequence);
  virtual int GetServerTimestamp() const = 0;  // milliseconds

 protected:
  // The bot for which all requests are sent. Empty for the local player.
  virtual std::optional<ActorId> BotActorID() const { return std::nullopt; }
  // Adds the quality of the connection to some of the requests that SendMove sends.
  virtual void AddConnectionState(battle::MoveRequest&) {}

 private:
  // Returns the key by which a reply is matched to its request. All operations of the game modes have the same code, so
  // their type is used instead.
  template <class Record>
  static int KindOf(const Record& record) {
    if constexpr (requires { record.UniqueOperationType; }) return -static_cast<int>(record.UniqueOperationType);
    return static_cast<int>(Record::Code);
  }

  std::map<int, float> _awaitedUntil;  // key: KindOf the request; value: game time until which its reply is awaited
};

template <class Request>
bool IBattleRequests::Send(Request request) {
  if constexpr (requires { request.BotActorID; }) {
    if (const std::optional<ActorId> bot = BotActorID()) request.BotActorID = static_cast<uint8_t>(*bot);
  }
  if constexpr (requires { Request::IsLogged; }) engine::Log::Info("[BattleListener.Send] {0}", request);
  battle::Delivery delivery;
  if constexpr (requires { Request::SentAs; }) delivery = Request::SentAs;
  return OperationRequest(Request::Code, battle::Encode(request), delivery);
}
