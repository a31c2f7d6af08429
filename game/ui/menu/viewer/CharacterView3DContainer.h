#pragma once

#include <memory>

#include "game/core/types/BattleTeam.h"
#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/viewer/View3DContainer.h"

class LocalWeaponSlot;
class MenuCharacter;
class PlayerView;
class Weapon;

// Shows the player's fighter, with the skin of the selected team and the clothes and main weapon of a kit. Has its own
// copy of the clothes, so trying something on does not change the kit.
class CharacterView3DContainer : public View3DContainer {
 public:
  // The axes on which a close-up keeps the container's position.
  enum KeptAxis { kKeepX = 2, kKeepY = 4, kKeepZ = 8 };

  CharacterView3DContainer();
  ~CharacterView3DContainer() override;

  // Creates the fighter with the selected kit. Later calls return the same object.
  engine::SceneObject* InstantiateCharacter3DModel();
  MenuCharacter* Character() const { return _character.Get(); }
  void EnableCurrent() override;
  void Dispose() override;

  // --- Clothing of the fighter
  BattleTeam CurrentTeam() const { return _currentTeam; }
  void SetTeamSkin(BattleTeam team);  // stored in the preferences
  // This object's copy of the clothes. Changes to it also change the 3D model. Null until the fighter exists.
  ::PlayerView* PlayerView() const { return _playerView.get(); }
  void SetPlayerView(const ::PlayerView& view);
  void ResetViewToSelectedKit();
  // Resets one wear to that of the selected kit. `force`: changes only PlayerView(), and not the 3D model.
  void ResetViewWearSlotToSelectedKit(CCWearType wearType, bool force);

  // These change only the 3D model, not PlayerView().
  void ApplyView(const ::PlayerView& view, bool undressEmpty, bool forceDefaultWears);
  void AddAccessory(const std::string& systemName, CCWearType wearType);
  void CleanAccessories(CCWearType wearType);

  // --- The fighter's weapon
  // Shows the main weapon in `slot`, and follows its changes.
  void OnChangeWeaponMainSlot(LocalWeaponSlot& slot);
  void PrepareWeaponInHandsView(Weapon* weapon);  // ignored if it is not a main weapon
  void UpdateAttachedWeaponPartsOnCurrentWeapon();
  void SetWeaponEnabledState(bool isEnabled);

  // --- Close-ups of a wear, as set in Settings::WearShop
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
