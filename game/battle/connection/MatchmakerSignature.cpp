/*
 * Fetches matchmaking signatures from the web server and passes them to listeners through
 * OnReadySignature. Each request carries its purpose as a tag, and a reply counts only if that tag
 * equals the purpose requested last. A successful reply is kept with its expiry time and purpose,
 * and GetSignature answers from it as long as it fits.
 */
#include "game/battle/connection/MatchmakerSignature.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/core/config/UnixTime.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"

using namespace engine;

namespace {

struct JSON_MathmakerSignature {
  int r = 0;      // 1: success
  std::string s;  // the signature
  int t = 0;      // expiry time, Unix seconds
  static void Describe(ClassBuilder<JSON_MathmakerSignature>& is);
};
ENGINE_DESCRIBE(JSON_MathmakerSignature) {
  is.Fields<&JSON_MathmakerSignature::r, &JSON_MathmakerSignature::s, &JSON_MathmakerSignature::t>();
}

}  // namespace

void MatchmakerSignature::GetSignature(GameModeType gameMode, int mapId) {
  // Recorded even if the kept signature is then reused: a reply still under way for another mode
  // or map no longer matches and cannot replace the signature handed out here.
  const Purpose purpose = _requestedPurpose = {gameMode, mapId};
  // A signature is not reused if it expires within this time. The estimated server time may be late by the duration of
  // a reply.
  constexpr int kMaxAnswerSeconds = 10;
  // With _tms at 1000, the signature is reused up to the time 989; at 990 the sum is 1000, no
  // longer less than _tms, and a new one is requested.
  if (!_signature.empty() && UnixTime::CurrentPHPTime() + kMaxAnswerSeconds < _tms && purpose == _purpose &&
      !_isDevMode) {
    return OnReadySignature(_tms, _signature);
  }
  Request(Format("&m={0:D}&mi={1}", gameMode, mapId), purpose);
}

void MatchmakerSignature::GetSignatureDevCreateRoom(GameModeType gameMode, int mapId) {
  _isDevMode = true;
  Request(Format("&t=5&m={0:D}&mi={1}", gameMode, mapId), {gameMode, mapId});
}

void MatchmakerSignature::GetSignatureDevJoinRoom(int roomId, GameModeType gameMode, int mapId) {
  _isDevMode = true;
  Request(Format("&t=6&i={0}&m={1:D}&mi={2}", roomId, gameMode, mapId), {gameMode, mapId});
}

void MatchmakerSignature::Request(const std::string& parameters, const Purpose& purpose) {
  _requestedPurpose = purpose;
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::MATCH_MAKER_BATTLE, parameters), purpose);
  request->OnComplete.Add(this, &MatchmakerSignature::Req_OnComplete);
  request->OnFail.Add(this, &MatchmakerSignature::Req_OnFail);
  if (!Ajax::Request(request)) Log::Info("[MatchmakerSignature] An identical request is pending");
}

void MatchmakerSignature::Req_OnComplete(const std::string& result, AjaxRequest& request) {
  if (std::any_cast<Purpose>(request.Tag) != _requestedPurpose) return;
  // Cleared before parsing, so that a malformed reply, or one whose r is not 1, leaves an empty
  // signature, which GetSignature does not reuse.
  _signature.clear();
  try {
    const auto reply = FromJson<JSON_MathmakerSignature>(result);
    if (reply.r == 1) {
      Log::MaskSecret(reply.s);
      _signature = reply.s;
      _tms = reply.t;
      _purpose = _requestedPurpose;
    }
  } catch (const JsonError& error) {
    ExceptionAnalytic::Instance().AddException("MM resp e: {0}", error.what());
  }
  OnReadySignature(_tms, _signature);
}

void MatchmakerSignature::Req_OnFail(const std::string& result, AjaxRequest& request) {
  if (std::any_cast<Purpose>(request.Tag) != _requestedPurpose) return;
  // A cancelled request is not reported as an error, but listeners still get their answer below.
  if (!request.IsCancelled()) {
    Log::Error("Cannot Get Signature MM");
    ExceptionAnalytic::Instance().AddException("MM OnFail resp: {0}", result);
  }
  OnReadySignature(0, "");
}

void MatchmakerSignature::Clear() {
  _signature.clear();
  _tms = 0;
  _purpose = {};
  _isDevMode = false;
}
