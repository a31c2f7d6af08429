/*
 * Registers the members of the layout and document version records, so that the engine can convert
 * them. No key strings are given, so the member names serve as keys, as with "c14", and renaming a
 * member changes the format. A member that is added to a record has to be listed here as well.
 */
#include "game/toolbox/servers/JsonScheme.h"

ENGINE_DESCRIBE(JSON_LumenTransformComponent) {
  using R = JSON_LumenTransformComponent;
  is.Fields<&R::name, &R::parentName, &R::enabled, &R::x, &R::y, &R::scale, &R::rotX, &R::rotY, &R::rotZ>();
}

ENGINE_DESCRIBE(JSON_LumenImageComponent) {
  using R = JSON_LumenImageComponent;
  is.Fields<&R::exists, &R::enabled, &R::sprite, &R::sizeX, &R::sizeY, &R::type, &R::fixedAspect, &R::flip, &R::pivot,
            &R::colR, &R::colG, &R::colB, &R::colA>();
}

ENGINE_DESCRIBE(JSON_LumenTextComponent) {
  using R = JSON_LumenTextComponent;
  is.Fields<&R::exists, &R::enabled, &R::text, &R::font, &R::fontSize, &R::sizeX, &R::sizeY, &R::alignment, &R::colR,
            &R::colG, &R::colB, &R::colA>();
}

ENGINE_DESCRIBE(JSON_LumenLocalizeComponent) {
  is.Fields<&JSON_LumenLocalizeComponent::exists, &JSON_LumenLocalizeComponent::term,
            &JSON_LumenLocalizeComponent::termPrefix, &JSON_LumenLocalizeComponent::termSuffix>();
}

// The parts are records with descriptions of their own, registered above.
ENGINE_DESCRIBE(JSON_LumenSchemeElement) {
  is.Fields<&JSON_LumenSchemeElement::rt, &JSON_LumenSchemeElement::image, &JSON_LumenSchemeElement::text,
            &JSON_LumenSchemeElement::localize>();
}

ENGINE_DESCRIBE(JSON_LumenSchemeElements) {
  is.Fields<&JSON_LumenSchemeElements::go>();
}

// Only the listed document numbers are covered, so a new document needs both a member and an entry
// here.
ENGINE_DESCRIBE(JSON_CRCItem) {
  using R = JSON_CRCItem;
  is.Fields<&R::c3, &R::c4, &R::c5, &R::c6, &R::c14, &R::c15, &R::c16, &R::c17, &R::c18, &R::c21, &R::c22, &R::c24,
            &R::c25>();
}

// The base is registered too, so the fields of JSON_Response sit beside "crc" in the same object.
ENGINE_DESCRIBE(JSON_CRC_DATA) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_CRC_DATA::crc>();
}
