#pragma once

#include "engine/scene/Component.h"

// The state of each realtime connection, for testers.
class ListerensStatesDebugUI : public engine::Component {
 public:
  static ListerensStatesDebugUI& Show();
  static void Hide();
  static bool IsDebugUIActive() { return static_cast<bool>(_comp); }

  void OnEnable() override;

 private:
  void Draw();
  static inline engine::Ref<ListerensStatesDebugUI> _comp;
};
