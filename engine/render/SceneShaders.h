#pragma once

// The GLSL shaders of the 3D scene. Colours are in linear space; only the last shader, kFinishFragment, converts them
// for the screen.
namespace engine::shaders {

// `instances` has eight vec4 for each instance: three rows of its transform, colour, emission and smoothness, rim, the
// texture's scale and offset, and (metallic, rim width, lit, minimum light). `chosen` lists the instances of the
// current draw call.
inline constexpr char kInstance[] = R"(
uniform samplerBuffer instances;
uniform usamplerBuffer chosen;
uniform int firstInstance;
int instance;
void ReadInstance() { instance = int(texelFetch(chosen, firstInstance + gl_InstanceID).r) * 8; }
vec4 Instance(int field) { return texelFetch(instances, instance + field); }
vec3 InWorld(vec4 point) { return vec3(dot(Instance(0), point), dot(Instance(1), point), dot(Instance(2), point)); }
)";

inline constexpr char kDepthVertex[] = R"(
layout(location = 0) in vec3 position;
uniform mat4 viewProjection;
void main() {
  ReadInstance();
  gl_Position = viewProjection * vec4(InWorld(vec4(position, 1)), 1);
})";
inline constexpr char kDepthFragment[] = "void main() {}";

inline constexpr char kSurfaceVertex[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normalIn;
layout(location = 2) in vec2 uvIn;
layout(location = 3) in vec4 colorIn;
uniform mat4 viewProjection;
centroid out vec3 world;
centroid out vec3 normal;
out vec2 uv;
centroid out vec4 color;
flat out vec4 emission;  // a: smoothness
flat out vec4 rim;
flat out vec4 traits;  // metallic, rim width, lit, minimum light
void main() {
  ReadInstance();
  world = InWorld(vec4(position, 1));
  // Without shear, the inverse transposed matrix equals the matrix divided by its squared scale.
  vec4 x = Instance(0), y = Instance(1), z = Instance(2);
  vec3 scale = x.xyz * x.xyz + y.xyz * y.xyz + z.xyz * z.xyz;
  normal = InWorld(vec4(normalIn / max(scale, 1e-12), 0));
  vec4 picture = Instance(6);
  uv = uvIn * picture.xy + picture.zw;
  color = vec4(pow(colorIn.rgb, vec3(2.2)), colorIn.a) * Instance(3);
  emission = Instance(4);
  rim = Instance(5);
  traits = Instance(7);
  gl_Position = viewProjection * vec4(world, 1);
})";

// The light of the sky from each direction, and the fog between the camera and a surface.
inline constexpr char kAir[] = R"(
uniform vec3 skyTop, skyHorizon, skyGround, toSun, sunColor;
uniform vec4 fogColor;  // a: whether there is fog
uniform vec2 fogRange;
// In software, pow takes as long as twenty multiplications.
float Fifth(float x) { return x * x * (x * x) * x; }
vec3 Sky(vec3 way) {
  vec3 sky = mix(skyHorizon, skyTop, sqrt(clamp(way.y, 0.0, 1.0)));
  float glow = Fifth(max(dot(way, toSun), 0.0)), core = Fifth(glow * glow * glow) * glow;
  sky += sunColor * (0.035 * glow + 0.1 * core);
  return mix(skyGround, sky, smoothstep(-0.2, 0.0, way.y));
}
vec3 ThroughAir(vec3 color, vec3 way, float distance) {
  float t = clamp((distance - fogRange.x) / (fogRange.y - fogRange.x), 0.0, 1.0);
  float amount = fogColor.a * (1.0 - exp(-3.0 * t)) / 0.9502;
  vec3 air = fogColor.rgb + sunColor * 0.05 * Fifth(max(dot(way, toSun), 0.0));
  return mix(color, air, amount);
}
)";

