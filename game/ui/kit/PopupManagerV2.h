#pragma once

#include <any>
#include <array>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/ui/kit/PopupInfoV2.h"

class GameErrorPopupV2;

namespace engine {
class Image;
}

// Shows every dialog of the game, over whatever scene is loaded.
//
// Each priority has a layer of its own. A layer shows its top popup, and only while the layers above it are empty; the
// hidden ones come back when those on top are closed. The end of a scene closes all popups.
class PopupManagerV2 : public SceneSingleton<PopupManagerV2> {
 public:
  // The new popup, ready to be filled. Without duplicates, one of this type that is already open on the normal or the
  // critical layer is returned as it stands. Null, with an error, for a type without a template.
  PopupInfoV2* ShowPopup(PopupType type, PopupPriority priority = PopupPriority::Low, bool canHaveDublicate = false);
  // The same as the popup's own class; null for another one.
  template <std::derived_from<PopupInfoV2> T>
  T* ShowPopup(PopupType type, PopupPriority priority = PopupPriority::Low, bool canHaveDublicate = false) {
    return dynamic_cast<T*>(ShowPopup(type, priority, canHaveDublicate));
  }
  // Errors cover every other popup, and each other.
  GameErrorPopupV2* ShowErrorPopup();

  // False for one that is closed already.
  bool DestroyPopup(PopupInfoV2* popup, const std::any& data = {});
  void DestroyAllPopupsInAllLayer(PopupPriority layer);
  void DestroyAllPopupsInAllLayers();

  PopupInfoV2* GetCurrentPopup(PopupPriority layer) const;  // the top one, or null
  // Whether one of this type is open on the normal or the critical layer.
  bool IsContained(PopupType type) const { return Find(type) != nullptr; }
  bool HaveAnyOpenedPopup() const { return OpenedPopupsCount() > 0; }
  int OpenedPopupsCount() const;  // hidden ones included

  engine::Event<PopupInfoV2*> OnPopupOpen;
  engine::Event<PopupInfoV2*> OnPopupClose;

  void OnCreate() override;

 private:
  struct Layer {
    engine::Ref<engine::SceneObject> root;
    std::vector<engine::Ref<PopupInfoV2>> popups;  // the last one is on top
  };
  Layer& LayerOf(PopupPriority priority) { return _layers[static_cast<int>(priority) + 1]; }
  const Layer& LayerOf(PopupPriority priority) const { return _layers[static_cast<int>(priority) + 1]; }
  PopupInfoV2* Find(PopupType type) const;
  void UpdateLayers();
  void CountBackground(bool isUsed);

  std::array<Layer, 3> _layers;  // from Low to Critical
  engine::Ref<engine::Image> _background;
  // Popups with a background less those without: it shows while this is above 0.
  int _backgroundUsageCount = 0;
};
