#pragma once

#include "engine/scene/SceneObject.h"

class BankPremium;
class BigPriceViewV2;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// Says that the player has premium, or offers the shortest premium time. The offer is only for players who can pay for
// it now, because no shop is open between a battle and the menu. Premium that is bought here counts from the next
// battle on.
class PremiumPanelManagerVosk : public engine::Component {
 public:
  void PrepareActivePanelView();
  void OnBuyPremiumBtnClicked();

  void OnCreate() override;
  void OnEnable() override { PrepareActivePanelView(); }
  static void Describe(engine::ClassBuilder<PremiumPanelManagerVosk>& is);

 private:
  engine::Ref<engine::SceneObject> _activePremiumPanelGO, _inactivePremiumPanelGO;
  engine::Ref<engine::LocalisedText> _premiumPackNameLocLabel;
  engine::Ref<BigPriceViewV2> _price;
  engine::Ref<BankPremium> _premiumToBuy;
};

// The gold that the battle has put into the money box. A click explains the money box.
class MoneyBoxGainView : public engine::Component {
 public:
  void Fill(int tcur);
  void OnMoneyBoxClicked();
  static void Describe(engine::ClassBuilder<MoneyBoxGainView>& is);

 private:
  engine::Ref<engine::Image> _picture;
  engine::Ref<engine::Text> _gold;
};
