#pragma once

#include <array>
#include <map>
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
//
// The renderer knows these properties; others are kept for whoever asks for them:
//   "_Color", "_MainTex", "_Alpha"                 the surface itself; 1 is opaque
//   "_Smoothness", "_Metallic", "_SpeTex"          0..1; the picture's red scales the smoothness
//   "_EmissionColor", "_EmissionPower"             light of its own; above 1 it begins to glow
//   "_RimColor", "_RimPower", "_RimShift"          the glow's strength and width, 0..1
//
// As a file:
//   { "shader": "Lit Rim", "colors": { "_Color": "#7d8a66" }, "numbers": { "_Smoothness": 0.3 },
//     "textures": { "_MainTex": "Textures/Cloth" }, "textureScale": "2, 2" }
class Material : public Asset {
 public:
  explicit Material(std::string shader = "Lit") : _shader(std::move(shader)) {}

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
    enum class Blend : uint8_t { Opaque, Transparent, Additive };
    Blend blend = Blend::Opaque;
    bool isTwoSided = false;
    int queue = 2000;
    std::array<Vec4, 5> numbers;  // as the shaders take them: see kInstance in SceneShaders.h
    Ref<Texture> texture, smoothnessTexture;
  };
  const Surface& Look() const;

  static void Describe(ClassBuilder<Material>& is);

 private:
  struct Properties {
    std::vector<std::pair<int, Color>> values;  // a number is its red
    std::vector<std::pair<int, Ref<Texture>>> textures;
  };
  Properties& All() const;

  std::string _shader;
  mutable Properties _properties;
  Vec2 _textureScale{1, 1}, _textureOffset;
  int _queue = -1;
  mutable Surface _look;
  mutable bool _isStale = true;

  // What its file says, until somebody asks for a property.
  mutable std::map<std::string, Color> _writtenColors;
  mutable std::map<std::string, float> _writtenNumbers;
  mutable std::map<std::string, Ref<Texture>> _writtenTextures;
};

}  // namespace engine
