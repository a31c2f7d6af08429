#include "backend/GameLogic.h"

#include "engine/base/Format.h"

using namespace engine;
using namespace gamelogic;
using Key = GameLogicClientParameterCode;

namespace backend {

ENGINE_DESCRIBE(Approval) {
  is.OptionalKey<&Approval::name>(1);
  is.OptionalKey<&Approval::price>(2);
  is.OptionalKey<&Approval::gain>(3);
}

namespace {

std::string PurposeOf(OperationCode operation) {
  return Format("GM.{0}", operation);
}

EventData MakeEvent(const Account& account, GameLogicEventCode code, const Dictionary& data) {
  return {.code = static_cast<uint8_t>(code), .parameters = {{Key::AuthID, account.Id()}, {Key::Data, data}}};
}

}  // namespace

std::string GameLogic::Approve(const Account& account, OperationCode operation, const Approval& approval) const {
  return _accounts.signatures.Sign(account.Id(), PurposeOf(operation), WriteRecord(approval));
}

void GameLogic::OnOperation(ServerClient& client, Account& account, const OperationRequest& request) {
  const int requestId = request.parameters.GetOr<uint8_t>(Key::RequestId, 0);
  const ReturnCode result = CarryOut(account, request);
  client.Send(OperationResponse{.code = request.code,
                                .returnCode = static_cast<int16_t>(requestId << 8 | static_cast<int>(result))});
}

ReturnCode GameLogic::CarryOut(Account& account, const OperationRequest& request) {
  const auto operation = static_cast<OperationCode>(request.code);
  if (EnumName(operation).empty()) return ReturnCode::OperationInvalid;
  const auto text = request.parameters.GetOr<std::string>(Key::Signature, "");
  const auto content = _accounts.signatures.Redeem(text, account.Id(), PurposeOf(operation));
  if (!content) return ReturnCode::Failed;

  const auto approval = ReadRecord<Approval>(*content);
  if (!approval.name.empty()) {
    account.info.un = approval.name;
    account.info.fcn = std::max(account.info.fcn - 1, 0);
  }
  account.Apply(approval.price);
  Save(account, {.MainStat = approval.gain});
  return ReturnCode::Ok;
}

void GameLogic::Save(Account& account, const UserSaveData& changes) {
  account.Apply(changes);
  _accounts.Store(account);
  const Dictionary record = WriteRecord(changes);
  if (!record.Empty()) Tell(account.Id(), MakeEvent(account, GameLogicEventCode::OnSave, {{Key::SaveResult, record}}));
}

void GameLogic::ReportError(const Account& account, GameLogicErrorType type, const std::string& message) const {
  Tell(account.Id(),
       MakeEvent(account, GameLogicEventCode::OnError, {{Key::ErrorType, type}, {Key::ErrorMessage, message}}));
}

}  // namespace backend
