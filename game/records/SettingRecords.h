#pragma once

#include "game/core/config/Configuration.h"
#include "game/records/Response.h"

// The static documents that configure the client: maps, settings and asset packs.

struct JSON_MapBase {
  int i = 0;      // map id
  std::string n;  // map system name
  int m = 0;      // GameModeType bits
  bool ena = false;
  int nlvl = 0;  // player level needed
  static void Describe(engine::ClassBuilder<JSON_MapBase>& is);
};
struct JSON_MAPS : JSON_Document<std::vector<JSON_MapBase>> {};

struct JSON_SETTING : JSON_Document<std::optional<std::vector<JSON_FrontConfig>>> {};

// An asset pack that is downloaded when it is needed.
struct JSON_AssetBundleData {
  std::string n;  // asset pack name
  int l = 0;      // minimum player level
  int c = 0;
  int ord = 0;
  static void Describe(engine::ClassBuilder<JSON_AssetBundleData>& is);
};
struct JSON_ASSET_BUNDLE_DATA : JSON_Document<std::vector<JSON_AssetBundleData>> {};
