#pragma once

#include <string>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/storage/Resources.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"

// One of the best players, with the gear of the battle. Everything is copied, because his body no longer exists when
// he is shown.
struct PlayerMvpInfo {
  struct PlayerInfo {
    ::UserId UserId;
    std::string UserName, ClanTag;
    int CardID = 0, LogoID = 0, Level = 0, ClanLogoID = 0;
  };
  struct WearInfo {
    CCWearType WearType = CCWearType::None;
    std::string SystemName;
  };
  struct HeldWeapon {
    std::string SystemName, ModelName;  // empty: no weapon
    WeaponType Type = WeaponType::NONE;
    std::vector<std::pair<WeaponPartType, std::string>> Parts;
  };

  PlayerInfo Player;
  int Kills = 0, Points = 0;
  WearInfo SkinInfo;
  std::vector<WearInfo> AccessoriesInfo;
  HeldWeapon WeaponInfo;
  std::string SidePaints;  // the team's paint, applied over the paint of the skin
};

// The podium's place in a map, from assets/MapConfigs/MVPDisplay/MAP.json, or from Default.json there.
struct MapMvpDisplayData : engine::Asset {
  struct TransformData {
    engine::Vec3 Position, Rotation;  // the rotation is in degrees
    static void Describe(engine::ClassBuilder<TransformData>& is);
  };

  static const MapMvpDisplayData& Of(const std::string& mapName);

  TransformData CameraStartPoint, CameraDestinationPoint;
  float CameraMoveTime = 0;  // seconds
  engine::Curve CameraMoveCurve;
  std::vector<TransformData> PlacePoints, PedestalPoints;  // three of each, from the first place to the third
  static void Describe(engine::ClassBuilder<MapMvpDisplayData>& is);
};

// The templates of the three pedestals.
struct MvpPedestalsData : engine::Asset {
  static constexpr const char* kPath = "MapConfigs/MvpPedestalsData";

  std::vector<std::string> Pedestals;
  static void Describe(engine::ClassBuilder<MvpPedestalsData>& is);
};
