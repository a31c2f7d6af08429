#pragma once

#include <map>
#include <string_view>

#include "game/animation/pose/PoseModifierData.h"
#include "game/core/singletons/Singleton.h"

// The movement of each weapon in a walking fighter's hands, from the files in Weapons/Move/.
class PlayerMoveAnimationDataManager : public Singleton<PlayerMoveAnimationDataManager> {
 public:
  PlayerMoveAnimationDataManager();

  // Returns the weapon's own data, or "Default" if it has none. If that is missing, too, returns null and logs an
  // error.
  PoseModifierData* GetMoveAnimationData(std::string_view weaponSystemName) const;

 private:
  std::map<int, engine::Ref<PoseModifierData>> _moveAnimationsData;  // by the hash of the weapon's name
};
