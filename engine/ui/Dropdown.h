#pragma once

#include <string>
#include <vector>

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

// A control that shows the selected option. A click opens the list of all options.
class Dropdown : public Selectable, public ClickHandler, public BackHandler {
 public:
  const std::vector<std::string>& Options() const { return _options; }
  void SetOptions(std::vector<std::string> options);
  int Value() const { return _value; }  // the option's index
  void SetValue(int value);             // raises OnChanged for a new value
  void SetValueQuietly(int value);
  Event<int> OnChanged;

  bool IsOpen() const { return static_cast<bool>(_list); }
  void Open();
  void Close();

  void SetCaption(Text* caption);

  void OnPointerClick(const PointerEvent& event) override;
  bool OnBack() override;
  static void Describe(ClassBuilder<Dropdown>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Set(int value, bool raises);
  void ShowCaption();

  std::vector<std::string> _options;
  int _value = 0;
  Ref<Text> _caption;
  Ref<SceneObject> _list;
};

}  // namespace engine
