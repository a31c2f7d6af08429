#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "game/core/diagnostics/ErrorInfo.h"

// This folder has plain records for the web server's replies and documents. They do not depend on any manager, because
// the client and the backend share them.

// The common fields of all replies of the web server and of all static documents. A record's fields have the names of
// the JSON members. If a member is missing, the field keeps its default.

struct JSON_Response {
  bool result = false;  // whether the request succeeded
  std::string page;
  int code = 0;  // reason for a failure, an ErrorInfo::CODE

  ErrorInfo::CODE GetErrorInfo() const { return static_cast<ErrorInfo::CODE>(code); }
  static void Describe(engine::ClassBuilder<JSON_Response>& is);
};

// A change that the web server has signed. It must be forwarded to the game-logic server unchanged.
struct JSON_SendToGMRequest : JSON_Response {
  std::string gmreq;  // empty: nothing to forward
  static void Describe(engine::ClassBuilder<JSON_SendToGMRequest>& is);
};

// A purchase that also counts for a game event.
struct JSON_GameEventRequest : JSON_SendToGMRequest {
  std::string ge;  // the game event, also signed
  static void Describe(engine::ClassBuilder<JSON_GameEventRequest>& is);
};

// A reply. The client uses only its `result`.
struct JSON_GMRequestResponse : JSON_Response {
  std::string req;
  static void Describe(engine::ClassBuilder<JSON_GMRequestResponse>& is);
};
struct JSON_PurchasePremiumResult : JSON_GMRequestResponse {};

// A change that must be forwarded to the clan server.
struct JSON_ClanResponse : JSON_Response {
  std::string req;  // the change, signed by the web server
  static void Describe(engine::ClassBuilder<JSON_ClanResponse>& is);
};

// --- Static data

// The version of a document on the server.
struct CRC_ITEM {
  int t = 0;  // type of the document (CRCType)
  int v = 0;  // the document's version
  static void Describe(engine::ClassBuilder<CRC_ITEM>& is);
};
struct JSON_DATA_CRC : JSON_Response {
  std::vector<CRC_ITEM> crc;
  static void Describe(engine::ClassBuilder<JSON_DATA_CRC>& is);
};

// The common fields of all documents, without their contents.
struct JSON_DATA_ITEM : JSON_Response {
  int crc = 0;  // the document's version
  static void Describe(engine::ClassBuilder<JSON_DATA_ITEM>& is);
};

// A document with its contents: struct JSON_WEAPONS : JSON_Document<std::vector<JSON_Weapon>> {};
template <class Content>
struct JSON_Document : JSON_DATA_ITEM {
  Content d{};
  static void Describe(engine::ClassBuilder<JSON_Document>& is) {
    is.template Base<JSON_DATA_ITEM>();
    is.Field("d", &JSON_Document::d);
  }
};

// How documents write a missing date.
inline constexpr const char* kNoDate = "0000-00-00 00:00:00";
