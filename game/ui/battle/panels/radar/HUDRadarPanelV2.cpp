/*
 * Draws a map that turns around the watched player, with points for fighters, damageable units,
 * the bomb and defuse kits. Init loads the image and calibrates the conversion from world to
 * image, then Follow subscribes to the battle, whose events create, show, hide or free points. The
 * points are kept in `_combatUnitRadarPoints` and can be reused once they have no unit. The event
 * handlers decide whether a point is shown, while UpdatePoints places the visible ones in each
 * frame and counts down those of unseen enemies.
 */
#include "game/ui/battle/panels/radar/HUDRadarPanelV2.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Image.h"
#include "game/assets/AssetManager.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/battle/modes/bomb/CS_BombGameMode.h"
#include "game/battle/units/objects/DefuseKit.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/records/JsonRadar.h"
#include "game/ui/battle/panels/radar/RadarPointViews.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(HUDRadarPanelV2) {
  using R = HUDRadarPanelV2;
  is.Fields<&R::_combatUnitRadarPointViewTemaplate, &R::_battleUnitRadarPointViewTemplate,
            &R::_grenadeRadarPointViewTemplate, &R::_bombInBombGameModePointView, &R::_mapSchemeTexture,
            &R::_widgetToClampPoints, &R::_noiseEffectPanel, &R::_scanningEffectPanel, &R::_teammateAntiRadarUsedKS,
            &R::_enemyRadarUsedKS, &R::_maxHeightDeltaToShowArrowIndicator>();
}

namespace {

// Returns the player as a unit of the radar. Null for the local player.
const BaseThirdLookCombatUnit* AsRadarUnit(const IBattlePlayer* player) {
  // The result of the cast also tells the local player from the others, so callers use null as the
  // sign for him.
  return dynamic_cast<const BaseThirdLookCombatUnit*>(player);
}

}  // namespace

// --- The map

void HUDRadarPanelV2::Init(Combatant& watched, const std::string& mapSystemName,
                           const IPlayersRelationshipsController& relationships) {
  _watched = &watched;
  _playersRelationshipsCtrl = &relationships;
  watched.OnTeamChangedEvent.Add(this, [this](auto&&...) { OnWatchedTeamChanged(); });
  // The bomb has one fixed point instead of clones. Being in the list, it is found, placed and
  // faded by the same loops as the others. The check keeps it from being added twice if Init runs
  // again.
  if (_combatUnitRadarPoints.empty()) _combatUnitRadarPoints.push_back(_bombInBombGameModePointView);

  const IAssetLoader* const icons = AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons);
  Sprite* const scheme = icons ? icons->Load<Sprite>(SCHEME_TEXTURES_RES_PATH + mapSystemName) : nullptr;
  // A map without an image gets the error sprite, and the points still work, because they depend
  // on the size of the rectangle and not on the sprite.
  _mapSchemeTexture->SetSprite(scheme ? scheme : SpriteAtlasCache::GetErrorSprite());
  Calibrate(mapSystemName);
}

void HUDRadarPanelV2::Calibrate(const std::string& mapSystemName) {
  const SceneObject* const first = Scenes::FindByTag(MAP_LEFT_BOTTOM_RADAR_MARKER_TAG);
  const SceneObject* const last = Scenes::FindByTag(MAP_RIGHT_TOP_RADAR_MARKER_TAG);
  // The matrix of this corner supplies the origin and the axes of the map, so turning the marker
  // turns the map's area. The other corner only supplies the length of the diagonal. Without
  // markers, the area reaches from -500 to 500 on both axes.
  Mat4 leftBottom = first ? first->LocalToWorld() : Mat4::TRS({-500, 0, -500}, {}, Vec3::One());
  Vec3 rightTop = last ? last->Position() : Vec3{500, 0, 500};
  if (const std::optional<JSON_RadarItem> record = JSON_RadarItem::ReadFromFile(mapSystemName)) {
    leftBottom = Mat4::TRS(record->rmlbP, Quat::Euler(record->rmlbR), record->rmlbS);
    rightTop = record->rmrtP;
    SetRadarMapSize(record->sc);
  }
  _worldToLeftBottom = leftBottom.Inverse();
  // For a square, the side is the diagonal divided by the root of 2, so this is 1 / side. The
  // default corners are about 1414.2 apart, which gives 0.001 for a side of 1000. The area must be
  // square and the corners equally high, since a height difference would lengthen the diagonal.
  // The minimum of 1 prevents a division by zero if the corners coincide.
  _mapSideLengthCoefficient = std::sqrt(2.0f) / std::max(Distance(leftBottom.Position(), rightTop), 1.0f);
}

