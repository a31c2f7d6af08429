#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}  // namespace engine

// A balance that counts to its new value in about ten steps (template "Kit/Amount").
class MainMenuHeadItemV2 : public engine::Component {
 public:
  void Fill(int value);  // sets the value immediately
  // Counts from the displayed value to `value`. While the label is hidden, it remains unchanged until the next Fill.
  void StartAmountChanging(int value);
  void SetState(bool state) { Owner().SetActive(state); }

  static void Describe(engine::ClassBuilder<MainMenuHeadItemV2>& is);

 private:
  engine::Routine CountTo(int target);
  void Show(int value);

  engine::Ref<engine::Text> _itemLabel;
  int _oldItemValue = 0;  // the displayed value
  engine::RoutineHandle _counting;
};
