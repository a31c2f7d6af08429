#pragma once

#include "game/core/singletons/Singleton.h"
#include "game/profile/items/CCItem.h"

struct JSON_Logo;
struct JSON_LOGOS;

// The emblem beside a player's name.
class Logo : public CCItem {
 public:
  explicit Logo(const JSON_Logo& json);

  CCItemType ItemType() const override { return CCItemType::LOGO; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;
  void EquipToLocalUser(bool delayedRequest) override;
};

// All logos, sorted by `Order`.
class LogoList : public Singleton<LogoList> {
 public:
  // Throws std::invalid_argument and changes nothing if the document has no list.
  void Init(const JSON_LOGOS& json);

  Logo* GetLogo(int logoID) const;  // returns the default logo if the id is unknown
  Logo* DefaultLogo() const { return Logos.empty() ? nullptr : Logos.front().get(); }

  ItemList<Logo> Logos;
};
