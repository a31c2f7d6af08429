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

// The map from above, turned so that the watched player looks up from its middle. Teammates are always on it. An enemy
// is while he is seen, and for some seconds after he was seen or heard.
class HUDRadarPanelV2 : public engine::Component {
 public:
  // The corners of a map's scheme are two objects of its scene with these tags, unless it has a JSON_RadarItem.
  static constexpr const char* MAP_LEFT_BOTTOM_RADAR_MARKER_TAG = "RadarMarkerLeftBottom";
  static constexpr const char* MAP_RIGHT_TOP_RADAR_MARKER_TAG = "RadarMarkerRightTop";
  static constexpr const char* SCHEME_TEXTURES_RES_PATH = "RadarSchemes/";

  void Init(Combatant& watched, const std::string& mapSystemName, const IPlayersRelationshipsController& relationships);
  // After Init: the battle's fighters get their points, now and as they spawn, shoot, die and leave.
  void Follow(IBattle& battle);
  void UpdatePoints();

  // --- Points. A unit that has none is given one by the first three.
  void AddPoint(const BaseThirdLookCombatUnit& unit);  // an unseen enemy's is hidden
  void ShowEnemyPoint(const BaseThirdLookCombatUnit& unit);
  void ProcessEnemyNoise(const BaseThirdLookCombatUnit& shooter, WeaponType weaponType, float sqrHearingRadius);
  void KillPoint(const BaseThirdLookCombatUnit& unit);
  void HidePoint(const BaseThirdLookCombatUnit& unit, bool autoHideByTimer);
  void CleanPoint(const BaseThirdLookCombatUnit& unit);
  void UpdatePointsTeams();                                                    // somebody has changed sides
  BaseRadarPointViewV2* FindPoint(const BaseThirdLookCombatUnit& unit) const;  // or null

  // --- Killstreaks
  bool ShouldIgnoreAllEnemies = false;  // nothing reveals them
  bool ShowAllPoints = false;           // and none fades
  bool IsScaningActive() const { return _scanningEffectPanel->IsActiveSelf(); }
  void SetScaningActive(bool isActive) { _scanningEffectPanel->SetActive(isActive); }
  void SetNoiseEffectState(bool isActive) { _noiseEffectPanel->SetActive(isActive); }
  void SetTeammateUsedAntiRadarIndicatorState(bool isActive) { _teammateAntiRadarUsedKS->SetActive(isActive); }
  void SetEnemyUsedRadarIndicatorState(bool isActive) { _enemyRadarUsedKS->SetActive(isActive); }

  int RadarMapSize() const;  // the whole scheme's side, in canvas units
  void SetRadarMapSize(int side);

  // In every frame: the picture turns with the player's view.
  void OnLateFrame() override { UpdatePoints(); }
  static void Describe(engine::ClassBuilder<HUDRadarPanelV2>& is);

 private:
  void Calibrate(const std::string& mapSystemName);
  engine::Vec3 OnScheme(const engine::Vec3& worldPosition) const;  // from its middle, before it is turned
  void UpdatePoint(BaseRadarPointViewV2& point, const engine::Vec3& place, float schemeAngle) const;
  void LetFade(BaseRadarPointViewV2& point) const;

  BaseRadarPointViewV2* PointOf(const BaseThirdLookCombatUnit& unit);  // null for one that cannot have any
  BaseRadarPointViewV2& FreePointLike(const BaseRadarPointViewV2& pattern);
  void Reveal(BaseRadarPointViewV2* point);
  void AddLivingFighters(const IBattle& battle);
  void AddUnit(const BattleUnitBase& unit);  // what can be shot
  void FollowBomb(BombPlay& play);
  void ShowBomb(const BombPlay& play);
  void ShowKits(const IBattle& battle);
  void OnWatchedTeamChanged();

  // The patterns and the bomb's point sleep beside each other. Their parent, the scheme's and the player's mark share
  // their middle.
  engine::Ref<BaseRadarPointViewV2> _combatUnitRadarPointViewTemaplate, _battleUnitRadarPointViewTemplate;
  engine::Ref<BaseRadarPointViewV2> _grenadeRadarPointViewTemplate, _bombInBombGameModePointView;
  engine::Ref<engine::Image> _mapSchemeTexture;
  engine::Ref<engine::UiRect> _widgetToClampPoints;
  engine::Ref<engine::SceneObject> _noiseEffectPanel, _scanningEffectPanel, _teammateAntiRadarUsedKS, _enemyRadarUsedKS;
  float _maxHeightDeltaToShowArrowIndicator = 2;  // metres

  std::vector<engine::Ref<BaseRadarPointViewV2>> _combatUnitRadarPoints;  // also the free ones
  engine::Ref<const IPlayersRelationshipsController> _playersRelationshipsCtrl;
  engine::Ref<const Combatant> _watched;
  engine::Mat4 _worldToLeftBottom;
  float _mapSideLengthCoefficient = 1;
};
