#include "game/shop/BannerData.h"

Ico& IBannerData::Ico() {
  return Ico::OfItem(_ico, IcoFileName);
}

void IBannerData::UnloadAsset() {
  if (_ico) _ico->UnloadAsset();
}