// FINE is defined only at the highest graphics quality. Its effects need a GPU, because software rendering is too slow
// for them.
inline constexpr char kSurfaceFragment[] = R"(
centroid in vec3 world;
centroid in vec3 normal;
in vec2 uv;
centroid in vec4 color;
flat in vec4 emission;
flat in vec4 rim;
flat in vec4 traits;
uniform sampler2D picture, smoothnessPicture, occlusion;
uniform sampler2DArrayShadow shadows;
uniform mat4 shadowPlaces[2];
uniform vec4 shadowTexels;  // size of a texel for each cascade in metres, and the shadow distance
uniform vec3 eye, eyeForward, toFill, fillLight;
uniform float ambientPower;
uniform int lampCount;
uniform vec4 lampPlaces[4];  // w: 1 / (range * range)
uniform vec3 lampLights[4];
out vec4 result;

#ifdef FINE
// The occlusion map has half the resolution. It also stores each texel's distance, so that near objects do not darken
// the background around them.
float Openness(float ahead) {
  vec2 at = gl_FragCoord.xy * 0.5 - 0.5, base = floor(at), part = at - base;
  ivec2 last = textureSize(occlusion, 0) - 1;
  float sum = 0.0, weights = 0.0;
  for (int i = 0; i < 4; ++i) {
    ivec2 corner = ivec2(i & 1, i >> 1);
    vec2 texel = texelFetch(occlusion, clamp(ivec2(base) + corner, ivec2(0), last), 0).rg;
    vec2 near = mix(1.0 - part, part, vec2(corner));
    float weight = near.x * near.y / (0.005 + abs(texel.g - ahead) / ahead) + 1e-5;
    sum += weight * texel.r;
    weights += weight;
  }
  return sum / weights;
}

float ShadowAt(int step, vec3 point) {
  vec3 at = (shadowPlaces[step] * vec4(point, 1)).xyz;
  // Nine bilinear samples give a 5 x 5 tent filter.
  vec2 size = vec2(textureSize(shadows, 0).xy);
  vec2 texel = at.xy * size + 0.5, base = floor(texel), part = texel - base;
  base = (base - 0.5) / size;
  vec2 w0 = 4.0 - 3.0 * part, w1 = vec2(7.0), w2 = 1.0 + 3.0 * part;
  vec2 o0 = (3.0 - 2.0 * part) / w0 - 2.0, o1 = (3.0 + part) / w1, o2 = part / w2 + 2.0;
  vec3 wx = vec3(w0.x, w1.x, w2.x), wy = vec3(w0.y, w1.y, w2.y);
  vec3 ox = vec3(o0.x, o1.x, o2.x) / size.x, oy = vec3(o0.y, o1.y, o2.y) / size.y;
  float sum = 0.0;
  for (int y = 0; y < 3; ++y) {
    float row = 0.0;
    for (int x = 0; x < 3; ++x) row += wx[x] * texture(shadows, vec4(base + vec2(ox[x], oy[y]), step, at.z));
    sum += wy[y] * row;
  }
  return sum / 144.0;
}

#else
float Openness(float ahead) { return 1.0; }
float ShadowAt(int step, vec3 point) {
  vec3 at = (shadowPlaces[step] * vec4(point, 1)).xyz;
  // Four bilinear samples give a 3 x 3 tent filter.
  vec2 size = vec2(textureSize(shadows, 0).xy);
  vec2 texel = at.xy * size + 0.5, base = floor(texel), part = texel - base;
  vec2 w0 = 3.0 - 2.0 * part, w1 = 1.0 + 2.0 * part;
  vec2 low = (base - 1.5 + (2.0 - part) / w0) / size, high = (base + 0.5 + part / w1) / size;
  return (w0.y * (w0.x * texture(shadows, vec4(low, step, at.z)) + w1.x * texture(shadows, vec4(high.x, low.y, step, at.z))) +
          w1.y * (w0.x * texture(shadows, vec4(low.x, high.y, step, at.z)) + w1.x * texture(shadows, vec4(high, step, at.z)))) / 16.0;
}
#endif

