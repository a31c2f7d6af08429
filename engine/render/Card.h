#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

// What the renderer's own files share about the graphics card. Nothing outside engine/render includes it.
namespace engine::card {

// Counts the openings of a window; 0 while there is none. What was made on the card in another session is gone.
int Session();
void BeginSession();
void EndSession();

// Frees a texture after the running frame, which may still draw it. From any thread.
void DropTexture(unsigned handle, int session);
void FreeDropped();

// A linked pair of shaders. `defines` are lines put before both, "#define SHADOWS".
class Program {
 public:
  Program() = default;
  // The texture units 0.. are bound to these samplers. Empty, with the driver's complaint in the log, when it fails.
  Program(const char* name, std::string_view vertex, std::string_view fragment,
          std::initializer_list<const char*> samplers, std::string_view defines = {});

  explicit operator bool() const { return _handle != 0; }
  void Use() const;
  int Find(const char* uniform) const;

  static void Set(int location, int value);
  static void Set(int location, float value);
  static void Set(int location, Vec2 value);
  static void Set(int location, const Vec3& value);
  static void Set(int location, const Vec4& value);
  static void Set(int location, const Color& value);
  static void Set(int location, const Mat4& value);

 private:
  unsigned _handle = 0;
};

}  // namespace engine::card
