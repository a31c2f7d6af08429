#include "game/ui/battle/popups/podium/MvpCharacterViewContainer.h"

#include "engine/base/Log.h"
#include "engine/scene/Template.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/menu/MenuCharacter.h"
#include "game/battle/players/menu/MvpDisplayAnimationManager.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/battle/views/wear/BaseWearController.h"
#include "game/core/types/TeamUtils.h"
#include "game/core/utils/Utils.h"

using namespace engine;
using Podium = MvpCharacterViewContainer;

namespace {

constexpr Vec3 kOutOfSight{0, -100, 0};

// Whether the podium is only shown after accessories of this type have been loaded. Heads and vests have no model to
// load. Packs have one, but the same type as vests.
bool IsAwaited(CCWearType type) {
  return type != CCWearType::Heads && type != CCWearType::Others;
}

void PutAt(SceneObject& object, const MapMvpDisplayData::TransformData& point) {
  object.SetPosition(point.Position);
  object.SetEulerAngles(point.Rotation);
}

}  // namespace

Podium::MvpCharacterViewContainer(std::span<const PlayerMvpInfo> mvpPlayers, const MapMvpDisplayData& positionsData)
    : _positionsData(&positionsData) {
  for (const PlayerMvpInfo& mvp : mvpPlayers) {
    SceneObject* const figure = FighterManager::GetMenuCharacter();
    if (!figure) continue;
    const int place = static_cast<int>(_characters.size());
    MenuCharacter& character = *_characters.emplace_back(figure->GetComponent<MenuCharacter>());
    figure->SetName(Format("MVP {0}", place + 1));
    figure->SetPosition(kOutOfSight);
    Utils::SetLayerRecursively(*figure, LayersHelper::DEFAULT);
    Dress(character, mvp);
    Arm(character, mvp.WeaponInfo);
    MvpDisplayAnimationManager(character.animationPlayer())
        .ApplyImmidiate(mvp.WeaponInfo.SystemName, mvp.WeaponInfo.Type, place);
  }
}

Podium::~MvpCharacterViewContainer() {
  for (const Ref<MenuCharacter>& character : _characters) {
    if (character) SceneObject::Destroy(&character->Owner());
  }
  for (const Ref<SceneObject>& pedestal : _pedestals) SceneObject::Destroy(pedestal.Get());
}

void Podium::Dress(MenuCharacter& character, const PlayerMvpInfo& mvp) {
  MenuWearController& wears = character.wearController();
  const BattleTeam team = SkinLoadingInfo::SkinTeamOf(Utils::GetTeamByWear(mvp.SkinInfo.WearType));
  wears.WorkingLayer = LayersHelper::DEFAULT;
  wears.IsVisible = wears.EnableSlotOnLoadingDone = true;
  wears.DetachHair();
  wears.SetDefaults();
  wears.Slots().sidePaints = mvp.SidePaints;
  wears.SetSkinSlot(team);
  if (!mvp.SkinInfo.SystemName.empty()) wears.SetSkinWear(mvp.SkinInfo.SystemName, mvp.SkinInfo.WearType);
  wears.ApplyWearByTeam(team);
  wears.Slots().SetSlotState(SkinWearType::Gloves, true);

  wears.OnAddAccessory.Add(this, [this](const AccessoryWearInfo& accessory) {
    if (IsAwaited(accessory.wearType)) --_accessoriesCountToLoad;
  });
  for (const auto& [type, name] : mvp.AccessoriesInfo) {
    if (IsAwaited(type)) ++_accessoriesCountToLoad;
    wears.AddAccessory(name, type);
  }
  character.UpdateProportions();
  character.SetPosePlayed(true);
}

void Podium::Arm(MenuCharacter& character, const PlayerMvpInfo::HeldWeapon& weapon) {
  if (weapon.ModelName.empty()) return;
  MenuWeaponViewController* const view = character.Hold(weapon.ModelName, weapon.Type);
  if (!view) return;
  for (const auto& [type, name] : weapon.Parts) view->Attach(name, type);
  view->RefreshView();
}

void Podium::PutInPlace() {
  const MvpPedestalsData* const templates = Resources::Load<MvpPedestalsData>(MvpPedestalsData::kPath);
  for (size_t place = 0; place < _characters.size(); ++place) {
    if (_characters[place]) PutAt(_characters[place]->Owner(), _positionsData->PlacePoints.at(place));
    SceneObject* const pedestal = templates ? Templates::Instantiate(templates->Pedestals.at(place)) : nullptr;
    if (pedestal) PutAt(*_pedestals.emplace_back(pedestal), _positionsData->PedestalPoints.at(place));
  }
}

std::vector<Vec3> Podium::GetCharactersPositions() const {
  std::vector<Vec3> positions;
  for (const Ref<MenuCharacter>& character : _characters)
    positions.push_back(character ? character->Owner().Position() : Vec3());
  return positions;
}