float SunReaches(vec3 n, float facing) {
  float ahead = dot(world - eye, eyeForward);
  float fade = clamp((shadowTexels.z - ahead) / (0.1 * shadowTexels.z), 0.0, 1.0);
  vec3 lift = n * (1.5 - facing) * 1.5;
  vec3 nearPlace = abs((shadowPlaces[0] * vec4(world, 1)).xyz - 0.5);
  float toFar = clamp((max(nearPlace.x, nearPlace.y) - 0.42) / 0.06, 0.0, 1.0);
#ifdef FINE
  float reaches = 0.0;
  if (toFar < 1.0) reaches += (1.0 - toFar) * ShadowAt(0, world + lift * shadowTexels.x);
  if (toFar > 0.0) reaches += toFar * ShadowAt(1, world + lift * shadowTexels.y);
#else
  int step = toFar < 1.0 ? 0 : 1;
  float reaches = ShadowAt(step, world + lift * shadowTexels[step]);
#endif
  return mix(1.0, reaches, fade);
}

// The light wraps around surfaces a little, so that a flash close to a wall or the ground still lights it.
vec3 FromLamps(vec3 n) {
  vec3 sum = vec3(0);
  for (int i = 0; i < lampCount; ++i) {
    vec3 to = lampPlaces[i].xyz - world;
    float square = dot(to, to) + 1e-4, part = square * lampPlaces[i].w, left = max(1.0 - part, 0.0);
    sum += lampLights[i] * (left * left / (1.0 + 4.0 * part) * max(dot(n, to) * inversesqrt(square) * 0.75 + 0.25, 0.0));
  }
  return sum;
}

// The fraction of the sky's light that a surface reflects, approximated for all directions at once.
vec3 Mirrored(vec3 f0, float roughness, float facing) {
  vec4 r = roughness * vec4(-1, -0.0275, -0.572, 0.022) + vec4(1, 0.0425, 1.04, -0.04);
  float a = min(r.x * r.x, exp2(-9.28 * facing)) * r.x + r.y;
  vec2 ab = vec2(-1.04, 1.04) * a + r.zw;
  return f0 * ab.x + ab.y;
}

void main() {
  // Read the shadow first, while few registers are in use: the GPU can then run more pixels in parallel.
  vec3 n = normalize(gl_FrontFacing ? normal : -normal);
  float facing = dot(n, toSun);
  float reaches = traits.z > 0.5 && facing > 0.0 ? SunReaches(n, facing) : 0.0;

  vec4 texel = texture(picture, uv);
#ifdef FINE
  vec4 base = vec4(pow(texel.rgb, vec3(2.2)), texel.a) * color;
#else
  vec4 base = vec4(texel.rgb * texel.rgb * (0.77 + 0.23 * texel.rgb), texel.a) * color;
#endif
  vec3 away = world - eye;
  float distance = length(away);
  vec3 way = away / distance;
  vec3 light = base.rgb;
  if (traits.z > 0.5) {
    float smoothness = emission.a * texture(smoothnessPicture, uv).r;
    float roughness = clamp(1.0 - smoothness, 0.05, 1.0);
    vec3 f0 = mix(vec3(0.04), base.rgb, traits.x);
    vec3 diffuse = base.rgb * (1.0 - traits.x);
    float open = Openness(dot(away, eyeForward));
    float seen = clamp(-dot(n, way), 0.02, 1.0);

    vec3 fromSky = mix(skyGround, mix(skyHorizon, skyTop, 0.25), n.y * 0.5 + 0.5) * ambientPower;
    vec3 mirror = reflect(way, n);
    vec3 fromMirror = mix(skyGround, skyHorizon, smoothstep(-0.6, 0.6, mirror.y));
#ifdef FINE
    fromMirror = mix(Sky(mirror), fromMirror, roughness);
#endif
    light = (diffuse * fromSky + Mirrored(f0, roughness, seen) * fromMirror * ambientPower * min(1.0, open * 1.2)) * open;

    if (reaches > 0.0) {
      vec3 halfway = normalize(toSun - way);
      float r2 = roughness * roughness, nh = clamp(dot(n, halfway), 0.0, 1.0), lh = max(dot(toSun, halfway), 0.1);
      float d = nh * nh * (r2 * r2 - 1.0) + 1.00001;
      float shine = r2 * r2 / (4.0 * d * d * lh * lh * (roughness + 0.5));
      light += (diffuse + f0 * min(shine, 30.0)) * sunColor * facing * reaches;
    }
    light += base.rgb * FromLamps(n);
    float filled = max(dot(n, toFill), 0.0), sheen = Fifth(max(dot(mirror, toFill), 0.0));
    light += fillLight * (base.rgb * filled * filled + f0 * sheen * smoothness * 2.0);
    // The minimum light is brighter where the surface faces the camera or the sky, so that its shape stays visible.
    light = max(light, base.rgb * traits.w * (0.3 + 0.45 * seen + 0.25 * n.y));
    float edge = smoothstep(1.0 - clamp(rim.a > 0.0 ? traits.y : 0.0, 0.01, 0.95), 1.0, 1.0 - seen);
    light += rim.rgb * rim.a * edge;
  }
  light += emission.rgb;
  result = vec4(ThroughAir(light, way, distance), base.a);
})";

