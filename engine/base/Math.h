#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>
#include <string>
#include <string_view>

namespace engine {

inline constexpr float kPi = std::numbers::pi_v<float>;
inline constexpr float kDegToRad = kPi / 180.0f;
inline constexpr float kRadToDeg = 180.0f / kPi;

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(float s) const { return {x * s, y * s}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator/(float s) const { return {x / s, y / s}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  constexpr Vec2& operator*=(float s) { return *this = *this * s; }
  constexpr bool operator==(const Vec2&) const = default;

  constexpr float SqrLength() const { return x * x + y * y; }
  float Length() const { return std::sqrt(SqrLength()); }
  Vec2 Normalized() const;       // zero if the length is at most 1e-5
  std::string ToString() const;  // "(1.00, 2.00)"
};

struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3 operator+(const Vec3& o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(const Vec3& o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator-() const { return {-x, -y, -z}; }
  constexpr Vec3 operator*(float s) const { return {x * s, y * s, z * s}; }
  constexpr Vec3 operator*(const Vec3& o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vec3 operator/(float s) const { return {x / s, y / s, z / s}; }
  constexpr Vec3& operator+=(const Vec3& o) { return *this = *this + o; }
  constexpr Vec3& operator-=(const Vec3& o) { return *this = *this - o; }
  constexpr Vec3& operator*=(float s) { return *this = *this * s; }
  constexpr bool operator==(const Vec3&) const = default;

  constexpr float SqrLength() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(SqrLength()); }
  Vec3 Normalized() const;       // zero if the length is at most 1e-5
  std::string ToString() const;  // "(1.00, 2.00, 3.00)"

  static constexpr Vec3 Up() { return {0, 1, 0}; }
  static constexpr Vec3 Right() { return {1, 0, 0}; }
  static constexpr Vec3 Forward() { return {0, 0, 1}; }
  static constexpr Vec3 One() { return {1, 1, 1}; }
};

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;

  constexpr Vec4 operator+(const Vec4& o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
  constexpr Vec4 operator-(const Vec4& o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
  constexpr Vec4 operator*(float s) const { return {x * s, y * s, z * s, w * s}; }
  constexpr bool operator==(const Vec4&) const = default;
  std::string ToString() const;
};

constexpr float Dot(Vec2 a, Vec2 b) {
  return a.x * b.x + a.y * b.y;
}
constexpr float Dot(const Vec3& a, const Vec3& b) {
  return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr Vec3 Cross(const Vec3& a, const Vec3& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(const Vec3& a, const Vec3& b) {
  return (a - b).Length();
}
inline float Distance(Vec2 a, Vec2 b) {
  return (a - b).Length();
}
// The angle between two directions in degrees, 0..180. Returns 0 if one of them has no length.
float Angle(const Vec3& from, const Vec3& to);
// The angle between two directions in degrees, with the sign of the rotation around `axis`.
float SignedAngle(const Vec3& from, const Vec3& to, const Vec3& axis);
Vec3 Project(const Vec3& vector, const Vec3& onNormal);
Vec3 ProjectOnPlane(const Vec3& vector, const Vec3& planeNormal);
Vec3 ClampLength(const Vec3& vector, float maxLength);

// A rotation. Euler angles are in degrees, applied in the order z, x, y, and returned within 0..360.
struct Quat {
  float x = 0, y = 0, z = 0, w = 1;

  // First rotates by `o`, then by this.
  constexpr Quat operator*(const Quat& o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
            w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
  }
  Vec3 operator*(const Vec3& v) const;
  constexpr bool operator==(const Quat&) const = default;

  constexpr Quat Inverse() const { return {-x, -y, -z, w}; }
  Quat Normalized() const;  // identity if the length is 0
  Vec3 EulerAngles() const;
  void ToAngleAxis(float& degrees, Vec3& axis) const;
  std::string ToString() const;

  static Quat Euler(const Vec3& degrees);
  static Quat Euler(float x, float y, float z) { return Euler(Vec3{x, y, z}); }
  static Quat AngleAxis(float degrees, const Vec3& axis);
  static Quat FromTo(const Vec3& from, const Vec3& to);
  // Rotates +z to `forward` and +y towards `up`. Returns identity if `forward` has no length.
  static Quat Look(const Vec3& forward, const Vec3& up = Vec3::Up());
};

constexpr float Dot(const Quat& a, const Quat& b) {
  return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
float Angle(const Quat& a, const Quat& b);
Quat Lerp(const Quat& a, const Quat& b, float t);  // takes the shorter way and normalises; t is clamped to 0..1
Quat Slerp(const Quat& a, const Quat& b, float t);
Quat RotateTowards(const Quat& from, const Quat& to, float maxDegrees);

// Column vectors: m[row][column], and (a * b) applies b first.
struct Mat4 {
  float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

  Mat4 operator*(const Mat4& o) const;
  Vec4 operator*(const Vec4& v) const;
  bool operator==(const Mat4&) const = default;
  Vec3 TransformPoint(const Vec3& point) const;    // divides by the resulting w
  Vec3 TransformVector(const Vec3& vector) const;  // without the translation
  Mat4 Inverse() const;                            // all zero if it is not invertible
  Mat4 Transposed() const;
  Vec3 Position() const { return {m[0][3], m[1][3], m[2][3]}; }
  Quat Rotation() const;
  Vec3 LossyScale() const;

  static Mat4 TRS(const Vec3& position, const Quat& rotation, const Vec3& scale);
  // Projects to OpenGL clip space. The camera looks along its +z axis.
  static Mat4 Perspective(float verticalFovDegrees, float aspect, float nearPlane, float farPlane);
  static Mat4 Orthographic(float left, float right, float bottom, float top, float nearPlane, float farPlane);
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Color operator*(float s) const { return {r * s, g * s, b * s, a * s}; }
  constexpr bool operator==(const Color&) const = default;
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  uint32_t ToBytes() const;   // red in the lowest byte, the format of pixels and vertices
  std::string ToHex() const;  // "RRGGBBAA"
  std::string ToString() const;

  static constexpr Color FromBytes(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) {
    return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
  }
  // Accepts "#RGB", "#RRGGBB", "#RRGGBBAA", with or without "#", or an English colour name. If it returns false,
  // `color` is unchanged.
  static bool Parse(std::string_view text, Color& color);
};

// Multiplies a colour from ToBytes by another colour.
constexpr uint32_t Tinted(uint32_t bytes, const Color& tint) {
  const auto part = [bytes](int shift, float factor) {
    const float value = static_cast<float>(bytes >> shift & 255) * factor + 0.5f;
    return static_cast<uint32_t>(value < 255 ? value : 255.0f) << shift;
  };
  return part(0, tint.r) | part(8, tint.g) | part(16, tint.b) | part(24, tint.a);
}

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr bool operator==(const Rect&) const = default;
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr Vec2 Size() const { return {width, height}; }
};

struct Bounds {
  Vec3 center, extents;

  Vec3 Min() const { return center - extents; }
  Vec3 Max() const { return center + extents; }
  bool Contains(const Vec3& point) const;
  void Encapsulate(const Vec3& point);
  void Encapsulate(const Bounds& other);
  Bounds Transformed(const Mat4& place) const;  // the bounding box of the transformed box
  bool operator==(const Bounds&) const = default;
};

struct Ray {
  Vec3 origin, direction{0, 0, 1};
  Vec3 At(float distance) const { return origin + direction * distance; }
};

constexpr float Clamp(float v, float low, float high) {
  return v < low ? low : v > high ? high : v;
}
constexpr int Clamp(int v, int low, int high) {
  return v < low ? low : v > high ? high : v;
}
constexpr float Clamp01(float v) {
  return Clamp(v, 0.0f, 1.0f);
}
// Lerp clamps t to 0..1.
constexpr float Lerp(float a, float b, float t) {
  return a + (b - a) * Clamp01(t);
}
constexpr float LerpUnclamped(float a, float b, float t) {
  return a + (b - a) * t;
}
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) {
  return a + (b - a) * Clamp01(t);
}
constexpr Vec3 Lerp(const Vec3& a, const Vec3& b, float t) {
  return a + (b - a) * Clamp01(t);
}
Color Lerp(const Color& a, const Color& b, float t);
Vec3 Slerp(const Vec3& a, const Vec3& b, float t);
float InverseLerp(float a, float b, float v);  // clamped to 0..1; returns 0 if a equals b
float SmoothStep(float a, float b, float t);
float MoveTowards(float current, float target, float maxDelta);
Vec3 MoveTowards(const Vec3& current, const Vec3& target, float maxDelta);
float Repeat(float t, float length);  // the remainder of t / length, never negative
float PingPong(float t, float length);
// DeltaAngle, LerpAngle and MoveTowardsAngle take angles in degrees, and always turn in the shorter direction.
float DeltaAngle(float current, float target);
float LerpAngle(float a, float b, float t);
float MoveTowardsAngle(float current, float target, float maxDelta);
// Whether the difference is less than max(1e-6 * max(|a|, |b|), 8 * the smallest subnormal).
bool Approximately(float a, float b);
// Rounds to the nearest integer, halves to the even neighbour.
float Round(float v);
int RoundToInt(float v);
int FloorToInt(float v);
int CeilToInt(float v);
// Moves smoothly towards the target, like a critically damped spring, in about smoothTime seconds and without
// overshooting. The caller keeps `velocity` between the calls.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime);
float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime);
Vec3 SmoothDamp(const Vec3& current, const Vec3& target, Vec3& velocity, float smoothTime, float maxSpeed,
                float deltaTime);

// The hash function for names of animator parameters, settings and states.
int StringHash(std::string_view text);

// The random numbers of the main thread.
class Random {
 public:
  static void Seed(uint32_t seed);
  static int Range(int minInclusive, int maxExclusive);  // minInclusive if the range is empty
  static float Range(float min, float max);
  static float Value();  // 0..1
  static Vec3 InsideUnitSphere();
  static Vec3 OnUnitSphere();
  static Vec2 InsideUnitCircle();
};

}  // namespace engine
