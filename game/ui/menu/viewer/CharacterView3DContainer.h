#pragma once

#include <memory>

#include "game/core/types/BattleTeam.h"
#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/viewer/View3DContainer.h"

class LocalWeaponSlot;
class MenuCharacter;
class PlayerView;
class Weapon;

// Shows the player's fighter: in the skin of the team that he has chosen, with a kit's wears and its main weapon. It
// has its own copy of the wears, so that trying one on does not change the kit.
class CharacterView3DContainer : public View3DContainer {
 public:
  // The axes of the container's place that a close-up leaves as they are.
  enum KeptAxis { kKeepX = 2, kKeepY = 4, kKeepZ = 8 };

  CharacterView3DContainer();
  ~CharacterView3DContainer() override;

  // Once for the scene, as the selected kit says; later calls answer the same one.
  engine::SceneObject* InstantiateCharacter3DModel();
  MenuCharacter* Character() const { return _character.Get(); }
  void EnableCurrent() override;
  void Dispose() override;

  // --- What he wears
  BattleTeam CurrentTeam() const { return _currentTeam; }
  void SetTeamSkin(BattleTeam team);  // kept across starts
  // Whoever dresses this dresses the fighter. Null before there is one.
  ::PlayerView* PlayerView() const { return _playerView.get(); }
  void SetPlayerView(const ::PlayerView& view);
  void ResetViewToSelectedKit();
  // Forced, only the copy changes, and the fighter stays as he is.
  void ResetViewWearSlotToSelectedKit(CCWearType wearType, bool force);

  // These dress the fighter alone, and leave the copy.
  void ApplyView(const ::PlayerView& view, bool undressEmpty, bool forceDefaultWears);
  void AddAccessory(const std::string& systemName, CCWearType wearType);
  void CleanAccessories(CCWearType wearType);

  // --- What he holds
  // From now on the main weapon of these slots.
  void OnChangeWeaponMainSlot(LocalWeaponSlot& slot);
  void PrepareWeaponInHandsView(Weapon* weapon);  // only a main weapon
  void UpdateAttachedWeaponPartsOnCurrentWeapon();
  void SetWeaponEnabledState(bool isEnabled);

  // --- Close-ups of a wear, as the WearShop of the Settings has them.
  void SetViewMode(CCWearType wearType, int keptAxes = 0);
  void SetDefaultMode();
  void PlayInspectMode(CCWearType wearType);
  void PlayDefaultAnimation();
  void SetMenuIdleControllerState(bool isEnabled);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<CharacterView3DContainer>& is);

 private:
  void PrepareCharacterView();
  void ShowSkin();
  void Follow(LocalWeaponSlot* slot);

  engine::Ref<MenuCharacter> _character;
  BattleTeam _currentTeam = BattleTeam::Terror;
  std::unique_ptr<::PlayerView> _playerView;
  engine::Ref<LocalWeaponSlot> _playerWeaponSlot;
  engine::Ref<Weapon> _currenWpn;
  CCWearType _currentWearView = CCWearType::None;
};
