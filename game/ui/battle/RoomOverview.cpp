#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Widgets.h"
#include "game/maps/MapPlaces.h"

using namespace engine;

// Lies on a battle's root: its camera looks slowly around the map, behind the room's panel.
class RoomOverview : public Component {
 public:
  void OnCreate() override {
    SceneObject& eye = SceneObject::Create("Camera", &Owner());
    eye.AddComponent<Camera>();
    _eye = &eye;
    const MapPlaces* const places = MapPlaces::Of(Scenes::Active().name);
    if (places && !places->Views.empty()) _view = places->Views.front();
    SceneObject& canvas = widgets::AddCanvas("Room").Owner();
    canvas.SetParent(&Owner());
    Templates::Instantiate("Battle/RoomPanel", &canvas);
  }

  void OnLateFrame() override {
    constexpr float kSwing = 12, kPace = 0.15f;  // degrees, radians a second
    _eye->SetPosition(_view.Eye);
    _eye->SetEulerAngles({_view.Pitch, _view.Heading + kSwing * std::sin(kPace * Time::Now()), 0});
  }

  static void Describe(ClassBuilder<RoomOverview>& is);

 private:
  MapView _view;
  Ref<SceneObject> _eye;
};

ENGINE_DESCRIBE(RoomOverview) {}
