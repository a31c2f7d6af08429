#pragma once

#include "engine/base/Callback.h"
#include "engine/render/Visual.h"

// Fades a visual in and out. A new fade stops the previous one, whose callback is then not called.
class UnlitWithAlphaTween : public engine::Component {
 public:
  static constexpr const char* ALPHA_MAT_VAR_NAME = "_Alpha";

  void ForceShow() { SetAlpha(1); }
  void ForceHide() { SetAlpha(0); }
  // `resetProgress`: starts from the opposite end instead of the current value.
  void Show(bool resetProgress, engine::Callback<> onDone = {}) { StartFade(1, resetProgress, std::move(onDone)); }
  void Hide(bool resetProgress, engine::Callback<> onDone = {}) { StartFade(0, resetProgress, std::move(onDone)); }

  static void Describe(engine::ClassBuilder<UnlitWithAlphaTween>& is);

 private:
  void StartFade(float to, bool resetProgress, engine::Callback<> onDone);
  engine::Routine Fade(float to, engine::Callback<> onDone);
  void SetAlpha(float alpha) { _r->OwnMaterial().SetFloat(_alpha, alpha); }

  engine::Ref<engine::Visual> _r;
  float _speed = 1;  // complete fades per second
  engine::MaterialProperty _alpha{ALPHA_MAT_VAR_NAME};
  engine::RoutineHandle _fade;
};
