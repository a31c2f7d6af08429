#pragma once

#include <span>

#include "game/ui/battle/popups/podium/MvpRecords.h"

class MenuCharacter;

// Owns the best players' characters and their pedestals. The characters are dressed out of sight.
class MvpCharacterViewContainer : public engine::Object {
 public:
  MvpCharacterViewContainer(std::span<const PlayerMvpInfo> mvpPlayers, const MapMvpDisplayData& positionsData);
  ~MvpCharacterViewContainer() override;

  bool IsDressed() const { return _accessoriesCountToLoad <= 0; }  // stays false if an accessory fails to load
  void PutInPlace();
  std::vector<engine::Vec3> GetCharactersPositions() const;

 private:
  void Dress(MenuCharacter& character, const PlayerMvpInfo& mvp);
  static void Arm(MenuCharacter& character, const PlayerMvpInfo::HeldWeapon& weapon);

  const engine::Ref<const MapMvpDisplayData> _positionsData;
  std::vector<engine::Ref<MenuCharacter>> _characters;
  std::vector<engine::Ref<engine::SceneObject>> _pedestals;
  int _accessoriesCountToLoad = 0;
};
