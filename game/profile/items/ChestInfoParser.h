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

// The possible contents of chests, for the chest windows.
class ChestInfoParser : public Singleton<ChestInfoParser> {
 public:
  // Types of possible drops. Below 10: a currency. 10 to 99: a certain item of the catalogue. From 100: any item of a
  // group, for example any mask.
  ENGINE_NESTED_ENUM(FakeChestDrop, int32_t, VCUR = 1, RCUR = 2, EXP = 3, PCUR = 4, SCUR = 5, BCUR = 6, GCUR = 7,
                     ENHANCER = 10, WEAPON_PART = 12, LOGO = 17, BOOSTER = 18, CARD = 19, BLUEPRINT_WEAR = 20,
                     BLUEPRINT_WEAPON = 21, WEAPON = 22, WEAR = 23, GRENADE = 24, BLUEPRINT_ABILITY = 25,
                     KILLSTREAK = 26, MEDAL = 27, BLUEPRINT_KILLSTREAK = 28, FAKE_MASKS = 100, FAKE_ARMOR = 101,
                     FAKE_WEAPON = 102, FAKE_BLUEPRINT_WEAPON = 103, FAKE_BLUEPRINT_WEAR = 104,
                     FAKE_WEAPON_TEMPORAL = 105, FAKE_BLUEPRINT_MASK = 106, FAKE_BLUEPRINT_ARMOR = 107,
                     FAKE_KILLSTRIKE = 108, FAKE_CARD = 109, FAKE_WEAPON_PART_SKIN = 110, FAKE_WEAPON_PART = 111,
                     FAKE_LOGO = 112, FAKE_BLUEPRINT_KILLSTREAK = 113);

  // A possible drop. If its type is unknown, it has no name and no images.
  struct ParsedItem {
    int ID = 0;
    FakeChestDrop DropType{};
    ItemRarityType Rarity{};
    std::string CountInfo, Chance;  // texts from the server, shown unchanged
    std::string Name;               // localisation term
    engine::Ref<engine::Texture> Texture;
    engine::Ref<engine::Sprite> Sprite;

    bool IsRealItem() const { return DropType >= FakeChestDrop::ENHANCER && DropType < FakeChestDrop::FAKE_MASKS; }
    bool IsBlueprint() const;  // whether the drop is a blueprint of the shown item
    std::string ToString() const;
  };

  void InitLoc(const JSON_CHEST_LOC& locs);
  // Returns what the chest can contain at the player's level. Empty if the document has no entry for the chest.
  std::vector<ParsedItem> GetChestItems(ChestType chestType) const;
  // Parses a JSON_ChestPossibleDrop. Logs errors, and leaves out what cannot be read or shown.
  static std::vector<ParsedItem> Parse(std::string_view json);

 private:
  std::vector<JSON_ChestLoc> _locs;  // sorted by minimum level
};
