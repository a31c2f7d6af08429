#include "game/profile/user/SignedChange.h"

#include "game/core/diagnostics/GameError.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/web/Ajax.h"

using namespace engine;

namespace {

SignedChange::Reply Read(const std::string& text) {
  try {
    return {text, FromJson<std::optional<JSON_GameEventRequest>>(text)};
  } catch (const JsonError& error) {
    Log::Error("[SignedChange] The reply cannot be read: {0}", error.what());
    return {text, std::nullopt};
  }
}

// Reloads the profile after a change with an unknown result, because the player may see a change that the servers do
// not have.
void ReloadAfterUnknownResult() {
  GMNetworkManager::Instance().ReloadProfile();
}

// Changes are numbered in the order in which they are made.
int lastChangeNumber = 0, latestAcceptedNumber = 0;

void ForwardToGameLogic(const JSON_GameEventRequest& record, SignedChange::Operation operation) {
  GMNetworkManager& gameLogic = GMNetworkManager::Instance();
  gameLogic.CompleteGameEvent(record.ge);
  if (operation) {
    (gameLogic.*operation)(record.gmreq);
  } else {
    gameLogic.NoteChange();
  }
}

}  // namespace

ErrorInfo::CODE SignedChange::Reply::Refusal() const {
  if (record) return record->result ? ErrorInfo::CODE::NONE : record->GetErrorInfo();
  return IsAnswered() ? ErrorInfo::CODE::SERVER_UNKNOWN_ERROR : ErrorInfo::CODE::SERVER_NOT_RESPOND;
}

void SignedChange::Reply::TakeBack(bool isQuiet) const {
  // A damaged reply does not tell whether the change was made.
  const bool isRefused = record ? !record->result : !IsAnswered() && !isCancelled;
  if (!isRefused) return;
  if (!isQuiet) ShowGameError(GameError::Of(Refusal()));
  ReloadAfterUnknownResult();
}

bool SignedChange::Send(Callback<const Reply&> done) const {
  const auto request = isDelayed ? Ajax::GetRequestDelayed(url) : Ajax::GetRequest(url);
  const auto onReply = [passOn = operation, done, number = ++lastChangeNumber](const std::string& text, AjaxRequest&) {
    const Reply reply = Read(text);
    if (reply.IsAccepted()) ForwardToGameLogic(*reply.record, passOn);
    const bool isOvertaken =
        reply.IsAccepted() && (latestAcceptedNumber = std::max(latestAcceptedNumber, number)) != number;
    done(reply);
    if (isOvertaken || !reply.record) ReloadAfterUnknownResult();
  };
  request->OnComplete.Add(request.get(), onReply);
  request->OnFail.Add(request.get(), [done](const std::string&, AjaxRequest& failed) {
    done({.isCancelled = failed.IsCancelled()});
    if (!failed.IsCancelled())
      ReloadAfterUnknownResult();  // a restart cancels requests, and reloads the profile itself
  });
  if (Ajax::Request(request)) return true;
  // This change was dropped, because an equal request is still in transit. The player may have made a different change
  // in between, which the server would then apply last.
  ReloadAfterUnknownResult();
  return false;
}
