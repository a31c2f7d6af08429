#include "game/core/diagnostics/ExceptionAnalytic.h"

#include <deque>
#include <stdexcept>

#include "engine/base/TaskQueue.h"
#include "game/core/singletons/SceneSingleton.h"

namespace {

// Raises what was filed, oldest first. The frame loop logs it with this component's name and goes on.
template <class T>
class ExceptionReporter : public SceneSingleton<T> {
 public:
  void AddException(std::string message) { _exceptions.push_back(std::move(message)); }

  void OnLateFrame() override {
    if (_exceptions.empty()) return;
    const std::runtime_error exception(_exceptions.front());
    _exceptions.pop_front();
    throw exception;
  }

 private:
  std::deque<std::string> _exceptions;
};

class EA4_94 : public ExceptionReporter<EA4_94> {};
class EAFB : public ExceptionReporter<EAFB> {};
class EAIAP : public ExceptionReporter<EAIAP> {};
class EARM : public ExceptionReporter<EARM> {};
class EAGPU : public ExceptionReporter<EAGPU> {};

}  // namespace

void ExceptionAnalytic::File(std::string message, EA_TYPE eaType) {
  // The reporters are scene components and live on the main thread.
  if (!engine::TaskQueue::IsMainThread()) {
    engine::TaskQueue::Post({this, [this, message = std::move(message), eaType] { File(message, eaType); }});
    return;
  }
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
