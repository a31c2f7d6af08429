#pragma once

#include <concepts>
#include <memory>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/base/TaskQueue.h"

namespace engine {

// How a request to the device ended.
struct Outcome {
  int code = 0;         // 0: as wished; else the service's own number for what went wrong
  std::string message;  // for the log

  Outcome() = default;
  Outcome(int code, std::string message) : code(code), message(std::move(message)) {}
  template <NamedEnum E>
  Outcome(E code, std::string message) : code(static_cast<int>(code)), message(std::move(message)) {}
  explicit operator bool() const { return code == 0; }
};
inline const Outcome kDone;

// Takes the outcome of a request and, where it has some, its results; they are empty after a failure.
template <class... Results>
using Answer = Callback<const Outcome&, const Results&...>;

// Answers in the next frame. An empty `answer` is nobody who waits.
template <class... Results>
void Reply(Answer<Results...> answer, Outcome outcome, std::type_identity_t<Results>... results) {
  if (answer) TaskQueue::Post({kNoOwner, [=] { answer(outcome, results...); }});
}
// The code of whatever the device does not offer.
inline constexpr int kUnsupported = -2;

template <class... Results>
void Refuse(const Callback<const Outcome&, const Results&...>& answer,
            Outcome outcome = {kUnsupported, "The device does not offer this"}) {
  Reply<Results...>(answer, std::move(outcome), Results{}...);
}

// Runs once so many real seconds have passed, unless its owner is gone by then.
void CallAfter(double seconds, Callback<> call);

// Gives a service so much time: `done` hears its answer or, when none has come by then, a failure. What comes later is
// dropped.
//
//   GameService::Get().SignIn(Within(30, Answer<>(this, &Login::OnSignedIn)));
inline constexpr int kTimedOut = -100;
template <class... Results>
Answer<Results...> Within(double seconds, Answer<Results...> done) {
  struct Waiting {
    Answer<Results...> done;
    std::unique_ptr<Object> deadline = std::make_unique<Object>();  // nobody watches one that has gone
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

// Something that the device offers, or does not. The class itself refuses everything: it stands in where the device has
// no such service. A side that can do more derives from it and is installed.
//
//   GameService::Get().RequestAccessCode({this, &Login::OnAccessCode});
//
// Who hands over an Answer gets exactly one, on the main thread, in a later frame. Events come in the same way.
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
