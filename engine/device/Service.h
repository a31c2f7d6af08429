#pragma once

#include <concepts>
#include <memory>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/base/TaskQueue.h"

namespace engine {

// The result of a request to the device.
struct Outcome {
  int code = 0;         // 0: success; otherwise an error code of the service
  std::string message;  // for the log

  Outcome() = default;
  Outcome(int code, std::string message) : code(code), message(std::move(message)) {}
  template <NamedEnum E>
  Outcome(E code, std::string message) : code(static_cast<int>(code)), message(std::move(message)) {}
  explicit operator bool() const { return code == 0; }
};
inline const Outcome kDone;

// Receives the outcome of a request and its results, if it has any. They are empty after a failure.
template <class... Results>
using Answer = Callback<const Outcome&, const Results&...>;

// Calls `answer` with the outcome and the results in the next frame. `answer` may be empty.
template <class... Results>
void Reply(Answer<Results...> answer, Outcome outcome, std::type_identity_t<Results>... results) {
  if (answer) TaskQueue::Post({kNoOwner, [=] { answer(outcome, results...); }});
}
// The error code for everything that the device does not support.
inline constexpr int kUnsupported = -2;

template <class... Results>
void Refuse(const Callback<const Outcome&, const Results&...>& answer,
            Outcome outcome = {kUnsupported, "The device does not offer this"}) {
  Reply<Results...>(answer, std::move(outcome), Results{}...);
}

// Runs `call` after `seconds` of real time, unless its owner has been destroyed by then. Pauses of the app do not
// count.
void CallAfter(double seconds, Callback<> call);

// The error code of a request that has timed out.
inline constexpr int kTimedOut = -100;
// Adds a timeout to a request: `done` receives the service's reply, or a failure after `seconds`. A later reply is
// ignored.
//
//   GameService::Get().SignIn(Within(30, Answer<>(this, &Login::OnSignedIn)));
template <class... Results>
Answer<Results...> Within(double seconds, Answer<Results...> done) {
  struct Waiting {
    Answer<Results...> done;
    std::unique_ptr<Object> deadline = std::make_unique<Object>();  // destroying it cancels the timeout
  };
  const auto waiting = std::make_shared<Waiting>();
  waiting->done = std::move(done);
  const auto finish = [waiting](const Outcome& outcome, const Results&... results) {
    const Answer<Results...> first = std::exchange(waiting->done, nullptr);
    waiting->deadline.reset();
    first(outcome, results...);
  };
  CallAfter(seconds, {waiting->deadline.get(), [finish] {
                        finish({kTimedOut, "The device has not answered in time"}, Results{}...);
                      }});
  return {kNoOwner, finish};
}

// Base class of optional device services, such as GameService. `Install` makes an implementation available. Without
// one, Get returns an object that refuses every request.
//
//   GameService::Get().RequestAccessCode({this, &Login::OnAccessCode});
//
// Each Answer is called exactly once. Answers are called and events are raised on the main thread, in a later frame.
template <class T>
class Service : public Object {
 public:
  static T& Get() {
    static T none;
    return _side ? *_side : none;
  }
  static bool IsAvailable() { return _side != nullptr; }
  template <std::derived_from<T> Side>
  static Side& Install(std::unique_ptr<Side> side) {
    Side& installed = *side;
    _side = std::move(side);
    return installed;
  }
  static void Remove() { _side.reset(); }

 private:
  inline static std::unique_ptr<T> _side;
};

}  // namespace engine
