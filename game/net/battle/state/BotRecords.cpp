/*
 * Binds the bots' settings to their numeric keys and logs which of four tunable ranges the server
 * really sent. A range is a small record of its own with a minimum and a maximum, and the settings
 * nest many of them. Ranges that are optional keep the defaults from their declaration when the
 * key is absent, which ReadRest makes visible in the log.
 */
#include "game/net/battle/state/BotRecords.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

template <class T>
void AIDegrateValueDataContract<T>::Describe(ClassBuilder<AIDegrateValueDataContract>& is) {
  // Both ends are plain keys, so a range that is sent must carry its minimum and its maximum.
  is.template Key<&AIDegrateValueDataContract::Min>(42);
  is.template Key<&AIDegrateValueDataContract::Max>(43);
}
template <class T>
std::string AIDegrateValueDataContract<T>::ToString() const {
  return Format("Min:{0} Max:{1}", Min, Max);
}
// The template's members are defined in this source file, so each element type in use needs a line
// here. Without it, code elsewhere that uses the range would fail to link.
template struct AIDegrateValueDataContract<uint8_t>;
template struct AIDegrateValueDataContract<int16_t>;
template struct AIDegrateValueDataContract<int>;
template struct AIDegrateValueDataContract<float>;

ENGINE_DESCRIBE(AIPointDataContract) {
  using Self = AIPointDataContract;
  is.Key<&Self::Position>(1);
  is.Key<&Self::Rotation>(2);
  is.Key<&Self::Team>(3);
  is.Key<&Self::Type>(4);
  is.OptionalKey<&Self::Weight>(5);
}

ENGINE_DESCRIBE(AIDataContract) {
  using Self = AIDataContract;
  is.OptionalKey<&Self::CurrentIndex>(4);
  is.OptionalKey<&Self::OwnerTeamKoef>(5);
  is.OptionalKey<&Self::AIPoints>(11);
  is.Key<&Self::ShotDelayMSec>(30);
  is.Key<&Self::Reaction>(31);
  is.Key<&Self::MaxAngle>(32);
  is.Key<&Self::MinPower>(33);
  is.OptionalKey<&Self::RealMiss>(51);
  is.OptionalKey<&Self::Headshot>(27);
  is.OptionalKey<&Self::KnifeAttackAngle>(28);
  is.OptionalKey<&Self::BattleMovement>(29);
  is.OptionalKey<&Self::BattleMovementApproach>(25);
  is.OptionalKey<&Self::Spread>(23);
  is.OptionalKey<&Self::KnifeQuickShotChance>(24);
  is.OptionalKey<&Self::LastTargetMemoryDurMSec>(22);
  is.OptionalKey<&Self::CrouchChance>(52);
  is.OptionalKey<&Self::KillstreakUseChance>(53);
  is.OptionalKey<&Self::BoosterUseChance>(54);
  is.OptionalKey<&Self::DefaultAttackRange>(55);
}

void AIDataContract::ReadRest(const Dictionary& table) {
  const auto report = [&](const char* name, const auto& range) {
    // The key is looked up by field name, so the text must match a described field exactly.
    // Testing the key also tells an absent range from one that was sent with the default values.
    if (table.Has(ClassOf<AIDataContract>().FindField(name)->key)) {
      Log::Info("[AIDataContract] {0}={1}", name, range);
    } else {
      // A default range has equal ends, so Min can stand for both: an absent CrouchChance is {5,
      // 5} and is logged as 5%.
      Log::Warning("[AIDataContract] Has no {0} from server, so {1}% will be used as min and as max! {0}={2}", name,
                   range.Min, range);
    }
  };
  report("CrouchChance", CrouchChance);
  report("KillstreakUseChance", KillstreakUseChance);
  report("BoosterUseChance", BoosterUseChance);
  report("DefaultAttackRange", DefaultAttackRange);
}

}  // namespace battle