// The surface shaders for the lowest quality, which are also used in software. There, every calculation costs time at
// every pixel, even behind an `if`. So the vertex shader computes everything that changes slowly. There is one point
// light and one shadow map.
inline constexpr char kPlainSurfaceVertex[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normalIn;
layout(location = 2) in vec2 uvIn;
layout(location = 3) in vec4 colorIn;
uniform mat4 viewProjection, shadowPlaces[2];
uniform vec4 shadowTexels;
uniform vec3 eye, toFill, fillLight;
uniform float ambientPower;
out vec3 world, normal, inShadow;
out vec2 uv;
out vec4 color;
out vec4 ambient;        // a: minimum light
flat out vec4 emission;  // a: 1 if lit
flat out vec4 rim;       // a: 1 / width
flat out vec3 gloss;     // metallic, and the height and sharpness of the sun's highlight
void main() {
  ReadInstance();
  world = InWorld(vec4(position, 1));
  vec4 x = Instance(0), y = Instance(1), z = Instance(2), picture = Instance(6), traits = Instance(7);
  normal = normalize(InWorld(vec4(normalIn / max(x.xyz * x.xyz + y.xyz * y.xyz + z.xyz * z.xyz, 1e-12), 0)));
  uv = uvIn * picture.xy + picture.zw;
  color = vec4(pow(colorIn.rgb, vec3(2.2)), colorIn.a) * Instance(3);
  float lift = (1.5 - dot(normal, toSun)) * 1.5 * shadowTexels.x;
  inShadow = (shadowPlaces[0] * vec4(world + normal * lift, 1)).xyz;
  float seen = max(dot(normal, normalize(eye - world)), 0.0);
  ambient.rgb = mix(skyGround, mix(skyHorizon, skyTop, 0.25), normal.y * 0.5 + 0.5) * ambientPower;
  float filled = max(dot(normal, toFill), 0.0);
  ambient.rgb += fillLight * (filled * filled);
  ambient.a = traits.w * (0.3 + 0.45 * seen + 0.25 * normal.y);
  emission = vec4(Instance(4).rgb, traits.z);
  rim = vec4(Instance(5).rgb * Instance(5).a, 1.0 / clamp(traits.y, 0.01, 0.95));
  float roughness = clamp(1.0 - Instance(4).a, 0.2, 1.0), r4 = roughness * roughness * roughness * roughness;
  gloss = vec3(traits.x, r4 / (3.0 * (roughness + 0.5)), r4 - 1.0);
  gl_Position = viewProjection * vec4(world, 1);
})";
inline constexpr char kPlainSurfaceFragment[] = R"(
in vec3 world, normal, inShadow;
in vec2 uv;
in vec4 color, ambient;
flat in vec4 emission, rim;
flat in vec3 gloss;
uniform sampler2D picture;
uniform sampler2DArrayShadow shadows;
uniform vec3 eye, lampLights[1];
uniform vec4 lampPlaces[1];
out vec4 result;
void main() {
  vec4 texel = texture(picture, uv);
  vec4 base = vec4(texel.rgb * texel.rgb * (0.77 + 0.23 * texel.rgb), texel.a) * color;
  vec3 toEye = eye - world;
  float square = dot(toEye, toEye), near = inversesqrt(square);
  toEye *= near;

  vec3 off = abs(inShadow - 0.5);
  float reaches = max(texture(shadows, vec4(inShadow.xy, 0, inShadow.z)), step(0.5, max(max(off.x, off.y), off.z)));
  vec3 sun = sunColor * (max(dot(normal, toSun), 0.0) * reaches), halfway = toSun + toEye;
  float nh = dot(normal, halfway), d = min(nh * nh / (dot(halfway, halfway) * dot(normal, normal)), 1.0) * gloss.z + 1.0;
  float glint = min(gloss.y / (d * d), 30.0);

  vec3 toLamp = lampPlaces[0].xyz - world;
  float lampSquare = dot(toLamp, toLamp) + 1e-4, left = max(1.0 - lampSquare * lampPlaces[0].w, 0.0);
  float lamp = left * left * left * left * max(dot(normal, toLamp) * inversesqrt(lampSquare) * 0.6 + 0.2, 0.0);

  vec3 falls = max(ambient.rgb + sun * mix(1.0, glint, gloss.x) + lampLights[0] * lamp, ambient.a);
  float edge = clamp(1.0 - dot(normal, toEye) * rim.a, 0.0, 1.0);
  vec3 light = base.rgb * falls + 0.035 * (ambient.rgb + sun * glint) + rim.rgb * (edge * edge);
  light = mix(base.rgb, light, emission.a) + emission.rgb;
  float far = clamp((square * near - fogRange.x) / (fogRange.y - fogRange.x), 0.0, 1.0), clear = 1.0 - far;
  result = vec4(mix(light, fogColor.rgb, fogColor.a * (1.0 - clear * clear * clear)), base.a);
})";

