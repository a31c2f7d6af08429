/*
 * Draws battle widgets over a real map for the gallery. Registering a page stores a function for
 * each view, which loads the map, places a camera and then shows the widget.
 */
#include "game/ui/battle/widgets/BattleGallery.h"

#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "game/assets/audio/SoundManager.h"
#include "game/maps/MapPlaces.h"

using namespace engine;

namespace {

void ShowMapView(const MapView& view) {
  SoundManager::Instance().Init();  // in the game itself, this is done at the start
  Scenes::Load("Harbor");
  SceneObject& eye = SceneObject::Create("GalleryEye");
  eye.AddComponent<Camera>().depth = 1;
  eye.SetPosition(view.Eye);
  eye.SetEulerAngles({view.Pitch, view.Heading, 0});
  // Leaves only the new camera enabled. The loop runs over a copy, because enabling or disabling a
  // camera may change the active list.
  for (Camera* const other : std::vector(Camera::Active())) other->SetEnabled(&other->Owner() == &eye);
}

}  // namespace

BattleGallery::Pages::Pages(std::initializer_list<Gallery::Page> pages) {
  const std::pair<const char*, MapView> views[] = {{"Bright", {{3.5f, 1.7f, -7.5f}, -10, -10}},
                                                   {"Dark", {{-19.5f, 1.7f, 6}, -150, -8}}};
  for (const Gallery::Page& page : pages) {
    for (const auto& [name, view] : views) {
      // Captures copies, since the page runs long after these loop variables are gone. "Toast"
      // becomes "BattleToastBright" and "BattleToastDark".
      Gallery::Pages({{"Battle" + page.name + name, [view = view, show = page.show] {
                         ShowMapView(view);
                         show();
                       }}});
    }
  }
}

void BattleGallery::BeforeScreenshot(std::function<void()> step, float seconds) {
  Gallery::OnBeforeScreenshot.Add(&SceneObject::Create("BeforeScreenshot"), [step = std::move(step), seconds] {
    step();
    if (seconds > 0) FrameLoop::Run(seconds);
  });
}
