#pragma once

#include "engine/base/Object.h"

// This folder has the two kinds of manager: one for the process, and one for a scene.

// Base of the managers that are plain objects: made on first use, from any thread, and kept until the process ends.
//
//   class OptionsManager : public Singleton<OptionsManager> { ... };
template <class T>
class Singleton : public engine::Object {
 public:
  static T& Instance() {
    static T& instance = *new T;
    return instance;
  }

  // A set-up step that a caller runs; Instance does not. A manager that has one declares its own.
  void Init() {}
};