// The shaders for particles, decals and lens flares. Nearly everything is computed in the vertex shader. Some inputs
// have another meaning than for surfaces. In the texture, red and green are the slope of the surface, and blue is its
// brightness. In a vertex's normal, x and y are the direction to the sun along the texture's axes, and z is the glow.
// In the instance, the rim is replaced by (crispness, height of the ground fade, 1 for "Multiply"). The vertex shader
// returns the light from sky and glow in `steady`, the light from the sun in `sunny`, and the direction to the sun in
// `sunWay`.
inline constexpr char kParticleVertex[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normalIn;
layout(location = 2) in vec2 uvIn;
layout(location = 3) in vec4 colorIn;
uniform mat4 viewProjection;
uniform vec3 eye;
uniform float ambientPower;
out vec3 uv;  // xy: texture coordinates; z: opacity from the ground fade, 0 at the ground and 1 above its height
flat out vec4 steady;  // a: opacity
flat out vec4 sunny;   // a: crispness, see ParticleSystem
flat out vec4 sunWay;  // w: 1 for materials with "Multiply", otherwise 0
void main() {
  ReadInstance();
  vec3 world = InWorld(vec4(position, 1)), away = world - eye;
  vec4 picture = Instance(6), traits = Instance(5), color = vec4(pow(colorIn.rgb, vec3(2.2)), colorIn.a) * Instance(3);
  float lit = Instance(7).z, distance = length(away);
  vec3 air = ThroughAir(vec3(0), away / distance, distance), clear = ThroughAir(vec3(1), away / distance, distance) - air;
  vec3 fromSky = mix(skyGround, mix(skyHorizon, skyTop, 0.3), 0.7) * ambientPower;
  uv = vec3(uvIn * picture.xy + picture.zw, traits.y > 0.0 ? position.y / traits.y : 1.0);
  steady = lit > 0.5 ? vec4(color.rgb * (fromSky + normalIn.z) * clear + air, color.a)
                     : vec4(color.rgb * normalIn.z, color.a * clear.g);
  sunny = vec4(color.rgb * sunColor * clear * lit * 0.6, traits.x);
  sunWay = vec4(normalIn.xy, -dot(toSun, away) / distance, traits.z);
  gl_Position = viewProjection * vec4(world, 1);
})";
inline constexpr char kParticleFragment[] = R"(
in vec3 uv;
flat in vec4 steady, sunny, sunWay;
uniform sampler2D picture;
out vec4 result;
void main() {
  vec4 texel = texture(picture, uv.xy);
  vec2 slope = texel.rg * 2.0 - 1.0;
  float facing = dot(slope, sunWay.xy) + (1.0 - 0.6 * dot(slope, slope)) * sunWay.z * 0.5;
  vec3 light = (steady.rgb + sunny.rgb * smoothstep(-0.5, 0.9, facing)) * texel.b * texel.b;
  float cover = mix(texel.a * steady.a, smoothstep(0.0, 0.3, texel.a + steady.a - 1.0), sunny.a) * clamp(uv.z, 0.0, 1.0);
  result = vec4(light * mix(1.0, cover, sunWay.w), cover);
})";

