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

// Shows a 3D model in the menu's scene, which the player can turn and zoom. This class shows grenades and clothes;
// derived classes show other items. Windows get a viewer from Viewer3DController:
//
//   viewer.InitDataModel(&item);
//   viewer.Instantiate3DModel(&item);
//   viewer.EnableCurrent();   // call DisableCurrent when the window closes
class View3DContainer : public IViewerHandler {
 public:
  ContainedItemType ItemType() const { return _itemType; }
  engine::SceneObject& Container() const { return *_container; }  // the object that is turned and scaled
  View3DRotator* Rotator() const { return _rotator.Get(); }       // the rotator and the scaler may be null
  View3DScaler* Scaler() const { return _scaler.Get(); }
  engine::SceneObject* CurrentModel() const { return _currentGOTransform.Get(); }
  bool IsShown() const { return _isShown; }  // true from EnableCurrent to DisableCurrent
  bool IsBeingExamined() const;              // whether the player is turning the model or has zoomed it

  // Stores the container's current pose as its start pose.
  virtual void InitContainer(engine::Camera* camera);

  // --- The displayed model
  virtual void InitDataModel(CCItem* item);
  // Creates the model, which is inactive until EnableCurrent. Returns the existing model if it already shows this item.
  // If the item has no model, logs an error and returns null.
  virtual engine::SceneObject* Instantiate3DModel(CCItem* item);
  virtual void EnableCurrent();
  virtual void DisableCurrent();
  virtual void Clean();
  virtual void Dispose() {}  // called before the scene changes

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
  // Makes `model`, a child of the container, the current one: names, deactivates, centres and scales it.
  engine::SceneObject* Present(engine::SceneObject& model, const std::string& systemName);
  // Makes `model` the current one, with its finest level of detail and on the container's layer.
  void SetCurrent(engine::SceneObject& model);
  // The scale at which a model with these bounds fits into `_room` in every direction. 1 if `_room` is not set.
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
  engine::Vec2 _room;  // maximum width and height of a model, in the container's units
  engine::Callback<bool> _setUIObjectsStateFunc;
  bool _rotating = false, _isShown = false;
};
