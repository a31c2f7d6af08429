#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/WeaponType.h"

class BaseRadarPointViewV2;
class BaseThirdLookCombatUnit;
class BattleUnitBase;
class BombPlay;
class Combatant;
class IBattle;
class IPlayersRelationshipsController;
namespace engine {
class Image;
class UiRect;
}  // namespace engine

// The radar: a map from above. The watched player is in the centre and always faces the top of the map. Teammates are
// always visible. An enemy is only visible while the player sees him, and for some seconds after he was seen or heard.
class HUDRadarPanelV2 : public engine::Component {
 public:
  // Tags of the scene objects at two corners of the area that the map's image shows. Ignored if the map has a
  // JSON_RadarItem.
  static constexpr const char* MAP_LEFT_BOTTOM_RADAR_MARKER_TAG = "RadarMarkerLeftBottom";
  static constexpr const char* MAP_RIGHT_TOP_RADAR_MARKER_TAG = "RadarMarkerRightTop";
  static constexpr const char* SCHEME_TEXTURES_RES_PATH = "RadarSchemes/";

  void Init(Combatant& watched, const std::string& mapSystemName, const IPlayersRelationshipsController& relationships);
  // Shows the fighters and units of the battle from now on. Must be called after Init.
  void Follow(IBattle& battle);
  void UpdatePoints();

  // --- Points. The first three functions create the unit's point if necessary.
  void AddPoint(const BaseThirdLookCombatUnit& unit);  // hidden if the unit is an enemy that the player does not see
  void ShowEnemyPoint(const BaseThirdLookCombatUnit& unit);
  void ProcessEnemyNoise(const BaseThirdLookCombatUnit& shooter, WeaponType weaponType, float sqrHearingRadius);
  void KillPoint(const BaseThirdLookCombatUnit& unit);
  void HidePoint(const BaseThirdLookCombatUnit& unit, bool autoHideByTimer);
  void CleanPoint(const BaseThirdLookCombatUnit& unit);
  void UpdatePointsTeams();  // call it after a player has changed teams
  BaseRadarPointViewV2* FindPoint(const BaseThirdLookCombatUnit& unit) const;  // null if the unit has no point

  // --- Killstreaks
  bool ShouldIgnoreAllEnemies = false;  // enemies are not revealed
  bool ShowAllPoints = false;           // points do not fade out
  bool IsScaningActive() const { return _scanningEffectPanel->IsActiveSelf(); }
  void SetScaningActive(bool isActive) { _scanningEffectPanel->SetActive(isActive); }
  void SetNoiseEffectState(bool isActive) { _noiseEffectPanel->SetActive(isActive); }
  void SetTeammateUsedAntiRadarIndicatorState(bool isActive) { _teammateAntiRadarUsedKS->SetActive(isActive); }
  void SetEnemyUsedRadarIndicatorState(bool isActive) { _enemyRadarUsedKS->SetActive(isActive); }

  int RadarMapSize() const;  // side length of the map's image, in canvas units
  void SetRadarMapSize(int side);

  // Runs in each frame, because the map turns with the player's view.
  void OnLateFrame() override { UpdatePoints(); }
  static void Describe(engine::ClassBuilder<HUDRadarPanelV2>& is);

 private:
  void Calibrate(const std::string& mapSystemName);
  // Converts a world position to a position on the unrotated map image, relative to the image's centre.
  engine::Vec3 WorldToScheme(const engine::Vec3& worldPosition) const;
  void UpdatePoint(BaseRadarPointViewV2& point, const engine::Vec3& place, float schemeAngle) const;
  void UpdateFade(BaseRadarPointViewV2& point) const;

  BaseRadarPointViewV2* PointOf(const BaseThirdLookCombatUnit& unit);  // null if units of this type have no point
  BaseRadarPointViewV2& TakeFreePoint(const BaseRadarPointViewV2& pattern);
  void Reveal(BaseRadarPointViewV2* point);
  void AddLivingFighters(const IBattle& battle);
  void AddUnit(const BattleUnitBase& unit);  // ignores units that cannot be damaged
  void FollowBomb(BombPlay& play);
  void ShowBomb(const BombPlay& play);
  void ShowKits(const IBattle& battle);
  void OnWatchedTeamChanged();

  // The inactive templates of the points, and the point of the bomb. All have the same parent. The centres of this
  // parent, of the player's mark and of the parent of the map's image must coincide.
  engine::Ref<BaseRadarPointViewV2> _combatUnitRadarPointViewTemaplate, _battleUnitRadarPointViewTemplate;
  engine::Ref<BaseRadarPointViewV2> _grenadeRadarPointViewTemplate, _bombInBombGameModePointView;
  engine::Ref<engine::Image> _mapSchemeTexture;
  engine::Ref<engine::UiRect> _widgetToClampPoints;
  engine::Ref<engine::SceneObject> _noiseEffectPanel, _scanningEffectPanel, _teammateAntiRadarUsedKS, _enemyRadarUsedKS;
  float _maxHeightDeltaToShowArrowIndicator = 2;  // metres

  std::vector<engine::Ref<BaseRadarPointViewV2>> _combatUnitRadarPoints;  // also contains points that no unit uses
  engine::Ref<const IPlayersRelationshipsController> _playersRelationshipsCtrl;
  engine::Ref<const Combatant> _watched;
  engine::Mat4 _worldToLeftBottom;
  float _mapSideLengthCoefficient = 1;
};
