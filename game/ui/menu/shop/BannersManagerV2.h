#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

class BankSetPack;
class BankSetView;
class TweenAlphaV3;

// The lobby's small tile with a pack that has a banner. Of several it shows one after the other, but the important ones
// alone while there are any. A click opens the shop on it.
class BannersManagerV2 : public engine::Component {
 public:
  static constexpr float ROTATE_TIME_SEC = 20;

  // The packs that take turns, in their order.
  static std::vector<BankSetPack*> Banners();
  void ShowNext();
  void OnBannerClicked();

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BannersManagerV2>& is);

 private:
  void OnPacksChanged();

  engine::Ref<engine::SceneObject> _panel;
  engine::Ref<BankSetView> _view;
  engine::Ref<TweenAlphaV3> _alphaTween;
};
