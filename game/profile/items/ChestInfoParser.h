#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/core/types/ItemTypes.h"
#include "game/records/CatalogueRecords.h"

namespace engine {
class Sprite;
class Texture;
}  // namespace engine

// What the chests may hold, as their windows show it.
class ChestInfoParser : public Singleton<ChestInfoParser> {
 public:
  // Below 10 currencies, below 100 one item of the catalogue, from there on any item of a group.
  ENGINE_NESTED_ENUM(FakeChestDrop, int32_t, VCUR = 1, RCUR = 2, EXP = 3, PCUR = 4, SCUR = 5, BCUR = 6, GCUR = 7,
                     ENHANCER = 10, WEAPON_PART = 12, LOGO = 17, BOOSTER = 18, CARD = 19, BLUEPRINT_WEAR = 20,
                     BLUEPRINT_WEAPON = 21, WEAPON = 22, WEAR = 23, GRENADE = 24, BLUEPRINT_ABILITY = 25,
                     KILLSTREAK = 26, MEDAL = 27, BLUEPRINT_KILLSTREAK = 28, FAKE_MASKS = 100, FAKE_ARMOR = 101,
                     FAKE_WEAPON = 102, FAKE_BLUEPRINT_WEAPON = 103, FAKE_BLUEPRINT_WEAR = 104,
                     FAKE_WEAPON_TEMPORAL = 105, FAKE_BLUEPRINT_MASK = 106, FAKE_BLUEPRINT_ARMOR = 107,
                     FAKE_KILLSTRIKE = 108, FAKE_CARD = 109, FAKE_WEAPON_PART_SKIN = 110, FAKE_WEAPON_PART = 111,
                     FAKE_LOGO = 112, FAKE_BLUEPRINT_KILLSTREAK = 113);

  // One possible drop. One that the game does not know has no name and no pictures.
  struct ParsedItem {
    int ID = 0;
    FakeChestDrop DropType{};
    ItemRarityType Rarity{};
    std::string CountInfo, Chance;  // shown as they are
    std::string Name;               // a term
    engine::Ref<engine::Texture> Texture;
    engine::Ref<engine::Sprite> Sprite;

    bool IsRealItem() const { return DropType >= FakeChestDrop::ENHANCER && DropType < FakeChestDrop::FAKE_MASKS; }
    bool IsBlueprint() const;  // of the thing that is shown
    std::string ToString() const;
  };

  void InitLoc(const JSON_CHEST_LOC& locs);
  // For the player's level; empty for a chest that the document does not tell of.
  std::vector<ParsedItem> GetChestItems(ChestType chestType) const;
  // A JSON_ChestPossibleDrop. What cannot be read or shown is reported.
  static std::vector<ParsedItem> Parse(std::string_view json);

 private:
  std::vector<JSON_ChestLoc> _locs;  // by their lowest level
};
