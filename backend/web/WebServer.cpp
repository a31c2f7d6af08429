#include "backend/web/WebServer.h"

#include "backend/Backend.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

namespace {

// Returns an error in the one format that clients understand in the reply to any request.
std::string ErrorReply(Code code) {
  return Json::Object({{"error", static_cast<int>(code)}}).Write();
}

bool ConsumeFault(ConsoleVariable<int>& fault) {
  if (fault.Get() <= 0) return false;
  fault.Set(fault.Get() - 1);
  return true;
}

bool IsDue(const ConsoleVariable<int>& each, int& count) {
  return each.Get() > 0 && ++count % each.Get() == 0;
}

enum class RandomFault { RequestLost, ReplyLost, Busy, CutShort, None };

RandomFault DrawFault(float share) {
  if (share <= 0 || Random::Value() > share) return RandomFault::None;
  return RandomFault{Random::Range(0, static_cast<int>(RandomFault::None))};
}

}  // namespace

WebServer::WebServer(Backend& backend) : _backend(backend) {
  for (const web::Endpoint& endpoint : web::Endpoints::All()) {
    const std::string_view path = WebUrls::Path(endpoint.type);
    if (!_endpoints.emplace(path, endpoint).second) throw std::logic_error(Format("two endpoints answer {0}", path));
  }
}

HttpReply WebServer::Answer(const std::string& target, const std::string& form, const std::string& caller) {
  Faults& faults = _backend.faults;
  const float delay = faults.roundTripSeconds.Get() + faults.webDelaySeconds.Get();
  const RandomFault fault = DrawFault(faults.webFailureRate.Get());
  const HttpReply nothing{.status = 0, .error = "Connection refused", .delaySeconds = delay};
  if (ConsumeFault(faults.dropRequests) || IsDue(faults.dropEveryNth, _counts.asked) ||
      fault == RandomFault::RequestLost)
    return nothing;
  HttpReply reply{.delaySeconds = delay};
  if (faults.isMaintenance.Get()) {
    reply.body = ErrorReply(Code::SERVER_MAINTENANCE);
  } else if (ConsumeFault(faults.answerBusy) || fault == RandomFault::Busy) {
    reply.body = ErrorReply(Code::TRY_AGAIN);
  } else if (IsDue(faults.denyEveryNth, _counts.denied)) {
    reply.body = web::Refuse(Code::SYSTEM_ERROR);
  } else {
    try {
      reply.body = Serve(target, form, caller);
    } catch (const web::NotFound&) {
      reply.status = 404;
    } catch (const std::exception& error) {
      Log::Exception("WebServer", error);
      reply.status = 500;
    }
  }
  if (ConsumeFault(faults.truncateReplies) || fault == RandomFault::CutShort) reply.body.resize(reply.body.size() / 2);
  const bool isReplyLost = ConsumeFault(faults.loseReplies) || IsDue(faults.loseReplyEveryNth, _counts.answered);
  return isReplyLost || fault == RandomFault::ReplyLost ? nothing : reply;
}

bool WebServer::MayMakeAccount(const std::string& caller) {
  constexpr double kSecondsPerAccount = 60, kMaxAtOnce = 50;
  if (caller.empty() || caller == "127.0.0.1") return true;
  const double now = Time::RealSinceStart();
  std::erase_if(_accountsUntil, [now](const auto& entry) { return entry.second <= now; });
  double& until = _accountsUntil.emplace(caller, now).first->second;
  if (until - now > kSecondsPerAccount * (kMaxAtOnce - 1)) return false;
  until += kSecondsPerAccount;
  return true;
}

std::string WebServer::Serve(std::string_view target, const std::string& form, const std::string& caller) {
  // Example: "/pl/i/&ai=1&ccid=5". The path ends at the first parameter.
  if (!target.starts_with('/')) throw web::NotFound();
  const size_t end = std::min(target.find('&'), target.size());
  web::Request request{.backend = _backend, .caller = caller};
  const web::Endpoint& endpoint = Find(target.substr(1, end - 1), request);

  for (const std::string_view pairs : {target.substr(end), std::string_view(form)}) {
    for (const auto& [name, value] : Http::ReadForm(pairs)) request.values[name] = value;
  }
  request.account = _backend.accounts.FindSession(request.Number("ccid"), request["cckey"]);
  if (!request.account && endpoint.access != web::Access::Open) return web::Refuse(Code::USER_NOT_FOUND);
  return endpoint.answer(request);
}

const web::Endpoint& WebServer::Find(std::string_view path, web::Request& request) const {
  if (const auto exact = _endpoints.find(path); exact != _endpoints.end()) return exact->second;

  // Example: "d/24/" is document 24 of "d/".
  if (path.ends_with('/')) path.remove_suffix(1);
  const size_t last = path.rfind('/') + 1;
  const auto folder = _endpoints.find(path.substr(0, last));
  const std::optional<int> number = ParseNumber<int>(path.substr(last));
  if (folder == _endpoints.end() || !number) throw web::NotFound();
  request.document = *number;
  return folder->second;
}

}  // namespace backend
