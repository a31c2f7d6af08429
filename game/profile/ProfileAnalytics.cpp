// Provides the data of the player for analytics events.

#include "engine/base/Log.h"
#include "game/platform/Analytic.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

std::optional<Analytic::Player::Kit> DescribeSelectedKit() {
  const UserKit* kit = LocalUser::KitsCtrl().SelectedKit();
  if (!kit) return std::nullopt;
  Analytic::Player::Kit filled;
  const auto add = [&](std::string key, int id) {
    if (id != 0) filled.emplace_back(std::move(key), id);
  };
  const auto addSlots = [&](const char* keyFormat, const auto& slots, int count) {
    for (int slot = 1; slot <= count; ++slot) add(Format(keyFormat, slot), slots.GetSlotID(slot));
  };
  static constexpr std::pair<const char*, CCWearType> kWears[] = {
      {"wear_hat", CCWearType::Hats},      {"wear_head", CCWearType::Heads},         {"wear_mask", CCWearType::Masks},
      {"wear_gloves", CCWearType::Gloves}, {"wear_shirt", CCWearType::Shirts},       {"wear_pants", CCWearType::Pants},
      {"wear_boots", CCWearType::Boots},   {"wear_backpack", CCWearType::Backpacks}, {"wear_other", CCWearType::Others},
  };

  addSlots("weapon_{0}", kit->WeaponSlot, 7);
  for (const auto& [key, type] : kWears) add(key, kit->View.GetWearID(type));
  addSlots("grenade_{0}", kit->GrenadeSlot, 3);
  addSlots("aid_kit_{0}", kit->BoosterSlot, 2);
  addSlots("killstreak_{0}", kit->KillStreakSlot, 2);
  return filled;
}

[[maybe_unused]] const Analytic::Player describesPlayer =
    Analytic::LocalPlayer = {&LocalUser::Level, &LocalUser::Balance, &DescribeSelectedKit};

}  // namespace
