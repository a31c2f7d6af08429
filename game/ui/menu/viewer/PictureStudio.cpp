/*
 * Renders a model into an icon in a temporary studio, and computes a key from the contents that
 * the icon depends on. RenderLarge creates the studio, lets CreateSubject build the model on a
 * stand, and lets Frame fit the stand to the image before the camera renders it. This order
 * matters, because Frame measures the vertices of the finished subject. Halve works only on the
 * pixels passed to it and uses no engine objects.
 */
#include "game/ui/menu/viewer/PictureStudio.h"

#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "engine/render/Camera.h"
#include "engine/render/LodGroup.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/assets/ModelPivotCreationUtility.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/core/utils/Utils.h"
#include "game/ui/menu/viewer/PictureSubject.h"

using namespace engine;

namespace PictureStudio {

namespace {

constexpr int kVersion = 2;  // increase it after a change of this file, to render all icons again
// The camera's mask contains only this layer, so it does not draw objects of the current scene
// that are on other layers. 31 is the highest bit of the 32-bit mask, which is why the shifted 1
// is unsigned.
constexpr int kLayer = 31;
constexpr float kSize = 2;         // metres; all subjects are scaled to this size, so that their shadows look alike
constexpr float kMargin = 1.04f;   // size of the image relative to the subject
constexpr float kBustFrom = 1.2f;  // metres above the feet; lower parts are cut off

void CreateSubject(const PictureSubject& subject, SceneObject& stand) {
  using enum PictureSubject::Kind;
  const bool isFighter = subject.kind == Fighter || subject.kind == Bust;
  // The template of a fighter already has a ModelInstance, which only gets another model and skin.
  // Other subjects start as an empty object and need a new one.
  SceneObject* const body = isFighter ? Templates::Instantiate("Fighter/MenuBody", &stand) : nullptr;
  SceneObject& object = body ? *body : SceneObject::Create("Subject", &stand);
  (body ? *body->GetComponent<ModelInstance>() : object.AddComponent<ModelInstance>())
      .SetModel(subject.model, subject.skin);
  if (!subject.parts.empty()) {
    auto& weapon = MenuWeaponViewController::AddTo(*object.GetComponent<ModelInstance>());
    for (const auto& [type, name] : subject.parts) weapon.Attach(name, type);
  }
  if (subject.kind == Weapon) ModelPivotCreationUtility::AlignWithZAxis(object);
  // Must follow the attaching of the parts: a part on another layer would be missing from the
  // image.
  Utils::SetLayerRecursively(object, kLayer);
  for (LodGroup* group : object.GetComponentsInChildren<LodGroup>()) group->forcedLevel = 0;
}

// World positions of all vertices that must be inside the image.
std::vector<Vec3> CornersOf(const SceneObject& stand, const PictureSubject& subject) {
  std::vector<Vec3> corners;
  for (const Visual* visual : stand.GetComponentsInChildren<Visual>()) {
    const Mesh* const mesh = visual->DrawnMesh();
    if (!mesh) continue;
    const Mesh::Positions positions = mesh->GetPositions();
    for (size_t i = 0; i < positions.size(); ++i) {
      const Vec3 corner = visual->DrawnPlace().TransformPoint(positions[i]);
      // The height is measured in the stand's own space, so the pitch of the view does not tilt
      // the cut. Frame scales the stand only later, so kBustFrom still applies to the unscaled
      // fighter.
      const bool isCutOff =
          subject.kind == PictureSubject::Kind::Bust && stand.InverseTransformPoint(corner).y < kBustFrom;
      if (!isCutOff) corners.push_back(corner);
    }
  }
  return corners;
}

// Moves and scales the subject so that it fills the image. The camera remains at the origin and looks along z.
void Frame(SceneObject& stand, const PictureSubject& subject, const Camera& camera) {
  // The camera stays still, so the stand gets the inverse of the rotation that a camera around the
  // subject would have. This has to come before CornersOf, which returns world positions.
  stand.SetRotation(Quat::Euler(subject.pitch, 180 + subject.yaw, 0).Inverse());
  const std::vector<Vec3> corners = CornersOf(stand, subject);
  if (corners.empty()) return;
  Bounds box{corners.front(), {}};
  for (const Vec3& corner : corners) box.Encapsulate(corner);
  // The largest half extent becomes 1 m. A subject 0.5 m long has an extent of 0.25 and is scaled
  // by 4 to 2 m. The lower limit avoids a division by zero for a subject without size.
  const float scale = kSize / 2 / std::max({box.extents.x, box.extents.y, box.extents.z, 1e-4f});
  // Half the height and half the width that the camera sees at a distance of 1, reduced by the
  // margin. An image of 512x256 sees twice as far across as up.
  const float up = std::tan(camera.fieldOfView * kDegToRad / 2) / kMargin;
  const float across = up * static_cast<float>(subject.width) / static_cast<float>(subject.height);
  float distance = 0;
  for (const Vec3& corner : corners) {
    const Vec3 seen = (corner - box.center) * scale;
    // A corner is inside the image if |x| <= across * (distance + z), and likewise for y. With x =
    // 1, z = 0.5 and across = 0.5 the distance must be at least 1 / 0.5 - 0.5 = 1.5. The most
    // demanding corner decides.
    distance = std::max({distance, std::fabs(seen.x) / across - seen.z, std::fabs(seen.y) / up - seen.z});
  }
  stand.SetLocalScale(Vec3::One() * scale);
  // The stand was at the origin until now, so each corner moves to its `seen` position plus the
  // distance along z, exactly as tested in the loop.
  stand.SetPosition(Vec3::Forward() * distance - box.center * scale);
}

void AddLines(const std::vector<Script::Line>& lines, std::string& text) {
  for (const Script::Line& line : lines) {
    for (const std::string& word : line.words) text += word + ' ';
    // The braces keep the nesting in the text. A line "a" with "b" in its block gives "a {b {}}",
    // but two lines in sequence give "a {}b {}", so moving a line into a block changes the hash.
    text += '{';
    AddLines(line.block, text);
    text += '}';
  }
}

}  // namespace

std::unique_ptr<Texture> RenderLarge(const PictureSubject& subject) {
  const Model::TemporaryLoading loading;
  if (!Renderer::IsOpen() || !Model::Load(subject.model, subject.skin)) return nullptr;
  SceneObject* const studio = Templates::Instantiate("Menu/Studio");
  if (!studio) return nullptr;
  Camera& camera = *studio->GetComponent<Camera>();
  camera.cullingMask = 1u << kLayer;
  SceneObject& stand = SceneObject::Create("Stand", studio);
  CreateSubject(subject, stand);
  Frame(stand, subject, camera);
  // Twice the size in both directions gives Halve four pixels for each pixel of the icon.
  std::unique_ptr<Texture> picture = camera.RenderToTexture(subject.width * 2, subject.height * 2);
  SceneObject::DestroyNow(studio);
  return picture;
}

// Averages blocks of 2x2 pixels. `width` must be positive and is the width of the large image; the
// height follows from the number of pixels. An odd last row or column is left out.
std::vector<uint32_t> Halve(const std::vector<uint32_t>& rgba, int width) {
  const size_t across = width / 2, down = rgba.size() / width / 2;
  std::vector<uint32_t> half(across * down);
  for (size_t i = 0; i < half.size(); ++i) {
    // With a width of 4, `across` is 2. Then i = 3 is row 1, column 1 of the small image, and its
    // block starts at 1 * 2 * 4 + 1 * 2 = 10 and covers the pixels 10, 11, 14 and 15.
    const uint32_t* const first = &rgba[i / across * 2 * width + i % across * 2];
    // Weights colours by alpha, because the colour of transparent pixels has no meaning.
    uint32_t red = 0, green = 0, blue = 0, cover = 0;
    for (const uint32_t pixel : {first[0], first[1], first[width], first[width + 1]}) {
      const uint32_t alpha = pixel >> 24;
      red += (pixel & 0xff) * alpha;
      green += (pixel >> 8 & 0xff) * alpha;
      blue += (pixel >> 16 & 0xff) * alpha;
      cover += alpha;
    }
    // One opaque red pixel beside three transparent ones gives red 255 and alpha 255 / 4 = 63, so
    // the edge fades without becoming darker. A fully transparent block stays 0, which also avoids
    // dividing by zero.
    if (cover > 0) half[i] = red / cover | green / cover << 8 | blue / cover << 16 | cover / 4 << 24;
  }
  return half;
}

std::string ContentKey(const PictureSubject& subject) {
  const Model::TemporaryLoading loading;
  std::string text;
  Resources::ReadText("templates/Menu/Studio", text);
  text += Format("{0} {1} {2}", kVersion, Renderer::Quality(), subject.ToString());
  std::vector<std::string> paths{subject.model};
  // Attached parts are models of their own, so their files are included too: a changed part has to
  // change the key of the weapon's icon.
  for (const auto& [type, name] : subject.parts) paths.push_back("Models/WeaponParts/" + name);
  for (const std::string& path : paths) {
    const Model* const model = Script::Load(path) ? Model::Load(path, subject.skin) : nullptr;
    if (!model) continue;
    for (const Ref<Script>& source : model->Sources()) {
      if (source) AddLines(source->Lines(), text);
    }
  }
  return ToText(static_cast<uint32_t>(StringHash(text)));
}

}  // namespace PictureStudio
