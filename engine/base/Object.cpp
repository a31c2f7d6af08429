#include "engine/base/Object.h"

#include <cxxabi.h>

#include <mutex>
#include <string>
#include <typeindex>
#include <unordered_map>

namespace engine {

Object::~Object() {
  ExpireRefs();
  if (LifeToken* token = _token.load(std::memory_order_relaxed)) token->Release();
}

void Object::ExpireRefs() {
  if (LifeToken* token = _token.load(std::memory_order_acquire)) token->Expire();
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
  if (name.empty()) {
    int status = 0;
    char* full = abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, &status);
    name = full ? full : typeid(*this).name();
    std::free(full);
    if (const size_t colon = name.rfind("::"); colon != std::string::npos) name.erase(0, colon + 2);
  }
  return name.c_str();
}

}  // namespace engine
