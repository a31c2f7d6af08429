/*
 * Runs web requests as coroutines, repeats failed attempts and raises the handlers with the
 * result. Request reserves the address in _requestsList and starts ILoad; Ask does the same, or
 * parks the request in _waiting while the address is taken. ILoad hands the response to Deliver,
 * which ends the request through End, gives it to HandleRequestOnError for another attempt or,
 * during maintenance, has the game closed. When a request ends, its address is freed first, then
 * its handlers run, then SendNext starts the oldest request waiting for that address.
 */
#include "game/net/web/Ajax.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Time.h"
#include "engine/device/Device.h"
#include "engine/json/Json.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/protocol/Deployment.h"

using namespace engine;

namespace {

constexpr size_t kMaxErrorReplyBytes = 500;  // bytes; only shorter replies are checked for server errors
constexpr size_t kMaxLoggedBytes = 100;
constexpr int kMaintenance = static_cast<int>(ErrorInfo::CODE::SERVER_MAINTENANCE);
constexpr int kTryAgain = static_cast<int>(ErrorInfo::CODE::TRY_AGAIN);

// Returns the error code of a reply such as {"error":50}, or 0.
int ServerErrorOf(const std::string& body) {
  // Most of the parsing is avoided by these two cheap tests. A 499-byte reply with the word is
  // parsed; a 500-byte one counts as free of errors.
  if (body.size() >= kMaxErrorReplyBytes || body.find("error") == std::string::npos) return 0;
  try {
    return Json::Parse(body)["error"].Int();
  } catch (const JsonError&) {
    return 0;  // not an error reply, but a text that contains the word "error"
  }
}

void StopForMaintenance(const Ajax& owner) {
  ShowGameError({.text = "ErrorsInfoDescr/" + ErrorInfoHelper::GetLocalizationTerm(kMaintenance),
                 .onGone = {&owner, [] { CustomSceneManager::CloseTheGame("ErrorInfo.CODE.SERVER_MAINTENANCE"); }}});
}

// Returns the part of the reply that may be logged. For the login and the matchmaking, this is only the size, because
// these replies contain a session key or a signature.
std::string LoggedReply(const AjaxRequest& request, const std::string& body) {
  for (const char* secret : {"/auth/", "/mm/"}) {
    if (request.Url.find(secret) != std::string::npos) return Format("({0} bytes)", body.size());
  }
  return body.substr(0, kMaxLoggedBytes);
}

}  // namespace

void Ajax::InitializeSingleton() {
  SceneSingleton::InitializeSingleton();
  constexpr int kMaxSdkWithoutCertificateChecks = 22;
  // The check is set at SDK level 22 or lower. From 23 on, Http is left as it was.
  if (Device().sdkLevel > kMaxSdkWithoutCertificateChecks) return;
  Log::Info("Add certificateHandler");
  Http::SetCertificateCheck([](std::span<const unsigned char> certificate) {
    // Without the test for an empty key, a missing setting could match a certificate whose key
    // cannot be read.
    const std::string& expected = Deployment::Current().certificatePublicKey;
    return !expected.empty() && Http::PublicKeyOf(certificate) == expected;
  });
}

std::shared_ptr<AjaxRequest> Ajax::GetRequest(const std::string& url, std::any tag, std::optional<Form> form) {
  return std::make_shared<AjaxRequest>(url, std::move(tag), std::move(form));
}

// Copies the delay now, so a later change of the configuration does not reach this request. The
// delay adds to ERROR_WAIT_SEC: with 3 seconds, a repetition starts 5 seconds after the failure.
std::shared_ptr<AjaxRequest> Ajax::GetRequestDelayed(const std::string& url, std::any tag) {
  auto request = GetRequest(url, std::move(tag));
  request->Delay = Configuration::RequestSecDelay;
  return request;
}

bool Ajax::Request(const std::shared_ptr<AjaxRequest>& request) {
  Ajax& ajax = Instance();
  // emplace keeps an existing entry, so the test and the reservation of the address are one step.
  // Forms are not compared: two different forms for one address still collide.
  if (!ajax._requestsList.emplace(request->Url, request).second) {
    Log::Info("[Ajax] Request exists url: {0}", request->Url);
    return false;
  }
  ajax.StartRoutine(ajax.ILoad(request));
  return true;
}

// While A is in flight, B for the same address is queued. C with B's address and form then joins
// B's _identicalRequests, so one transfer answers both.
void Ajax::Ask(const std::shared_ptr<AjaxRequest>& request) {
  if (Request(request)) return;
  auto& waiting = Instance()._waiting;
  const auto same = std::ranges::find_if(
      waiting, [&](const auto& each) { return each->Url == request->Url && each->wwwForm == request->wwwForm; });
  (same == waiting.end() ? waiting : (*same)->_identicalRequests).push_back(request);
}

void Ajax::SendNext(const std::string& url) {
  const auto next = std::ranges::find(_waiting, url, &AjaxRequest::Url);
  // A handler may already have taken the address again. The end of that newer request calls this
  // function once more.
  if (next == _waiting.end() || _requestsList.contains(url)) return;
  const std::shared_ptr<AjaxRequest> request = *next;
  _waiting.erase(next);
  Ask(request);
}

void Ajax::CancelAll() {
  // Both lists are emptied before any handler runs, so requests started by an OnFail handler go
  // into fresh lists and are not cancelled too.
  List given = std::exchange(Instance()._waiting, {});
  for (const auto& [url, request] : std::exchange(Instance()._requestsList, {})) given.push_back(request);
  for (const auto& request : given) {
    request->_isCancelled = true;
    request->Abort();
  }
  for (const auto& request : given) End(*request, &AjaxRequest::OnFail, "Cancelled");
}

