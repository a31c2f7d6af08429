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

// The items of the week, at most one of each kind. At present, the web server does not send such a list.
class WeekItemsManager : public Singleton<WeekItemsManager> {
 public:
  using Singleton::Init;
  // Adds the items of a JSON list. Throws std::invalid_argument if it contains a second item of the same kind.
  void Init(std::string_view json);
  static inline engine::Event<WeekItemsManager&> OnLoad;

  const WeekItem* GetWeekItem(const Weapon& weapon) const;  // null unless it is the weapon of the week

 private:
  std::map<CCItemType, WeekItem> _items;
};
