#pragma once

#include "game/ui/menu/viewer/ContainedItemType.h"
#include "game/ui/menu/viewer/IViewerHandler.h"

class CCItem;
class View3DRotator;
class View3DScaler;
class Wear;

namespace engine {
class Camera;
}

// A place in the menu's scene where one model is shown, which the player may turn and zoom. As it stands it shows
// grenades and wears. A window gets it from the Viewer3DController:
//
//   viewer.InitDataModel(&item);
//   viewer.Instantiate3DModel(&item);
//   viewer.EnableCurrent();   // and DisableCurrent when it closes
class View3DContainer : public IViewerHandler {
 public:
  ContainedItemType ItemType() const { return _itemType; }
  engine::SceneObject& Container() const { return *_container; }  // what turns and zooms
  View3DRotator* Rotator() const { return _rotator.Get(); }       // either may be null
  View3DScaler* Scaler() const { return _scaler.Get(); }
  engine::SceneObject* CurrentModel() const { return _currentGOTransform.Get(); }
  bool IsShown() const { return _isShown; }  // from EnableCurrent to DisableCurrent

  // Takes the container as it stands for its start pose.
  virtual void InitContainer(engine::Camera* camera);

  // --- What it shows
  virtual void InitDataModel(CCItem* item);
  // The model sleeps until EnableCurrent. The same item keeps its model. Null, with the reason in the log, without one.
  virtual engine::SceneObject* Instantiate3DModel(CCItem* item);
  virtual void EnableCurrent();
  virtual void DisableCurrent();
  virtual void Clean();
  virtual void Dispose() {}  // the scene ends

  // --- Turning and zooming
  virtual void ResetRotation() { ResetMainContainerRotation(); }
  void ResetMainContainerRotation();
  void SetRotatorEnabledState(bool isEnabled);
  void SetScalerEnabledState(bool isEnabled);

  void InitCallbacks(engine::Callback<bool> setUIObjectsState) override;
  void OnDragStartHandler() override;
  void OnDragHandler(engine::Vec2 delta) override;
  void OnDragEndHandler() override;
  void OnDisabled() override;
  bool IsZoomed() const override;

  void OnCreate() override;
  void OnPhysicsStep() override { UpdateUIObjectsState(); }
  static void Describe(engine::ClassBuilder<View3DContainer>& is);

 protected:
  bool IsCurrent(const std::string& systemName) const;
  // The model, which lies in its place, becomes the current one: asleep, under this name, as large as the room allows.
  engine::SceneObject* Present(engine::SceneObject& model, const std::string& systemName);
  // From now on in its finest level of detail, and on the container's layer.
  void SetCurrent(engine::SceneObject& model);
  // By which a model of this extent fills the room, however it is turned. 1 where the scene gives no room.
  float ScaleToFit(const engine::Bounds& bounds) const;
  void ReturnToStartPose();

  engine::Ref<engine::SceneObject> _container;
  engine::Ref<View3DRotator> _rotator;
  engine::Ref<View3DScaler> _scaler;
  engine::Ref<engine::Camera> _camera;
  engine::Ref<engine::SceneObject> _currentGOTransform;
  engine::Ref<CCItem> _currentCCItem;
  engine::Vec3 _containerStartLocalRotation, _containerStartForwardDirInWorld{0, 0, 1};
  engine::Vec3 _containerStartLocalPosition, _containerStartLocalScale{1, 1, 1};

 private:
  engine::SceneObject* InstantiateGrenade(const std::string& systemName);
  engine::SceneObject* InstantiateWear(const Wear& wear);
  void UpdateUIObjectsState();

  ContainedItemType _itemType = ContainedItemType::None;
  engine::Vec2 _room;  // how wide and high a model is made at most, within the container
  engine::Callback<bool> _setUIObjectsStateFunc;
  bool _rotating = false, _isShown = false;
};