int HUDRadarPanelV2::RadarMapSize() const {
  return static_cast<int>(_mapSchemeTexture->Rectangle().Width());
}

void HUDRadarPanelV2::SetRadarMapSize(int side) {
  _mapSchemeTexture->Rectangle().SetSize(Vec2{1, 1} * static_cast<float>(side));
}

Vec3 HUDRadarPanelV2::WorldToScheme(const Vec3& worldPosition) const {
  // Inside the area, x and z become shares from 0 to 1, counted from the left bottom corner. With
  // the default corners, world position (250, 0, 0) gives 0.75 and 0.5, which on an image of side
  // 400 is (100, 0) from the centre. Positions outside the area are not clamped here.
  const Vec3 share = _worldToLeftBottom.TransformPoint(worldPosition) * _mapSideLengthCoefficient;
  const Vec2 size = _mapSchemeTexture->Rectangle().SizeDelta();
  return {(share.x - 0.5f) * size.x, (share.z - 0.5f) * size.y, 0};
}

void HUDRadarPanelV2::UpdatePoints() {
  // At the end of the battle, both are destroyed before this panel.
  if (!_watched || !_playersRelationshipsCtrl) return;
  const Vec3 forward = _watched->Body().Forward(), middle = WorldToScheme(_watched->WorldPosition());
  // Facing +z gives -90 + 90 = 0, so the image stays upright. Facing +x gives 0 + 90 = 90, which
  // turns the right side of the image to the top.
  const float angle = std::atan2(-forward.z, forward.x) * kRadToDeg + 90;
  const Quat turn = Quat::Euler(0, 0, angle);
  _mapSchemeTexture->Owner().SetLocalRotation(turn);
  // The image turns around its centre, so the player's place on it ends up at `turn * middle`.
  // Moving the image by the opposite puts that place in the centre of the radar.
  _mapSchemeTexture->Owner().SetLocalPosition(turn * -middle);

  for (const Ref<BaseRadarPointViewV2>& point : _combatUnitRadarPoints) {
    if (!point->IsVisible()) continue;
    const BaseThirdLookCombatUnit* const unit = point->AppropriateCombatUnit();
    // The unit can be gone while its point is still visible. This check has to come first, because
    // UpdatePoint and UpdateFade dereference the unit.
    if (!unit) {
      point->Clean();
      continue;
    }
    // Uses the same turn and shift as the image, so that points and map stay aligned.
    UpdatePoint(*point, turn * (WorldToScheme(unit->WorldPosition()) - middle), angle);
    UpdateFade(*point);
  }
}

void HUDRadarPanelV2::UpdatePoint(BaseRadarPointViewV2& point, const Vec3& place, float schemeAngle) const {
  if (!point.ClampPosition()) return point.Owner().SetLocalPosition(place);
  const float radius = _widgetToClampPoints->SizeDelta().y / 2, distance = place.Length();
  // Pulls a distant point back to the rim along its own direction. With a radius of 100, (300,
  // 400) has the length 500 and becomes (60, 80). The division only happens beyond the radius, so
  // a point in the centre cannot divide by zero.
  point.Owner().SetLocalPosition(distance > radius ? place * (radius / distance) : place);

  using enum RadarPointArrowDirection;
  const bool isEnemy = point.IsEnemy();
  const float above = point.AppropriateCombatUnit()->WorldPosition().y - _watched->WorldPosition().y;
  const bool hasArrow =
      (isEnemy || _bombInBombGameModePointView == &point) && std::abs(above) > _maxHeightDeltaToShowArrowIndicator;
  // With the default limit of 2, an enemy 3 metres higher gets Up, one 3 metres lower gets Down,
  // and one 1.5 metres higher gets no arrow. The sprite is not forced to update here, as this runs
  // in each frame.
  point.UpdateView(distance > radius, false, !hasArrow ? None : above >= 0 ? Up : Down);
  if (!isEnemy) point.UpdateViewDirection(schemeAngle);
}