void Ajax::Cancel(AjaxRequest& request) {
  request._isCancelled = true;
  request.Abort();
  if (!HasInstance()) return;
  Ajax& ajax = Instance();
  // Copied because the lists may hold the last pointer to the request, and erasing it would
  // destroy the address as well.
  const std::string url = request.Url;
  const List twins = std::exchange(request._identicalRequests, {});
  const auto isSameRequest = [&](const std::shared_ptr<AjaxRequest>& each) { return each.get() == &request; };
  std::erase_if(ajax._waiting, isSameRequest);
  std::erase_if(ajax._requestsList, [&](const auto& inFlight) { return isSameRequest(inFlight.second); });
  for (const auto& twin : twins) Ask(twin);
  // This has an effect only if the cancelled request was in flight and no twin has taken its
  // place.
  ajax.SendNext(url);
}

// Raises the event chosen by `end` for the request and its twins, with the same text. The twins
// are detached first, so a handler that cancels the request does not send them again.
void Ajax::End(AjaxRequest& request, AjaxEvent AjaxRequest::*end, const std::string& text) {
  const List twins = std::exchange(request._identicalRequests, {});
  (request.*end)(text, request);
  for (const auto& twin : twins) {
    if (twin->_isCancelled) continue;
    twin->_isCancelled = request._isCancelled;
    (*twin.*end)(text, *twin);
  }
}

// The pointer is passed by value because a coroutine keeps its own copy of it. The request thus
// survives the waits even if Cancel has removed it from the lists.
Routine Ajax::ILoad(std::shared_ptr<AjaxRequest> request) {
  if (request->Delay > 0) co_await WaitSeconds{request->Delay};
  // A cancellation during this delay, or during the wait in AgainRequest, finds no transfer to
  // abort, so the mark is tested here.
  if (request->_isCancelled) co_return;
  request->_httpRequest =
      request->wwwForm ? HttpRequest::Post(request->Url, *request->wwwForm) : HttpRequest::Get(request->Url);
  co_await WaitUntil{[&] { return request->_httpRequest->IsDone(); }};
  if (!request->_isCancelled) Deliver(request);
}

void Ajax::Deliver(const std::shared_ptr<AjaxRequest>& request) {
  // Keeps the response until the end of this function, because a handler may start the same request again.
  const std::unique_ptr<HttpRequest> httpRequest = std::move(request->_httpRequest);
  const std::string& body = httpRequest->Body();
  Log::Info("[AjaxRequest] url: {0} Error: {1}\n{2}", request->Url, httpRequest->Error(), LoggedReply(*request, body));
  if (!httpRequest->Error().empty()) return HandleRequestOnError(httpRequest->Error(), request);
  // Raised before the reply is judged, so listeners also get empty replies and server errors, but
  // no failed transfers.
  OnReply(body);

  const int error = ServerErrorOf(body);
  if (error == kMaintenance) return StopForMaintenance(*this);
  // An empty body counts as a failed attempt although the transfer reported no error.
  if (body.empty() || error == kTryAgain) return HandleRequestOnError("", request);

  // Removed before the handlers are called, so that they can request the same address again.
  _requestsList.erase(request->Url);
  End(*request, &AjaxRequest::OnComplete, body);
  SendNext(request->Url);
}

// Attempt values 0 to 4 lead to a repetition, and 5 raises OnFail. Between attempts the request
// stays in _requestsList, so others for its address keep waiting.
void Ajax::HandleRequestOnError(const std::string& reason, const std::shared_ptr<AjaxRequest>& request) {
  if (request->Attempt < ERROR_ATTEMPT) {
    Log::Info("[Ajax] OnError url: {0} try again Attempt: {1} Reason: {2} time{3}", request->Url, request->Attempt,
              reason, Time::Now());
    StartRoutine(AgainRequest(request));
  } else {
    Log::Error("[Ajax] OnError url: {0} Attempt: {1}  Reason: {2}", request->Url, request->Attempt, reason);
    _requestsList.erase(request->Url);
    End(*request, &AjaxRequest::OnFail, "Max attemt");
    SendNext(request->Url);
  }
  // On the last attempt this follows OnFail. A handler that cancels the request here also stops
  // the repetition, because ILoad tests the mark after the wait.
  request->OnError(reason, *request);
}

Routine Ajax::AgainRequest(std::shared_ptr<AjaxRequest> request) {
  co_await WaitSeconds{ERROR_WAIT_SEC};
  ++request->Attempt;
  co_await ILoad(request);
}

std::string Ajax::DecodeUtf(std::string_view text) {
  constexpr size_t kEscapeLength = 6;  // length of a backslash, u and four digits
  std::string decoded;
  while (true) {
    size_t end = std::min(text.find("\\u"), text.size());
    decoded += text.substr(0, end);
    text.remove_prefix(end);
    if (text.empty()) return decoded;
    // A character outside the basic multilingual plane needs two consecutive escapes.
    for (end = kEscapeLength; end < text.size() && text.substr(end).starts_with("\\u");) end += kEscapeLength;
    try {
      decoded += Json::Parse("\"" + std::string(text.substr(0, end)) + "\"").Text();
    } catch (const JsonError&) {
      throw std::invalid_argument(Format("malformed escape in '{0}'", text.substr(0, end)));
    }
    // With a short tail `end` can exceed the size. substr tolerates that, but remove_prefix does
    // not.
    text.remove_prefix(std::min(end, text.size()));
  }
}

void Ajax::Debugging() {
  Log::Info("[Ajax] Complete: {0}", Complete());
  for (const auto& [url, request] : Instance()._requestsList) Log::Info("[Ajax] Request in process: {0}", url);
}
