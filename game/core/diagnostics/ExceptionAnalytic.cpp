/*
 * Queues messages per category and throws one from each non-empty queue per frame. File fills in
 * the stack trace if the message asks for one, Raise picks the category's reporter, and the
 * reporter throws in OnLateFrame.
 */
#include "game/core/diagnostics/ExceptionAnalytic.h"

#include <deque>
#include <stdexcept>

#include "engine/base/Errors.h"
#include "engine/base/TaskQueue.h"
#include "game/core/singletons/SceneSingleton.h"

using namespace engine;

namespace {

// Throws the collected errors, oldest first. The frame loop catches and logs them with this component's name.
template <class T>
class ExceptionReporter : public SceneSingleton<T> {
 public:
  // The queue has no lock and relies on being used on the main thread.
  void AddException(std::string message) { _exceptions.push_back(std::move(message)); }

  void OnLateFrame() override {
    if (_exceptions.empty()) return;
    // The message is copied and removed before the throw; otherwise the same error would be thrown
    // again in each frame.
    const std::runtime_error exception(_exceptions.front());
    _exceptions.pop_front();
    throw exception;
  }

 private:
  std::deque<std::string> _exceptions;
};

// A class per category gives each its own instance, queue and name in the log.
class EA4_94 : public ExceptionReporter<EA4_94> {};
class EAFB : public ExceptionReporter<EAFB> {};
class EAIAP : public ExceptionReporter<EAIAP> {};
class EARM : public ExceptionReporter<EARM> {};
class EAGPU : public ExceptionReporter<EAGPU> {};

}  // namespace

void ExceptionAnalytic::File(std::string message, EA_TYPE eaType) {
  const size_t place = message.find(kStackTrace);
  if (place != std::string::npos) {
    // Shared, because the background job edits the text and the callback reads it afterwards.
    const auto named = std::make_shared<std::string>(std::move(message));
    // The stack is captured here, on the calling thread, since the last error belongs to that
    // thread. Only the lookup of names runs in the background.
    const auto name = [=, stack = StackOfLastError()] {
      named->replace(place, kStackTrace.size(), SymbolisedStack(stack));
    };
    return TaskQueue::RunInBackground(name, {this, [=, this] { Raise(*named, eaType); }});
  }
  // The reporters are scene components, so they can be used only on the main thread.
  if (TaskQueue::IsMainThread()) return Raise(std::move(message), eaType);
  TaskQueue::Post({this, [this, message = std::move(message), eaType] { Raise(message, eaType); }});
}

void ExceptionAnalytic::Raise(std::string message, EA_TYPE eaType) {
  switch (eaType) {
    case EA_TYPE::All:
      return EA4_94::Instance().AddException(std::move(message));
    case EA_TYPE::FindBattle:
      return EAFB::Instance().AddException(std::move(message));
    case EA_TYPE::IAP:
      return EAIAP::Instance().AddException(std::move(message));
    case EA_TYPE::RegionManager:
      return EARM::Instance().AddException(std::move(message));
    case EA_TYPE::GPU:
      return EAGPU::Instance().AddException(std::move(message));
  }
}
