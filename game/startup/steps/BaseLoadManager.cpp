/*
 * Runs a step and repeats it after errors. Load calls Run, and an exception or a call of Error
 * leads through AgainLoad back to Load, until the attempts are used up and OnFail is raised. Fail
 * goes to OnFail directly, without a repeat.
 */
#include "game/startup/steps/BaseLoadManager.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/web/Ajax.h"

using namespace engine;

void BaseLoadManager::Load() {
  Log::Info("[{0}] Load {1}", TypeName(), Time::Now());
  try {
    Run();
  } catch (const std::exception& error) {
    Error(error);
  }
}

void BaseLoadManager::Error(const std::string& obj) {
  ExceptionAnalytic::Instance().AddException("[{0}] Exception has been caught. errorType={1}, Attempt={2}, obj={3}",
                                             TypeName(), Type, _attempt, obj);
  AgainLoad(obj);
}

void BaseLoadManager::Error(const std::exception& error) {
  ExceptionAnalytic::Instance().AddException(
      "[{0}] Exception has been caught. errorType={1}, Attempt={2}. Exception Message={3}, StackTrace={4}", TypeName(),
      Type, _attempt, error.what(), ExceptionAnalytic::kStackTrace);
  AgainLoad(error.what());
}

void BaseLoadManager::AgainLoad(const std::string& error) {
  _lastError = error;
  // The first five errors repeat the step; the sixth raises _attempt to 6 and ends it. The
  // receiver gets "Max Attempts" as the reason, while LastError holds the real one.
  if (++_attempt >= MAX_ATTEMPTS) return OnFail("Max Attempts", Type);
  Log::Info("[{0}] AgainLoad {1}", TypeName(), Time::Now());
  Load();
}

void BaseLoadManager::Fail(const std::string& obj) {
  _lastError = obj;
  OnFail(obj, Type);
}

void BaseLoadManager::Request(const std::string& address, void (*take)(const std::string&)) {
  const auto request = Ajax::GetRequest(address);
  request->OnComplete.Add(this, [this, take](const std::string& reply, AjaxRequest&) {
    // A reply that comes after Run has returned is outside the try block in Load, so exceptions
    // are caught here. Complete stays outside this block: an exception from its receivers is not
    // taken for a bad reply.
    try {
      take(reply);
    } catch (const std::exception& error) {
      return Error(error);
    }
    Complete();
  });
  Ajax::Ask(request);
}
