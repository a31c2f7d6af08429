#pragma once

#include <vector>

#include "engine/ui/Selectable.h"

namespace engine {

class ToggleGroup;

// A switch. In a group, switching one on switches the others off. One without a group joins its parent's.
class Toggle : public Selectable, public ClickHandler {
 public:
  bool IsOn() const { return _isOn; }
  void SetOn(bool on);  // raises OnChanged for a new value
  void SetOnQuietly(bool on);
  Event<bool> OnChanged;

  ToggleGroup* Group() const { return _group.Get(); }
  void SetGroup(ToggleGroup* group);
  // Shown while it is on: a tick, a frame, the light part of a tab.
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

// At most one of its toggles is on, and exactly one unless it allows none.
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
  std::vector<Ref<Toggle>> _toggles;  // hidden ones too
  bool _isStandIn = false;            // the one that is on is so only because it came first
};

}  // namespace engine
