#pragma once

#include <string>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/storage/Resources.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"

// One of a battle's best players, as he has fought it. All is copied: his body is gone when he is shown.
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
    std::string SystemName, ModelName;  // empty: he has none
    WeaponType Type = WeaponType::NONE;
    std::vector<std::pair<WeaponPartType, std::string>> Parts;
  };

  PlayerInfo Player;
  int Kills = 0, Points = 0;
  WearInfo SkinInfo;
  std::vector<WearInfo> AccessoriesInfo;
  HeldWeapon WeaponInfo;
  std::string SidePaints;  // over his skin's own
};

// Where a map has its podium: assets/MapConfigs/MVPDisplay/MAP.json, else Default.json there.
struct MapMvpDisplayData : engine::Asset {
  struct TransformData {
    engine::Vec3 Position, Rotation;  // degrees
    static void Describe(engine::ClassBuilder<TransformData>& is);
  };

  static const MapMvpDisplayData& Of(const std::string& mapName);

  TransformData CameraStartPoint, CameraDestinationPoint;
  float CameraMoveTime = 0;  // seconds
  engine::Curve CameraMoveCurve;
  std::vector<TransformData> PlacePoints, PedestalPoints;  // three of each, the first place first
  static void Describe(engine::ClassBuilder<MapMvpDisplayData>& is);
};

// The templates of the three pedestals.
struct MvpPedestalsData : engine::Asset {
  static constexpr const char* kPath = "MapConfigs/MvpPedestalsData";

  std::vector<std::string> Pedestals;
  static void Describe(engine::ClassBuilder<MvpPedestalsData>& is);
};
