/*
 * Wraps OpenGL objects for the renderer and ties each handle to the session in which it was made.
 * Handles to be freed are queued under a mutex by DropTexture and DropMesh, and FreeDropped later
 * deletes them with the context current. EndSession empties the queues instead, because the
 * handles mean nothing without their context. A Shader compiles, links and looks up its uniform
 * locations once, so that setting a uniform needs only a map lookup.
 */
#include "engine/render/Gpu.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <mutex>
#include <vector>

#include "engine/base/Log.h"

namespace engine::gpu {

Cost cost;

namespace {

// `lastSession` keeps counting while `session` returns to 0, so no number is used twice: after
// session 1 has ended, the next one is 2.
int session = 0, lastSession = 0;

// GPU objects of the current session that are to be freed.
struct DroppedObjects {
  std::mutex mutex;
  std::vector<unsigned> textures, arrays, buffers;
};
DroppedObjects& TheDroppedObjects() {
  // Never destroyed, because static textures and meshes use it at exit.
  static DroppedObjects& dropped = *new DroppedObjects;
  return dropped;
}

unsigned Compile(const char* name, unsigned kind, std::string_view source) {
  // GLSL wants the version before all else, so the sources are passed without it. `whole` must
  // live until glShaderSource has copied the text.
  const std::string whole = "#version 330 core\n" + std::string(source);
  const char* text = whole.c_str();
  const unsigned shader = glCreateShader(kind);
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int isCompiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
  if (!isCompiled) {
    char complaint[1024] = "";
    glGetShaderInfoLog(shader, sizeof complaint, nullptr, complaint);
    Log::Error("[Renderer] The {0} shader of {1}: {2}", kind == GL_VERTEX_SHADER ? "vertex" : "fragment", name,
               complaint);
  }
  return shader;
}

}  // namespace

int Session() {
  return session;
}

void BeginSession() {
  session = ++lastSession;
}

void EndSession() {
  session = 0;
  DroppedObjects& dropped = TheDroppedObjects();
  const std::lock_guard lock(dropped.mutex);
  // Deleting these handles in a later session could hit new objects that were given the same
  // numbers.
  for (auto* const handles : {&dropped.textures, &dropped.arrays, &dropped.buffers}) handles->clear();
}

void DropTexture(unsigned handle, int madeIn) {
  DroppedObjects& dropped = TheDroppedObjects();
  const std::lock_guard lock(dropped.mutex);
  // Handle 0 stands for no texture. One from an earlier session is ignored, since its number may
  // now belong to another texture.
  if (handle && madeIn == session) dropped.textures.push_back(handle);
}

void DropMesh(unsigned array, const unsigned (&buffers)[3], int madeIn) {
  DroppedObjects& dropped = TheDroppedObjects();
  const std::lock_guard lock(dropped.mutex);
  // The vertex array decides for the whole mesh: if it is 0 or from another session, the buffers
  // are not queued either.
  if (!array || madeIn != session) return;
  dropped.arrays.push_back(array);
  dropped.buffers.insert(dropped.buffers.end(), std::begin(buffers), std::end(buffers));
}

void FreeDropped() {
  DroppedObjects& dropped = TheDroppedObjects();
  const std::lock_guard lock(dropped.mutex);
  // Needs the current context, unlike the functions that fill the queues. The lock is held
  // throughout, so a handle dropped meanwhile waits for the next call.
  const auto free = [](std::vector<unsigned>& handles, auto remove) {
    if (!handles.empty()) remove(static_cast<int>(handles.size()), handles.data());
    handles.clear();
  };
  free(dropped.textures, glDeleteTextures);
  free(dropped.arrays, glDeleteVertexArrays);
  free(dropped.buffers, glDeleteBuffers);
}

void VertexField(int index, int count, unsigned type, size_t vertexSize, size_t offset) {
  glEnableVertexAttribArray(index);
  // Only bytes are normalized, so 255 arrives as 1; other types keep their values. OpenGL takes
  // the offset in the form of a pointer, but counts it from the start of the bound buffer.
  glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, static_cast<int>(vertexSize),
                        reinterpret_cast<const void*>(offset));
}

void Bind(int unit, unsigned texture, unsigned target) {
  // The unit stays active afterwards, so later texture calls that name no unit act on this one.
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(target, texture);
}

