#include "game/social/LocalUserClan.h"

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"

using namespace engine;

namespace {

std::string CreatedClanKey() {
  return AccountKey::Of(Format("HAVE_USER_CREATED_CLAN_KEY_{0}", LocalUser::UserID()));
}

void ParseOwnClan(const std::optional<ProfileParts::Document::JSON_ClanInfo>& clan) {
  if (!clan || clan->cid == 0) return LocalUserClan::RemoveClan(true);
  const JSON_Clan record{
      .cid = clan->cid, .fid = clan->fid, .n = clan->n, .t = clan->t, .tc = clan->tc, .lid = clan->lid};
  LocalUserClan::SetClan(std::make_shared<ClanExtended>(record), false);
}

std::optional<ProfileParts::Document::JSON_ClanInfo> DescribeOwnClan() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) return std::nullopt;
  return {{clan->ClanID, clan->Name, clan->Tag, clan->TagColor, clan->FounderID, clan->LogoID}};
}

[[maybe_unused]] const Subscription takesClan = ProfileParts::OnClan.Add(&ParseOwnClan);
[[maybe_unused]] const Subscription forgetsClan = ProfileParts::OnClean.Add(&LocalUserClan::Forget);
[[maybe_unused]] const auto describesClan = ProfileParts::CurrentClan = &DescribeOwnClan;

}  // namespace

void LocalUserClan::SetClan(std::shared_ptr<ClanExtended> clan, bool sendToGM) {
  if (!clan) return Log::Error("[LocalUser.SetClan(...)] Argument is null");
  const bool isSame = _clan && _clan->ClanID == clan->ClanID;
  if (isSame) {
    _clan->UpdateInfo(*clan);
  } else {
    _clan = std::move(clan);
  }
  _lastClanChangingTime = UnixTime::CurrentClanServerTime();
  DurationManager::Instance().Add(_clan.get());
  if (isSame) return;
  if (sendToGM) ClansAjaxManager::Instance().SendSetClanToGM(_clan.get());
  OnClanHasBeenSetEvent();
}

void LocalUserClan::RemoveClan(bool sendToGM) {
  if (!_clan) return;
  DurationManager::Instance().Remove(_clan.get());
  _clan.reset();
  _lastClanChangingTime = UnixTime::CurrentClanServerTime();
  if (sendToGM) ClansAjaxManager::Instance().SendSetClanToGM(nullptr);
  OnClanHasBeenRemovedEvent();
}

void LocalUserClan::Forget() {
  RemoveClan(false);
  _lastClanChangingTime = 0;
  Preferences::Delete(CreatedClanKey());
}

ClanMember* LocalUserClan::ClanMember() {
  return _clan ? _clan->GetMember(LocalUser::UserID()) : nullptr;
}

bool LocalUserClan::HaveUserCreatedClan() {
  return Preferences::GetInt(CreatedClanKey()) == 1;
}

void LocalUserClan::SetHaveUserCreatedClan(bool has) {
  Preferences::SetInt(CreatedClanKey(), has);
}
