#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/battle/modes/score/FragKill.h"

class CCItem;
class Weapon;
class WeaponSlotViewV2;
namespace engine {
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// The killer of the local player, and his weapon (template "Battle/Popups/KillerCard").
class KillerCard : public engine::Component {
 public:
  struct Killer {
    std::string Name, Clan, Code;
    int Level = 0;
    int CardId = 0, Medal1 = 0;     // 0: none
    bool HasKilledHimself = false;  // the player has killed himself
    PersonalScoreManager::Score Duel;
  };
  void Fill(const Killer& killer);
  void FillDuel(const PersonalScoreManager::Score& duel);
  void FillVitals(float health, float armor);

  void FillWeapon(Weapon& weapon, engine::Sprite* picture);
  void HideWeaponLevel();       // for modes in which the players do not choose their weapons
  void FillItem(CCItem* item);  // a grenade or a killstreak; null if no item killed the player

  static void Describe(engine::ClassBuilder<KillerCard>& is);

 private:
  engine::Ref<engine::Text> _killerFullNameLabel, _killerLevel, _killerClan, _killerIDLabel;
  engine::Ref<engine::Text> _killerHealthLabel, _killerArmorLabel;
  engine::Ref<engine::Text> _localPlayerFragsCountLabel, _opponentFragsCountLabel;
  engine::Ref<engine::SceneObject> _duel;
  engine::Ref<engine::LocalisedText> _headline, _killerRank;
  engine::Ref<engine::Image> _killerRankIcon, _cardTex, _medal_1_Tex;
  engine::Ref<WeaponSlotViewV2> _killerWeaponSlotView;
};