void HUDRadarPanelV2::UpdateFade(BaseRadarPointViewV2& point) const {
  const BaseThirdLookCombatUnit& unit = *point.AppropriateCombatUnit();
  const bool isSeen = unit.VisibilityInfo.IsVisible && !unit.IsDead();
  // Only the point of an unseen or dead enemy runs out of time. A point attached to another one,
  // such as that of a carried bomb, is left alone here.
  if (ShowAllPoints || isSeen || point.ParentPoint() || !point.IsEnemy()) return;
  point.Duration -= Time::Delta();
  if (point.Duration < 0) point.DisablePoint();
}

// --- The battle

void HUDRadarPanelV2::Follow(IBattle& battle) {
  // The handlers keep references to the battle and its objects, so these must outlive the
  // subscriptions.
  battle.OnSpawnPlayer.Add(this, [this, &battle](IBattlePlayer* player, bool success) {
    if (!player || !success) return;
    const BaseThirdLookCombatUnit* const unit = AsRadarUnit(player);
    // The local player has no point of his own. His spawn instead adds the living fighters again,
    // which also refreshes the points that already exist.
    unit ? AddPoint(*unit) : AddLivingFighters(battle);
  });
  battle.OnPlayerKilled.Add(this, [this](IBattlePlayer&, IBattlePlayer& victim, auto&&...) {
    if (const auto* const unit = AsRadarUnit(&victim)) KillPoint(*unit);
  });
  battle.OnPlayerRemoved.Add(this, [this](IBattlePlayer& player) {
    if (const auto* const unit = AsRadarUnit(&player)) CleanPoint(*unit);
  });
  battle.OnPlayerMadeShot.Add(this, [this](IBattlePlayer& shooter, BattleWeapon& weapon) {
    const BaseThirdLookCombatUnit* const unit = AsRadarUnit(&shooter);
    if (!unit || !shooter.WeaponController() || !_playersRelationshipsCtrl->IsEnemyForLocalPlayer(*unit)) return;
    ProcessEnemyNoise(*unit, weapon.Type, shooter.WeaponController()->GetRadarDistance(weapon.Type));
  });
  battle.GameMode().PlayerVisibilityManager().OnPlayerVisibilityStateChangeEvent.Add(
      this, [this](BaseThirdLookCombatUnit& unit) {
        if (!unit.MustBeVisibleOnRadar()) return;
        // A unit that gets out of sight keeps its point until the timer runs out, instead of
        // losing it at once.
        !unit.IsDead() && unit.VisibilityInfo.IsVisible ? ShowEnemyPoint(unit) : HidePoint(unit, true);
      });
  battle.OnBattleUnitHasBeenAdded.Add(this, [this](BattleUnitBase& unit) { AddUnit(unit); });
  for (auto* const event : {&battle.OnBattleUnitHasBeenDestroyed, &battle.OnBattleUnitHasBeenRemoved}) {
    event->Add(this, [this](BattleUnitBase& unit) {
      if (unit.BattleUnitView()) CleanPoint(*unit.BattleUnitView());
    });
  }
  // The events only report changes, so whatever is already in the battle is added here by hand.
  AddLivingFighters(battle);
  for (const Ref<BattleUnitBase>& unit : battle.BattleUnits()) AddUnit(*unit);
  if (auto* const mode = dynamic_cast<BombRoundsGameMode*>(&battle.GameMode())) FollowBomb(mode->Bomb());
  if (auto* const mode = dynamic_cast<CS_BombGameMode*>(&battle.GameMode())) {
    // The arguments of the events are ignored, because ShowKits works out the state of the kits
    // anew.
    const auto show = [this, &battle](auto&&...) { ShowKits(battle); };
    mode->Kits().OnDefuseKitHasBeenPickedEvent.Add(this, show);
    mode->Kits().OnDefuseKitHasBeenDroppedEvent.Add(this, show);
    ShowKits(battle);
  }
}

void HUDRadarPanelV2::AddLivingFighters(const IBattle& battle) {
  for (const Ref<IBattlePlayer>& player : battle.BattlePlayers()) {
    const BaseThirdLookCombatUnit* const unit = AsRadarUnit(player.Get());
    if (unit && !unit->IsDead()) AddPoint(*unit);
  }
}

