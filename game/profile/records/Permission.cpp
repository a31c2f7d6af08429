/*
 * Turns the numeric rights of a profile document into flags, where a stronger right also grants
 * weaker ones.
 */
#include "game/profile/records/Permission.h"

#include "engine/base/Format.h"
#include "game/profile/records/JsonLocalUser.h"

void Permission::Update(const JSON_Mdr& rights) {
  Admin = rights.a == 1;
  // Admin has to be set before Tester, and Tester before ChangeRegion: a=1 with r=0 still gives
  // ChangeRegion, through Tester.
  Tester = Admin || rights.t == 1;
  ChangeRegion = Tester || rights.r == 1;
  ExtraKits = Admin || rights.k == 1;
  ExtraIdInfo = Admin || rights.ei == 1;
  ServerInfo = Admin || rights.s == 1;
  ExtraUserId = Admin || rights.ui == 1;
  CreateMap = Admin || rights.cm == 1;
}

std::string Permission::ToString() const {
  return engine::Format(
      "[Permission: Admin:{0} ChangeRegion:{1} ExtraKits:{2} ExtraIdInfo:{3} ServerInfo:{4} ExtraUserId:{5} "
      "CreateMap:{6} Tester:{7}",
      Admin, ChangeRegion, ExtraKits, ExtraIdInfo, ServerInfo, ExtraUserId, CreateMap, Tester);
}
