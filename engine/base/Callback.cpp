/*
 * Manages what a callback holds: a reference to the owner's life token and one to the shared
 * lambda body. Copying adds a reference to each, moving hands them over, and the destructor
 * returns them. The setters release nothing, so they are for a newly made callback.
 */
#include "engine/base/Callback.h"

#include <utility>

namespace engine {

CallbackBase::Body::~Body() = default;

CallbackBase::CallbackBase(const CallbackBase& other)
    : _invoke(other._invoke),
      _owner(other._owner),
      _token(other._token),
      _body(other._body),
      _receiver(other._receiver) {
  std::memcpy(_function, other._function, sizeof _function);
  if (_token) _token->Acquire();
  if (_body) _body->holders.fetch_add(1, std::memory_order_relaxed);
}

CallbackBase::CallbackBase(CallbackBase&& other) noexcept
    : _invoke(std::exchange(other._invoke, nullptr)),
      _owner(other._owner),
      _token(std::exchange(other._token, nullptr)),
      _body(std::exchange(other._body, nullptr)),
      _receiver(other._receiver) {
  std::memcpy(_function, other._function, sizeof _function);
}

// `other` is a copy or a moved value; after the swaps, its destructor releases the old content.
CallbackBase& CallbackBase::operator=(CallbackBase other) noexcept {
  std::swap(_invoke, other._invoke);
  std::swap(_owner, other._owner);
  std::swap(_token, other._token);
  std::swap(_body, other._body);
  std::swap(_receiver, other._receiver);
  std::swap(_function, other._function);
  return *this;
}

CallbackBase::~CallbackBase() {
  if (_token) _token->Release();
  // The last holder deletes the body. Acquire-release ordering makes the other threads' earlier
  // use of it visible before that.
  if (_body && _body->holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete _body;
}

void CallbackBase::SetFunction(Invoke invoke, void* receiver, const void* function, size_t size) {
  _invoke = invoke;
  _receiver = receiver;
  std::memcpy(_function, function, size);
}

void CallbackBase::SetBody(Invoke invoke, Body* body) {
  _invoke = invoke;
  _body = body;
}

void CallbackBase::SetOwner(const Object* owner) {
  if (!owner) {
    // Enough to make the callback empty; the destructor still frees a body that was already set.
    _invoke = nullptr;
    return;
  }
  _owner = owner;
  _token = owner->Token();
  _token->Acquire();
}

}  // namespace engine
