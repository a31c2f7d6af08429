#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}

// What the sliders of the layout's editor share: each stands on its slider, changes one number of the picked control,
// and shows it in percent.
class LayoutSliderController : public engine::Component {
 public:
  void Init(engine::SceneObject& curentObject);  // the slider goes to this one's number

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<LayoutSliderController>& is);

 protected:
  virtual float Read(engine::SceneObject& object) const = 0;
  virtual void Write(engine::SceneObject& object, float value) = 0;

 private:
  void SetValue(float value);

  engine::Ref<engine::SceneObject> _curentObject;
  engine::Ref<engine::Text> _curentScaleValue;
};

class SizeSliderController : public LayoutSliderController {
 public:
  static void Describe(engine::ClassBuilder<SizeSliderController>& is);

 protected:
  float Read(engine::SceneObject& object) const override { return object.LocalScale().x; }
  void Write(engine::SceneObject& object, float value) override;
};

// One that lies on the control, and moves as it grows.
class SliderController : public SizeSliderController {
 public:
  static void Describe(engine::ClassBuilder<SliderController>& is);

 private:
  void Write(engine::SceneObject& object, float value) override;
};

class AlphaSliderController : public LayoutSliderController {
 public:
  static void Describe(engine::ClassBuilder<AlphaSliderController>& is);

 private:
  float Read(engine::SceneObject& object) const override;
  void Write(engine::SceneObject& object, float value) override;
};

// Fades what has no CanvasGroup: each picture and text below it gets this opacity.
class AlphaContainerV2 : public engine::Component {
 public:
  void SetAlpha(int percent);
  static void Describe(engine::ClassBuilder<AlphaContainerV2>& is);
};
