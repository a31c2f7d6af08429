#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class PlayerRowView;

namespace engine {
class Sprite;
}

// Yesterday's best in kills, headshots, dominations and assists, in this order.
class BestPlayersView : public engine::Component {
 public:
  struct Player {
    std::string name, clanTag;                      // as they may be shown: without bad words
    int count = 0;                                  // of what he was best in
    std::vector<engine::Ref<engine::Sprite>> card;  // the picture, or the frames of one that moves
  };
  using Players = std::array<std::optional<Player>, 4>;
  // Whoever knows them writes them down. While nobody does, the view is hidden.
  static inline engine::Event<Players&> OnPlayersWanted;

  void Refresh();

  static void Describe(engine::ClassBuilder<BestPlayersView>& is);

 private:
  std::vector<engine::Ref<PlayerRowView>> _rows;
};
