#pragma once

#include "engine/scene/SceneObject.h"

class BankPremium;
class BigPriceViewV2;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// The shortest premium time, for whoever has none and can pay for it at once: no shop is open between a battle and the
// menu. What it adds counts from the next battle on.
class PremiumOfferView : public engine::Component {
 public:
  void OnBuyPremiumBtnClicked();

  void OnCreate() override;
  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<PremiumOfferView>& is);

 private:
  void Fill();

  engine::Ref<engine::SceneObject> _offer, _activeState;
  engine::Ref<engine::LocalisedText> _premiumPackNameLocLabel;
  engine::Ref<BigPriceViewV2> _price;
  engine::Ref<BankPremium> _premiumToBuy;
};

// The gold that a battle has put into the money box. A click tells what that is.
class MoneyBoxGainView : public engine::Component {
 public:
  void Fill(int tcur);
  void OnMoneyBoxClicked();
  static void Describe(engine::ClassBuilder<MoneyBoxGainView>& is);

 private:
  engine::Ref<engine::Image> _picture;
  engine::Ref<engine::Text> _gold;
};
