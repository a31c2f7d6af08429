/*
 * Implements the vector, rotation, matrix, colour, box and number functions of the engine, along
 * with its random numbers. Matrices act on column vectors, so the right-hand factor of a product
 * applies first, and the rotations follow the same order. Degenerate input mostly yields a
 * fallback instead of NaN: a vector without direction normalises to Vec3(), which the rotation
 * builders test for before they go on. Angles are in degrees at the interface and in radians
 * inside. The functions keep no state except for the generator behind Random and the velocity that
 * callers of SmoothDamp pass back in on each step.
 */
#include "engine/base/Math.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <limits>
#include <random>

#include "engine/base/Format.h"

namespace engine {

namespace {

constexpr float kMinLength = 1e-5f;  // vectors up to this length have no direction

float ArcCosDegrees(float cosine) {
  // Rounding can push the cosine of two parallel vectors slightly past 1, where acos would return
  // NaN.
  return std::acos(Clamp(cosine, -1.0f, 1.0f)) * kRadToDeg;
}

}  // namespace

// --- vectors

Vec2 Vec2::Normalized() const {
  const float length = Length();
  return length > kMinLength ? *this / length : Vec2();
}
std::string Vec2::ToString() const {
  return Format("({0:F2}, {1:F2})", x, y);
}

Vec3 Vec3::Normalized() const {
  const float length = Length();
  return length > kMinLength ? *this / length : Vec3();
}
std::string Vec3::ToString() const {
  return Format("({0:F2}, {1:F2}, {2:F2})", x, y, z);
}
std::string Vec4::ToString() const {
  return Format("({0:F2}, {1:F2}, {2:F2}, {3:F2})", x, y, z, w);
}

float Angle(const Vec3& from, const Vec3& to) {
  // Takes one root of the product instead of two separate roots. If either vector is almost zero,
  // the angle counts as 0.
  const float lengths = std::sqrt(from.SqrLength() * to.SqrLength());
  return lengths < 1e-15f ? 0 : ArcCosDegrees(Dot(from, to) / lengths);
}

float SignedAngle(const Vec3& from, const Vec3& to, const Vec3& axis) {
  const float angle = Angle(from, to);
  // The sign tells on which side of the axis the cross product lies. From (1, 0, 0) to (0, 1, 0)
  // about (0, 0, 1) gives 90, and the reverse gives -90.
  return Dot(axis, Cross(from, to)) < 0 ? -angle : angle;
}

Vec3 Project(const Vec3& vector, const Vec3& onNormal) {
  // Dividing by the squared length means that onNormal need not have length 1: (3, 4, 0) on (2, 0,
  // 0) gives 6 / 4 = 1.5 times the normal, which is (3, 0, 0).
  const float sqrLength = onNormal.SqrLength();
  return sqrLength < std::numeric_limits<float>::min() ? Vec3() : onNormal * (Dot(vector, onNormal) / sqrLength);
}

Vec3 ProjectOnPlane(const Vec3& vector, const Vec3& planeNormal) {
  return vector - Project(vector, planeNormal);
}

Vec3 ClampLength(const Vec3& vector, float maxLength) {
  // Compares squares, so the root is taken only for a vector that is too long. (3, 4, 0) with a
  // limit of 2 is scaled by 2 / 5 to (1.2, 1.6, 0).
  const float sqrLength = vector.SqrLength();
  return sqrLength > maxLength * maxLength ? vector * (maxLength / std::sqrt(sqrLength)) : vector;
}

Vec3 Slerp(const Vec3& a, const Vec3& b, float t) {
  // Turns the direction and blends the length separately. Halfway from (2, 0, 0) to (0, 4, 0) the
  // result points 45 degrees between them and has length 3.
  t = Clamp01(t);
  const float lengthA = a.Length(), lengthB = b.Length();
  if (lengthA <= kMinLength || lengthB <= kMinLength) return Lerp(a, b, t);
  const Vec3 from = a / lengthA, to = b / lengthB;
  const float cosine = Clamp(Dot(from, to), -1.0f, 1.0f);
  const float length = Lerp(lengthA, lengthB, t);
  // Nearly parallel directions have a cross product too short for an exact axis, and a straight
  // blend hardly differs from the arc.
  if (cosine > 0.9999f) return Lerp(from, to, t).Normalized() * length;
  Vec3 axis = Cross(from, to);
  // A short cross product now means opposite directions, for which any perpendicular axis will do.
  // Up is replaced by Right when `from` is almost vertical, since the cross product with Up would
  // vanish too.
  if (axis.SqrLength() < 1e-10f) axis = Cross(from, std::fabs(from.y) < 0.9f ? Vec3::Up() : Vec3::Right());
  return Quat::AngleAxis(std::acos(cosine) * kRadToDeg * t, axis.Normalized()) * from * length;
}

// --- rotations

Vec3 Quat::operator*(const Vec3& v) const {
  // Gives the same result as q * v * inverse(q) with fewer operations, but only for a quaternion
  // of length 1. The length is not checked here.
  const Vec3 axis{x, y, z};
  const Vec3 twice = Cross(axis, v) * 2.0f;
  return v + twice * w + Cross(axis, twice);
}

Quat Quat::Normalized() const {
  const float length = std::sqrt(Dot(*this, *this));
  return length < std::numeric_limits<float>::epsilon() ? Quat() : Quat{x / length, y / length, z / length, w / length};
}

Vec3 Quat::EulerAngles() const {
  const Quat q = Normalized();
  // In the matrix of the rotation y * x * z, the element m12 is -sin x.
  const float sinX = Clamp(2 * (q.w * q.x - q.y * q.z), -1.0f, 1.0f);
  Vec3 angles;
  // Both arguments of each atan2 below carry the factor cos x. Beyond this limit, at about 89.92
  // degrees, they are too close to zero to give a reliable angle.
  if (std::fabs(sinX) > 0.999999f) {
    // With x at 90 degrees, y and z rotate about the same axis, so y gets the whole angle (gimbal lock).
    angles = {std::copysign(90.0f, sinX), 2 * std::atan2(q.y, q.w) * kRadToDeg, 0};
  } else {
    angles = {std::asin(sinX) * kRadToDeg,
              std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y)) * kRadToDeg,
              std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z)) * kRadToDeg};
  }
  // Brings the results of asin and atan2 into the range from 0 to 360, so -30 becomes 330.
  const auto wrapped = [](float degrees) {
    // Treats rounding errors below zero as 0, not 360.
    if (degrees < 0 && degrees > -1e-4f) return 0.0f;
    return Repeat(degrees, 360.0f);
  };
  return {wrapped(angles.x), wrapped(angles.y), wrapped(angles.z)};
}

