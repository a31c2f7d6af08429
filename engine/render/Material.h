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

// A property of a material, by its name or by the number that stands for the name. Where it is set each frame, keep
// one.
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

// How a surface looks. The words of its shader's name say how it is drawn:
//   "Lit"          with sun, sky and shadow; without the word it shows its plain colour
//   "Transparent"  what lies behind shines through, by the colour's alpha and "_Alpha"
//   "Additive"     its light is added to what lies behind
//   "Rim"          a glow where the surface turns away from the eye
//   "TwoSided"     its back is drawn too
//   "Multiply"     what lies behind is tinted by it, and keeps its light and shadow
//   "Particle"     by the cheap program of engine/effects, which reads pictures and corners in its own way
//   "Outline"      a line runs around all that has this material; with "XRay" it is seen through walls
//
// The renderer knows these properties; others are kept for whoever asks for them:
//   "_Color", "_MainTex", "_Alpha"                 the surface itself; 1 is opaque
//   "_Smoothness", "_Metallic", "_SpeTex"          0..1; the picture's red scales the smoothness
//   "_EmissionColor", "_EmissionPower"             light of its own; above 1 it begins to glow
//   "_RimColor", "_RimPower", "_RimShift"          the glow's strength and width, 0..1
//   "_LeastLight"                                  with "Rim": however deep the shade, it gets so much light
//   "_OutlineColor", "_Outline"                    a width of 0.025 is about three pixels in a thousand
//   "_Crispness", "_GroundFade"                    of particles: see ParticleSystem
// Sprites in the world and images on the screen take "_Color" and "_Alpha", and these:
//   "_Color1", "_Color2"                           tints for the left and the right edge, as strong as
//   "_LeftColorPower", "_RightColorPower"          these say: 0..1
//   "_Progress", "_Arc1"                           show what a clock's hand has passed: 0..1; the degrees it still has
//
// As a file:
//   { "shader": "Lit Rim", "colors": { "_Color": "#7d8a66" }, "numbers": { "_Smoothness": 0.3 },
//     "textures": { "_MainTex": "Textures/Cloth" }, "textureScale": "2, 2" }
class Material : public Asset {
 public:
  explicit Material(std::string shader = "Lit") : _shader(std::move(shader)) { Changed(); }
  // Where nobody has set another: white and lit, or without light and seen from both sides, for flat things.
  static const Material& Plain();
  static const Material& PlainFlat();

  const std::string& Shader() const { return _shader; }
  void SetShader(std::string shader);

  bool Has(MaterialProperty property) const;
  float GetFloat(MaterialProperty property) const;  // 0 when it was never set and has no default
  void SetFloat(MaterialProperty property, float value);
  Color GetColor(MaterialProperty property) const;
  void SetColor(MaterialProperty property, const Color& value);
  Texture* GetTexture(MaterialProperty property) const;
  void SetTexture(MaterialProperty property, Texture* texture);

  // The main colour, picture, and how often the picture repeats.
  Color MainColor() const { return GetColor("_Color"); }
  void SetMainColor(const Color& color) { SetColor("_Color", color); }
  Texture* MainTexture() const { return GetTexture("_MainTex"); }
  void SetMainTexture(Texture* texture) { SetTexture("_MainTex", texture); }
  Vec2 MainTextureScale() const { return _textureScale; }
  void SetMainTextureScale(Vec2 scale);
  Vec2 MainTextureOffset() const { return _textureOffset; }
  void SetMainTextureOffset(Vec2 offset);

  // Lower numbers are drawn first. 2000 for opaque surfaces, 3000 for the others, which are drawn from far to near,
  // unless it was set.
  int Queue() const { return Look().queue; }
  void SetQueue(int queue);

  // What the renderer reads, worked out after a change.
  struct Surface {
    enum class Blend : uint8_t { Opaque, Transparent, Additive, Multiply };
    Blend blend = Blend::Opaque;
    bool isTwoSided = false, isParticle = false;
    Vec3 outlineColor;
    float outlineWidth = 0;  // as a share of the picture's height
    bool isOutlinedThroughWalls = false;
    int queue = 2000;
    std::array<Vec4, 5> numbers;  // as the shaders take them: see kInstance in SceneShaders.h
    Ref<Texture> texture, smoothnessTexture;
  };
  const Surface& Look() const;
  // Another one after each change and for each material, for whoever keeps what was made after one.
  int Version() const { return _version; }

  static void Describe(ClassBuilder<Material>& is);

 private:
  struct Properties {
    std::vector<std::pair<int, Color>> values;  // a number is its red
    std::vector<std::pair<int, Ref<Texture>>> textures;
  };
  Properties& All() const;
  void Changed();

  std::string _shader;
  mutable Properties _properties;
  Vec2 _textureScale{1, 1}, _textureOffset;
  int _queue = -1;
  mutable Surface _look;
  mutable int _lookVersion = 0;  // of which it is the look
  int _version = 0;

  // What its file says, until somebody asks for a property.
  mutable std::map<std::string, Color> _writtenColors;
  mutable std::map<std::string, float> _writtenNumbers;
  mutable std::map<std::string, Ref<Texture>> _writtenTextures;
};

// One place for a material, on a visual or a graphic: a shared one, or an own copy that nobody else has.
class MaterialSlot {
 public:
  MaterialSlot() = default;
  MaterialSlot(Material* shared) : _shared(shared) {}
  MaterialSlot(const MaterialSlot& other);  // an own copy is copied
  MaterialSlot(MaterialSlot&&) = default;
  MaterialSlot& operator=(MaterialSlot other);

  Material* Get() const { return _own ? _own.get() : _shared.Get(); }
  Material& Own(const Material& plain = Material::Plain());  // a copy of the shared one, or else of this

 private:
  Ref<Material> _shared;
  std::unique_ptr<Material> _own;
};

// In a template a slot is the path of a material.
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
