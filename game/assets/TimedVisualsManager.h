#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"
#include "game/core/singletons/Singleton.h"

// The appearance of loading screens during a season.
struct SeasonBackgroundAsset : engine::Asset {
  std::string background, logo;  // sprite names; if empty, the screen keeps its own sprites
  bool useCustomColor = false;
  engine::Color textAndLoadingColor = engine::Color::FromBytes(247, 12, 28);
  static void Describe(engine::ClassBuilder<SeasonBackgroundAsset>& is);
};

// Stores the current seasonal appearance and its end date in the preferences, because loading screens are shown before
// the game has connected to a server.
class TimedVisualsManager : public Singleton<TimedVisualsManager> {
 public:
  ENGINE_NESTED_ENUM(VisualType, int32_t, Background);

  TimedVisualsManager();

  // Returns null and deletes the entry if the current date is outside of its period.
  SeasonBackgroundAsset* GetVisualObject(VisualType type);
  // The dates are Unix seconds of the web server. The visual is shown from `startDate` to `endDate`, including both.
  void AddOrUpdateVisual(VisualType type, const std::string& name, int64_t startDate, int64_t endDate);
  void RemoveVisual(VisualType type, const std::string& name);
  void RemoveVisual(VisualType type);

  struct VisualData {
    VisualType Type = VisualType::Background;
    std::string Name;
    int64_t StartDate = 0, EndDate = 0;
    bool operator==(const VisualData&) const = default;
    static void Describe(engine::ClassBuilder<VisualData>& is);
  };
  struct VisualsDataList {
    std::vector<VisualData> Visuals;
    void Save() const;
    static void Describe(engine::ClassBuilder<VisualsDataList>& is);
  };

 private:
  VisualData* Find(VisualType type);

  VisualsDataList _visuals;
};
