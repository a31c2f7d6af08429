#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"
#include "game/core/singletons/Singleton.h"

// What loading screens look like during a season.
struct SeasonBackgroundAsset : engine::Asset {
  std::string background, logo;  // signs; the screen keeps its own where there is none
  bool useCustomColor = false;
  engine::Color textAndLoadingColor = engine::Color::FromBytes(247, 12, 28);
  static void Describe(engine::ClassBuilder<SeasonBackgroundAsset>& is);
};

// Remembers from run to run which look is in force, and until when: loading screens come before any server has spoken.
class TimedVisualsManager : public Singleton<TimedVisualsManager> {
 public:
  ENGINE_NESTED_ENUM(VisualType, int32_t, Background);

  TimedVisualsManager();

  // Null outside of its period; it is then forgotten.
  SeasonBackgroundAsset* GetVisualObject(VisualType type);
  // Seconds on the web server's clock, both ends included.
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
