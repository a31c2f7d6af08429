/*
 * Describes a map's radar placement and reads it from a JSON text resource; a text that fails to
 * parse is reported to ExceptionAnalytic.
 */
#include "game/records/JsonRadar.h"

#include "engine/json/Json.h"
#include "engine/storage/Resources.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

ENGINE_DESCRIBE(JSON_RadarItem) {
  using R = JSON_RadarItem;
  is.Fields<&R::rmlbP, &R::rmlbR, &R::rmlbS, &R::rmrtP, &R::rmrtR, &R::rmrtS, &R::sc>();
}

std::optional<JSON_RadarItem> JSON_RadarItem::ReadFromFile(std::string_view mapName) {
  std::string text;
  // The name is tested first, so an empty one never requests the bare folder path. A missing file
  // is not reported.
  if (mapName.empty() || !Resources::ReadText(Format("Config/Radar/{0}", mapName), text)) return std::nullopt;
  try {
    return FromJson<std::optional<JSON_RadarItem>>(text);
  } catch (const JsonError& error) {
    ExceptionAnalytic::Instance().AddException(error);
    return std::nullopt;
  }
}
