/*
 * Draws the marks for units on the radar. Init binds a point to a unit and forces a first
 * UpdateView, which asks the subclass for a sprite through ProperPointSprite; Clean frees the
 * point again. Later UpdateView calls change the sprite only when the point crosses the radar's
 * edge, while the arrow follows every call. Subclasses choose their sprite and colour before they
 * hand over to the base Init. A parent and its child hold references to each other, and these are
 * set and cleared together.
 */
#include "game/ui/battle/panels/radar/RadarPointViews.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/ui/Image.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IPlayersRelationshipsController.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(BaseRadarPointViewV2) {
  using P = BaseRadarPointViewV2;
  is.Fields<&P::_sprite, &P::_arrow, &P::_pointWidthSize, &P::_pointWidthSizeOutOfRadar, &P::_targetHighlightTime,
            &P::_maxHighlightTime>();
}
ENGINE_DESCRIBE(CombatUnitRadarPointView) {
  is.Base<BaseRadarPointViewV2>();
  is.Fields<&CombatUnitRadarPointView::_deadPointSpriteWidth>();
}
ENGINE_DESCRIBE(BattleUnitRadarPointView::Data) {
  is.Fields<&Data::_type, &Data::_spriteMarker>();
}
ENGINE_DESCRIBE(BattleUnitRadarPointView) {
  using P = BattleUnitRadarPointView;
  is.Base<BaseRadarPointViewV2>();
  is.Fields<&P::_teammateColor, &P::_enemyColor, &P::_localColor, &P::_data>();
}
ENGINE_DESCRIBE(GrenadeRadarPointView::Data) {
  is.Fields<&Data::_gType, &Data::_spriteMarker>();
}
ENGINE_DESCRIBE(GrenadeRadarPointView) {
  using P = GrenadeRadarPointView;
  is.Base<BaseRadarPointViewV2>();
  is.Fields<&P::_teammateColor, &P::_localColor, &P::_data>();
}
ENGINE_DESCRIBE(BombRadarPointView) {
  is.Base<BaseRadarPointViewV2>();
}

// --- The unit

void BaseRadarPointViewV2::Init(const BaseThirdLookCombatUnit& unit,
                                const IPlayersRelationshipsController& relationships) {
  // Both references must be set before UpdateView, because ClampPosition reads the unit and
  // IsEnemy reads the relationships. The update is forced since a reused point may still hold the
  // area flags of its previous unit.
  _unit = &unit;
  _playersRelationshipsCtrl = &relationships;
  UpdateView(true, true, RadarPointArrowDirection::None);
}

// Unlinks in both directions: first this point drops its child, then its parent drops this point.
// Without the second step, the parent would go on showing and hiding a point that may already
// serve another unit.
void BaseRadarPointViewV2::Clean() {
  _unit = nullptr;
  ResetChildPoint();
  if (_parentPoint) _parentPoint->ResetChildPoint();
  DisablePoint();
}

bool BaseRadarPointViewV2::IsEnemy() const {
  // The test for a free point comes first because the relationships controller is not set before
  // Init.
  return !_unit || _playersRelationshipsCtrl->IsEnemyForLocalPlayer(*_unit);
}

bool BaseRadarPointViewV2::ClampPosition() const {
  return _unit && !_unit->IsDead();
}

bool BaseRadarPointViewV2::IsOwnedByLocalPlayer(const BaseThirdLookCombatUnit& unit) {
  return unit.UnitOwner() && unit.UnitOwner()->IsLocalPlayer();
}

// --- Appearance

void BaseRadarPointViewV2::UpdateView(bool isOutOfArea, bool force, RadarPointArrowDirection arrow) {
  // Set before the early return, so the arrow can change while the point stays on the same side of
  // the edge.
  SetArrowDirection(arrow);
  if (!force && _isOutOfTheVisibleAreaInited && _isOutOfTheVisibleArea == isOutOfArea) return;
  _isOutOfTheVisibleArea = isOutOfArea;
  // ClampPosition returns false for a dead unit, which must keep the sprite that Kill has set.
  _isOutOfTheVisibleAreaInited = ClampPosition();
  if (ClampPosition())
    SetSprite(ProperPointSprite(isOutOfArea), isOutOfArea ? _pointWidthSizeOutOfRadar : _pointWidthSize);
}

void BaseRadarPointViewV2::SetSprite(std::string_view name, float width) {
  _sprite->SetSprite(SpriteAtlasCache::Sign(name));
  _sprite->Rectangle().SetSize({width, width});
  // UpdateViewDirection may have turned the mark, so the rotation is cleared with each new sprite.
  // A death mark is therefore upright.
  _sprite->Owner().SetLocalRotation({});
}

void BaseRadarPointViewV2::SetArrowDirection(RadarPointArrowDirection direction) {
  _arrow->SetActive(direction != RadarPointArrowDirection::None);
  if (_arrow->IsActiveSelf())
    _arrow->Parent()->SetLocalEulerAngles({0, 0, direction == RadarPointArrowDirection::Up ? 0.0f : 180.0f});
}

