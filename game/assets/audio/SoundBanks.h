#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "engine/audio/Sound.h"
#include "engine/describe/ClassInfo.h"
#include "game/assets/audio/SoundEvents.h"

using Clips = std::vector<engine::Ref<engine::Sound>>;
engine::Sound* PickClip(const Clips& clips);  // any; null of none

// A few clips for each event, of which one is picked by chance. A number that names no event takes those of kOtherwise.
template <class Event, Event kOtherwise>
class EventSoundBank : public engine::Asset {
 public:
  engine::Sound* GetAudioClip(Event eventType) const {
    const auto found = clips.find(engine::EnumName(eventType).empty() ? kOtherwise : eventType);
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
  std::map<std::string, Clips> widgets;  // by the words of Theme::OnSound
  static void Describe(engine::ClassBuilder<UISoundsAssetData>& is);
};

// Steps by the tag of the ground; "Default" serves the others.
struct FootstepAudioAssetData : engine::Asset {
  struct SoundBank {
    Clips LeftClips, RightClips;
    static void Describe(engine::ClassBuilder<SoundBank>& is);
  };
  engine::Sound* GetAudioClip(const std::string& tag, bool leftLeg) const;

  std::map<std::string, SoundBank> grounds;
  static void Describe(engine::ClassBuilder<FootstepAudioAssetData>& is);
};

// What an event of an item's animation sounds like.
struct AnimationSound {
  int AnimationType = 0;      // the state of the item's animator
  int AnimationBindType = 0;  // of grenades and boosters
  std::string EventIdentName;
  engine::Ref<engine::Sound> audioClip;
  static void Describe(engine::ClassBuilder<AnimationSound>& is);
};

// Of weapons: the first entry of the name counts.
struct AudioAssetData : engine::Asset {
  engine::Sound* GetAudioClip(std::string_view eventIdentName) const;
  bool IsDuplicatesPresent() const;  // with an error that names the first

  std::vector<AnimationSound> soundBanks;
  static void Describe(engine::ClassBuilder<AudioAssetData>& is);
};

// Of grenades and boosters.
struct WeaponAudioAssetData : engine::Asset {
  engine::Sound* GetAudioClip(int animationType, int animationBindType, std::string_view eventIdentName) const;
  bool IsDuplicatesPresent() const;

  std::vector<AnimationSound> soundBanks;
  static void Describe(engine::ClassBuilder<WeaponAudioAssetData>& is);
};

// What a weapon sounds like with this part: a silencer's shot.
struct WeaponPartAudioAssetData : engine::Asset {
  engine::Sound* GetAudioClip() const { return audioClip.Get(); }

  engine::Ref<engine::Sound> audioClip;
  static void Describe(engine::ClassBuilder<WeaponPartAudioAssetData>& is);
};

// Of a mode's own things, such as the bomb, by their place in the list.
struct GameModeItemAudioAssetData : engine::Asset {
  Clips sounds;
  static void Describe(engine::ClassBuilder<GameModeItemAudioAssetData>& is);
};

// The error for a bank of sounds or effects that has two entries for one event.
void LogDuplicateEntry(const engine::Asset& bank, int animationType);
// Logs that for the first entry whose key another has too.
bool HasDuplicates(const engine::Asset& bank, const auto& entries, const auto& keyOf) {
  for (const auto& entry : entries) {
    if (std::ranges::count(entries, keyOf(entry), keyOf) < 2) continue;
    LogDuplicateEntry(bank, entry.AnimationType);
    return true;
  }
  return false;
}
