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

// The way to the battle server for whoever acts in a battle. Each call answers whether the request went out.
//
//   requests.Send(battle::ReloadWeaponRequest{.WpnID = id, .TimeWhenReloadingWasStarted = now});
class IBattleRequests {
 public:
  virtual ~IBattleRequests() = default;

  // Any record of protocol/operations/.
  template <class Request>
  bool Send(Request request);
  // What must not be asked twice: false also while the server owes him the answer to his last request of this kind. One
  // that is never answered holds him up for five seconds.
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
  // Where a fighter is, in the long form and in the short one of ENABLE_SIM_TICK. They go out only while the battle is
  // played. `rotation` is in degrees, but the short form's x is the soldier's share of the way from down to up.
  bool SendMove(const engine::Vec3& position, const engine::Vec3& rotation, int timeStamp);
  bool SendMoveNew(const engine::Vec3& position, const engine::Vec3& rotation, uint8_t animState, uint8_t sequence);
  virtual int GetServerTimestamp() const = 0;  // milliseconds

 protected:
  // The bot in whose name all is asked; none for the player himself.
  virtual std::optional<ActorId> BotActorID() const { return std::nullopt; }
  // Now and then a long move tells how good the connection is.
  virtual void AddConnectionState(battle::MoveRequest&) {}

 private:
  // A request and its answer are of one kind. All operations of the game modes share a code.
  template <class Record>
  static int KindOf(const Record& record) {
    if constexpr (requires { record.UniqueOperationType; }) return -static_cast<int>(record.UniqueOperationType);
    return static_cast<int>(Record::Code);
  }

  std::map<int, float> _awaitedUntil;  // game time, by the kind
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