void Quat::ToAngleAxis(float& degrees, Vec3& axis) const {
  const Quat q = Normalized();
  // w is the cosine of half the angle, and (x, y, z) is the axis times the sine of that half. When
  // the sine is almost 0 the axis cannot be recovered, so Right stands in for it.
  degrees = 2 * std::acos(Clamp(q.w, -1.0f, 1.0f)) * kRadToDeg;
  const float sine = std::sqrt(std::max(0.0f, 1 - q.w * q.w));
  axis = sine < 1e-4f ? Vec3::Right() : Vec3{q.x, q.y, q.z} / sine;
}

std::string Quat::ToString() const {
  return Format("({0:F5}, {1:F5}, {2:F5}, {3:F5})", x, y, z, w);
}

Quat Quat::Euler(const Vec3& degrees) {
  const Vec3 half = degrees * (kDegToRad / 2);
  const Quat aroundX{std::sin(half.x), 0, 0, std::cos(half.x)};
  const Quat aroundY{0, std::sin(half.y), 0, std::cos(half.y)};
  const Quat aroundZ{0, 0, std::sin(half.z), std::cos(half.z)};
  // Applies z first, then x, then y. EulerAngles takes the angles apart in the same order, so the
  // two have to change together.
  return aroundY * aroundX * aroundZ;
}

