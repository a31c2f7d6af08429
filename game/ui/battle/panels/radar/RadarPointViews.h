#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"

// This folder is the radar, and the points on it.

class BaseThirdLookCombatUnit;
class IPlayersRelationshipsController;
namespace engine {
class Image;
}

ENGINE_ENUM(RadarPointArrowDirection, uint8_t, None, Up, Down);

// The mark of one unit. The radar binds it, places it, and frees it for the next unit of its kind. It is shown while
// its object is awake.
class BaseRadarPointViewV2 : public engine::Component {
 public:
  // --- Its unit
  virtual void Init(const BaseThirdLookCombatUnit& unit, const IPlayersRelationshipsController& relationships);
  void Clean();
  const BaseThirdLookCombatUnit* AppropriateCombatUnit() const { return _unit.Get(); }  // null: it is free
  bool IsEnemy() const;                                                                 // so is one without a unit
  // Whether it stays at the radar's edge when its unit is farther. The dead stay where they lie.
  virtual bool ClampPosition() const;
  virtual void Kill() { _isOutOfTheVisibleAreaInited = false; }

  // --- Its look. The sign changes only when it crosses the edge, unless it is forced to.
  void UpdateView(bool isOutOfArea, bool force, RadarPointArrowDirection arrow);
  bool IsOutOfTheVisibleArea() const { return _isOutOfTheVisibleArea; }
  virtual void UpdateViewDirection(float /*schemeAngle*/) {}  // degrees, anticlockwise

  // --- How long it stays once nothing reveals its unit
  bool IsVisible() const { return Owner().IsActiveSelf(); }
  void EnablePoint();  // and adds to that time
  void DisablePoint();
  void IncreaseDuration();
  float Duration = 0;  // seconds

  // --- Another point that comes and goes with it: the bomb with its bearer
  void SetChildPoint(BaseRadarPointViewV2& child);
  void ResetChildPoint();  // and hides it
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
  engine::Ref<engine::SceneObject> _arrow;  // points up; its parent is turned
  float _pointWidthSize = 17, _pointWidthSizeOutOfRadar = 25;
  float _targetHighlightTime = 2, _maxHighlightTime = 4;  // seconds

  engine::Ref<const BaseThirdLookCombatUnit> _unit;
  engine::Ref<const IPlayersRelationshipsController> _playersRelationshipsCtrl;
  engine::Ref<BaseRadarPointViewV2> _childPoint, _parentPoint;
  bool _isOutOfTheVisibleArea = false, _isOutOfTheVisibleAreaInited = false;
};
using BaseCombatUnitRadarPointView = BaseRadarPointViewV2;

// A fighter. A teammate's points where he looks.
class CombatUnitRadarPointView : public BaseRadarPointViewV2 {
 public:
  void Kill() override;
  void UpdateViewDirection(float schemeAngle) override;
  static void Describe(engine::ClassBuilder<CombatUnitRadarPointView>& is);

 private:
  std::string_view ProperPointSprite(bool isOutOfArea) const override;

  float _deadPointSpriteWidth = 32;
};

// A turret, a vehicle or a dog, in the colour of whom it serves.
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

// A grenade of the player's side. One of a kind that has no mark leaves the point free.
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
