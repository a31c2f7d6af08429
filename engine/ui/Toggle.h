#pragma once

#include <vector>

#include "engine/ui/Selectable.h"

namespace engine {

class ToggleGroup;

// A switch. Switching on one toggle of a group switches off the others. A toggle without a group joins the group of its
// parent object.
class Toggle : public Selectable, public ClickHandler {
 public:
  bool IsOn() const { return _isOn; }
  void SetOn(bool on);  // raises OnChanged if the value differs
  void SetOnQuietly(bool on);
  Event<bool> OnChanged;

  ToggleGroup* Group() const { return _group.Get(); }
  void SetGroup(ToggleGroup* group);
  // Visible while the toggle is on, such as a tick or a frame.
  Graphic* Mark() const { return _mark.Get(); }
  void SetMark(Graphic* mark);

  void OnPointerClick(const PointerEvent& event) override;
  static void Describe(ClassBuilder<Toggle>& is);

 protected:
  void OnEnable() override;

 private:
  friend class ToggleGroup;
  void Set(bool on, bool raises);
  void ShowMark();

  bool _isOn = false;
  Ref<ToggleGroup> _group;
  Ref<Graphic> _mark;
};

// A group of toggles of which at most one is on, and always exactly one unless the group allows none.
class ToggleGroup : public Component {
 public:
  bool AllowsNone() const { return _allowsNone; }
  void SetAllowsNone(bool allows) { _allowsNone = allows; }
  Toggle* Active() const;  // null when none is on

  static void Describe(ClassBuilder<ToggleGroup>& is);

 private:
  friend class Toggle;
  void Join(Toggle& toggle);
  bool IsLast(const Toggle& toggle) const;

  bool _allowsNone = false;
  std::vector<Ref<Toggle>> _toggles;  // includes hidden ones
  // The active toggle was only switched on because the group needs one. A toggle that joins later and is on replaces
  // it.
  bool _isStandIn = false;
};

}  // namespace engine
