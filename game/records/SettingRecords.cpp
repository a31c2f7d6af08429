/*
 * Names the fields that describe map and asset pack records to the engine.
 */
#include "game/records/SettingRecords.h"

ENGINE_DESCRIBE(JSON_MapBase) {
  using R = JSON_MapBase;
  is.Fields<&R::i, &R::n, &R::m, &R::ena, &R::nlvl>();
}

ENGINE_DESCRIBE(JSON_AssetBundleData) {
  using R = JSON_AssetBundleData;
  is.Fields<&R::n, &R::l, &R::c, &R::ord>();
}
