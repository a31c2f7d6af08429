/*
 * Translates the name of an icon into what must be rendered: model, skin, parts, image size and
 * viewing angles. FolderOf finds the row of kFolders by the beginning of the name, and Of passes
 * the remainder to the function of that row. Of then checks that the scripts of model and skin
 * load, and applies the "_big" ending. StandInSign uses the same table without these checks, so it
 * also gives a sign for an icon whose model does not exist.
 */
#include "game/ui/menu/viewer/PictureSubject.h"

#include "engine/base/Format.h"
#include "engine/model/Script.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

namespace {

constexpr int kWide = 512, kSquare = 320, kBig = 512;
constexpr std::string_view kBigEnding = "_big";

using Name = const std::string&;

// Returns the system name of the item with this id. If there is none, `id` is already a name.
template <class List>
std::string SystemNameOf(const List& items, Name id) {
  // Compares the ids as text, because icon names may contain either form: "17" finds the item with
  // ItemID 17, and a text that matches no id is returned unchanged.
  const auto item = std::ranges::find(items, id, [](const auto& each) { return ToText(each->ItemID); });
  return item != items.end() ? (*item)->SystemName : id;
}

PictureSubject Thing(std::string_view folder, Name name, float yaw, float pitch) {
  return {Format("Models/{0}/{1}", folder, name), {}, PictureSubject::Kind::Thing, kSquare, kSquare, yaw, pitch};
}

PictureSubject WeaponSubject(Name model) {
  PictureSubject subject{"Models/Weapons/" + model, {}, PictureSubject::Kind::Weapon, kWide, kWide / 2, 76, 9};
  const auto& weapons = ShopManager::Instance().Weapons;
  const auto item = std::ranges::find(weapons, model, [](const auto& each) { return each->ModelName; });
  // A model that no weapon of the shop uses is shown without parts.
  if (item == weapons.end()) return subject;
  for (const WeaponPart* part : (*item)->IncludedPartsSlot.Parts()) {
    // Skins are left out, because they are not attached like other parts; PaintedWeapon sets them
    // as the skin of the subject.
    if (part->PartType != WeaponPartType::SKIN) subject.parts.emplace_back(part->PartType, part->SystemName);
  }
  return subject;
}

// A weapon with a skin. `name` contains both, such as "MG_Badger_Sunset". If the skin has no file, shows the plain
// weapon.
PictureSubject PaintedWeapon(Name name) {
  // Tries the underscores from the right, since both names may contain some. "MG_Badger_Sunset" is
  // split at 9 into "MG_Badger" and "Sunset". For "MG_Badger_Deep_Sea" there is no weapon
  // "MG_Badger_Deep", so the next gap gives "MG_Badger" and "Deep_Sea". The test for gap > 0 keeps
  // gap - 1 from wrapping around.
  for (size_t gap = name.rfind('_'); gap != name.npos && gap > 0; gap = name.rfind('_', gap - 1)) {
    PictureSubject weapon = WeaponSubject(name.substr(0, gap));
    if (!Script::Load(weapon.model)) continue;
    const std::string skin = "Models/Skins/" + name.substr(gap + 1);
    if (Script::Load(skin)) weapon.skin = skin;
    return weapon;
  }
  // No beginning of the name is a weapon. Of recognises the empty model and returns nothing.
  return {};
}

PictureSubject Gloves(Name name) {
  PictureSubject pair = Thing("Fighters", "Gloves", 10, 8);
  // All gloves share one model and differ only in the skin. If the skin does not load, Of returns
  // nothing, whereas PaintedWeapon leaves out a skin that does not load.
  pair.skin = "Models/Wears/" + name;
  return pair;
}

// The subject for wears that have no folder of their own. Backpacks are shown from behind.
PictureSubject Other(Name name) {
  return name.starts_with("Pack_") ? Thing("Wears", name, 208, 10) : Thing("Wears", name, 24, 8);
}

PictureSubject Bust(Name skin) {
  PictureSubject bust = Thing("Fighters", skin, 24, 4);
  // Keeps the square size from Thing, by which Of recognises that a "_big" name needs a larger
  // image.
  bust.kind = PictureSubject::Kind::Bust;
  return bust;
}

// The subject for an amount of currency that the bank sells. Larger amounts have larger models.
PictureSubject Offer(Name name) {
  PictureSubject heap = Thing("Bank", name, 24, 18);
  heap.width = heap.height = kBig;
  return heap;
}

// The contents of a set pack. "Boarding_Shop" is the icon for a card; "Boarding_Popup" and "Boarding_Banner" are wider.
PictureSubject SetPack(Name name) {
  const size_t gap = name.rfind('_');
  // "Boarding_Shop" uses the model "Boarding" and is 768x512; other endings give 1024x512. Without
  // an underscore, substr gets npos and takes the whole name.
  PictureSubject pack = Thing("Bank/Sets", name.substr(0, gap), 20, 14);
  // The test for npos must come first, because substr throws if it starts beyond the end.
  const bool isCard = gap != name.npos && name.substr(gap) == "_Shop";
  pack.width = isCard ? kBig * 3 / 2 : kBig * 2;
  pack.height = kBig;
  return pack;
}

// The contents of a subscription or season pass, for a card.
PictureSubject Pass(std::string_view folder, Name name) {
  PictureSubject pass = Thing(folder, name, 20, 14);
  pass.width = kBig * 3 / 2;
  pass.height = kBig;
  return pass;
}

// Connects the beginning of icon names with the sign that stands in for them and with the function
// that describes the subject. The function receives only the text after `name`.
struct Folder {
  std::string_view name, standInSign;
  PictureSubject (*subjectOf)(Name name);
};
// The first matching row is used. The slash at the end of "Items/Weapon/" keeps it from matching
// "Items/WeaponSkin/". The last row ends within a file name instead: "Seasons/Season_3" passes
// "3", and its function restores "Season_3" for the model's path.
constexpr Folder kFolders[] = {
    {"Items/Weapon/", "Weapons", &WeaponSubject},
    {"Items/WeaponSkin/", "Weapons", &PaintedWeapon},
    {"Items/WeaponPart/", "class_WeaponPart", [](Name name) { return Thing("WeaponParts", name, 58, 16); }},
    {"Items/Hats/", "class_Hat", [](Name name) { return Thing("Wears", name, 30, 6); }},
    {"Items/Masks/", "class_Mask", [](Name name) { return Thing("Wears", name, 30, 6); }},
    {"Items/Heads/", "class_Head", [](Name name) { return Thing("Wears", name, 30, 6); }},
    {"Items/Boots/", "class_Boots", [](Name name) { return Thing("Wears", name, 38, 14); }},
    {"Items/Backpacks/", "class_Backpack", [](Name name) { return Thing("Wears", name, 208, 10); }},
    {"Items/Others/", "class_Armor", &Other},
    {"Items/Gloves/", "class_Gloves", &Gloves},
    {"Items/Shirts/", "Player", &Bust},
    {"Items/Pants/", "Player", &Bust},
    {"Items/Grenades/", "class_GRENADE",
     [](Name id) { return Thing("Grenades", SystemNameOf(ShopManager::Instance().Grenades, id), 50, 14); }},
    {"Items/Boosters/", "class_Booster",
     [](Name id) { return Thing("Boosters", SystemNameOf(ShopManager::Instance().Boosters, id), 28, 18); }},
    {"Items/KillStreaks/", "class_KillStreak", [](Name name) { return Thing("Killstreaks", name, 42, 18); }},
    {"Chests/", "Chest", [](Name type) { return Thing("Chests", type, 30, 20); }},
    {"Bank/RCur/", "IconGold", &Offer},
    {"Bank/VCur/", "IconMoney", &Offer},
    {"Bank/PVPCur/", "IconKeys", &Offer},
    {"Bank/ACur/", "IconACur", &Offer},
    {"Bank/SCur/", "IconSPoints", &Offer},
    {"Bank/Premium/", "IconPremium", [](Name id) { return Offer("premium" + id); }},
    {"Bank/Pig/", "Gift", &Offer},
    {"Bank/Sets/", "Gift", &SetPack},
    {"Bank/Subs/", "IconPremium", [](Name name) { return Pass("Bank/Subs", name); }},
    {"Seasons/Season_", "IconSPoints", [](Name id) { return Pass("Bank/Passes", "Season_" + id); }},
};

const Folder* FolderOf(std::string_view icon) {
  const auto folder = std::ranges::find_if(kFolders, [&](const Folder& each) { return icon.starts_with(each.name); });
  return folder != std::end(kFolders) ? folder : nullptr;
}

}  // namespace

