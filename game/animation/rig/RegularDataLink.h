#pragma once

#include <string_view>

#include "engine/describe/ClassInfo.h"

// Copies a value from a field of one object to a field of another, or back, every time that it is asked to. Numbers of
// different types are converted. Of a scene object, its localPosition, localRotation and localScale can be linked, of a
// component its "enabled".
//
// Where there is no such field, or the two cannot be converted, the log says why and the link does nothing.
class RegularDataLink {
 public:
  RegularDataLink(engine::Object* source, engine::Object* target, std::string_view sourcePropertyName,
                  std::string_view targetPropertyName);
  void TransferForward() const { Transfer(_source, _target); }
  void TransferBackward() const { Transfer(_target, _source); }

 private:
  struct Member {
    engine::Ref<engine::Object> object;
    const engine::TypeInfo* type = nullptr;                            // null: the link is not valid
    void* value = nullptr;                                             // null: a component's "enabled"
    void (*set)(engine::Object& object, const void* value) = nullptr;  // for what must not be written directly
  };
  static Member Find(engine::Object& object, std::string_view name);
  static void Transfer(const Member& from, const Member& to);

  Member _source, _target;
};
