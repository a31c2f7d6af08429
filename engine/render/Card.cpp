/*
 * Compiles and links OpenGL programs, and frees textures in the window session that made them.
 * BeginSession numbers the session, DropTexture queues handles under a lock, and FreeDropped
 * deletes them later with the OpenGL context current. EndSession forgets what is still queued,
 * since those handles mean nothing in the next session.
 */
#include "engine/render/Card.h"

#include <epoxy/gl.h>

#include <mutex>
#include <vector>

#include "engine/base/Log.h"

namespace engine::card {

namespace {

// lastSession is not reset, so a number does not return: the first window has 1, then comes 0, and
// the next window has 2.
int session = 0, lastSession = 0;
std::mutex droppedMutex;
std::vector<unsigned> dropped;  // of the running session

unsigned Compile(const char* name, unsigned kind, std::string_view defines, std::string_view source) {
  // GLSL wants #version before anything else, so the defines follow it.
  const std::string whole = "#version 330 core\n" + std::string(defines) + "\n" + std::string(source);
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
  // A shader that failed is returned as well; linking then fails, and the Program stays empty.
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
  const std::lock_guard lock(droppedMutex);
  dropped.clear();
}

void DropTexture(unsigned handle, int madeIn) {
  const std::lock_guard lock(droppedMutex);
  // A handle from an earlier session may by now be the number of another texture, so it is
  // ignored. 0 stands for no texture.
  if (handle && madeIn == session) dropped.push_back(handle);
}

void FreeDropped() {
  const std::lock_guard lock(droppedMutex);
  if (!dropped.empty()) glDeleteTextures(static_cast<int>(dropped.size()), dropped.data());
  dropped.clear();
}

Program::Program(const char* name, std::string_view vertex, std::string_view fragment,
                 std::initializer_list<const char*> samplers, std::string_view defines) {
  const unsigned shaders[] = {Compile(name, GL_VERTEX_SHADER, defines, vertex),
                              Compile(name, GL_FRAGMENT_SHADER, defines, fragment)};
  _handle = glCreateProgram();
  for (const unsigned shader : shaders) glAttachShader(_handle, shader);
  glLinkProgram(_handle);
  // OpenGL keeps attached shaders until their program is deleted, so they can be given up here.
  for (const unsigned shader : shaders) glDeleteShader(shader);
  int isLinked = 0;
  glGetProgramiv(_handle, GL_LINK_STATUS, &isLinked);
  if (!isLinked) {
    char complaint[1024] = "";
    glGetProgramInfoLog(_handle, sizeof complaint, nullptr, complaint);
    Log::Error("[Renderer] The shaders of {0} do not link: {1}", name, complaint);
    glDeleteProgram(_handle);
    _handle = 0;
    return;
  }
  // glUniform writes to the program in use, so Use has to come before Set, here and in callers.
  // Samplers get units by position: the first 0, the second 1.
  Use();
  int unit = 0;
  for (const char* sampler : samplers) Set(Find(sampler), unit++);
}

void Program::Use() const {
  glUseProgram(_handle);
}

int Program::Find(const char* uniform) const {
  // Gives -1 for a name that the linked program does not use; Set then has no effect.
  return glGetUniformLocation(_handle, uniform);
}

void Program::Set(int location, int value) {
  glUniform1i(location, value);
}
void Program::Set(int location, float value) {
  glUniform1f(location, value);
}
void Program::Set(int location, Vec2 value) {
  glUniform2f(location, value.x, value.y);
}
void Program::Set(int location, const Vec3& value) {
  glUniform3f(location, value.x, value.y, value.z);
}
void Program::Set(int location, const Vec4& value) {
  glUniform4f(location, value.x, value.y, value.z, value.w);
}
void Program::Set(int location, const Color& value) {
  glUniform4f(location, value.r, value.g, value.b, value.a);
}
void Program::Set(int location, const Mat4& value) {
  // GL_TRUE transposes, because Mat4 is stored row by row and OpenGL expects columns.
  glUniformMatrix4fv(location, 1, GL_TRUE, &value.m[0][0]);
}

}  // namespace engine::card
