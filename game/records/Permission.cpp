/*
 * Turns the numeric rights of a server record into the player's flags and lists those flags for
 * the engine.
 */
#include "game/records/Permission.h"

#include "game/records/JsonLocalUser.h"

void Permission::Update(const JSON_Mdr& rights) {
  Admin = rights.a == 1;
  // Admin must be set first and Tester before ChangeRegion: t == 1 alone gives both Tester and
  // ChangeRegion.
  Tester = Admin || rights.t == 1;
  ChangeRegion = Tester || rights.r == 1;
  ExtraKits = Admin || rights.k == 1;
  ExtraIdInfo = Admin || rights.ei == 1;
  ServerInfo = Admin || rights.s == 1;
  ExtraUserId = Admin || rights.ui == 1;
  CreateMap = Admin || rights.cm == 1;
}

ENGINE_DESCRIBE(Permission) {
  is.Fields<&Permission::Admin, &Permission::ChangeRegion, &Permission::ExtraKits, &Permission::ExtraIdInfo,
            &Permission::ServerInfo, &Permission::ExtraUserId, &Permission::CreateMap, &Permission::Tester>();
}
