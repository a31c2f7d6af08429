/*
 * Registers gallery pages with item icons and with the signs for cards, flags, logos and medals.
 * Each page function collects icon names from model folders, fixed lists or the loaded signs, and
 * passes them to Show, which makes one card per name. The sprites may still be transparent at that
 * time, so FinishPictures is hooked in before the screenshot and runs frames until ItemPictures is
 * no longer busy.
 */
#include "engine/base/Format.h"
#include "engine/model/Script.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Resources.h"
#include "engine/ui/Image.h"
#include "engine/ui/Signs.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/menu/viewer/ItemPictures.h"

using namespace engine;

namespace {

using Names = std::vector<std::string>;

// Adds the icons of all models below "Models/" whose path starts with `beginning`, for example "Wears/Mask_".
void AddModels(Names& icons, const std::string& beginning, const std::string& iconFolder) {
  // Position after the first slash. For "Wears/Mask_" it is 6, so the search covers
  // "Models/Wears/", and a model "Wears/Mask_A" with the icon folder "Items/Masks/" becomes
  // "Items/Masks/Mask_A".
  const size_t name = beginning.find('/') + 1;
  for (const std::string& path : Resources::FindAll("Models/" + beginning.substr(0, name), ClassOf<Script>())) {
    const std::string model = path.substr(path.find('/') + 1);
    if (model.starts_with(beginning) && !model.ends_with("/Pieces")) icons.push_back(iconFolder + model.substr(name));
  }
}

void Show(const char* page, const Names& icons) {
  SceneObject& grid = Gallery::Show(page);
  // The grid's first child is the pattern for the clones. It is hidden at the end, so that only
  // cards with icons remain visible.
  SceneObject& card = grid.Child(0);
  for (const std::string& icon : icons) {
    const SceneObject& copy = SceneObject::Clone(card, &grid);
    copy.Find("Picture")->GetComponent<Image>()->SetSprite(ItemPictures::Instance().SpriteOf(icon));
  }
  card.SetActive(false);
}

// Waits until all icons of the page are rendered.
void FinishPictures() {
  // The normal drawing is suspended while the frames run for the icons, and must be added again
  // afterwards, or the screenshot and later frames would lack it.
  FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
  FrameLoop::RunUntil([] { return !ItemPictures::Instance().IsBusy(); }, 300);
  FrameLoop::OnDraw.Add(&Renderer::DrawFrame);
}
// Adds the hook during static initialisation. The comma expression makes the value true, whatever
// Add returns.
[[maybe_unused]] const bool isHooked = (Gallery::OnBeforeScreenshot.Add(&FinishPictures), true);

void ShowWeapons() {
  Names icons;
  AddModels(icons, "Weapons/", "Items/Weapon/");
  // Skins need a weapon to be shown on. The skin "Sunset" becomes "MG_Badger_Sunset", which
  // PictureSubject splits again into weapon and skin.
  AddModels(icons, "Skins/", "Items/WeaponSkin/MG_Badger_");
  Show("Gallery/WidePictures", icons);
}

void ShowGear() {
  Names icons;
  AddModels(icons, "WeaponParts/", "Items/WeaponPart/");
  AddModels(icons, "Wears/Mask_", "Items/Masks/");
  AddModels(icons, "Wears/Gloves_", "Items/Gloves/");
  AddModels(icons, "Wears/Pack_", "Items/Others/");
  AddModels(icons, "Wears/Vest_", "Items/Others/");
  AddModels(icons, "Wears/Hat_", "Items/Hats/");
  AddModels(icons, "Wears/Head_", "Items/Heads/");
  AddModels(icons, "Wears/Boots_", "Items/Boots/");
  // The ending "_big" selects the whole fighter instead of the bust.
  for (const char* skin : {"Ranger", "Warden", "Raider", "Nomad", "Ranger_big", "Nomad_big"}) {
    icons.push_back("Items/Shirts/" + std::string(skin));
  }
  Show("Gallery/SquarePictures", icons);
}

void ShowSupplies() {
  Names icons{"Items/Others/LightArmor", "Items/Others/HeavyArmor"};
  AddModels(icons, "Grenades/", "Items/Grenades/");
  AddModels(icons, "Boosters/", "Items/Boosters/");
  AddModels(icons, "Killstreaks/", "Items/KillStreaks/");
  AddModels(icons, "Chests/", "Chests/");
  Show("Gallery/SquarePictures", icons);
}

void ShowOffers() {
  Names icons;
  AddModels(icons, "Bank/", "Bank/RCur/");
  // The search below "Bank/" also finds models in its subfolders. "Bank/RCur/Sets/Boarding" has
  // three slashes and is removed, while a direct child of "Bank/" gives only two and stays.
  std::erase_if(icons, [](const std::string& icon) { return std::ranges::count(icon, '/') > 2; });
  AddModels(icons, "Chests/", "Chests/");
  Show("Gallery/LargePictures", icons);
}

void ShowSetPacks() {
  Names icons;
  for (const std::string& path : Resources::FindAll("Models/Bank/Sets/", ClassOf<Script>())) {
    const std::string name = path.substr(path.rfind('/') + 1);
    // The ending "_Popup" is not part of the model's name; it selects the wide image of a set
    // pack.
    if (name != "Pieces") icons.push_back(Format("Bank/Sets/{0}_Popup", name));
  }
  // AddModels cuts the path only after its first slash, so "Subs/" is still in the remainder and
  // the icon folder must be just "Bank/".
  AddModels(icons, "Bank/Subs/", "Bank/");
  icons.insert(icons.end(), {"Seasons/Season_3", "Seasons/Season_5"});
  Show("Gallery/BannerPictures", icons);
}

void ShowSigns(const char* page, std::initializer_list<const char*> folders) {
  Names icons;
  // The folders form the outer loop, so the signs of one folder stay together on the page.
  for (const char* folder : folders) {
    for (const auto& sign : Signs::All().Sprites()) {
      if (sign->Name().starts_with(folder)) icons.push_back(sign->Name());
    }
  }
  Show(page, icons);
}

const Gallery::Pages pages = {
    {"PicturesWeapons", &ShowWeapons},
    {"PicturesGear", &ShowGear},
    {"PicturesSupplies", &ShowSupplies},
    {"PicturesOffers", &ShowOffers},
    {"PicturesSetPacks", &ShowSetPacks},
    {"PicturesCards",
     [] {
       ShowSigns("Gallery/WidePictures", {"Card/", "Flags/"});
     }},
    {"PicturesTokens",
     [] {
       ShowSigns("Gallery/SquarePictures", {"Logo/", "Medals/", "FakeChestDropItems/"});
     }},
};

}  // namespace
