/*
 * Keeps the list of timed visuals in memory and writes it to the preferences as JSON after each
 * change. The constructor reads it back at the next start. AddOrUpdateVisual overwrites the entry
 * of the same type instead of adding a second one, and an entry outside of its period is deleted
 * when it is requested.
 */
#include "game/assets/TimedVisualsManager.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "game/core/config/UnixTime.h"
#include "game/core/services/StaticAndConstItems.h"

using namespace engine;

namespace {

// Entries saved on a device are found only under this key, so changing it would lose them.
constexpr const char* kStoredKey = "TIMED_VISUALS";

}  // namespace

ENGINE_DESCRIBE(SeasonBackgroundAsset) {
  using Self = SeasonBackgroundAsset;
  is.Fields<&Self::background, &Self::logo, &Self::useCustomColor, &Self::textAndLoadingColor>();
}
ENGINE_DESCRIBE(TimedVisualsManager::VisualData) {
  is.Fields<&VisualData::Type, &VisualData::Name, &VisualData::StartDate, &VisualData::EndDate>();
}
ENGINE_DESCRIBE(TimedVisualsManager::VisualsDataList) {
  is.Fields<&VisualsDataList::Visuals>();
}

void TimedVisualsManager::VisualsDataList::Save() const {
  Preferences::SetString(kStoredKey, ToJson(*this));
}

TimedVisualsManager::TimedVisualsManager() {
  Log::Guard("TimedVisualsManager", [&] { _visuals = FromJson<VisualsDataList>(Preferences::GetString(kStoredKey)); });
}

TimedVisualsManager::VisualData* TimedVisualsManager::Find(VisualType type) {
  const auto found = std::ranges::find(_visuals.Visuals, type, &VisualData::Type);
  // The returned pointer refers to an element of the vector and may become invalid when entries
  // are added or removed.
  return found != _visuals.Visuals.end() ? &*found : nullptr;
}

SeasonBackgroundAsset* TimedVisualsManager::GetVisualObject(VisualType type) {
  const VisualData* const visual = Find(type);
  const int64_t now = UnixTime::CurrentPHPTime();
  if (visual && visual->StartDate <= now && now <= visual->EndDate) {
    return Resources::Load<SeasonBackgroundAsset>(StaticAndConstItems::TIMED_VISUALS_PATH + visual->Name);
  }
  // Also reached before the start date: a period from 100 to 200 is shown at 100 and at 200, but
  // deleted at 99 or 201.
  RemoveVisual(type);
  return nullptr;
}

void TimedVisualsManager::AddOrUpdateVisual(VisualType type, const std::string& name, int64_t startDate,
                                            int64_t endDate) {
  const VisualData wanted{type, name, startDate, endDate};
  VisualData* const known = Find(type);
  // Repeating a known entry does not write to the preferences.
  if (known && *known == wanted) return;
  (known ? *known : _visuals.Visuals.emplace_back()) = wanted;
  _visuals.Save();
}

void TimedVisualsManager::RemoveVisual(VisualType type, const std::string& name) {
  // The name must match, so a request to remove an older visual leaves its successor in place.
  if (const VisualData* const known = Find(type); known && known->Name == name) RemoveVisual(type);
}

void TimedVisualsManager::RemoveVisual(VisualType type) {
  // Saves only if something was erased, because GetVisualObject also comes here when there is no
  // entry.
  if (std::erase_if(_visuals.Visuals, [&](const VisualData& visual) { return visual.Type == type; })) _visuals.Save();
}
