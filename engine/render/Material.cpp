/*
 * Keeps a material's properties in flat lists searched by the hash of their name, and derives from
 * them the packed values that the renderer reads. Entries from a file wait in maps under their
 * full names until All() hashes them into the lists, so property access goes through All() first.
 * Every setter leads to Changed(), whose new version number makes Look() compute its cached
 * surface again. MaterialSlot points to a shared material until Own() gives it a private copy.
 */
#include "engine/render/Material.h"

#include <algorithm>
#include <atomic>

#include "engine/render/Gpu.h"

namespace engine {

namespace {

const MaterialProperty kColor = "_Color", kAlpha = "_Alpha", kSmoothness = "_Smoothness", kMetallic = "_Metallic",
                       kEmissionColor = "_EmissionColor", kEmissionPower = "_EmissionPower", kRimColor = "_RimColor",
                       kRimPower = "_RimPower", kRimShift = "_RimShift", kMainTexture = "_MainTex",
                       kSmoothnessTexture = "_SpeTex", kOutline = "_Outline", kOutlineColor = "_OutlineColor",
                       kCrispness = "_Crispness", kGroundFade = "_GroundFade", kLeastLight = "_LeastLight";

// Default values. A float is stored in the red channel.
const std::pair<MaterialProperty, Color> kDefaults[] = {{kColor, {}},
                                                        {kAlpha, {1}},
                                                        {kSmoothness, {0.35f}},
                                                        {kMetallic, {0}},
                                                        {kEmissionColor, {}},
                                                        {kEmissionPower, {0}},
                                                        {kRimColor, {0.75f, 0.88f, 1}},
                                                        {kRimPower, {0.4f}},
                                                        {kRimShift, {0.4f}},
                                                        {kOutline, {0.025f}},
                                                        {kOutlineColor, {}}};

template <class Properties>
auto FindIn(Properties& properties, MaterialProperty property) {
  return std::ranges::find(properties, property.Id(), [](const auto& entry) { return entry.first; });
}

// Overwrites an existing entry instead of adding a second one, because FindIn would go on
// returning the first.
template <class Properties, class T>
void Set(Properties& properties, MaterialProperty property, const T& value) {
  const auto set = FindIn(properties, property);
  if (set != properties.end()) {
    set->second = value;
  } else {
    properties.emplace_back(property.Id(), value);
  }
}

}  // namespace

// Swapping each map for an empty one makes the transfer happen once. Set receives its list from
// here, so a value set in code replaces the one from the file instead of being hidden behind it.
// For a name listed under both colours and numbers, the colour is found, since colours are added
// first.
Material::Properties& Material::All() const {
  for (const auto& [name, color] : std::exchange(_writtenColors, {})) {
    _properties.values.emplace_back(StringHash(name), color);
  }
  for (const auto& [name, number] : std::exchange(_writtenNumbers, {})) {
    _properties.values.emplace_back(StringHash(name), Color{number, 0, 0, 0});
  }
  for (const auto& [name, texture] : std::exchange(_writtenTextures, {})) {
    _properties.textures.emplace_back(StringHash(name), texture);
  }
  return _properties;
}

// The counter is shared by all materials and its first value is 1, so the initial 0 of
// _surfaceVersion makes the first Look() compute. A copied material keeps the version of its
// source until it is changed.
void Material::Changed() {
  static std::atomic<int> last = 0;
  _version = ++last;
}

void Material::SetShader(std::string shader) {
  _shader = std::move(shader);
  Changed();
}

// A property with a default counts as present even if it was never set: a new material has
// "_Smoothness", but not "_Crispness".
bool Material::Has(MaterialProperty property) const {
  const Properties& all = All();
  return FindIn(all.values, property) != all.values.end() || FindIn(all.textures, property) != all.textures.end() ||
         std::ranges::any_of(kDefaults, [&](const auto& entry) { return entry.first.Id() == property.Id(); });
}

// Tries the material's own entry, then kDefaults, then zero. Through GetFloat, an unset
// "_Smoothness" gives 0.35 and an unset "_GroundFade" 0.
Color Material::GetColor(MaterialProperty property) const {
  const auto& values = All().values;
  const auto set = FindIn(values, property);
  if (set != values.end()) return set->second;
  const auto known = std::ranges::find(kDefaults, property.Id(), [](const auto& entry) { return entry.first.Id(); });
  return known != std::end(kDefaults) ? known->second : Color{0, 0, 0, 0};
}

void Material::SetColor(MaterialProperty property, const Color& value) {
  Set(All().values, property, value);
  Changed();
}

float Material::GetFloat(MaterialProperty property) const {
  return GetColor(property).r;
}
// Replaces the whole entry, so green, blue and alpha of a colour property become 0.
void Material::SetFloat(MaterialProperty property, float value) {
  SetColor(property, {value, 0, 0, 0});
}

Texture* Material::GetTexture(MaterialProperty property) const {
  const auto& textures = All().textures;
  const auto set = FindIn(textures, property);
  return set != textures.end() ? set->second.Get() : nullptr;
}

// Null is stored as an entry, too: GetTexture then returns null, but Has returns true.
void Material::SetTexture(MaterialProperty property, Texture* texture) {
  Set(All().textures, property, Ref<Texture>(texture));
  Changed();
}

void Material::SetMainTextureScale(Vec2 scale) {
  _textureScale = scale;
  Changed();
}
void Material::SetMainTextureOffset(Vec2 offset) {
  _textureOffset = offset;
  Changed();
}
void Material::SetQueue(int queue) {
  _queue = queue;
  Changed();
}

const Material::Surface& Material::Look() const {
  // Stores the current version while comparing it with the previous one, so an unchanged material
  // returns its cached surface at once.
  if (std::exchange(_surfaceVersion, _version) == _version) return _surface;
  // Finds the word anywhere in the name, with matching case: "Unlit" does not count as "Lit".
  const auto hasWord = [this](const char* word) { return _shader.find(word) != std::string::npos; };
  // The first match decides, so "Transparent Additive" is additive.
  _surface.blend = hasWord("Additive")      ? Surface::Blend::Additive
                   : hasWord("Multiply")    ? Surface::Blend::Multiply
                   : hasWord("Transparent") ? Surface::Blend::Transparent
                                            : Surface::Blend::Opaque;
  _surface.isTwoSided = hasWord("TwoSided");
  _surface.queue = _queue >= 0 ? _queue : _surface.blend == Surface::Blend::Opaque ? 2000 : 3000;
  const auto join = [](const Vec3& a, float w) { return Vec4{a.x, a.y, a.z, w}; };
  const Color color = GetColor(kColor);
  // The alphas multiply: 0.5 in "_Color" and 0.5 in "_Alpha" give 0.25. Without "Rim", the rim's
  // strength and the least light are 0, whatever the properties hold.
  _surface.numbers = {join(gpu::Linear(color), color.a * GetFloat(kAlpha)),
                      join(gpu::Linear(GetColor(kEmissionColor)) * GetFloat(kEmissionPower), GetFloat(kSmoothness)),
                      join(gpu::Linear(GetColor(kRimColor)), hasWord("Rim") ? GetFloat(kRimPower) : 0),
                      {_textureScale.x, _textureScale.y, _textureOffset.x, _textureOffset.y},
                      {GetFloat(kMetallic), GetFloat(kRimShift), hasWord("Lit") ? 1.0f : 0.0f,
                       hasWord("Rim") ? GetFloat(kLeastLight) : 0}};
  _surface.isParticle = hasWord("Particle");
  // Particles use the third vector for other values, so this must come after the rim was written
  // there.
  if (_surface.isParticle) {
    _surface.numbers[2] = {GetFloat(kCrispness), GetFloat(kGroundFade), hasWord("Multiply") ? 1.0f : 0.0f, 0};
  }
  _surface.outlineColor = gpu::Linear(GetColor(kOutlineColor));
  _surface.outlineWidth = hasWord("Outline") ? GetFloat(kOutline) / 8 : 0;
  _surface.isOutlinedThroughWalls = hasWord("XRay");
  _surface.texture = GetTexture(kMainTexture);
  _surface.smoothnessTexture = GetTexture(kSmoothnessTexture);
  return _surface;
}

MaterialSlot::MaterialSlot(const MaterialSlot& other)
    : _shared(other._shared), _own(other._own ? std::make_unique<Material>(*other._own) : nullptr) {}

// Taking the argument by value covers copying, moving and self-assignment. The old contents are
// released with `other`, so assigning a Material pointer also drops a private copy.
MaterialSlot& MaterialSlot::operator=(MaterialSlot other) {
  std::swap(_shared, other._shared);
  std::swap(_own, other._own);
  return *this;
}

// The copy is made once; later calls return it and ignore `plain`. Changes to the shared material
// no longer reach this slot.
Material& MaterialSlot::Own(const Material& plain) {
  if (!_own) _own = std::make_unique<Material>(_shared ? *_shared : plain);
  return *_own;
}

const Material& Material::Plain() {
  // Never deleted, so the reference stays valid even while the process is ending.
  static const Material& plain = *new Material;
  return plain;
}
const Material& Material::PlainUnlit() {
  static const Material& plain = *new Material("Transparent TwoSided");
  return plain;
}

ENGINE_DESCRIBE(Material) {
  is.Fields<&Material::_shader>();
  // These maps hold full names, which could not be recovered from the hashes in _properties. All()
  // empties them at the first access to a property.
  is.Field("colors", &Material::_writtenColors);
  is.Field("numbers", &Material::_writtenNumbers);
  is.Field("textures", &Material::_writtenTextures);
  is.Fields<&Material::_textureScale, &Material::_textureOffset, &Material::_queue>();
}

}  // namespace engine