Quat Quat::AngleAxis(float degrees, const Vec3& axis) {
  const Vec3 unit = axis.Normalized();
  const float half = degrees * kDegToRad / 2, sine = std::sin(half);
  // The axis may have any length. One without direction gives the default rotation.
  return unit == Vec3() ? Quat() : Quat{unit.x * sine, unit.y * sine, unit.z * sine, std::cos(half)};
}

Quat Quat::FromTo(const Vec3& from, const Vec3& to) {
  const Vec3 a = from.Normalized(), b = to.Normalized();
  if (a == Vec3() || b == Vec3()) return {};
  const float cosine = Dot(a, b);
  // For opposite vectors both the cross product and 1 + cosine vanish, so the formula below has
  // nothing to normalise. Half a turn about any perpendicular axis is a valid answer.
  if (cosine < -0.99999f) {
    const Vec3 side = Cross(a, std::fabs(a.x) < 0.9f ? Vec3::Right() : Vec3::Up()).Normalized();
    return AngleAxis(180, side);
  }
  const Vec3 axis = Cross(a, b);
  // The cross product has length sin a and w is 1 + cos a, and their ratio is tan(a / 2), so
  // normalising yields the half angle without trigonometry. At 90 degrees both are 1, which fits
  // tan 45.
  return Quat{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Quat Quat::Look(const Vec3& forward, const Vec3& up) {
  const Vec3 z = forward.Normalized();
  if (z == Vec3()) return {};
  const Vec3 x = Cross(up, z).Normalized();
  // When `up` is parallel to `forward` it cannot fix the roll, so the shortest turn to the
  // direction is used.
  if (x == Vec3()) return FromTo(Vec3::Forward(), z);
  // Recomputes the up direction, so the given one need not be perpendicular to `forward`. The
  // three axes become the columns of the matrix.
  const Vec3 y = Cross(z, x);
  Mat4 basis;
  basis.m[0][0] = x.x, basis.m[0][1] = y.x, basis.m[0][2] = z.x;
  basis.m[1][0] = x.y, basis.m[1][1] = y.y, basis.m[1][2] = z.y;
  basis.m[2][0] = x.z, basis.m[2][1] = y.z, basis.m[2][2] = z.z;
  return basis.Rotation();
}

float Angle(const Quat& a, const Quat& b) {
  // A quaternion and its negative are the same rotation, hence the absolute value. The dot product
  // is the cosine of half the angle, which is why the result is doubled. Differences below about
  // 0.16 degrees count as 0.
  const float cosine = std::min(std::fabs(Dot(a, b)), 1.0f);
  return cosine > 0.999999f ? 0 : 2 * std::acos(cosine) * kRadToDeg;
}

Quat Lerp(const Quat& a, const Quat& b, float t) {
  t = Clamp01(t);
  // Negates b when the two lie in opposite halves, so that the blend takes the shorter way round.
  const float to = Dot(a, b) < 0 ? -t : t, from = 1 - t;
  return Quat{a.x * from + b.x * to, a.y * from + b.y * to, a.z * from + b.z * to, a.w * from + b.w * to}.Normalized();
}

Quat Slerp(const Quat& a, const Quat& b, float t) {
  t = Clamp01(t);
  float cosine = Dot(a, b);
  const float sign = cosine < 0 ? -1.0f : 1.0f;
  cosine *= sign;
  // Near 1 the sine below approaches 0 and the division loses its precision. Lerp handles the sign
  // by itself.
  if (cosine > 0.9995f) return Lerp(a, b, t);
  const float angle = std::acos(cosine), sine = std::sin(angle);
  const float from = std::sin((1 - t) * angle) / sine, to = sign * std::sin(t * angle) / sine;
  return {a.x * from + b.x * to, a.y * from + b.y * to, a.z * from + b.z * to, a.w * from + b.w * to};
}

Quat RotateTowards(const Quat& from, const Quat& to, float maxDegrees) {
  const float angle = Angle(from, to);
  // Converts the step into a fraction of the way: 30 of 90 degrees gives t = 1/3. The test for 0
  // prevents a division by zero and lands exactly on the target.
  return angle == 0 ? to : Slerp(from, to, std::min(1.0f, maxDegrees / angle));
}

// --- matrices

Mat4 Mat4::operator*(const Mat4& o) const {
  Mat4 result;
  for (int r = 0; r < 4; ++r) {
    for (int c = 0; c < 4; ++c) {
      result.m[r][c] = m[r][0] * o.m[0][c] + m[r][1] * o.m[1][c] + m[r][2] * o.m[2][c] + m[r][3] * o.m[3][c];
    }
  }
  return result;
}

Vec4 Mat4::operator*(const Vec4& v) const {
  const auto row = [&](int r) { return m[r][0] * v.x + m[r][1] * v.y + m[r][2] * v.z + m[r][3] * v.w; };
  return {row(0), row(1), row(2), row(3)};
}

Vec3 Mat4::TransformPoint(const Vec3& point) const {
  const Vec4 result = *this * Vec4{point.x, point.y, point.z, 1};
  // Dividing by w makes this work for projections as well. A matrix from TRS has w = 1, so there
  // it changes nothing.
  return Vec3{result.x, result.y, result.z} / result.w;
}

Vec3 Mat4::TransformVector(const Vec3& v) const {
  // Leaves out the fourth column, so a direction or an offset is not moved by the translation.
  return {m[0][0] * v.x + m[0][1] * v.y + m[0][2] * v.z, m[1][0] * v.x + m[1][1] * v.y + m[1][2] * v.z,
          m[2][0] * v.x + m[2][1] * v.y + m[2][2] * v.z};
}

Mat4 Mat4::Inverse() const {
  // Gauss-Jordan elimination with the largest pivot. It uses double, so that the result is exact enough for deep
  // hierarchies.
  double a[4][8] = {};
  // The left half holds the matrix and the right half the identity. The row steps that turn the
  // left half into the identity turn the right half into the inverse.
  for (int r = 0; r < 4; ++r) {
    for (int c = 0; c < 4; ++c) a[r][c] = m[r][c];
    a[r][4 + r] = 1;
  }
  for (int c = 0; c < 4; ++c) {
    int pivot = c;
    for (int r = c + 1; r < 4; ++r) {
      if (std::fabs(a[r][c]) > std::fabs(a[pivot][c])) pivot = r;
    }
    // The largest candidate is 0, so the matrix has no inverse and the result is all zeros. The
    // test is exact: a nearly singular matrix still gets an inverse, with very large values.
    if (a[pivot][c] == 0) {
      Mat4 none;
      std::fill_n(&none.m[0][0], 16, 0.0f);
      return none;
    }
    std::swap(a[c], a[pivot]);
    const double scale = 1 / a[c][c];
    for (double& value : a[c]) value *= scale;
    for (int r = 0; r < 4; ++r) {
      if (r == c || a[r][c] == 0) continue;
      // Copied first, because the loop overwrites a[r][c] when k reaches c.
      const double factor = a[r][c];
      for (int k = 0; k < 8; ++k) a[r][k] -= factor * a[c][k];
    }
  }
  Mat4 result;
  for (int r = 0; r < 4; ++r) {
    for (int c = 0; c < 4; ++c) result.m[r][c] = static_cast<float>(a[r][4 + c]);
  }
  return result;
}

Mat4 Mat4::Transposed() const {
  Mat4 result;
  for (int r = 0; r < 4; ++r) {
    for (int c = 0; c < 4; ++c) result.m[r][c] = m[c][r];
  }
  return result;
}

Vec3 Mat4::LossyScale() const {
  // The lengths of the columns are the scale. Which axis was mirrored cannot be told from the
  // matrix, so a scale of (1, -2, 3) comes back as (-1, 2, 3), with the rotation adjusted to
  // match.
  const Vec3 x{m[0][0], m[1][0], m[2][0]}, y{m[0][1], m[1][1], m[2][1]}, z{m[0][2], m[1][2], m[2][2]};
  // If the matrix mirrors, the x component of the scale is negative.
  return {Dot(Cross(x, y), z) < 0 ? -x.Length() : x.Length(), y.Length(), z.Length()};
}

Quat Mat4::Rotation() const {
  const Vec3 scale = LossyScale();
  // A column of length 0 has lost its direction, so no rotation can be derived and the default is
  // returned.
  if (scale.x == 0 || scale.y == 0 || scale.z == 0) return {};
  const float r00 = m[0][0] / scale.x, r10 = m[1][0] / scale.x, r20 = m[2][0] / scale.x;
  const float r01 = m[0][1] / scale.y, r11 = m[1][1] / scale.y, r21 = m[2][1] / scale.y;
  const float r02 = m[0][2] / scale.z, r12 = m[1][2] / scale.z, r22 = m[2][2] / scale.z;
  // Starts with the largest of the four components, because the others are divided by it.
  const std::array<float, 4> sizes = {1 + r00 - r11 - r22, 1 - r00 + r11 - r22, 1 - r00 - r11 + r22,
                                      1 + r00 + r11 + r22};
  const auto largest = std::ranges::max_element(sizes) - sizes.begin();
  // Each size is four times the square of one component. The sizes add up to 4, so the largest is
  // at least 1 and s is at least 2, which keeps the divisions below well away from zero. For the
  // identity, sizes[3] is 4, s is 4 and w is 1.
  const float s = 2 * std::sqrt(sizes[largest]);
  Quat q;
  switch (largest) {
    case 0:
      q = {s / 4, (r01 + r10) / s, (r02 + r20) / s, (r21 - r12) / s};
      break;
    case 1:
      q = {(r01 + r10) / s, s / 4, (r12 + r21) / s, (r02 - r20) / s};
      break;
    case 2:
      q = {(r02 + r20) / s, (r12 + r21) / s, s / 4, (r10 - r01) / s};
      break;
    default:
      q = {(r21 - r12) / s, (r02 - r20) / s, (r10 - r01) / s, s / 4};
      break;
  }
  return q.Normalized();
}

Mat4 Mat4::TRS(const Vec3& position, const Quat& q, const Vec3& scale) {
  // Expects a quaternion of length 1. The scale multiplies the columns, so a point is scaled
  // first, then rotated, then moved.
  const float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
  const float xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
  const float wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
  return {{{(1 - 2 * (yy + zz)) * scale.x, 2 * (xy - wz) * scale.y, 2 * (xz + wy) * scale.z, position.x},
           {2 * (xy + wz) * scale.x, (1 - 2 * (xx + zz)) * scale.y, 2 * (yz - wx) * scale.z, position.y},
           {2 * (xz - wy) * scale.x, 2 * (yz + wx) * scale.y, (1 - 2 * (xx + yy)) * scale.z, position.z},
           {0, 0, 0, 1}}};
}

Mat4 Mat4::Perspective(float verticalFovDegrees, float aspect, float nearPlane, float farPlane) {
  const float f = 1 / std::tan(verticalFovDegrees * kDegToRad / 2);
  // Depth runs from -1 at the near plane to 1 at the far plane after the division by w, which the
  // last row sets to z. With planes at 1 and 3, z = 1 gives 2 - 3 = -1, and z = 3 gives (6 - 3) /
  // 3 = 1. The planes must differ.
  const float depth = farPlane - nearPlane;
  return {{{f / aspect, 0, 0, 0},
           {0, f, 0, 0},
           {0, 0, (farPlane + nearPlane) / depth, -2 * farPlane * nearPlane / depth},
           {0, 0, 1, 0}}};
}

Mat4 Mat4::Orthographic(float left, float right, float bottom, float top, float nearPlane, float farPlane) {
  // Maps each range to -1 to 1. With left 0 and right 4, x becomes x / 2 - 1. An empty range would
  // divide by zero.
  return {{{2 / (right - left), 0, 0, -(right + left) / (right - left)},
           {0, 2 / (top - bottom), 0, -(top + bottom) / (top - bottom)},
           {0, 0, 2 / (farPlane - nearPlane), -(farPlane + nearPlane) / (farPlane - nearPlane)},
           {0, 0, 0, 1}}};
}

// --- colours and boxes

uint32_t Color::ToBytes() const {
  const auto byte = [](float v) { return static_cast<uint32_t>(RoundToInt(Clamp01(v) * 255)); };
  // Red goes into the lowest byte, so the number reads in reverse order to ToHex: (1, 0.5, 0, 1)
  // gives 0xFF0080FF here and "FF8000FF" there.
  return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}
std::string Color::ToHex() const {
  const auto byte = [](float v) { return RoundToInt(Clamp01(v) * 255); };
  return Format("{0:X2}{1:X2}{2:X2}{3:X2}", byte(r), byte(g), byte(b), byte(a));
}
std::string Color::ToString() const {
  return Format("RGBA({0:F3}, {1:F3}, {2:F3}, {3:F3})", r, g, b, a);
}

bool Color::Parse(std::string_view text, Color& color) {
  struct Named {
    std::string_view name;
    uint32_t rgb;
  };
  static constexpr Named kNamed[] = {
      {"white", 0xffffff},   {"black", 0x000000},  {"red", 0xff0000},  {"green", 0x008000},  {"blue", 0x0000ff},
      {"yellow", 0xffff00},  {"orange", 0xffa500}, {"grey", 0x808080}, {"gray", 0x808080},   {"cyan", 0x00ffff},
      {"magenta", 0xff00ff}, {"purple", 0x800080}, {"lime", 0x00ff00}, {"silver", 0xc0c0c0}, {"brown", 0xa52a2a}};
  // Names have to match exactly, in lower case. `color` is written only on success, so a caller
  // can preset a default.
  for (const Named& named : kNamed) {
    if (named.name == text) {
      color = FromBytes(named.rgb >> 16, (named.rgb >> 8) & 255, named.rgb & 255);
      return true;
    }
  }
  if (text.starts_with('#')) text.remove_prefix(1);
  uint32_t value = 0;
  const auto end = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  // Requires that the digits use up the whole text, which rejects "12g". Too many digits for 32
  // bits are reported through `ec`.
  if (text.empty() || end.ec != std::errc() || end.ptr != text.data() + text.size()) return false;
  switch (text.size()) {
    case 3:
      // Multiplying by 17 doubles a hex digit: "f80" gives 255, 136 and 0, the same as "ff8800".
      color = FromBytes((value >> 8) * 17, ((value >> 4) & 15) * 17, (value & 15) * 17);
      return true;
    case 6:
      color = FromBytes(value >> 16, (value >> 8) & 255, value & 255);
      return true;
    case 8:
      color = FromBytes(value >> 24, (value >> 16) & 255, (value >> 8) & 255, value & 255);
      return true;
    default:
      return false;
  }
}

Color Lerp(const Color& a, const Color& b, float t) {
  t = Clamp01(t);
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

bool Bounds::Contains(const Vec3& point) const {
  const Vec3 from = point - center;
  // Points on the surface count as inside.
  return std::fabs(from.x) <= extents.x && std::fabs(from.y) <= extents.y && std::fabs(from.z) <= extents.z;
}

void Bounds::Encapsulate(const Vec3& point) {
  Encapsulate(Bounds{point, {}});
}

void Bounds::Encapsulate(const Bounds& other) {
  // Works on the corners and converts back to centre and half size. On one axis, a box from -1 to
  // 1 that takes in the point 3 gets the centre 1 and the extent 2.
  const Vec3 a = Min(), b = other.Min(), c = Max(), d = other.Max();
  const Vec3 low{std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
  const Vec3 high{std::max(c.x, d.x), std::max(c.y, d.y), std::max(c.z, d.z)};
  *this = {(low + high) / 2, (high - low) / 2};
}

Bounds Bounds::Transformed(const Mat4& place) const {
  const auto extent = [&](int row) {
    const auto& m = place.m[row];
    // The absolute values add up the farthest reach of the corners along this axis, without
    // transforming all eight. The result encloses the turned box and may be larger: extents (1, 1,
    // 0) turned by 45 degrees about z become about 1.41 in x and y.
    return std::fabs(m[0]) * extents.x + std::fabs(m[1]) * extents.y + std::fabs(m[2]) * extents.z;
  };
  return {place.TransformVector(center) + place.Position(), {extent(0), extent(1), extent(2)}};
}

// --- numbers

float InverseLerp(float a, float b, float v) {
  return a == b ? 0 : Clamp01((v - a) / (b - a));
}

float SmoothStep(float a, float b, float t) {
  t = Clamp01(t);
  // The slope is 0 at both ends. A t of 0.25 becomes 0.0625 * 2.5, about 0.16.
  return a + (b - a) * t * t * (3 - 2 * t);
}

float MoveTowards(float current, float target, float maxDelta) {
  return std::fabs(target - current) <= maxDelta ? target : current + std::copysign(maxDelta, target - current);
}

Vec3 MoveTowards(const Vec3& current, const Vec3& target, float maxDelta) {
  const Vec3 way = target - current;
  const float length = way.Length();
  // Zero length is tested separately, because a negative maxDelta would otherwise get as far as
  // dividing by it.
  return length == 0 || length <= maxDelta ? target : current + way * (maxDelta / length);
}

float Repeat(float t, float length) {
  // floor makes negative values wrap upwards: -30 with length 360 gives 330. For a tiny negative
  // t, rounding can return `length` itself. `length` must not be 0.
  return Clamp(t - std::floor(t / length) * length, 0.0f, length);
}

float PingPong(float t, float length) {
  // Folds a period of twice the length: with length 3, t = 4 gives 3 - |4 - 3| = 2.
  return length - std::fabs(Repeat(t, length * 2) - length);
}

float DeltaAngle(float current, float target) {
  const float delta = Repeat(target - current, 360.0f);
  // Picks the shorter way: from 350 to 10 is 20, and from 10 to 350 is 340 - 360 = -20. Exactly
  // half a turn stays 180.
  return delta > 180 ? delta - 360 : delta;
}

float LerpAngle(float a, float b, float t) {
  return a + DeltaAngle(a, b) * Clamp01(t);
}

float MoveTowardsAngle(float current, float target, float maxDelta) {
  const float delta = DeltaAngle(current, target);
  // The target is expressed relative to `current`, so that the step takes the shorter way. The
  // result is not wrapped to 0 to 360.
  return -maxDelta < delta && delta < maxDelta ? target : MoveTowards(current, current + delta, maxDelta);
}

bool Approximately(float a, float b) {
  // The tolerance grows with the numbers. The tiny fixed part is needed because comparing 0 with 0
  // would otherwise test 0 < 0.
  return std::fabs(b - a) <
         std::max(1e-6f * std::max(std::fabs(a), std::fabs(b)), 8 * std::numeric_limits<float>::denorm_min());
}

float Round(float v) {
  // In the default rounding mode halves go to the even number: 2.5 gives 2 and 3.5 gives 4.
  return std::nearbyint(v);
}

namespace {

// Converts to int. Clamps a number outside the range, because its conversion would be undefined behaviour.
int ToInt(double v) {
  // NaN is handled first, since clamping does not remove it. The limits are doubles because a
  // float cannot hold the largest int exactly.
  return std::isnan(v) ? 0
                       : static_cast<int>(std::clamp(v, double{std::numeric_limits<int>::min()},
                                                     double{std::numeric_limits<int>::max()}));
}

}  // namespace

int RoundToInt(float v) {
  return ToInt(std::nearbyint(double{v}));
}
int FloorToInt(float v) {
  return ToInt(std::floor(double{v}));
}
int CeilToInt(float v) {
  return ToInt(std::ceil(double{v}));
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  // No time has passed, so the velocity stays as it is for the next call.
  if (deltaTime <= 0) return current;
  smoothTime = std::max(0.0001f, smoothTime);
  const float omega = 2 / smoothTime;
  const float x = omega * deltaTime;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // close to exp(-x)
  const float maxChange = maxSpeed * smoothTime;
  // Limits the distance, so current - change acts as a nearer target when the real one is too far
  // for maxSpeed.
  const float change = Clamp(current - target, -maxChange, maxChange);
  const float step = (velocity + omega * change) * deltaTime;
  velocity = (velocity - omega * step) * decay;
  // From 0 to 10 at rest, with smoothTime 1, deltaTime 0.1 and no limit reached, decay is about
  // 0.819 and step is -2, so the result is 10 - 12 * 0.819, about 0.17.
  float result = current - change + (change + step) * decay;
  // True when the result has reached or passed the target from the side of `current`. Stopping
  // there prevents swinging back and forth.
  if ((target - current > 0) == (result > target)) {
    result = target;
    velocity = 0;
  }
  return result;
}

float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  return SmoothDamp(current, current + DeltaAngle(current, target), velocity, smoothTime, maxSpeed, deltaTime);
}

Vec3 SmoothDamp(const Vec3& current, const Vec3& target, Vec3& velocity, float smoothTime, float maxSpeed,
                float deltaTime) {
  if (deltaTime <= 0) return current;
  smoothTime = std::max(0.0001f, smoothTime);
  const float omega = 2 / smoothTime;
  const float x = omega * deltaTime;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  // Limits the length as a whole, so the direction is kept, which a limit on each axis would not
  // do.
  const Vec3 change = ClampLength(current - target, maxSpeed * smoothTime);
  const Vec3 step = (velocity + change * omega) * deltaTime;
  velocity = (velocity - step * omega) * decay;
  Vec3 result = current - change + (change + step) * decay;
  // The dot product is positive when the result lies beyond the target as seen from `current`.
  if (Dot(target - current, result - target) > 0) {
    result = target;
    velocity = {};
  }
  return result;
}

int StringHash(std::string_view text) {
  uint32_t hash = 2166136261u;
  // FNV-1a over the bytes. The cast keeps bytes above 127 from being sign-extended, and the
  // unsigned product wraps by definition.
  for (const char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
  return static_cast<int>(hash);
}

// --- random numbers

namespace {
// Shared by all Random methods, so each call advances the sequence for the others. The start
// differs from run to run until Seed is called.
std::mt19937 generator{std::random_device{}()};
}

void Random::Seed(uint32_t seed) {
  generator.seed(seed);
}

int Random::Range(int minInclusive, int maxExclusive) {
  // An empty range returns its lower end without advancing the generator.
  if (maxExclusive <= minInclusive) return minInclusive;
  return std::uniform_int_distribution<int>(minInclusive, maxExclusive - 1)(generator);
}

float Random::Range(float min, float max) {
  return min + (max - min) * Value();
}
float Random::Value() {
  // Uses the top 24 bits, which a float holds exactly. Dividing by the largest such value includes
  // both 0 and 1, so the float Range can also return its upper end.
  return static_cast<float>(generator() >> 8) / static_cast<float>((1 << 24) - 1);
}

Vec3 Random::OnUnitSphere() {
  // A uniform height covers the sphere evenly, because bands of equal height have equal area. Two
  // random angles would crowd the poles.
  const float y = Range(-1.0f, 1.0f), angle = Range(0.0f, 2 * kPi), radius = std::sqrt(std::max(0.0f, 1 - y * y));
  return {radius * std::cos(angle), y, radius * std::sin(angle)};
}

Vec3 Random::InsideUnitSphere() {
  // Volume grows with the cube of the radius, so the cube root spreads the points evenly instead
  // of gathering them at the centre.
  return OnUnitSphere() * std::cbrt(Value());
}

Vec2 Random::InsideUnitCircle() {
  // Area grows with the square of the radius, hence the root: a quarter of the points fall within
  // radius 0.5.
  const float angle = Range(0.0f, 2 * kPi), radius = std::sqrt(Value());
  return {radius * std::cos(angle), radius * std::sin(angle)};
}

}  // namespace engine
