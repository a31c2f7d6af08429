#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/render/Texture.h"

namespace engine {

// Identifies a material property by name, or by the hash of the name. Store it if you use it in every frame.
class MaterialProperty {
 public:
  constexpr explicit MaterialProperty(int id) : _id(id) {}
  MaterialProperty(std::string_view name) : _id(StringHash(name)) {}
  MaterialProperty(const char* name) : _id(StringHash(name)) {}
  MaterialProperty(const std::string& name) : _id(StringHash(name)) {}
  int Id() const { return _id; }

 private:
  int _id;
};

// A surface's look. The words in its shader's name select the features:
//   "Lit"          lit by sun and sky, and receives shadows; otherwise it has its plain colour
//   "Transparent"  blended by the colour's alpha and "_Alpha"
//   "Additive"     adds its colour to the background
//   "Rim"          glows where the surface turns away from the camera
//   "TwoSided"     also draws the back
//   "Multiply"     tints the background, which keeps its light and shadow
//   "Particle"     uses the fast shader of engine/effects, which reads textures and vertices in its own way
//   "Outline"      draws an outline around all objects with this material; with "XRay", also through walls
//
// The renderer uses these properties. Others are only stored:
//   "_Color", "_MainTex", "_Alpha"                 the surface itself; an alpha of 1 is opaque
//   "_Smoothness", "_Metallic", "_SpeTex"          0..1; the texture's red scales the smoothness
//   "_EmissionColor", "_EmissionPower"             emitted light; above 1 it begins to bloom
//   "_RimColor", "_RimPower", "_RimShift"          the rim's colour, strength and width, 0..1
//   "_LeastLight"                                  with "Rim": the minimum light in deep shade
//   "_OutlineColor", "_Outline"                    a width of 0.025 is about 0.3 % of the image height
//   "_Crispness", "_GroundFade"                    of particles: see ParticleSystem
// Sprites in the world and images on the screen use "_Color", "_Alpha", and these:
//   "_Color1", "_Color2"                           tints of the left and right edge, with the strengths
//   "_LeftColorPower", "_RightColorPower"          0..1
//   "_Progress", "_Arc1"                           radial fill: the visible fraction, or the hidden degrees
//
// The file format:
//   { "shader": "Lit Rim", "colors": { "_Color": "#7d8a66" }, "numbers": { "_Smoothness": 0.3 },
//     "textures": { "_MainTex": "Textures/Cloth" }, "textureScale": "2, 2" }
class Material : public Asset {
 public:
  explicit Material(std::string shader = "Lit") : _shader(std::move(shader)) { Changed(); }
  // Default materials: white and lit, or unlit and two-sided for flat objects.
  static const Material& Plain();
  static const Material& PlainUnlit();

  const std::string& Shader() const { return _shader; }
  void SetShader(std::string shader);

  bool Has(MaterialProperty property) const;
  float GetFloat(MaterialProperty property) const;  // 0 if it was never set and has no default
  void SetFloat(MaterialProperty property, float value);
  Color GetColor(MaterialProperty property) const;
  void SetColor(MaterialProperty property, const Color& value);
  Texture* GetTexture(MaterialProperty property) const;
  void SetTexture(MaterialProperty property, Texture* texture);

  // The main colour, the main texture, and how often the texture repeats.
  Color MainColor() const { return GetColor("_Color"); }
  void SetMainColor(const Color& color) { SetColor("_Color", color); }
  Texture* MainTexture() const { return GetTexture("_MainTex"); }
  void SetMainTexture(Texture* texture) { SetTexture("_MainTex", texture); }
  Vec2 MainTextureScale() const { return _textureScale; }
  void SetMainTextureScale(Vec2 scale);
  Vec2 MainTextureOffset() const { return _textureOffset; }
  void SetMainTextureOffset(Vec2 offset);

  // Lower queues are drawn first. The default is 2000 for opaque surfaces and 3000 for others, which are sorted from
  // far to near.
  int Queue() const { return Look().queue; }
  void SetQueue(int queue);

  // The values that the renderer needs, updated after each change.
  struct Surface {
    enum class Blend : uint8_t { Opaque, Transparent, Additive, Multiply };
    Blend blend = Blend::Opaque;
    bool isTwoSided = false, isParticle = false;
    Vec3 outlineColor;
    float outlineWidth = 0;  // as a fraction of the image height
    bool isOutlinedThroughWalls = false;
    int queue = 2000;
    std::array<Vec4, 5> numbers;  // in the layout of the shaders: see kInstance in SceneShaders.h
    Ref<Texture> texture, smoothnessTexture;
  };
  const Surface& Look() const;
  // Changes with each modification, and is unique among all materials. Use it to check whether cached data is valid.
  int Version() const { return _version; }

  static void Describe(ClassBuilder<Material>& is);

 private:
  struct Properties {
    std::vector<std::pair<int, Color>> values;  // a float is stored in the red channel
    std::vector<std::pair<int, Ref<Texture>>> textures;
  };
  Properties& All() const;
  void Changed();

  std::string _shader;
  mutable Properties _properties;
  Vec2 _textureScale{1, 1}, _textureOffset;
  int _queue = -1;
  mutable Surface _surface;
  mutable int _surfaceVersion = 0;  // the version for which _surface was computed
  int _version = 0;

  // The properties from the file. They are moved to _properties when one is first accessed.
  mutable std::map<std::string, Color> _writtenColors;
  mutable std::map<std::string, float> _writtenNumbers;
  mutable std::map<std::string, Ref<Texture>> _writtenTextures;
};

// The material of a visual or graphic: either shared, or a private copy.
class MaterialSlot {
 public:
  MaterialSlot() = default;
  MaterialSlot(Material* shared) : _shared(shared) {}
  MaterialSlot(const MaterialSlot& other);  // a private copy is copied, too
  MaterialSlot(MaterialSlot&&) = default;
  MaterialSlot& operator=(MaterialSlot other);

  Material* Get() const { return _own ? _own.get() : _shared.Get(); }
  // Creates a private copy of the shared material, or of `plain` if there is none.
  Material& Own(const Material& plain = Material::Plain());

 private:
  Ref<Material> _shared;
  std::unique_ptr<Material> _own;
};

// Allows described fields of the type MaterialSlot. In a template, their value is the path of a material.
template <>
struct TypeTraits<MaterialSlot> {
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::Reference,
            .size = sizeof(MaterialSlot),
            .copy = &CopyValue<MaterialSlot>,
            .classInfo = &ClassOf<Material>,
            .getObject = [](const void* slot) -> Object* { return static_cast<const MaterialSlot*>(slot)->Get(); },
            .setObject =
                [](void* slot, Object* object) {
                  Material* material = dynamic_cast<Material*>(object);
                  if (object && !material) return false;
                  *static_cast<MaterialSlot*>(slot) = material;
                  return true;
                }};
  }
};

}  // namespace engine
