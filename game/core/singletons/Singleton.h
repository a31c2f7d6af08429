#pragma once

#include "engine/base/Object.h"

// This folder has the base classes of the two kinds of manager: one lives as long as the process, the other in scenes.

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

  // Optional initialisation, which Instance does not call. Managers that need it declare their own Init.
  void Init() {}
};
