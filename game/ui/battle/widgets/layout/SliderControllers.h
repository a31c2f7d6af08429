#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}

// Base of the sliders in the layout editor. A slider changes one value of the selected control, and shows it in
// percent. Must be on the object of the slider.
class LayoutSliderController : public engine::Component {
 public:
  void Init(engine::SceneObject& curentObject);  // sets the control that the slider changes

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

// A size slider that is attached to the control and moves with its edge.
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

// Fades objects without a CanvasGroup, by setting the alpha of all images and texts below this object.
class AlphaContainerV2 : public engine::Component {
 public:
  void SetAlpha(int percent);
  static void Describe(engine::ClassBuilder<AlphaContainerV2>& is);
};