Vec3 Linear(const Color& shown) {
  // Approximates the sRGB curve by a power: 0.5 becomes about 0.22. Negative values are cut to 0
  // first, because a fractional power of them is not a number.
  const auto linear = [](float v) { return std::pow(std::max(v, 0.0f), 2.2f); };
  return {linear(shown.r), linear(shown.g), linear(shown.b)};
}

Shader::Shader(const char* name, std::string_view vertex, std::string_view fragment,
               std::initializer_list<const char*> samplers) {
  const unsigned shaders[] = {Compile(name, GL_VERTEX_SHADER, vertex), Compile(name, GL_FRAGMENT_SHADER, fragment)};
  _handle = glCreateProgram();
  _gpuSession = session;
  for (const unsigned shader : shaders) glAttachShader(_handle, shader);
  glLinkProgram(_handle);
  // This only marks the shaders; OpenGL keeps them as long as they are attached to the program.
  for (const unsigned shader : shaders) glDeleteShader(shader);
  int isLinked = 0;
  glGetProgramiv(_handle, GL_LINK_STATUS, &isLinked);
  if (!isLinked) {
    char complaint[1024] = "";
    glGetProgramInfoLog(_handle, sizeof complaint, nullptr, complaint);
    Log::Error("[Renderer] The shaders of {0} do not link: {1}", name, complaint);
    // Without entries in `_uniforms`, Find returns -1 for every name.
    return;
  }
  int count = 0;
  glGetProgramiv(_handle, GL_ACTIVE_UNIFORMS, &count);
  for (int i = 0; i < count; ++i) {
    // Holds names of up to 63 characters; keep uniform names within that.
    char text[64] = "";
    int size = 0;
    unsigned type = 0;
    glGetActiveUniform(_handle, i, sizeof text, nullptr, &size, &type, text);
    std::string uniform = text;
    _uniforms[uniform] = glGetUniformLocation(_handle, text);
    // OpenGL reports an array once, under the name of its first element. For "a[0]" with size 3,
    // this adds "a[1]" and "a[2]". Set must therefore name an element, not the bare array.
    for (int element = 1; element < size; ++element) {
      uniform.replace(uniform.find('['), std::string::npos, "[" + std::to_string(element) + "]");
      _uniforms[uniform] = glGetUniformLocation(_handle, uniform.c_str());
    }
  }
  // Set acts on the program in use, so this has to come before the samplers are set.
  Use();
  int unit = 0;
  // The unit advances even if the shader does not use a sampler, so each keeps the unit of its
  // position in the list.
  for (const char* sampler : samplers) Set(sampler, unit++);
}

Shader& Shader::operator=(Shader&& other) noexcept {
  // After a change of session the old number may denote a different program, so it is deleted only
  // in its own session.
  if (_handle && _gpuSession == session) glDeleteProgram(_handle);
  _handle = std::exchange(other._handle, 0);
  _gpuSession = other._gpuSession;
  _uniforms = std::move(other._uniforms);
  return *this;
}

void Shader::Use() const {
  glUseProgram(_handle);
  ++cost.shaderChanges;
}

int Shader::Find(std::string_view uniform) const {
  const auto found = _uniforms.find(uniform);
  // OpenGL silently ignores values for location -1, which also covers uniforms that the driver
  // removed as unused.
  return found != _uniforms.end() ? found->second : -1;
}

void Shader::Set(std::string_view uniform, int value) const {
  glUniform1i(Find(uniform), value);
}
void Shader::Set(std::string_view uniform, float value) const {
  glUniform1f(Find(uniform), value);
}
void Shader::Set(std::string_view uniform, Vec2 value) const {
  glUniform2f(Find(uniform), value.x, value.y);
}
void Shader::Set(std::string_view uniform, const Vec3& value) const {
  glUniform3f(Find(uniform), value.x, value.y, value.z);
}
void Shader::Set(std::string_view uniform, const Vec4& value) const {
  glUniform4f(Find(uniform), value.x, value.y, value.z, value.w);
}
void Shader::Set(std::string_view uniform, const Mat4& value) const {
  // Mat4 is stored row by row, while OpenGL expects columns, hence GL_TRUE to transpose it.
  glUniformMatrix4fv(Find(uniform), 1, GL_TRUE, &value.m[0][0]);
}

}  // namespace engine::gpu
