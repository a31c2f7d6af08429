#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

// The number on one of the lobby's buttons: the sum of all counts that were added for its kind, in any .cpp. Hidden on
// locked buttons.
//
//   const bool isListed = LobbyBadge::Add(LobbyBadge::Kind::News, &NewsManager::GetUnreadNews);
class LobbyBadge : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(Kind, int32_t, Equipment, Upgrades, Quests, Ratings, Clans, Friends, News, BattleModes, Abilities,
                     Subscription, BlackMarket);
  static bool Add(Kind kind, int (*count)());
  // Updates the badges. Only needed if a count changes while the lobby is shown, because they update when it opens.
  static inline engine::Event<> OnChanged;

  void OnEnable() override;
  void OnDisable() override { OnChanged.RemoveReceiver(*this); }
  static void Describe(engine::ClassBuilder<LobbyBadge>& is);

 private:
  void Refresh();

  Kind _kind = Kind::Equipment;
  engine::Ref<SmallNotificationViewV2> _view;
};
