#pragma once

#include "engine/scene/SceneObject.h"

class Combatant;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The health and armour of the local player, or of the player whom a spectator follows.
class HUDHealthBarsV2 : public engine::Component {
 public:
  static constexpr int kLowHealth = 70;  // the HUD warns the player at or below this value

  class HealthBarViewDataV2 {
   public:
    // The bar has its warning colours at or below `lowValue`. 0: never.
    void Fill(float currentValue, float maxValue, int lowValue);
    void UpdateLoss(float seconds);
    static void Describe(engine::ClassBuilder<HealthBarViewDataV2>& is);

   private:
    engine::Ref<engine::Image> _slider, _backgroundSprite, _foregroundSprite;
    engine::Ref<engine::Image> _lossSprite;  // behind the bar; briefly shows how much a hit has taken away
    engine::Ref<engine::Text> _textValueLabel;
    engine::Color _lowColorBackground = engine::Color::FromBytes(0xE6, 0x36, 0x22), _normalColorBackground;
    engine::Color _lowColorForeground = engine::Color::FromBytes(0xE6, 0x36, 0x22), _normalColorForeground;
  };
  class ArmorBarViewDataV2 : public HealthBarViewDataV2 {
   public:
    void SetHasHelmet(bool hasHelmet);
    static void Describe(engine::ClassBuilder<ArmorBarViewDataV2>& is);

   private:
    engine::Ref<engine::Image> _armorIcon;
    std::string _simpleArmorSprite = "Shield", _helmetArmorSprite = "Helmet";  // names of icons
  };

  void Init(const Combatant& player);
  // The Update functions show 0 if there is no player.
  void UpdateHealth();
  void UpdateArmor();
  void UpdateFully();
  void FillHealth(float health, float maxHealth) { _healtBarView.Fill(health, maxHealth, kLowHealth); }
  void FillArmor(float armor, float maxArmor) { _armorBarView.Fill(armor, maxArmor, 0); }
  // Selects the armour's icon: a helmet or a shield. Only used in modes with a shop.
  void SetHasHelmet(bool hasHelmet) { _armorBarView.SetHasHelmet(hasHelmet); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HUDHealthBarsV2>& is);

 private:
  HealthBarViewDataV2 _healtBarView;
  ArmorBarViewDataV2 _armorBarView;
  engine::Ref<const Combatant> _player;
};
