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

// The slot of a thing that can be upgraded: it also says how far that has gone, as "2/5". Levels count from 1.
class UpgradableSlotView : public BaseSlotViewV2 {
 public:
  void Fill(IUpgradableCCItem* item);
  void FillName(std::string_view nameTerm);
  void FillActiveLevel(int curLvl, int maxLvl);
  void FillLevelLabel(int level);  // the figure alone; hidden for 0
  static void Describe(engine::ClassBuilder<UpgradableSlotView>& is);

 private:
  void FillLevelValue(const IUpgradableCCItem* item);

  engine::Ref<engine::LocalisedText> _nameLocLabel;
  engine::Ref<engine::Text> _levelRankLabel;
  engine::Ref<engine::SceneObject> _levelValueGO;  // holds the level and its star
  engine::Ref<engine::SceneObject> _grid;          // a row of small stars, until the highest level is reached
};

using WearSlotViewV2 = UpgradableSlotView;
using HatSlotView = UpgradableSlotView;
using KillStreakSlotViewV2 = UpgradableSlotView;

// Also has the badge of its rarity.
class WeaponSlotViewV2 : public UpgradableSlotView {
 public:
  void Fill(Weapon* w);
  void FillRarity(ItemRarityType rarity);
  static void Describe(engine::ClassBuilder<WeaponSlotViewV2>& is);

 private:
  engine::Ref<RarityViewV2> _rarityView;
};

// Grenades or boosters, with how many are left.
class BoostSlotViewV2 : public BaseSlotViewV2 {
 public:
  void Fill(CCItem* item, int count);
  void FillCountLabel(int count);
  static void Describe(engine::ClassBuilder<BoostSlotViewV2>& is);

 private:
  engine::Ref<engine::Text> _countLabel;
};

// One star in a row of levels.
class WeaponLevelItemV2 : public engine::Component {
 public:
  void Fill(bool isBeyondCurrentLevel);
  static void Describe(engine::ClassBuilder<WeaponLevelItemV2>& is);

 private:
  engine::Color _starColorActive = engine::Color::FromBytes(255, 235, 4), _starColorInactive{0.5f, 0.5f, 0.5f, 1};
  engine::Ref<engine::Image> _starSprite;
};
