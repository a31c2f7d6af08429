/*
 * Describes the fields of the clan records to the engine's ClassBuilder, one block for each
 * struct. A member added to a struct in the header stays outside its description until it is
 * listed here too.
 */
#include "game/profile/records/JsonClan.h"

ENGINE_DESCRIBE(JSON_Clan) {
  is.Fields<&JSON_Clan::cid, &JSON_Clan::l, &JSON_Clan::fid, &JSON_Clan::a, &JSON_Clan::alvl, &JSON_Clan::atr,
            &JSON_Clan::mcnt, &JSON_Clan::macnt, &JSON_Clan::tr, &JSON_Clan::n, &JSON_Clan::t, &JSON_Clan::tc,
            &JSON_Clan::d, &JSON_Clan::fn, &JSON_Clan::lid>();
}
ENGINE_DESCRIBE(JSON_ClanMember) {
  is.Fields<&JSON_ClanMember::uid, &JSON_ClanMember::mlvl, &JSON_ClanMember::n, &JSON_ClanMember::utr,
            &JSON_ClanMember::ul, &JSON_ClanMember::cid, &JSON_ClanMember::fid, &JSON_ClanMember::lid,
            &JSON_ClanMember::mid1, &JSON_ClanMember::mid2>();
}
ENGINE_DESCRIBE(JSON_ClanRequest) {
  is.Fields<&JSON_ClanRequest::uid, &JSON_ClanRequest::iuid, &JSON_ClanRequest::d, &JSON_ClanRequest::n,
            &JSON_ClanRequest::tr, &JSON_ClanRequest::l>();
}
ENGINE_DESCRIBE(JSON_BlueprintRequests) {
  is.Fields<&JSON_BlueprintRequests::i, &JSON_BlueprintRequests::uid, &JSON_BlueprintRequests::bid,
            &JSON_BlueprintRequests::c, &JSON_BlueprintRequests::mc, &JSON_BlueprintRequests::d,
            &JSON_BlueprintRequests::uc>();
}
// A nested struct has its own description, separate from that of the clan around it.
ENGINE_DESCRIBE(JSON_ClanExtended::JSON_UserInfo) {
  is.Fields<&JSON_ClanExtended::JSON_UserInfo::t>();
}
// Brings the other records together: one clan, the lists of members, entry requests and blueprint
// requests, and the local user's part, which is optional and may be absent.
ENGINE_DESCRIBE(JSON_ClanExtended) {
  is.Fields<&JSON_ClanExtended::i, &JSON_ClanExtended::m, &JSON_ClanExtended::inv, &JSON_ClanExtended::br,
            &JSON_ClanExtended::ui>();
}
