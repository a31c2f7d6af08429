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

// Shows yesterday's best players in kills, headshots, dominations and assists, in this order.
class BestPlayersView : public engine::Component {
 public:
  struct Player {
    std::string name, clanTag;                      // as sent by the server; the view hides offensive words
    int count = 0;                                  // how many kills, headshots, ...
    std::vector<engine::Ref<engine::Sprite>> card;  // one image, or the frames of an animated one
  };
  using Players = std::array<std::optional<Player>, 4>;
  // Raised to get the best players from the handler. If there are none, the view is hidden.
  static inline engine::Event<Players&> OnPlayersWanted;

  void Refresh();

  static void Describe(engine::ClassBuilder<BestPlayersView>& is);

 private:
  std::vector<engine::Ref<PlayerRowView>> _rows;
};
