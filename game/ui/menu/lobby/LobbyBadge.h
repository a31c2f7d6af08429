#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

// The count on one of the lobby's buttons. It is the sum of the rows that the parts of the game have added for its
// kind, in any .cpp; a locked button has none:
//
//   const bool isListed = LobbyBadge::Add(LobbyBadge::Kind::News, &NewsManager::GetUnreadNews);
class LobbyBadge : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(Kind, int32_t, Equipment, Upgrades, Quests, Ratings, Clans, Friends, News, BattleModes, Abilities,
                     Subscription, BlackMarket);
  static bool Add(Kind kind, int (*count)());
  // The counts are taken whenever the lobby shows. Whoever changes one while it is seen raises this.
  static inline engine::Event<> OnChanged;

  void OnEnable() override;
  void OnDisable() override { OnChanged.RemoveReceiver(*this); }
  static void Describe(engine::ClassBuilder<LobbyBadge>& is);

 private:
  void Refresh();

  Kind _kind = Kind::Equipment;
  engine::Ref<SmallNotificationViewV2> _view;
};
