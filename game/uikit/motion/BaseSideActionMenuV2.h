#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"

class TweenPositionV2;

// A menu that slides in from the side (template "Kit/SideMenu"). A click outside it or the back key closes it.
class BaseSideActionMenuV2 : public engine::Component, public engine::BackHandler {
 public:
  void Show() { SetShown(true); }
  void Hide() { SetShown(false); }
  bool IsShown() const { return _IsShown; }

  virtual void OnFullScreenCloseWidgetClicked() { Hide(); }
  virtual void OnCloseBtnClicked() { Hide(); }

  bool OnBack() override;
  void OnCreate() override { SetCloseAreaState(_IsShown); }
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<BaseSideActionMenuV2>& is);

 private:
  void SetShown(bool isShown);
  void SetCloseAreaState(bool active);

  engine::Ref<TweenPositionV2> _posTween;
  engine::Ref<engine::SceneObject> _fullScreenCloseWidget;
  bool _IsShown = false;
};