std::optional<PictureSubject> PictureSubject::Of(std::string_view icon) {
  const Folder* const folder = FolderOf(icon);
  if (!folder) return std::nullopt;
  const bool isBig = icon.ends_with(kBigEnding);
  // The ending must go before the name is passed on, because the model files are looked up without
  // it.
  if (isBig) icon.remove_suffix(kBigEnding.size());
  PictureSubject subject = folder->subjectOf(std::string(icon.substr(folder->name.size())));
  if (subject.model.empty() || !Script::Load(subject.model)) return std::nullopt;
  if (!subject.skin.empty() && !Script::Load(subject.skin)) return std::nullopt;
  // Only square subjects grow, from 320 to 512; weapons and bank offers keep their own sizes. So
  // "Items/Shirts/Ranger_big" becomes a 512x512 image, and the next line turns its bust into the
  // whole fighter.
  if (isBig && subject.width == kSquare) subject.width = subject.height = kBig;
  if (isBig && subject.kind == Kind::Bust) subject.kind = Kind::Fighter;
  return subject;
}

std::string_view PictureSubject::StandInSign(std::string_view icon) {
  const Folder* const folder = FolderOf(icon);
  return folder ? folder->standInSign : "";
}

// This text is part of PictureStudio::ContentKey, so a new angle or size in the table also changes
// the key of the icon.
std::string PictureSubject::ToString() const {
  return Format("{0} {1} {2} {3}x{4} {5},{6}", model, skin, static_cast<int>(kind), width, height, yaw, pitch);
}
