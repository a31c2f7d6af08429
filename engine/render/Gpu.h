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

// What the renderer's own files share about the GPU. Nothing outside engine/render includes it.
namespace engine::gpu {

// Counts the openings of a window; 0 while there is none. What was made on the GPU in another session is gone.
int Session();
void BeginSession();
void EndSession();

// Frees something after the running frame, which may still draw it. From any thread.
void DropTexture(unsigned handle, int session);
void DropMesh(unsigned array, const unsigned (&buffers)[3], int session);
void FreeDropped();

// A set of textures or meshes, which come and go on any thread.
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

// Puts a texture where the shaders' sampler of this unit finds it.
void Bind(int unit, unsigned texture, unsigned target = 0x0DE1);  // GL_TEXTURE_2D

// What the running frame costs so far.
struct Cost {
  int drawCalls = 0, shaderChanges = 0, triangles = 0;
};
extern Cost cost;
inline void CountDraw(int triangles) {
  ++cost.drawCalls;
  cost.triangles += triangles;
}

// Colours are chosen as the screen shows them; light is worked out in proportion to its strength.
Vec3 Linear(const Color& shown);

// A linked pair of shaders.
class Shader {
 public:
  Shader() = default;
  // The one that it takes the place of is freed.
  Shader& operator=(Shader&& other) noexcept;
  // The texture units 0.. are bound to these samplers. Empty, with the driver's complaint in the log, when it fails.
  Shader(const char* name, std::string_view vertex, std::string_view fragment,
         std::initializer_list<const char*> samplers);

  void Use() const;

  // For the program in use. A uniform that it lacks is ignored.
  void Set(std::string_view uniform, int value) const;
  void Set(std::string_view uniform, float value) const;
  void Set(std::string_view uniform, Vec2 value) const;
  void Set(std::string_view uniform, const Vec3& value) const;
  void Set(std::string_view uniform, const Vec4& value) const;
  void Set(std::string_view uniform, const Mat4& value) const;

 private:
  int Find(std::string_view uniform) const;

  unsigned _handle = 0;
  int _session = 0;
  std::map<std::string, int, std::less<>> _uniforms;
};

}  // namespace engine::gpu
