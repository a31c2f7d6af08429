#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

class BankSetPack;
class BankSetView;
class TweenAlphaV3;

// The lobby's tile for set packs that have a banner. It rotates through those with the highest priority. A click opens
// the displayed pack in the shop.
class BannersManagerV2 : public engine::Component {
 public:
  static constexpr float ROTATE_TIME_SEC = 20;

  // The packs that the tile shows one after another, in this order.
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