void HUDRadarPanelV2::AddUnit(const BattleUnitBase& unit) {
  const BattleUnitViewBase* const view = unit.BattleUnitView();
  // The view can be missing, so it is checked before its properties are read.
  if (view && view->IsDamageable() && view->MustBeVisibleOnRadar() && !view->IsDead()) AddPoint(*view);
}

void HUDRadarPanelV2::OnWatchedTeamChanged() {
  // Refreshes the sprites first, so that points revealed below already have the look of their new
  // side.
  UpdatePointsTeams();
  for (const Ref<BaseRadarPointViewV2>& point : _combatUnitRadarPoints) {
    if (!point->AppropriateCombatUnit()) continue;
    // Former enemies appear at once. Points of new enemies are hidden until a later event reveals
    // them.
    ShowAllPoints || !point->IsEnemy() ? Reveal(point.Get()) : point->DisablePoint();
  }
}

// --- Points

BaseRadarPointViewV2* HUDRadarPanelV2::FindPoint(const BaseThirdLookCombatUnit& unit) const {
  for (const Ref<BaseRadarPointViewV2>& point : _combatUnitRadarPoints) {
    if (point->AppropriateCombatUnit() == &unit) return point.Get();
  }
  return nullptr;
}

BaseRadarPointViewV2* HUDRadarPanelV2::PointOf(const BaseThirdLookCombatUnit& unit) {
  if (BaseRadarPointViewV2* const point = FindPoint(unit)) return point;
  const auto* const view = dynamic_cast<const BattleUnitViewBase*>(&unit);
  // Units without a BattleUnitViewBase are fighters. The bomb is tested before the grenades and
  // the remaining units, so that it gets its fixed point and never a clone.
  BaseRadarPointViewV2& point = !view ? TakeFreePoint(*_combatUnitRadarPointViewTemaplate)
                                : view->UnitType == BattleUnitType::BombInBombGameMode ? *_bombInBombGameModePointView
                                : view->GType != GrenadeType::None ? TakeFreePoint(*_grenadeRadarPointViewTemplate)
                                                                   : TakeFreePoint(*_battleUnitRadarPointViewTemplate);
  point.Init(unit, *_playersRelationshipsCtrl);
  // Looks the unit up again instead of returning `point`, so that the result is null if Init has
  // not taken the unit.
  return FindPoint(unit);
}

BaseRadarPointViewV2& HUDRadarPanelV2::TakeFreePoint(const BaseRadarPointViewV2& pattern) {
  for (const Ref<BaseRadarPointViewV2>& point : _combatUnitRadarPoints) {
    // A point is free if it has no unit. The class must match too, as a grenade's point cannot
    // stand in for one of another class.
    if (!point->AppropriateCombatUnit() && &point->Class() == &pattern.Class()) return *point;
  }
  // Growing the list invalidates iterators, so a loop over `_combatUnitRadarPoints` must not call
  // PointOf or this method. The returned reference is to the point itself, not to its entry in the
  // list, and survives the growth.
  return *_combatUnitRadarPoints.emplace_back(&SceneObject::Clone(pattern, pattern.Owner().Parent()));
}

void HUDRadarPanelV2::Reveal(BaseRadarPointViewV2* point) {
  if (!point) return;
  point->EnablePoint();
  // A new point is cloned into the same parent, so the bomb's point is moved back to the end of
  // the siblings.
  _bombInBombGameModePointView->Owner().SetAsLastSibling();
}

void HUDRadarPanelV2::AddPoint(const BaseThirdLookCombatUnit& unit) {
  BaseRadarPointViewV2* const point = PointOf(unit);
  if (!point) return;
  // Forces an update of the sprite, because the unit may have changed teams since its point was last visible.
  point->UpdateView(point->IsOutOfTheVisibleArea(), true, RadarPointArrowDirection::None);
  // The point of an unseen enemy is created but stays hidden, ready for ShowEnemyPoint.
  !ShowAllPoints && point->IsEnemy() && !unit.VisibilityInfo.IsVisible ? point->DisablePoint() : Reveal(point);
}

void HUDRadarPanelV2::ShowEnemyPoint(const BaseThirdLookCombatUnit& unit) {
  // Does not check the side of the unit, which is up to the caller. While enemies are ignored, not
  // even a hidden point is created.
  if (!ShouldIgnoreAllEnemies) Reveal(PointOf(unit));
}

