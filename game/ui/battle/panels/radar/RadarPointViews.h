#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"

// This folder has the radar and its points.

class BaseThirdLookCombatUnit;
class IPlayersRelationshipsController;
namespace engine {
class Image;
}

ENGINE_ENUM(RadarPointArrowDirection, uint8_t, None, Up, Down);

// The mark of one unit on the radar. The radar assigns the unit, sets the position, and reuses free points for units of
// the same type. A point is visible while its object is active.
class BaseRadarPointViewV2 : public engine::Component {
 public:
  // --- The unit
  virtual void Init(const BaseThirdLookCombatUnit& unit, const IPlayersRelationshipsController& relationships);
  void Clean();
  const BaseThirdLookCombatUnit* AppropriateCombatUnit() const { return _unit.Get(); }  // null: the point is free
  bool IsEnemy() const;  // also true if the point is free
  // Whether the point stays at the edge of the radar if its unit is farther away. False for dead units.
  virtual bool ClampPosition() const;
  virtual void Kill() { _isOutOfTheVisibleAreaInited = false; }

  // --- Appearance. The sprite is only updated when the point crosses the edge of the radar, or with `force`.
  void UpdateView(bool isOutOfArea, bool force, RadarPointArrowDirection arrow);
  bool IsOutOfTheVisibleArea() const { return _isOutOfTheVisibleArea; }
  virtual void UpdateViewDirection(float /*schemeAngle*/) {}  // degrees, anticlockwise

  // --- Visibility. `Duration` is the time until the point of an enemy is hidden after he was revealed.
  bool IsVisible() const { return Owner().IsActiveSelf(); }
  void EnablePoint();  // also calls IncreaseDuration
  void DisablePoint();
  void IncreaseDuration();
  float Duration = 0;  // remaining seconds

  // --- A child point is shown and hidden together with this one. The bomb's point is a child of its carrier's point.
  void SetChildPoint(BaseRadarPointViewV2& child);
  void ResetChildPoint();  // hides and detaches the child
  BaseRadarPointViewV2* ParentPoint() const { return _parentPoint.Get(); }

  static void Describe(engine::ClassBuilder<BaseRadarPointViewV2>& is);

 protected:
  virtual std::string_view ProperPointSprite(bool isOutOfArea) const = 0;
  void SetSprite(std::string_view name, float width);
  engine::Image& Mark() const { return *_sprite; }
  static bool IsOwnedByLocalPlayer(const BaseThirdLookCombatUnit& unit);

 private:
  void SetArrowDirection(RadarPointArrowDirection direction);

  engine::Ref<engine::Image> _sprite;
  engine::Ref<engine::SceneObject> _arrow;  // points up; its parent is rotated
  float _pointWidthSize = 17, _pointWidthSizeOutOfRadar = 25;
  float _targetHighlightTime = 2, _maxHighlightTime = 4;  // seconds

  engine::Ref<const BaseThirdLookCombatUnit> _unit;
  engine::Ref<const IPlayersRelationshipsController> _playersRelationshipsCtrl;
  engine::Ref<BaseRadarPointViewV2> _childPoint, _parentPoint;
  bool _isOutOfTheVisibleArea = false, _isOutOfTheVisibleAreaInited = false;
};
using BaseCombatUnitRadarPointView = BaseRadarPointViewV2;

// A fighter. The mark of a teammate shows his view direction.
class CombatUnitRadarPointView : public BaseRadarPointViewV2 {
 public:
  void Kill() override;
  void UpdateViewDirection(float schemeAngle) override;
  static void Describe(engine::ClassBuilder<CombatUnitRadarPointView>& is);

 private:
  std::string_view ProperPointSprite(bool isOutOfArea) const override;

  float _deadPointSpriteWidth = 32;
};

// A turret, a vehicle or a dog, in the colour of its owner.
class BattleUnitRadarPointView : public BaseRadarPointViewV2 {
 public:
  struct Data {
    BattleUnitType _type = BattleUnitType::None;
    std::string _spriteMarker;
    static void Describe(engine::ClassBuilder<Data>& is);
  };
  void Init(const BaseThirdLookCombatUnit& unit, const IPlayersRelationshipsController& relationships) override;
  static void Describe(engine::ClassBuilder<BattleUnitRadarPointView>& is);

 private:
  std::string_view ProperPointSprite(bool) const override { return _currentSprite; }

  engine::Color _teammateColor{0, 0, 1, 1}, _enemyColor{1, 0, 0, 1},
      _localColor = engine::Color::FromBytes(255, 235, 4);
  std::vector<Data> _data;
  std::string _currentSprite;
};

// A grenade of the player's team. The point stays free if the grenade's type has no mark.
class GrenadeRadarPointView : public BaseRadarPointViewV2 {
 public:
  struct Data {
    GrenadeType _gType = GrenadeType::None;
    std::string _spriteMarker;
    static void Describe(engine::ClassBuilder<Data>& is);
  };
  void Init(const BaseThirdLookCombatUnit& unit, const IPlayersRelationshipsController& relationships) override;
  static void Describe(engine::ClassBuilder<GrenadeRadarPointView>& is);

 private:
  std::string_view ProperPointSprite(bool) const override { return _currentSprite; }

  engine::Color _teammateColor{0, 0, 1, 1}, _localColor = engine::Color::FromBytes(255, 235, 4);
  std::vector<Data> _data;
  std::string _currentSprite;
};

class BombRadarPointView : public BaseRadarPointViewV2 {
 public:
  bool ClampPosition() const override { return true; }
  static void Describe(engine::ClassBuilder<BombRadarPointView>& is);

 private:
  std::string_view ProperPointSprite(bool) const override { return "RadarBomb"; }
};
