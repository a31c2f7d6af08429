#pragma once

#include <string>
#include <vector>

#include "game/core/singletons/Singleton.h"

struct JSON_FLAGS;

// A flag that players and clans can display.
struct Flag {
  int ID = 0;
  bool Enabled = false;
  int Order = 0;
  std::string Code;  // language code

  std::string IcoFileName() const;
  std::string ToString() const;
};

// All flags, sorted by `Order`.
class FlagList : public Singleton<FlagList> {
 public:
  void Init(const JSON_FLAGS& json);

  std::vector<Flag> AllFlags;
};
