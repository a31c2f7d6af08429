#include "game/profile/JsonClan.h"

ENGINE_DESCRIBE(JSON_ClanResponse) {
  is.Base<JSON_Response>();
  is.Field("req", &JSON_ClanResponse::req);
}
ENGINE_DESCRIBE(JSON_Clan) {
  is.Field("cid", &JSON_Clan::cid);
  is.Field("l", &JSON_Clan::l);
  is.Field("fid", &JSON_Clan::fid);
  is.Field("a", &JSON_Clan::a);
  is.Field("alvl", &JSON_Clan::alvl);
  is.Field("atr", &JSON_Clan::atr);
  is.Field("mcnt", &JSON_Clan::mcnt);
  is.Field("macnt", &JSON_Clan::macnt);
  is.Field("tr", &JSON_Clan::tr);
  is.Field("n", &JSON_Clan::n);
  is.Field("t", &JSON_Clan::t);
  is.Field("tc", &JSON_Clan::tc);
  is.Field("d", &JSON_Clan::d);
  is.Field("fn", &JSON_Clan::fn);
  is.Field("lid", &JSON_Clan::lid);
}
ENGINE_DESCRIBE(JSON_ClanMember) {
  is.Field("uid", &JSON_ClanMember::uid);
  is.Field("mlvl", &JSON_ClanMember::mlvl);
  is.Field("n", &JSON_ClanMember::n);
  is.Field("utr", &JSON_ClanMember::utr);
  is.Field("ul", &JSON_ClanMember::ul);
  is.Field("cid", &JSON_ClanMember::cid);
  is.Field("fid", &JSON_ClanMember::fid);
  is.Field("lid", &JSON_ClanMember::lid);
  is.Field("mid1", &JSON_ClanMember::mid1);
  is.Field("mid2", &JSON_ClanMember::mid2);
}
ENGINE_DESCRIBE(JSON_ClanRequest) {
  is.Field("uid", &JSON_ClanRequest::uid);
  is.Field("iuid", &JSON_ClanRequest::iuid);
  is.Field("d", &JSON_ClanRequest::d);
  is.Field("n", &JSON_ClanRequest::n);
  is.Field("tr", &JSON_ClanRequest::tr);
  is.Field("l", &JSON_ClanRequest::l);
}
ENGINE_DESCRIBE(JSON_BlueprintRequests) {
  is.Field("i", &JSON_BlueprintRequests::i);
  is.Field("uid", &JSON_BlueprintRequests::uid);
  is.Field("bid", &JSON_BlueprintRequests::bid);
  is.Field("c", &JSON_BlueprintRequests::c);
  is.Field("mc", &JSON_BlueprintRequests::mc);
  is.Field("d", &JSON_BlueprintRequests::d);
  is.Field("uc", &JSON_BlueprintRequests::uc);
}
ENGINE_DESCRIBE(JSON_ClanExtended::JSON_UserInfo) {
  is.Field("t", &JSON_ClanExtended::JSON_UserInfo::t);
}
ENGINE_DESCRIBE(JSON_ClanExtended) {
  is.Field("i", &JSON_ClanExtended::i);
  is.Field("m", &JSON_ClanExtended::m);
  is.Field("inv", &JSON_ClanExtended::inv);
  is.Field("br", &JSON_ClanExtended::br);
  is.Field("ui", &JSON_ClanExtended::ui);
}