inline constexpr char kOutlineVertex[] = R"(
layout(location = 0) in vec3 position;
uniform mat4 viewProjection;
uniform vec2 shift;
void main() {
  ReadInstance();
  gl_Position = viewProjection * vec4(InWorld(vec4(position, 1)), 1);
  gl_Position.xy += shift * gl_Position.w;
})";
inline constexpr char kOutlineFragment[] = R"(
uniform vec3 color;
out vec4 result;
void main() { result = vec4(color * 2.0, 1); })";

// One triangle that covers the whole image.
inline constexpr char kWholeVertex[] = R"(
out vec2 uv;
uniform float flip;  // -1 turns the image upside down
void main() {
  uv = vec2(gl_VertexID == 1 ? 2 : 0, gl_VertexID == 2 ? 2 : 0);
  gl_Position = vec4(uv * 2.0 - 1.0, 1, 1);
  if (flip < 0.0) gl_Position.y = -gl_Position.y;
})";

inline constexpr char kSkyFragment[] = R"(
in vec2 uv;
uniform vec3 corner, across, up;  // from the camera to the lower left corner of the view, and along its sides
out vec4 result;
float Noise(vec2 p) {
  vec2 cell = floor(p), part = p - cell;
  part = part * part * (3.0 - 2.0 * part);
#ifdef PLAIN
  vec4 at = fract((cell.xxxx + vec4(0, 1, 0, 1)) * 0.1031 + (cell.yyyy + vec4(0, 0, 1, 1)) * 0.3719);
  at *= at + 33.33;
  at = fract(at * at * 2.0);
#else
  vec4 at = fract(sin(vec4(dot(cell, vec2(127.1, 311.7)), dot(cell + vec2(1, 0), vec2(127.1, 311.7)),
                           dot(cell + vec2(0, 1), vec2(127.1, 311.7)), dot(cell + vec2(1, 1), vec2(127.1, 311.7)))) * 43758.5453);
#endif
  return mix(mix(at.x, at.y, part.x), mix(at.z, at.w, part.x), part.y);
}
void main() {
  vec3 way = normalize(corner + across * uv.x + up * uv.y);
  vec3 light = Sky(way);
  if (way.y > 0.0) {
    // Thin high clouds, brighter towards the sun.
    vec2 at = way.xz / (way.y + 0.12) * 1.1;
    float cloud = 0.0, weight = 0.5;
#ifdef PLAIN
    const int kLayers = 3;
    cloud = 0.045;  // the average of the two finest layers, which are left out here
#else
    const int kLayers = 5;
#endif
    for (int i = 0; i < kLayers; ++i) {
      cloud += weight * Noise(at);
      at = mat2(1.6, 1.2, -1.2, 1.6) * at + 3.1;
      weight *= 0.5;
    }
    cloud = smoothstep(0.4, 0.75, cloud) * smoothstep(0.02, 0.2, way.y);
    float toward = max(dot(way, toSun), 0.0);
    light = mix(light, skyHorizon * 1.1 + sunColor * (0.12 + 0.25 * Fifth(toward) * toward * toward * toward), cloud * 0.75);
  }
  light += sunColor * 12.0 * smoothstep(0.9996, 0.9999, dot(way, toSun));
  // The fog hides the horizon and thins out above.
  vec3 hazy = ThroughAir(light, way, fogRange.y);
  result = vec4(mix(hazy, light, smoothstep(0.0, 0.22, way.y)), 1);
})";

