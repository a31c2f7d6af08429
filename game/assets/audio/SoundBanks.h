#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "engine/audio/Sound.h"
#include "engine/describe/ClassInfo.h"
#include "game/assets/audio/SoundEvents.h"

using Clips = std::vector<engine::Ref<engine::Sound>>;
engine::Sound* PickClip(const Clips& clips);  // returns one clip at random; null if `clips` is empty

// Several clips for each event, one of which is chosen at random. Unknown event numbers use the clips of
// `kFallbackEvent`.
template <class Event, Event kFallbackEvent>
class EventSoundBank : public engine::Asset {
 public:
  engine::Sound* GetAudioClip(Event eventType) const {
    const auto found = clips.find(engine::EnumName(eventType).empty() ? kFallbackEvent : eventType);
    return found != clips.end() ? PickClip(found->second) : nullptr;
  }

  std::map<Event, Clips> clips;
};

struct GameSoundsAssetData : EventSoundBank<GameSoundEventType, GameSoundEventType::TeamWon> {
  static void Describe(engine::ClassBuilder<GameSoundsAssetData>& is);
};
struct VoiceAudioAssetData : EventSoundBank<VoiceEventType, VoiceEventType::Hit> {
  static void Describe(engine::ClassBuilder<VoiceAudioAssetData>& is);
};
struct UISoundsAssetData : EventSoundBank<UISounds::SoundType, UISounds::SoundType::BtnMain> {
  std::map<std::string, Clips> widgets;  // sounds of UI widgets, by the name that Theme::OnSound passes
  static void Describe(engine::ClassBuilder<UISoundsAssetData>& is);
};

// Footsteps by the tag of the ground. "Default" is used for all other tags.
struct FootstepAudioAssetData : engine::Asset {
  struct SoundBank {
    Clips LeftClips, RightClips;
    static void Describe(engine::ClassBuilder<SoundBank>& is);
  };
  engine::Sound* GetAudioClip(const std::string& tag, bool leftLeg) const;

  std::map<std::string, SoundBank> grounds;
  static void Describe(engine::ClassBuilder<FootstepAudioAssetData>& is);
};

// The sounds for an event of an item's animation.
struct AnimationSound {
  int AnimationType = 0;      // number of the state in the item's animator
  int AnimationBindType = 0;  // 0 or an AnimationBindType; not used for weapons
  std::string EventIdentName;
  engine::Ref<engine::Sound> audioClip;
  static void Describe(engine::ClassBuilder<AnimationSound>& is);
};

// Sounds of weapons. If several entries have the same name, the first one is used.
struct AudioAssetData : engine::Asset {
  engine::Sound* GetAudioClip(std::string_view eventIdentName) const;
  bool IsDuplicatesPresent() const;  // logs an error for the first duplicate

  std::vector<AnimationSound> soundBanks;
  static void Describe(engine::ClassBuilder<AudioAssetData>& is);
};

// Sounds of grenades and boosters.
struct WeaponAudioAssetData : engine::Asset {
  engine::Sound* GetAudioClip(int animationType, int animationBindType, std::string_view eventIdentName) const;
  bool IsDuplicatesPresent() const;

  std::vector<AnimationSound> soundBanks;
  static void Describe(engine::ClassBuilder<WeaponAudioAssetData>& is);
};

// The sound of a weapon with this part, for example a silenced shot.
struct WeaponPartAudioAssetData : engine::Asset {
  engine::Sound* GetAudioClip() const { return audioClip.Get(); }

  engine::Ref<engine::Sound> audioClip;
  static void Describe(engine::ClassBuilder<WeaponPartAudioAssetData>& is);
};

// Sounds of objects that belong to a game mode, such as the bomb, by index.
struct GameModeItemAudioAssetData : engine::Asset {
  Clips sounds;
  static void Describe(engine::ClassBuilder<GameModeItemAudioAssetData>& is);
};

// Logs an error about a bank of sounds or effects with two entries for the same event.
void LogDuplicateEntry(const engine::Asset& bank, int animationType);
// Returns whether two entries have the same key, and logs an error for the first duplicate.
bool HasDuplicates(const engine::Asset& bank, const auto& entries, const auto& keyOf) {
  for (const auto& entry : entries) {
    if (std::ranges::count(entries, keyOf(entry), keyOf) < 2) continue;
    LogDuplicateEntry(bank, entry.AnimationType);
    return true;
  }
  return false;
}
