#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "game/core/diagnostics/ErrorInfo.h"

// This folder has the web server's replies and documents as plain records, which the back end shares. They know no
// manager.

// What all replies of the game web server and all static data documents share. A record's fields bear the names of the
// JSON members; a member that a reply lacks keeps the default.

struct JSON_Response {
  bool result = false;  // the server did what was asked
  std::string page;
  int code = 0;  // why not

  ErrorInfo::CODE GetErrorInfo() const { return static_cast<ErrorInfo::CODE>(code); }
  static void Describe(engine::ClassBuilder<JSON_Response>& is);
};

// A change that the web server has signed and that the game-logic server must hear of, word for word.
struct JSON_SendToGMRequest : JSON_Response {
  std::string gmreq;  // empty: nothing to forward
  static void Describe(engine::ClassBuilder<JSON_SendToGMRequest>& is);
};

// The same for a purchase that also counts towards a game event.
struct JSON_GameEventRequest : JSON_SendToGMRequest {
  std::string ge;  // signed too
  static void Describe(engine::ClassBuilder<JSON_GameEventRequest>& is);
};

// A reply of which only the result counts.
struct JSON_GMRequestResponse : JSON_Response {
  std::string req;
  static void Describe(engine::ClassBuilder<JSON_GMRequestResponse>& is);
};
struct JSON_PurchasePremiumResult : JSON_GMRequestResponse {};

// A change that the clan server must hear of.
struct JSON_ClanResponse : JSON_Response {
  std::string req;  // signed
  static void Describe(engine::ClassBuilder<JSON_ClanResponse>& is);
};

// --- static data

// The versions of the documents that the server has.
struct CRC_ITEM {
  int t = 0;  // the document's number
  int v = 0;  // the document's version
  static void Describe(engine::ClassBuilder<CRC_ITEM>& is);
};
struct JSON_DATA_CRC : JSON_Response {
  std::vector<CRC_ITEM> crc;
  static void Describe(engine::ClassBuilder<JSON_DATA_CRC>& is);
};

// Any document, without what it holds.
struct JSON_DATA_ITEM : JSON_Response {
  int crc = 0;  // the document's version
  static void Describe(engine::ClassBuilder<JSON_DATA_ITEM>& is);
};

// A document with what it holds: struct JSON_WEAPONS : JSON_Document<std::vector<JSON_Weapon>> {};
template <class Content>
struct JSON_Document : JSON_DATA_ITEM {
  Content d{};
  static void Describe(engine::ClassBuilder<JSON_Document>& is) {
    is.template Base<JSON_DATA_ITEM>();
    is.Field("d", &JSON_Document::d);
  }
};

// What a document says where it means no date.
inline constexpr const char* kNoDate = "0000-00-00 00:00:00";