// Combines a pixel's samples. Bright samples have less weight, which also smooths the edges of lamps.
inline constexpr char kResolveFragment[] = R"(
uniform sampler2DMS picture;
uniform int samples;
out vec4 result;
void main() {
  vec4 sum = vec4(0);
  float weights = 0.0, covered = 0.0;
  for (int i = 0; i < samples; ++i) {
    vec4 light = texelFetch(picture, ivec2(gl_FragCoord.xy), i);
    float weight = 1.0 / (1.0 + max(max(light.r, light.g), light.b));
    sum += light * weight;
    weights += weight;
    covered += light.a;
  }
  result = vec4(sum.rgb / weights, covered / float(samples));
})";

// Ambient occlusion: how much sky light reaches each point. Nearby surfaces in the depth map block it.
inline constexpr char kOcclusionFragment[] = R"(
in vec2 uv;
uniform sampler2D depths;
uniform vec4 lens;  // tangents of half the field of view, near and far plane
uniform vec2 pictureSize;
out float result;
vec3 PointAt(vec2 at) {
  float depth = texture(depths, at).r * 2.0 - 1.0;
  float z = 2.0 * lens.z * lens.w / (lens.w + lens.z - depth * (lens.w - lens.z));
  return vec3((at * 2.0 - 1.0) * lens.xy * z, z);
}
void main() {
  vec3 point = PointAt(uv);
  if (point.z > 120.0) { result = 1.0; return; }
  vec2 texel = 1.0 / pictureSize;
  vec3 right = PointAt(uv + vec2(texel.x, 0)) - point, left = point - PointAt(uv - vec2(texel.x, 0));
  vec3 above = PointAt(uv + vec2(0, texel.y)) - point, below = point - PointAt(uv - vec2(0, texel.y));
  vec3 n = normalize(cross(abs(above.z) < abs(below.z) ? above : below, abs(right.z) < abs(left.z) ? right : left));
  const float kRadius = 0.9;
  const int kSamples = 12;
  vec2 reach = min(kRadius / (point.z * lens.xy) * 0.5, vec2(0.25));
  ivec2 at = ivec2(gl_FragCoord.xy) & 3;
  float turn = float((at.x * 5 + at.y * 7 + at.x * at.y * 3) & 15) * 0.3927;
  float closed = 0.0;
  for (int i = 0; i < kSamples; ++i) {
    float part = (float(i) + 0.5) / float(kSamples), angle = turn + float(i) * 2.39996;
    vec3 to = PointAt(uv + vec2(cos(angle), sin(angle)) * part * reach) - point;
    float square = dot(to, to);
    float weight = max(1.0 - square / (kRadius * kRadius), 0.0);
    closed += weight * max(dot(to, n) - 0.01 * point.z * 0.25 - 0.005, 0.0) * inversesqrt(square + 0.0005);
  }
  result = clamp(1.0 - closed * 2.2 / float(kSamples), 0.0, 1.0);
  result *= result;
})";
inline constexpr char kSmoothFragment[] = R"(
in vec2 uv;
uniform sampler2D picture, depths;
uniform vec4 lens;
uniform vec2 pictureSize;
out vec2 result;
float Ahead(vec2 at) {
  float depth = texture(depths, at).r * 2.0 - 1.0;
  return 2.0 * lens.z * lens.w / (lens.w + lens.z - depth * (lens.w - lens.z));
}
void main() {
  float here = Ahead(uv), sum = 0.0, weights = 0.0;
  for (int y = 0; y < 4; ++y) {
    for (int x = 0; x < 4; ++x) {
      vec2 at = uv + (vec2(x, y) - 1.5) / pictureSize;
      float weight = max(0.001, 1.0 - abs(Ahead(at) - here) / (0.03 * here));
      sum += weight * texture(picture, at).r;
      weights += weight;
    }
  }
  result = vec2(sum / weights, here);
})";

