#pragma once

// Whom a spectator's camera follows.
struct MoveControllerForSpectator {
  static inline int UsersIDToFollowFromStart = 0;  // 0: nobody in particular
};
