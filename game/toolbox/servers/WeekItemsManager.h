#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/describe/ClassInfo.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/ItemTypes.h"

class Weapon;

struct WeekItem {
  int ID = 0;
  CCItemType Type = CCItemType::NONE;
  int ItemID = 0;
  std::string Description;
  static void Describe(engine::ClassBuilder<WeekItem>& is);
};

// The items of the week, one of a kind at most. The web server has no such list at present.
class WeekItemsManager : public Singleton<WeekItemsManager> {
 public:
  // Adds the items of a JSON list. std::invalid_argument at the first whose kind has one already.
  using Singleton::Init;
  void Init(std::string_view json);
  static inline engine::Event<WeekItemsManager&> OnLoad;

  const WeekItem* GetWeekItem(const Weapon& weapon) const;  // null unless it is the week's

 private:
  std::map<CCItemType, WeekItem> _items;
};
