/*
 * Turns a request for a third-person controller into an AnimatorController that refers to a shared
 * base controller and adds the clip file and parameters of one way of holding. Requests by asset
 * name enter through MakeThirdLookController, which is registered while global variables are
 * initialised and picks a public function by the name's prefix. The public functions choose a base
 * and a Hold and pass both to Derived, which keeps what it has made until the program ends.
 * Preload shares the path rules with this route, so it loads files that Derived later refers to.
 */
#include "game/animation/weapon/ThirdLookControllers.h"

#include <map>

#include "engine/animation/AnimatorController.h"
#include "engine/animation/ClipSet.h"
#include "engine/storage/FileErrors.h"
#include "engine/storage/Resources.h"
#include "game/animation/weapon/Holds.h"
#include "game/assets/AssetManager.h"

using namespace engine;

namespace {

// The base controllers for items that are not weapons. Each uses the clip file of the same name.
constexpr std::string_view kDeviceControllers[] = {"Booster", "Grenade", "Tablet", "Whistle", "Bomb"};

std::string FighterPath(std::string_view name) {
  return Format("Animations/Fighter/{0}", name);
}

// Returns the time for working the bolt, as a fraction of the time for the shot and the bolt together.
float BoltToShotRatio(const std::string& style) {
  // For example, a shot of 0.3 s and a bolt of 0.9 s give 0.9 / (0.3 + 0.9) = 0.75. The result is
  // 0 if the clip file or either clip is missing.
  const ClipSet* const clips = ClipSet::Load(FighterPath(style));
  const AnimationClip *const shot = clips ? clips->Find("Shot") : nullptr, *const bolt =
                                                                               clips ? clips->Find("Bolt") : nullptr;
  return shot && bolt ? bolt->length / (shot->length + bolt->length) : 0;
}

std::vector<AnimatorController::Parameter> ParametersOf(const Hold& hold) {
  std::vector<AnimatorController::Parameter> parameters;
  // A parameter is added only when the hold needs it. The ratio goes with "Bolt", so the clip file
  // is not loaded for other holds.
  if (hold.needsBolt) {
    parameters.push_back({"Bolt", AnimatorParameterType::Bool, 1});
    parameters.push_back({"BoltToShotRatio", AnimatorParameterType::Float, BoltToShotRatio(hold.style)});
  }
  if (hold.reloadsByShell) parameters.push_back({"ByShell", AnimatorParameterType::Bool, 1});
  if (hold.isFlamer) parameters.push_back({"IsFlamer", AnimatorParameterType::Bool, 1});
  return parameters;
}

// Never returns null. The key joins base and name, such as "Gun/X" or "Booster/X", so equal names
// under different bases stay apart. Entries of a std::map keep their address when others are
// added, and the map is never destroyed, so the returned pointers stay valid.
AnimatorController* Derived(std::string_view name, std::string_view base, const Hold& hold) {
  static auto& made = *new std::map<std::string, AnimatorController>;
  const auto [entry, isNew] = made.try_emplace(Format("{0}/{1}", base, name));
  AnimatorController& controller = entry->second;
  // The entry exists before its base is loaded. If the base cannot be read, later calls return the
  // same controller without a base, and the error is reported once per controller.
  if (!isNew) return &controller;
  controller.SetName(std::string(name));
  const std::string basePath = FighterPath(base);
  controller.base = Resources::Load<AnimatorController>(basePath);
  if (!controller.base) {
    FileErrors::Report(entry->first, Format("[ThirdLookControllers] {0} cannot be read", basePath),
                       FileErrors::NameOfData(basePath));
  }
  controller.clips = {FighterPath(hold.style)};
  controller.parameters = ParametersOf(hold);
  return &controller;
}

// The device's name serves both as the base controller and as the style, and so as the clip file.
// The other fields of the Hold keep their defaults.
AnimatorController* OfDevice(std::string_view systemName, std::string_view device) {
  return Derived(systemName, device, {.style = std::string(device)});
}

Object* MakeThirdLookController(std::string_view name, const ClassInfo& type) {
  // The caller may ask for AnimatorController or a class it derives from. For other types this
  // maker has nothing to offer.
  if (!ClassOf<AnimatorController>().IsA(type)) return nullptr;
  // "Weapons/thirdlook/X" gives "X". Without a slash, rfind returns npos, and npos + 1 wraps to 0,
  // so the whole name is kept.
  const std::string_view systemName = name.substr(name.rfind('/') + 1);
  if (name.starts_with("Weapons/thirdlook/")) return ThirdLookControllers::OfWeapon(systemName);
  if (name.starts_with("Boosters/thirdlook/")) return ThirdLookControllers::OfBooster(systemName);
  if (name.starts_with("Grenades/thirdlook/")) return ThirdLookControllers::OfGrenade(systemName);
  if (name.starts_with("Killstreaks/thirdlook/")) return ThirdLookControllers::OfKillstreak(systemName);
  if (name == "Misc/thirdlook/Bomb") return ThirdLookControllers::OfBomb();
  return nullptr;
}

// The variable exists only for its initialiser, which must run before the AssetManager is
// constructed, because the constructor hands the makers to the loaders.
[[maybe_unused]] const bool areControllersKnown =
    AssetManager::AddMaker(AssetGroupType::AnimatorsAssets, &MakeThirdLookController);

}  // namespace

AnimatorController* ThirdLookControllers::OfWeapon(std::string_view systemName) {
  const Hold& hold = Holds::Of(systemName);
  return Derived(systemName, hold.isBlade ? "Blade" : "Gun", hold);
}

AnimatorController* ThirdLookControllers::OfBooster(std::string_view systemName) {
  return OfDevice(systemName, "Booster");
}

AnimatorController* ThirdLookControllers::OfGrenade(std::string_view systemName) {
  return OfDevice(systemName, "Grenade");
}

// Killstreaks called with the same device share a base controller, but each type gets its own
// derived controller, since the type is part of the key.
AnimatorController* ThirdLookControllers::OfKillstreak(std::string_view type) {
  return OfDevice(type, Holds::DeviceOf(type).style);
}

AnimatorController* ThirdLookControllers::OfBomb() {
  return OfDevice("Bomb", "Bomb");
}

void ThirdLookControllers::Preload() {
  for (const char* name : {"Body", "Gun", "Blade"}) Resources::Load<AnimatorController>(FighterPath(name));
  for (const std::string_view device : kDeviceControllers) Resources::Load<AnimatorController>(FighterPath(device));
  for (const std::string& clips : ClipFiles()) ClipSet::Load(clips);
}

// Paths can occur twice, because several rows may have the same style. Without the Holds table,
// the list still has the two body files and the five device files.
std::vector<std::string> ThirdLookControllers::ClipFiles() {
  std::vector<std::string> files = {FighterPath("Legs"), FighterPath("Whole")};
  for (const std::string_view device : kDeviceControllers) files.push_back(FighterPath(device));
  if (const Holds* const holds = Resources::Load<Holds>("Animations/Holds")) {
    for (const Hold& hold : holds->rows) files.push_back(FighterPath(hold.style));
  }
  return files;
}
