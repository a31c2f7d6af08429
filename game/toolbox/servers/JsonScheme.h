/*
 * Declares plain records for two answers of the web server: a layout of interface elements, and
 * the versions of documents. A layout is one flat list, whose elements combine a transform with
 * optional image, text and localisation parts. The defaults apply to a record that is created
 * without data.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/records/Response.h"

// Data formats of the web server that the client does not use yet.

// --- a layout of interface elements

struct JSON_LumenTransformComponent {
  // Elements have no list of children, so parentName is the only field that refers to another
  // element.
  std::string name, parentName;
  bool enabled = false;
  // One scale serves for all axes, and 1 leaves the size unchanged.
  float x = 0, y = 0, scale = 1, rotX = 0, rotY = 0, rotZ = 0;
  static void Describe(engine::ClassBuilder<JSON_LumenTransformComponent>& is);
};

struct JSON_LumenImageComponent {
  // This flag is separate from the std::optional around the component in JSON_LumenSchemeElement,
  // so a component can be present and still have exists set to false.
  bool exists = false, enabled = false;
  std::string sprite;
  float sizeX = 0, sizeY = 0;
  std::string type;
  bool fixedAspect = false;
  std::string flip, pivot;
  // The default is opaque white, with channels from 0 to 1.
  float colR = 1, colG = 1, colB = 1, colA = 1;
  static void Describe(engine::ClassBuilder<JSON_LumenImageComponent>& is);
};

struct JSON_LumenTextComponent {
  bool exists = false, enabled = false;
  std::string text, font;
  int fontSize = 0;
  float sizeX = 0, sizeY = 0;
  std::string alignment;
  float colR = 1, colG = 1, colB = 1, colA = 1;
  static void Describe(engine::ClassBuilder<JSON_LumenTextComponent>& is);
};

struct JSON_LumenLocalizeComponent {
  bool exists = false;
  std::string term, termPrefix, termSuffix;
  static void Describe(engine::ClassBuilder<JSON_LumenLocalizeComponent>& is);
};

struct JSON_LumenSchemeElement {
  // Each part may be missing, so check it before access.
  std::optional<JSON_LumenTransformComponent> rt;
  std::optional<JSON_LumenImageComponent> image;
  std::optional<JSON_LumenTextComponent> text;
  std::optional<JSON_LumenLocalizeComponent> localize;
  static void Describe(engine::ClassBuilder<JSON_LumenSchemeElement>& is);
};

struct JSON_LumenSchemeElements {
  std::vector<JSON_LumenSchemeElement> go;
  static void Describe(engine::ClassBuilder<JSON_LumenSchemeElements>& is);
};

// --- the older list of document versions: the key is "c" with the document's number (see CRCType), such as "c14"

struct JSON_CRCItem {
  // Versions are text, and one that has not been filled in is an empty string.
  std::string c3, c4, c5, c6, c14, c15, c16, c17, c18, c21, c22, c24, c25;
  static void Describe(engine::ClassBuilder<JSON_CRCItem>& is);
};

struct JSON_CRC_DATA : JSON_Response {
  // Empty if there is no list, which differs from a list whose versions are all empty strings.
  std::optional<JSON_CRCItem> crc;
  static void Describe(engine::ClassBuilder<JSON_CRC_DATA>& is);
};
