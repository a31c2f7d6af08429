#pragma once

#include "backend/battle/modes/ModeFlow.h"
#include "game/net/battle/modes/ControlPointEvents.h"

namespace backend {

struct ControlPointsTuning {
  std::vector<int> capture;  // milliseconds, by one fighter, by two, and by more
  int pay = 0;               // a second, for each point that a team holds
  static void Describe(engine::ClassBuilder<ControlPointsTuning>& is);
};

// Points of the map that a team takes by standing in them, and that pay it while it holds them.
class ControlPoints : public ModePart {
 public:
  explicit ControlPoints(ModeFlow& flow);

  void OnState(GameModeState state) override;
  void Tick() override;
  std::optional<engine::Dictionary> CommonData() const override;
  std::optional<engine::Dictionary> StateData(const battle::ModeStateDataDC& now) const override;

 private:
  static constexpr BattleTeam kNobody{0};
  struct Point {
    uint8_t index = 0;
    MapPlace place;
    BattleTeam team = kNobody;  // that holds it or is about to
    ControlPointState state = ControlPointState::None;
    float progress = 0;  // 0 to 100
    bool isFalling = false;
    int sentProgress = 0, nextNews = 0;
  };
  // How fast so many change a point, in progress a second.
  float SpeedOf(int fighters) const;
  void Advance(Point& point);
  void Take(Point& point, BattleTeam team, float change);
  void Lose(Point& point, BattleTeam attackers, float change);
  template <class Event>
  void SendState(Point& point);
  void RewardThoseInside(const Point& point, BattleTeam team, RewardType reward);

  ModeFlow& _flow;
  const ControlPointsTuning _tuning;
  std::vector<Point> _points;
  int _lastTick = 0, _nextPay = 0;
};

}  // namespace backend
