#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "game/core/config/Configuration.h"

// What all replies of the game web server and all static data documents share. Their fields bear the names of the JSON
// members; a member that a reply lacks keeps the default.

struct JSON_Response {
  bool result = false;  // the server did what was asked
  std::string page;
  int code = 0;  // an ErrorInfo::CODE where result is false
  static void Describe(engine::ClassBuilder<JSON_Response>& is);
};

// A change that the web server has signed and that the game-logic server must hear of, word for word.
struct JSON_SendToGMRequest : JSON_Response {
  std::string gmreq;  // empty: nothing to forward
  static void Describe(engine::ClassBuilder<JSON_SendToGMRequest>& is);
};

// A static data document: what it holds stands in the member `d` of its own record.
struct JSON_DATA_ITEM : JSON_Response {
  int crc = 0;  // the document's version
  static void Describe(engine::ClassBuilder<JSON_DATA_ITEM>& is);
};

struct JSON_SETTING : JSON_DATA_ITEM {
  std::optional<std::vector<JSON_FrontConfig>> d;
  static void Describe(engine::ClassBuilder<JSON_SETTING>& is);
};

// A map of the catalogue: id, system name, GameModeType bits, whether it is offered, and from which level on.
struct JSON_MapBase {
  int i = 0;
  std::string n;
  int m = 0;
  bool ena = false;
  int nlvl = 0;
  static void Describe(engine::ClassBuilder<JSON_MapBase>& is);
};
struct JSON_MAPS : JSON_DATA_ITEM {
  std::vector<JSON_MapBase> d;
  static void Describe(engine::ClassBuilder<JSON_MAPS>& is);
};
