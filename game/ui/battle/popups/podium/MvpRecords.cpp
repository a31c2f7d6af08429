#include "game/ui/battle/popups/podium/MvpRecords.h"

#include "engine/describe/ClassInfo.h"

using namespace engine;

ENGINE_DESCRIBE(MapMvpDisplayData::TransformData) {
  is.Fields<&MapMvpDisplayData::TransformData::Position, &MapMvpDisplayData::TransformData::Rotation>();
}

ENGINE_DESCRIBE(MapMvpDisplayData) {
  using D = MapMvpDisplayData;
  is.Fields<&D::CameraStartPoint, &D::CameraDestinationPoint, &D::CameraMoveTime, &D::CameraMoveCurve, &D::PlacePoints,
            &D::PedestalPoints>();
}

ENGINE_DESCRIBE(MvpPedestalsData) {
  is.Fields<&MvpPedestalsData::Pedestals>();
}

const MapMvpDisplayData& MapMvpDisplayData::Of(const std::string& mapName) {
  const std::string folder = "MapConfigs/MVPDisplay/";
  const MapMvpDisplayData* const own = Resources::Load<MapMvpDisplayData>(folder + mapName);
  return own ? *own : *Ref(Resources::Load<MapMvpDisplayData>(folder + "Default"));
}