void HUDRadarPanelV2::ProcessEnemyNoise(const BaseThirdLookCombatUnit& shooter, WeaponType weaponType,
                                        float sqrHearingRadius) {
  if (WeaponTypeHelper::IsCloseCombatWeapon(weaponType) || IsScaningActive() || shooter.IsDead()) return;
  // Both sides are squared, which saves a root. A hearing radius of 30 has to arrive as 900; a
  // shooter 20 away then gives 400 and is revealed.
  if ((shooter.WorldPosition() - _watched->WorldPosition()).SqrLength() < sqrHearingRadius) ShowEnemyPoint(shooter);
}

void HUDRadarPanelV2::KillPoint(const BaseThirdLookCombatUnit& unit) {
  if (BaseRadarPointViewV2* const point = FindPoint(unit)) point->Kill();
}

void HUDRadarPanelV2::HidePoint(const BaseThirdLookCombatUnit& unit, bool autoHideByTimer) {
  BaseRadarPointViewV2* const point = FindPoint(unit);
  if (!point) return;
  if (!autoHideByTimer) return point->DisablePoint();
  // Reset first, so that time left over from an earlier sighting is not added to the new span.
  // UpdateFade then counts it down.
  point->Duration = 0;
  point->IncreaseDuration();
}

void HUDRadarPanelV2::CleanPoint(const BaseThirdLookCombatUnit& unit) {
  if (BaseRadarPointViewV2* const point = FindPoint(unit)) point->Clean();
}

void HUDRadarPanelV2::UpdatePointsTeams() {
  for (const Ref<BaseRadarPointViewV2>& point : _combatUnitRadarPoints) {
    // Hidden points are refreshed as well, but free ones have no unit to take a side from.
    if (point->AppropriateCombatUnit())
      point->UpdateView(point->IsOutOfTheVisibleArea(), true, RadarPointArrowDirection::None);
  }
}

// --- The bomb

void HUDRadarPanelV2::FollowBomb(BombPlay& play) {
  // Picking up, dropping and planting share one handler, because ShowBomb derives everything from
  // the current state of `play`.
  const auto show = [this, &play](auto&&...) { ShowBomb(play); };
  play.OnBombHasBeenPickedEvent.Add(this, show);
  play.OnBombHasBeenDroppedEvent.Add(this, show);
  play.OnBombHasBeenPlantedEvent.Add(this, show);
  ShowBomb(play);
}

// Updates the bomb's point, which is attached to the point of the player who carries the bomb. Hidden while the local
// player carries it.
void HUDRadarPanelV2::ShowBomb(const BombPlay& play) {
  // The previous bearer is not known here, so the bomb is detached from whichever point had it
  // before the new state is applied.
  for (const Ref<BaseRadarPointViewV2>& point : _combatUnitRadarPoints) point->ResetChildPoint();
  _bombInBombGameModePointView->DisablePoint();
  const BaseThirdLookCombatUnit* const bomb = play.BombBattleUnit() ? play.BombBattleUnit()->View() : nullptr;
  const IBattlePlayer* const bearer = play.BombBearer();
  if (!bomb || (bearer && !AsRadarUnit(bearer))) return;
  if (!bearer) return AddPoint(*bomb);
  BaseRadarPointViewV2* const point = PointOf(*AsRadarUnit(bearer));
  // The call for the bomb is needed for its effect too: it binds the bomb's unit to its point, if
  // that has not happened yet, before the point is attached.
  if (!point || !PointOf(*bomb)) return;
  point->SetChildPoint(*_bombInBombGameModePointView);
  // The bomb follows the visibility of its bearer, so an enemy who is not shown does not give away
  // the bomb.
  if (point->IsVisible()) _bombInBombGameModePointView->EnablePoint();
}

// Shows the defuse kits on the ground.
void HUDRadarPanelV2::ShowKits(const IBattle& battle) {
  for (const Ref<BattleUnitBase>& unit : battle.BattleUnits()) {
    const auto* const kit = dynamic_cast<const CS_DefuseKitBattleUnitUncontrollable*>(unit.Get());
    // A carried kit loses its point and a dropped one gets it back. CleanPoint ignores a kit that
    // has no point, so repeated calls do no harm.
    if (kit && kit->View()) kit->Bearer() ? CleanPoint(*kit->View()) : AddPoint(*kit->View());
  }
}
