#pragma once

#include <cstdint>
#include <initializer_list>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Math.h"

// GPU helpers for the renderer's own files. Only include this in engine/render.
namespace engine::gpu {

// The id of the current GPU session. It increases with each window that is opened, and is 0 while there is none. GPU
// objects of an earlier session no longer exist.
int Session();
void BeginSession();
void EndSession();

// Frees an object after the current frame, which may still draw it. Thread-safe.
void DropTexture(unsigned handle, int session);
void DropMesh(unsigned array, const unsigned (&buffers)[3], int session);
void FreeDropped();

// A thread-safe set of textures or meshes.
template <class T>
class Register {
 public:
  void Add(T& item) {
    const std::lock_guard lock(_mutex);
    _all.insert(&item);
  }
  void Remove(T& item) {
    const std::lock_guard lock(_mutex);
    _all.erase(&item);
  }
  std::set<T*> All() {
    const std::lock_guard lock(_mutex);
    return _all;
  }

 private:
  std::mutex _mutex;
  std::set<T*> _all;
};

// Describes a field of the vertices in the bound buffer. Bytes arrive in the shader as 0..1.
void VertexField(int index, int count, unsigned type, size_t vertexSize, size_t offset);

// Binds a texture to a texture unit.
void Bind(int unit, unsigned texture, unsigned target = 0x0DE1);  // GL_TEXTURE_2D

// Counts of what was drawn since the current frame began.
struct Cost {
  int drawCalls = 0, shaderChanges = 0, triangles = 0;
};
extern Cost cost;
inline void CountDraw(int triangles) {
  ++cost.drawCalls;
  cost.triangles += triangles;
}

// Converts an sRGB colour to linear light, in which lighting is computed.
Vec3 Linear(const Color& shown);

// A linked program of a vertex and a fragment shader.
class Shader {
 public:
  Shader() = default;
  // Frees the replaced program.
  Shader& operator=(Shader&& other) noexcept;
  // Binds the `samplers` to the texture units from 0. If the shader does not compile or link, the driver's message is
  // logged and the program is empty.
  Shader(const char* name, std::string_view vertex, std::string_view fragment,
         std::initializer_list<const char*> samplers);

  void Use() const;

  // These set a uniform of the program in use. Unknown uniforms are ignored.
  void Set(std::string_view uniform, int value) const;
  void Set(std::string_view uniform, float value) const;
  void Set(std::string_view uniform, Vec2 value) const;
  void Set(std::string_view uniform, const Vec3& value) const;
  void Set(std::string_view uniform, const Vec4& value) const;
  void Set(std::string_view uniform, const Mat4& value) const;

 private:
  int Find(std::string_view uniform) const;

  unsigned _handle = 0;
  int _gpuSession = 0;
  std::map<std::string, int, std::less<>> _uniforms;
};

}  // namespace engine::gpu
