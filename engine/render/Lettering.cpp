/*
 * Builds a flat mesh from text, using a small table of glyphs made of straight strokes. Lettering
 * places the glyphs from left to right in the units of the table, and AddStroke turns each stroke
 * into a rectangle of two triangles. At the end the whole text is centred on the origin and scaled
 * to the wanted height.
 */
#include <algorithm>
#include <string_view>

#include "engine/render/Primitives.h"

namespace engine::primitives {

namespace {

// In glyph units. The gap runs from the rightmost point of one glyph to the origin of the next, so
// two upright strokes 2 apart leave 2 - 1.05 = 0.95 free.
constexpr float kLetterHeight = 6, kStrokeWidth = 1.05f, kLetterGap = 2, kBlankWidth = 3;

// The strokes of each glyph, separated by spaces. Each point is two digits: x, and y upwards.
constexpr std::pair<char, std::string_view> kGlyphs[] = {
    {'A', "000516364540 0242"},
    {'B', "00063645443342413000 0333"},
    {'C', "4536160501103041"},
    {'D', "00063645413000"},
    {'E', "46060040 0333"},
    {'F', "460600 0333"},
    {'G', "45361605011030414323"},
    {'H', "0006 4046 0343"},
    {'I', "0006"},
    {'J', "4641301001"},
    {'K', "0006 461340 0313"},
    {'L', "060040"},
    {'M', "0006326660"},
    {'N', "00064046"},
    {'O', "100105163645413010"},
    {'P', "00063645433202"},
    {'Q', "100105163645413010 2240"},
    {'R', "00063645443303 2340"},
    {'S', "453616050413334241301001"},
    {'T', "0646 2620"},
    {'U', "060110304146"},
    {'V', "062046"},
    {'W', "0610345066"},
    {'X', "0046 0640"},
    {'Y', "062346 2320"},
    {'Z', "06460040"},
    {'0', "100105163645413010"},
    {'1', "051610"},
    {'2', "05163645440040"},
    {'3', "05163645443342413010 1001 2333"},
    {'4', "3036020242"},
    {'5', "46060434434130 3000"},
    {'6', "36160501103041423303"},
    {'7', "064610"},
    {'8', "130405163645443313020110304142 4233"},
    {'9', "10304145361605041343"},
    {'-', "0333"},
};

// Extends each stroke by half its width at both ends, which also fills the corners.
void AddStroke(Triangles& made, Vec2 from, Vec2 to) {
  // A stroke without length has no direction, and the next line would divide by zero.
  if (from == to) return;
  const Vec2 along = (to - from) * (kStrokeWidth / 2 / (to - from).Length()), aside{-along.y, along.x};
  // At 45 degrees, the corners of a slanted stroke then reach (1 + 0.42) * 0.71, or about 1 half
  // width, beyond its end point, level with upright and flat strokes.
  const Vec2 on = from.x == to.x || from.y == to.y ? along : along * 0.42f;
  const auto first = static_cast<uint32_t>(made.vertices.size());
  for (const Vec2 corner : {from - on + aside, to + on + aside, to + on - aside, from - on - aside}) {
    made.vertices.push_back({{corner.x, corner.y, 0}, -Vec3::Forward()});
  }
  // Both triangles share the diagonal from corner 0 to 2 and run clockwise with x to the right and
  // y upwards. Keep the order of the corners, or the faces turn round.
  for (const uint32_t corner : {0, 1, 2, 3, 0, 2}) made.indices.push_back(first + corner);
}

}  // namespace

std::optional<Triangles> Lettering(std::string_view text, float height) {
  Triangles made;
  float left = 0;
  for (const char sign : text) {
    if (sign == ' ') {
      left += kBlankWidth;
      continue;
    }
    const auto glyph = std::ranges::find(kGlyphs, sign, &std::pair<char, std::string_view>::first);
    // One sign without a glyph, such as a lower-case letter, rejects the whole text.
    if (glyph == std::end(kGlyphs)) return std::nullopt;
    const std::string_view lines = glyph->second;
    const auto point = [&](size_t at) {
      return Vec2{left + (lines[at] - '0'), static_cast<float>(lines[at + 1] - '0')};
    };
    float right = left;
    // Neighbouring points form a stroke, so `at` advances by one point. In "0006 4046" it draws 00
    // to 06, finds the space at 2, skips to 5 and draws 40 to 46.
    for (size_t at = 0; at + 3 < lines.size(); at += 2) {
      if (lines[at + 2] == ' ') {
        ++at;
        continue;
      }
      AddStroke(made, point(at), point(at + 2));
      right = std::max({right, point(at).x, point(at + 2).x});
    }
    left = right + kLetterGap;
  }
  // Text that is empty or has only blanks gives no mesh.
  if (made.vertices.empty()) return std::nullopt;
  // Strokes reach half their width beyond the points at top and bottom, so a letter is 7.05 units
  // high in total.
  const float scale = height / (kLetterHeight + kStrokeWidth);
  // Takes off the gap after the last glyph, then shifts by half the width and height. Blanks at
  // the end still count as width.
  made.Transform(Mat4::TRS(Vec3{left - kLetterGap, kLetterHeight, 0} * (-scale / 2), {}, Vec3::One() * scale));
  return made;
}

}  // namespace engine::primitives
