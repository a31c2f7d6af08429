#include "engine/base/Object.h"

#include <mutex>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "engine/base/Errors.h"
#include "engine/base/Format.h"

namespace engine {

void LifeToken::Expire() {
  _alive.store(false, std::memory_order_relaxed);
}
void LifeToken::Acquire() {
  _holders.fetch_add(1, std::memory_order_relaxed);
}
void LifeToken::Release() {
  if (_holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
}

Object::~Object() {
  LifeToken* const token = _token.load(std::memory_order_acquire);
  if (!token) return;
  token->Expire();
  token->Release();
}

void Object::ExpireRefs() {
  // Objects that never had a Ref share this token, which is always expired. So they need no token of their own.
  static LifeToken* const expired = new LifeToken;
  LifeToken* token = nullptr;
  if (_token.compare_exchange_strong(token, expired, std::memory_order_acq_rel)) {
    token = expired;
    token->Acquire();
  }
  token->Expire();
}

LifeToken* Object::Token() const {
  LifeToken* token = _token.load(std::memory_order_acquire);
  if (token) return token;
  LifeToken* made = new LifeToken;
  if (_token.compare_exchange_strong(token, made, std::memory_order_acq_rel)) return made;
  delete made;
  return token;
}

const char* Object::TypeName() const {
  static std::mutex mutex;
  static std::unordered_map<std::type_index, std::string> names;
  const std::lock_guard lock(mutex);
  std::string& name = names[typeid(*this)];
  if (name.empty()) name = ShortTypeName(typeid(*this).name());
  return name.c_str();
}

void ThrowGone(const char* caller) {
  // Reads the name of T from the text "[with T = ...]", because typeid does not accept an incomplete type.
  std::string_view name = caller;
  name.remove_prefix(name.rfind("T = ") + 4);
  name = name.substr(0, name.find_first_of(";]"));
  throw NullRefError(Format("There is no {0} here, or no longer", name.substr(name.rfind(':') + 1)));
}

}  // namespace engine
