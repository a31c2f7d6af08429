#include "game/net/gamelogic/GMListener.h"

#include <algorithm>

#include "engine/base/Log.h"

using namespace engine;
using namespace gamelogic;
using Key = GameLogicClientParameterCode;

namespace {

constexpr OperationCode kKitOperations[] = {OperationCode::UserKitSetWeapon,     OperationCode::UserKitSetWear,
                                            OperationCode::UserKitSetGrenade,    OperationCode::UserKitSetBooster,
                                            OperationCode::UserKitSetKillstrike, OperationCode::SetWeaponPart};

}  // namespace

std::string GMReturnCodeDecoder::ToString() const {
  return Format("RID:{0} RC:{1}", RequestId, ReturnCode);
}

bool GMListener::OperationRequest(OperationCode code, Dictionary data2send) {
  return OpCustom(static_cast<uint8_t>(code), std::make_shared<Dictionary>(std::move(data2send)), true);
}

void GMListener::OnOperationResponse(const OperationResponse& response) {
  const auto code = static_cast<OperationCode>(response.code);
  const GMReturnCodeDecoder result(response.returnCode);
  OnAnswered(response.code);
  // After a refusal, the local profile may differ from the server's. The client may have applied the change already. Or
  // the connection was lost, the client sent the change again, and only the first save event was missed.
  if (result.ReturnCode != ReturnCode::Ok) OnProfileOutdated();
  if (code == OperationCode::BuyGrenade && result.ReturnCode == ReturnCode::Ok) return OnBuyGrenadeDoneEvent();
  if (code == OperationCode::BuyBooster && result.ReturnCode == ReturnCode::Ok) return OnBuyBoosterDoneEvent();
  if (result.ReturnCode == ReturnCode::Ok && std::ranges::count(kKitOperations, code) > 0) OnKitChangedEvent();
  Log::Info("[GMListener] OnOperationResponse OperationCode={0}  ReturnCode=[{1}]", code, result);
}

void GMListener::OnEvent(const EventData& event) {
  event.parameters.Get<int>(Key::AuthID);
  const auto data = event.parameters.Get<Dictionary>(Key::Data);
  switch (static_cast<GameLogicEventCode>(event.code)) {
    case GameLogicEventCode::OnError: {
      const auto errorType = data.Get<GameLogicErrorType>(Key::ErrorType);
      const auto message = data.GetOr<std::string>(Key::ErrorMessage, "");
      if (!OnError.HasHandlers()) {
        Log::Error("[GMListener] OnEvent=OnError errorType:{0} msg:{1}", errorType, message);
      }
      return OnError(errorType, message);
    }
    case GameLogicEventCode::OnSave:
      return OnSave(data);
    default:
      Log::Error("[GMListener] OnEvent {0}", event);
  }
}

void GMListener::OnStatusChanged(StatusCode statusCode) {
  const std::string reason = EnumText(statusCode);
  switch (statusCode) {
    case StatusCode::Connect:
      return OnConnectedEvent();
    case StatusCode::Exception:
      return OnConnectionErrorEvent(reason);
    // When the server ends the connection, the peer first reports the reason, and then Disconnect. OnDisconnectedEvent
    // is raised for both.
    case StatusCode::Disconnect:
      EnqueueUnanswered();
      return OnDisconnectedEvent(reason);
    case StatusCode::DisconnectByServer:
    case StatusCode::DisconnectByServerUserLimit:
    case StatusCode::DisconnectByServerLogic:
      return OnDisconnectedEvent(reason);
    default:
      return;
  }
}