// --- Visibility

void BaseRadarPointViewV2::IncreaseDuration() {
  // Repeated sightings add up to a limit. With the defaults of 2 and 4, a hidden point goes from 0
  // to 2, then to 4, and stays at 4; a point with 3 seconds left also gets 4.
  Duration = Clamp(Duration + _targetHighlightTime, 0.0f, _maxHighlightTime);
}

void BaseRadarPointViewV2::EnablePoint() {
  IncreaseDuration();
  Owner().SetActive(true);
  if (_childPoint) _childPoint->EnablePoint();
}

void BaseRadarPointViewV2::DisablePoint() {
  // Starts from zero again, so time left over from an earlier sighting does not lengthen the next
  // one.
  Duration = 0;
  Owner().SetActive(false);
  if (_childPoint) _childPoint->DisablePoint();
}

void BaseRadarPointViewV2::SetChildPoint(BaseRadarPointViewV2& child) {
  // A point has at most one child, so the previous one is hidden and detached first.
  ResetChildPoint();
  _childPoint = &child;
  child._parentPoint = this;
}

void BaseRadarPointViewV2::ResetChildPoint() {
  if (!_childPoint) return;
  // Hides the child before the link is lost, since afterwards this point can no longer reach it.
  _childPoint->DisablePoint();
  _childPoint->_parentPoint = nullptr;
  _childPoint = nullptr;
}

// --- The types of points

std::string_view CombatUnitRadarPointView::ProperPointSprite(bool isOutOfArea) const {
  if (!IsEnemy()) return "RadarPointTeammateBlue";
  return isOutOfArea ? "RadarPointEnemyFar" : "RadarPointEnemyClose";
}

// The order matters. UpdateView removes the arrow, and may still set a normal sprite if the unit
// does not count as dead yet, so the death sprite has to come last. The base Kill clears the
// inited flag, so that once the unit is alive again the next UpdateView restores the normal sprite
// even if the point has not crossed the edge.
void CombatUnitRadarPointView::Kill() {
  UpdateView(IsOutOfTheVisibleArea(), false, RadarPointArrowDirection::None);
  BaseRadarPointViewV2::Kill();
  SetSprite(IsEnemy() ? "EnemyDeathRadar" : "TeammateDeathRadar", _deadPointSpriteWidth);
}

// Needs an assigned unit. The angle is measured in the ground plane from the x axis, and 90 is
// subtracted so that a look along z gives no turn: for (0, 0, 1) atan2 gives 90 and the result is
// schemeAngle, for (1, 0, 0) it is schemeAngle - 90.
void CombatUnitRadarPointView::UpdateViewDirection(float schemeAngle) {
  const Vec3 way = AppropriateCombatUnit()->ViewDirection();
  Mark().Owner().SetLocalEulerAngles({0, 0, schemeAngle + std::atan2(way.z, way.x) * kRadToDeg - 90});
}

void BattleUnitRadarPointView::Init(const BaseThirdLookCombatUnit& unit,
                                    const IPlayersRelationshipsController& relationships) {
  const BattleUnitType type = dynamic_cast<const BattleUnitViewBase&>(unit).UnitType;
  const auto found = std::ranges::find(_data, type, &Data::_type);
  if (found == _data.end()) Log::Error("[BattleUnitRadarPointView.Init] Unsupported battle unit type = {0}!", type);
  // Must be set before the base Init, which already asks ProperPointSprite for it. An unlisted
  // type is logged but still gets a general mark.
  _currentSprite = found != _data.end() ? found->_spriteMarker : "RadarUnit";
  Mark().SetColor(IsOwnedByLocalPlayer(unit)                  ? _localColor
                  : relationships.IsEnemyForLocalPlayer(unit) ? _enemyColor
                                                              : _teammateColor);
  BaseRadarPointViewV2::Init(unit, relationships);
}

void GrenadeRadarPointView::Init(const BaseThirdLookCombatUnit& unit,
                                 const IPlayersRelationshipsController& relationships) {
  // The cast to a reference throws std::bad_cast if the unit is not a BattleUnitViewBase.
  const auto& grenade = dynamic_cast<const BattleUnitViewBase&>(unit);
  const auto found = std::ranges::find(_data, grenade.GType, &Data::_gType);
  // Returns before the base Init, so no unit is assigned and the point is not updated.
  if (found == _data.end())
    return Log::Error("[GrenadeRadarPointView.Init] Unsupported battle unit type = {0}!", grenade.UnitType);
  _currentSprite = found->_spriteMarker;
  Mark().SetColor(IsOwnedByLocalPlayer(unit) ? _localColor : _teammateColor);
  BaseRadarPointViewV2::Init(unit, relationships);
}
