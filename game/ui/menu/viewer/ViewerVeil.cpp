#include "engine/base/Time.h"
#include "engine/render/Visual.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/uikit/GlobalUIFaderV2.h"

using namespace engine;

// Darkens the yard behind an item while a viewer shows one. It is a disc with a diameter of one metre and a lighter
// centre.
class ViewerVeil : public Component {
 public:
  void OnCreate() override;
  void OnLateFrame() override;
  static void Describe(ClassBuilder<ViewerVeil>& is);

 private:
  Color _middle, _rim;
  float _reach = 0.5f;     // radius of the lighter centre
  float _seconds = 0.25f;  // duration of fading in or out

  std::unique_ptr<Mesh> _mesh;
  Ref<MeshRenderer> _renderer;
  float _strength = 0;
};

ENGINE_DESCRIBE(ViewerVeil) {
  is.Fields<&ViewerVeil::_middle, &ViewerVeil::_rim, &ViewerVeil::_reach, &ViewerVeil::_seconds>();
}

void ViewerVeil::OnCreate() {
  constexpr uint32_t kRings = 16, kSpokes = 32;
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  // A floor right above the ground, because nearly square screens also show the ground in front of the disc. It is as
  // long behind the disc, so that the mesh keeps its centre, by which transparent objects are sorted.
  constexpr float kHeight = 0.03f, kHalfLength = 4, kHalfWidth = 5;  // metres
  const Vec3 centre = Owner().Position();
  for (const float z : {centre.z - kHalfLength, centre.z + kHalfLength}) {
    for (const float x : {centre.x - kHalfWidth, centre.x + kHalfWidth}) {
      vertices.push_back({Owner().InverseTransformPoint({x, kHeight, z}), {0, 0, -1}, {}, _rim.ToBytes()});
    }
  }
  indices = {0, 1, 2, 2, 1, 3};
  const auto first = static_cast<uint32_t>(vertices.size());
  for (uint32_t ring = 0; ring <= kRings; ++ring) {
    const float fraction = static_cast<float>(ring) / (kRings - 1), radius = ring == kRings ? 0.5f : fraction * _reach;
    const Color color = Lerp(_middle, _rim, SmoothStep(0, 1, fraction));
    for (uint32_t spoke = 0; spoke < kSpokes; ++spoke) {
      const float angle = 2 * kPi * static_cast<float>(spoke) / kSpokes;
      vertices.push_back({Vec3{std::cos(angle), std::sin(angle), 0} * radius, {0, 0, -1}, {}, color.ToBytes()});
      if (ring == 0) continue;
      const uint32_t a = first + ring * kSpokes + spoke, b = first + ring * kSpokes + (spoke + 1) % kSpokes;
      indices.insert(indices.end(), {a, a - kSpokes, b, b, a - kSpokes, b - kSpokes});
    }
  }
  _mesh = std::make_unique<Mesh>(vertices, std::move(indices));
  _renderer = &Owner().AddComponent<MeshRenderer>();
  _renderer->SetSharedMesh(_mesh.get());
  _renderer->OwnMaterial().SetShader("Transparent TwoSided");
  _renderer->castsShadow = false;
  _renderer->SetEnabled(false);
}

void ViewerVeil::OnLateFrame() {
  const float target = Viewer3DController::Instance()->IsAnyItemShown() ? 1 : 0;
  if (_strength == target) return;
  // Changes immediately while the fader covers the screen. Otherwise the yard would be visible while a window opens.
  const bool isCovered = GlobalUIFaderV2::Instance().Value() > 0.5f;
  _strength = isCovered ? target : MoveTowards(_strength, target, Time::Delta() / _seconds);
  _renderer->OwnMaterial().SetFloat("_Alpha", _strength);
  _renderer->SetEnabled(_strength > 0);
}