// Bloom around bright areas: the image is reduced several times, and the copies are added up on the way back.
inline constexpr char kShrinkFragment[] = R"(
in vec2 uv;
uniform sampler2D picture;
uniform vec2 pictureSize;
uniform float threshold;
out vec4 result;
vec3 At(vec2 offset) {
  vec3 light = texture(picture, uv + offset / pictureSize).rgb;
  float brightest = max(max(light.r, light.g), light.b);
  return light * max(brightest - threshold, 0.0) / max(brightest, 1e-4);
}
void main() {
  vec3 sum = At(vec2(0)) * 4.0 + At(vec2(-1, -1)) + At(vec2(1, -1)) + At(vec2(-1, 1)) + At(vec2(1, 1));
  result = vec4(min(sum / 8.0, 20.0), 1);
})";
inline constexpr char kGrowFragment[] = R"(
in vec2 uv;
uniform sampler2D picture;
uniform vec2 pictureSize;
out vec4 result;
vec3 At(float x, float y) { return texture(picture, uv + vec2(x, y) / pictureSize).rgb; }
void main() {
  result = vec4((At(-1, 0) + At(1, 0) + At(0, -1) + At(0, 1) + 2.0 * (At(-0.5, -0.5) + At(0.5, -0.5) + At(-0.5, 0.5) + At(0.5, 0.5))) / 12.0, 1);
})";

// Converts linear light to the colours of the screen.
inline constexpr char kFinishFragment[] = R"(
in vec2 uv;
uniform sampler2D picture, glow;
uniform float exposure, vignette, glowPower;
uniform mat4 colorFilter;
out vec4 result;
// Filmic tone mapping: bright light loses its colour gradually and does not clip.
vec3 Film(vec3 light) {
  vec3 v = mat3(0.59719, 0.07600, 0.02840, 0.35458, 0.90834, 0.13383, 0.04823, 0.01566, 0.83777) * light;
  v = (v * (v + 0.0245786) - 0.000090537) / (v * (0.983729 * v + 0.4329510) + 0.238081);
  return clamp(mat3(1.60475, -0.10208, -0.00327, -0.53108, 1.10813, -0.07276, -0.07367, -0.00605, 1.07602) * v, 0.0, 1.0);
}
void main() {
  vec4 texel = texture(picture, uv);
#ifndef PLAIN
  texel.rgb += texture(glow, uv).rgb * glowPower;
#endif
  vec3 light = texel.rgb * exposure;
  vec2 from = uv - 0.5;
  light *= 1.0 - vignette * dot(from, from);
  vec3 shown = Film(light);
  float grey = dot(shown, vec3(0.2126, 0.7152, 0.0722));
  shown = max(mat3(colorFilter) * clamp(mix(vec3(grey), shown, 1.15), 0.0, 1.0), 0.0);
#ifdef FINE
  vec3 curved = 1.055 * pow(shown, vec3(1.0 / 2.4)) - 0.055;
#else
  vec3 root = sqrt(shown), fourth = sqrt(root);
  vec3 curved = 0.662003 * root + 0.684122 * fourth - 0.323584 * sqrt(fourth) - 0.022541 * shown;
#endif
  shown = mix(shown * 12.92, curved, step(0.0031308, shown));
  // Dithering by half a colour step hides the bands of a smooth sky.
  float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
  result = vec4(shown + (noise - 0.5) / 255.0, texel.a);
})";

inline constexpr char kStretchFragment[] = R"(
in vec2 uv;
uniform sampler2D picture;
out vec4 result;
void main() { result = texture(picture, uv); })";

}  // namespace engine::shaders
