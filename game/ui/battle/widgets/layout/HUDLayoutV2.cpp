#include "game/ui/battle/widgets/layout/HUDLayoutV2.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/input/Devices.h"
#include "engine/json/Json.h"
#include "engine/ui/Canvas.h"
#include "game/ui/battle/widgets/KeyCap.h"
#include "game/ui/battle/widgets/layout/DraggableItems.h"
#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"

using namespace engine;

namespace {

Json WriteLayoutVector(const Vec3& v) {
  return Json::Object({{"x", ToText(v.x)}, {"y", ToText(v.y)}, {"z", ToText(v.z)}});
}

template <class Number>
std::optional<Number> ReadLayoutNumber(const Json& json) {
  const std::string text = json.IsText() ? json.Text() : json.Write();
  const std::string_view digits = Trim(text);
  return ParseNumber<Number>(digits.substr(digits.starts_with('+') ? 1 : 0));
}

Vec3 ReadLayoutVector(const Json& json) {
  const auto read = [&](const char* axis) {
    const float value = ReadLayoutNumber<float>(json[axis]).value_or(1);
    return std::isfinite(value) ? value : 1;
  };
  return {read("x"), read("y"), read("z")};
}

}  // namespace

HUDLayoutV2::HUDLayoutV2(SceneObject& hud) {
  const auto items = hud.GetComponentsInChildren<BaseDraggableItemWithBoundsV2>(true);
  _draggableItems.assign(items.begin(), items.end());
  const auto places = hud.GetComponentsInChildren<TouchPlace>(true);
  _touchPlaces.assign(places.begin(), places.end());
  for (TouchPlace* const place : places) place->Take(false);
  _defaultLayoutJSON = FormCurrentLayoutJSON();
}

std::string HUDLayoutV2::FormCurrentLayoutJSON() const {
  Json layout = Json::Array();
  for (const auto& item : _draggableItems) {
    if (!item || (!item->FollowedItem() && !item->interactable)) continue;
    const BaseDraggableItemWithBoundsV2& placed = item->FollowedItem() ? *item->FollowedItem() : *item;
    // The subtraction prevents a rounding error from adding a percent each time the layout is saved.
    const int percent = CeilToInt(placed.CanvasGroup().Alpha() * 100 - 0.001f);
    layout.Add(Json::Object({{"name", item->Owner().Name()},
                             {"position", WriteLayoutVector(placed.Position())},
                             {"scale", WriteLayoutVector(placed.Owner().LocalScale())},
                             {"alpha", percent}}));
  }
  return layout.Write();
}

void HUDLayoutV2::Store(int layoutIndex) const {
  HUDLayoutDataManager::Instance().Store(FormCurrentLayoutJSON(), layoutIndex);
}

void HUDLayoutV2::Restore(std::string_view layoutJSON) const {
  const Json layout = Json::Parse(layoutJSON);
  const auto isPlace = [](const Json& json) { return json.Has("name") && json.Has("position") && json.Has("scale"); };
  if (!layout.IsArray() || !std::ranges::all_of(layout.Items(), isPlace)) throw JsonError("this is no layout");

  for (const Json& place : layout.Items()) {
    const auto item = std::ranges::find_if(
        _draggableItems, [&](const auto& some) { return some && some->Owner().Name() == place["name"].Text(); });
    if (item == _draggableItems.end()) continue;
    (*item)->SetPositionAndScale(ReadLayoutVector(place["position"]), ReadLayoutVector(place["scale"]),
                                 ReadLayoutNumber<int>(place["alpha"]).value_or(100) / 100.0f);
  }
}

void HUDLayoutV2::Restore(int layoutIndex) const {
  const std::string layoutJSON = HUDLayoutDataManager::Instance().GetUserLayoutJSON(layoutIndex);
  Restore(_defaultLayoutJSON);
  if (!layoutJSON.empty()) Restore(layoutJSON);
  FitToDevice();
}

void HUDLayoutV2::RestoreDefault() const {
  Restore(_defaultLayoutJSON);
  FitToDevice();
}

void HUDLayoutV2::FitToDevice() const {
  for (const Ref<TouchPlace>& place : _touchPlaces) {
    if (place) place->Take(Devices::HasTouchScreen());
  }
  Canvas::UpdateAll();  // the screen may have just changed its size
  for (const auto& item : _draggableItems) {
    if (item) item->FitToScreen();
  }
}

void HUDLayoutV2::RestoreOrDefault(int layoutIndex) const {
  try {
    Restore(layoutIndex);
  } catch (const std::exception& error) {
    Log::Error("Exception has been caught when tried to update player`s HUD layout. Exception: Msg={0}", error.what());
    Log::Guard("HUDLayout.RestoreDefault", [&] { RestoreDefault(); });
  }
}

void HUDLayoutV2::DisableDragAbility() const {
  for (const auto& item : _draggableItems) {
    if (!item) continue;
    item->interactable = false;
    item->SetEnabled(false);
  }
}
