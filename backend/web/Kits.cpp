// The player's kits.

#include "backend/rules/Rules.h"
#include "backend/web/Endpoint.h"

using gamelogic::OperationCode;

namespace backend::web {

namespace {

// Replaces all items of one type in a kit, or all parts of a weapon. `subject` is the name of the request's parameter
// with the id of the kit or weapon. `slots` are the names of the parameters with the item ids.
std::string FillSlots(const Request& request, OperationCode operation, const char* subject,
                      std::initializer_list<const char*> slots) {
  Approval approval{.subject = request.Number(subject)};
  for (const char* slot : slots) approval.items.push_back(request.Number(slot));
  return Approve(request, operation, approval);
}

std::string SetWeapons(const Request& request) {
  return FillSlots(request, OperationCode::UserKitSetWeapon, "sid", {"s1", "s2", "s3", "s4", "s5", "s6", "s7"});
}

std::string SetWears(const Request& request) {
  return FillSlots(request, OperationCode::UserKitSetWear, "sid",
                   {"ha", "ma", "gl", "sh", "pa", "bo", "ba", "ot", "he"});
}

std::string SetGrenades(const Request& request) {
  return FillSlots(request, OperationCode::UserKitSetGrenade, "sid", {"s1", "s2", "s3"});
}

std::string SetBoosters(const Request& request) {
  return FillSlots(request, OperationCode::UserKitSetBooster, "sid", {"s1", "s2"});
}

std::string SetKillStreaks(const Request& request) {
  return FillSlots(request, OperationCode::UserKitSetKillstrike, "sid", {"s1", "s2"});
}

std::string SetParts(const Request& request) {
  return FillSlots(request, OperationCode::SetWeaponPart, "wid", {"s1", "s2", "s3", "s4", "s5", "s6", "s7", "s8"});
}

std::string BuyKit(const Request& request) {
  return Approve(request, OperationCode::BuyUserKit, {.subject = request.Number("sid")});
}

const Endpoints kKitsEndpoints{
    {UrlType::USER_KIT_CHANGE_WPN_URL, &SetWeapons},
    {UrlType::USER_KIT_CHANGE_WEAR_URL, &SetWears},
    {UrlType::USER_KIT_CHANGE_GRENADE_URL, &SetGrenades},
    {UrlType::USER_KIT_CHANGE_BOOSTER_URL, &SetBoosters},
    {UrlType::USER_KIT_CHANGE_KILLSTREAK_URL, &SetKillStreaks},
    {UrlType::USER_KIT_CHANGE_WPN_PART_URL, &SetParts},
    {UrlType::USER_KIT_BUY_NEW_SLOT_URL, &BuyKit},
};

}  // namespace

}  // namespace backend::web
