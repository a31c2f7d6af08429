/*
 * Ties the records of a fighter and of a spawn to the numeric keys under which their values are
 * sent. A value with a key of its own needs only the descriptions. What shares its owner's table,
 * has to be checked or may arrive damaged goes through ReadRest and WriteRest. A place that
 * SpawnTransform refuses with a WireError does not cost the rest of the spawn, because SpawnDC
 * reads it with ReadOrSkip.
 */
#include "game/net/battle/state/PlayerRecords.h"

#include "game/net/battle/Messages.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(PlayerInfoDataContract) {
  using Self = PlayerInfoDataContract;
  is.Table();
  is.OptionalKey<&Self::Health>(100);
  is.OptionalKey<&Self::Energy>(99);
  is.OptionalKey<&Self::Team>(239).TravelsAs<int16_t>();
  is.OptionalKey<&Self::ClanId>(8);
  is.OptionalKey<&Self::ClanTag>(6);
  is.OptionalKey<&Self::ClanLogoId>(5);
  is.OptionalKey<&Self::CardId>(148);
  is.OptionalKey<&Self::FlagId>(147);
  is.OptionalKey<&Self::Medal1>(146);
  is.OptionalKey<&Self::Medal2>(145);
  is.OptionalKey<&Self::LogoId>(144);
  is.OptionalKey<&Self::League>(127);
  is.OptionalKey<&Self::Level>(76);
  is.OptionalKey<&Self::UserKitsAll>(126);
  is.OptionalKey<&Self::Enhancers>(108);
  // These two have no key of their own: ReadRest picks both out of this same table.
  is.Fields<&Self::CurrentKit, &Self::MotorSettingDC>();
}

void PlayerInfoDataContract::ReadRest(const Dictionary& table) {
  CurrentKit = ReadRecord<KitDC>(table);
  MotorSettingDC = ReadRecord<MotorSettingDataContract>(table);
}
void PlayerInfoDataContract::WriteRest(Dictionary& table) const {
  // The order counts, because the two records share keys: the kit is added last, so its speeds are
  // the ones that stay.
  AddEntries(table, WriteRecord(MotorSettingDC));
  AddEntries(table, WriteRecord(CurrentKit));
}

ENGINE_DESCRIBE(PlayerDataDataContract) {
  using Self = PlayerDataDataContract;
  is.Table();
  is.OptionalKey<&Self::ActorInfo>(96);
  is.OptionalKey<&Self::AuthID>(241);
  is.OptionalKey<&Self::UserName>(242);
  is.OptionalKey<&Self::League>(83);
  is.OptionalKey<&Self::RewardLeague>(101);
  is.OptionalKey<&Self::BotData>(17);
  is.OptionalKey<&Self::BotActorID>(97).TravelsAs<int>();
  is.OptionalKey<&Self::GameModeMoney>(102);
}

ENGINE_DESCRIBE(SpawnTransform) {
  using Self = SpawnTransform;
  is.Table();
  is.Key<&Self::X>(1);
  is.Key<&Self::Y>(2);
  is.Key<&Self::Z>(3);
  is.OptionalKey<&Self::RotationX>(4);
  is.OptionalKey<&Self::RotationY>(5);
  is.OptionalKey<&Self::RotationZ>(6);
}

void SpawnTransform::ReadRest(const Dictionary&) {
  constexpr float kMaxCoordinate = 100'000;  // avoids overflow when distances are squared
  for (const float number : {X, Y, Z, RotationX, RotationY, RotationZ}) {
    // The comparison is negated so that NaN, which is not less than anything, is refused too.
    // 99,999 passes; 100,000 and -100,000 do not.
    if (!(std::abs(number) < kMaxCoordinate)) throw WireError("[SpawnTransform] not a place");
  }
}

ENGINE_DESCRIBE(SpawnDC) {
  is.Table();
  is.OptionalKey<&SpawnDC::Team>(239).TravelsAs<int16_t>();
  is.OptionalKey<&SpawnDC::Health>(100).TakesAnyNumber();
  is.OptionalKey<&SpawnDC::Energy>(99).TakesAnyNumber();
  is.Fields<&SpawnDC::Transform>();
  is.OptionalKey<&SpawnDC::UserKits>(125);
  is.OptionalKey<&SpawnDC::BotActorNr_OLD>(254).TakesAnyNumber();
  is.OptionalKey<&SpawnDC::ErrorCode>(170);
  is.OptionalKey<&SpawnDC::CurrentWeaponSlotIndex>(78);
  is.OptionalKey<&SpawnDC::SpawnTime>(124);
  is.OptionalKey<&SpawnDC::IsInvulnerable>(113);
  is.OptionalKey<&SpawnDC::CS_ArmorType>(112);
}

constexpr uint8_t kTransformKey = 237;

void SpawnDC::ReadRest(const Dictionary& table) {
  // A missing place and a null one both leave Transform empty.
  const Value* const place = table.Find(kTransformKey);
  if (place && !place->IsNull()) Transform = ReadOrSkip<SpawnTransform>(*place);
}
void SpawnDC::WriteRest(Dictionary& table) const {
  if (Transform) table.Set(kTransformKey, *Transform);
}

// IsInvulnerable is true by default, so it has to be cleared here. Fields not named keep their
// defaults: no kit, so the current one stays, and no error code, so IsRefused() is false.
SpawnDC SpawnDC::CreateOffline(BattleTeam team, float health, float armor, const SpawnTransform& transform) {
  return {.Team = team, .Health = health, .Energy = armor, .Transform = transform, .IsInvulnerable = false};
}

}  // namespace battle
