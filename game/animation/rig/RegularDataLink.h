#pragma once

#include <string_view>

#include "engine/describe/ClassInfo.h"

// Copies a value from a field of one object to a field of another, or back, each time it is called. Converts between
// number types. Scene objects can link localPosition, localRotation and localScale; components can link their fields
// and "enabled".
//
// If a field does not exist or the types cannot be converted, the reason is logged and the link does nothing.
class RegularDataLink {
 public:
  RegularDataLink(engine::Object* source, engine::Object* target, std::string_view sourcePropertyName,
                  std::string_view targetPropertyName);
  void TransferForward() const { Transfer(_source, _target); }
  void TransferBackward() const { Transfer(_target, _source); }

 private:
  struct Member {
    engine::Ref<engine::Object> object;
    const engine::TypeInfo* type = nullptr;                            // null: the link is invalid
    void* value = nullptr;                                             // null: the "enabled" flag of a component
    void (*set)(engine::Object& object, const void* value) = nullptr;  // for values that need a setter
  };
  static Member Find(engine::Object& object, std::string_view name);
  static void Transfer(const Member& from, const Member& to);

  Member _source, _target;
};
