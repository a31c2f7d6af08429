#pragma once

#include <string_view>

#include "engine/base/Math.h"
#include "game/uikit/slots/BaseSlotViewV2.h"

class IUpgradableCCItem;
class Weapon;
namespace engine {
class LocalisedText;
class Text;
}  // namespace engine

// A slot for upgradable items. Also shows the level, as "2/5". Levels start at 1.
class UpgradableSlotView : public BaseSlotViewV2 {
 public:
  void Fill(IUpgradableCCItem* item);
  void FillName(std::string_view nameTerm);
  void FillActiveLevel(int curLvl, int maxLvl);
  void FillLevelLabel(int level);  // shows only the current level, as "2"; hidden for 0
  static void Describe(engine::ClassBuilder<UpgradableSlotView>& is);

 private:
  void FillLevelValue(const IUpgradableCCItem* item);

  engine::Ref<engine::LocalisedText> _nameLocLabel;
  engine::Ref<engine::Text> _levelRankLabel;
  engine::Ref<engine::SceneObject> _levelValueGO;  // contains the level and its star
  engine::Ref<engine::SceneObject> _grid;          // a row of small stars, hidden at the highest level
};

using WearSlotViewV2 = UpgradableSlotView;
using HatSlotView = UpgradableSlotView;
using KillStreakSlotViewV2 = UpgradableSlotView;

// A slot for weapons. Also shows the badge of the weapon's rarity.
class WeaponSlotViewV2 : public UpgradableSlotView {
 public:
  void Fill(Weapon* w);
  void FillRarity(ItemRarityType rarity);
  static void Describe(engine::ClassBuilder<WeaponSlotViewV2>& is);

 private:
  engine::Ref<RarityViewV2> _rarityView;
};

// A slot for grenades or boosters, with their number.
class BoostSlotViewV2 : public BaseSlotViewV2 {
 public:
  void Fill(CCItem* item, int count);
  void FillCountLabel(int count);
  static void Describe(engine::ClassBuilder<BoostSlotViewV2>& is);

 private:
  engine::Ref<engine::Text> _countLabel;
};

// A star in a row of levels.
class WeaponLevelItemV2 : public engine::Component {
 public:
  void Fill(bool isBeyondCurrentLevel);
  static void Describe(engine::ClassBuilder<WeaponLevelItemV2>& is);

 private:
  engine::Color _starColorActive = engine::Color::FromBytes(255, 235, 4), _starColorInactive{0.5f, 0.5f, 0.5f, 1};
  engine::Ref<engine::Image> _starSprite;
};
