#pragma once

#include <map>
#include <string_view>

#include "game/animation/pose/PoseModifierData.h"
#include "game/core/singletons/Singleton.h"

// How each weapon swings in a fighter's hands while he goes: the files of Weapons/Move/.
class PlayerMoveAnimationDataManager : public Singleton<PlayerMoveAnimationDataManager> {
 public:
  PlayerMoveAnimationDataManager();

  // The weapon's own, else "Default". Null, with an error, where that is missing too.
  PoseModifierData* GetMoveAnimationData(std::string_view weaponSystemName) const;

 private:
  std::map<int, engine::Ref<PoseModifierData>> _moveAnimationsData;  // by the hash of the name
};
