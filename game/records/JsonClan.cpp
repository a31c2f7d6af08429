/*
 * Describes the clan records, from single members, requests and logos up to whole replies. The
 * element records name no base, while the replies build on JSON_ClanResponse, directly or through
 * JSON_ClansList, or on JSON_Response.
 */
#include "game/records/JsonClan.h"

ENGINE_DESCRIBE(JSON_Clan) {
  is.Fields<&JSON_Clan::cid, &JSON_Clan::l, &JSON_Clan::fid, &JSON_Clan::a, &JSON_Clan::alvl, &JSON_Clan::atr,
            &JSON_Clan::mcnt, &JSON_Clan::macnt, &JSON_Clan::tr, &JSON_Clan::n, &JSON_Clan::t, &JSON_Clan::tc,
            &JSON_Clan::d, &JSON_Clan::fn, &JSON_Clan::lid>();
}

ENGINE_DESCRIBE(JSON_ClanMember) {
  using R = JSON_ClanMember;
  is.Fields<&R::uid, &R::mlvl, &R::n, &R::utr, &R::ul, &R::cid, &R::fid, &R::lid, &R::mid1, &R::mid2>();
}

ENGINE_DESCRIBE(JSON_ClanRequest) {
  using R = JSON_ClanRequest;
  is.Fields<&R::uid, &R::iuid, &R::d, &R::n, &R::tr, &R::l>();
}

ENGINE_DESCRIBE(JSON_BlueprintRequests) {
  using R = JSON_BlueprintRequests;
  is.Fields<&R::i, &R::uid, &R::bid, &R::c, &R::mc, &R::d, &R::uc>();
}

ENGINE_DESCRIBE(JSON_UserInfo) {
  is.Fields<&JSON_UserInfo::u, &JSON_UserInfo::m, &JSON_UserInfo::t>();
}

ENGINE_DESCRIBE(JSON_ClanExtended) {
  using R = JSON_ClanExtended;
  is.Fields<&R::i, &R::m, &R::inv, &R::br, &R::ui>();
}

ENGINE_DESCRIBE(JSON_ClansList) {
  is.Base<JSON_ClanResponse>();
  is.Fields<&JSON_ClansList::d>();
}

ENGINE_DESCRIBE(JSON_ClansListByPage) {
  // Inherits in two steps: JSON_ClansList brings its own list and the fields of JSON_ClanResponse,
  // so only the members new to this struct are named below.
  is.Base<JSON_ClansList>();
  is.Fields<&JSON_ClansListByPage::pg, &JSON_ClansListByPage::dtot>();
}

ENGINE_DESCRIBE(JSON_CreationClanResponse) {
  is.Base<JSON_ClanResponse>();
  is.Fields<&JSON_CreationClanResponse::id>();
}

ENGINE_DESCRIBE(JSON_ClanBlueprintRequestResponse) {
  is.Base<JSON_ClanResponse>();
  is.Fields<&JSON_ClanBlueprintRequestResponse::id>();
}

ENGINE_DESCRIBE(JSON_SquadMake) {
  // The base is JSON_Response itself, so this reply has none of the fields that belong to
  // JSON_ClanResponse alone.
  is.Base<JSON_Response>();
  is.Fields<&JSON_SquadMake::req>();
}

ENGINE_DESCRIBE(JSON_ClanLogo) {
  is.Fields<&JSON_ClanLogo::i, &JSON_ClanLogo::ord, &JSON_ClanLogo::l>();
}

ENGINE_DESCRIBE(JSON_ClanUpgrade) {
  using R = JSON_ClanUpgrade;
  // A new member has to be listed here too, because adding it to the struct alone leaves it out of
  // the description.
  is.Fields<&R::i, &R::nm, &R::mm, &R::sc, &R::ena>();
}
