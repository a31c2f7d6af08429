/*
 * Turns the text of a .picture file into a texture. Recipe reads the lines in order into named
 * formulas, starting from defaults, and the constructor then evaluates cover, shade and height for
 * each pixel. Heights become normals only after all of them are known, because each normal needs
 * its neighbours. Invalid text travels as std::invalid_argument up to Read, which logs it and
 * returns null.
 */
#include "engine/effects/EffectTexture.h"

#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/base/Parse.h"
#include "engine/model/Formula.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

constexpr int kMaxSize = 256, kMaxVariants = 8, kMaxRounds = 16;
constexpr std::string_view kRepeat = "repeat";

// The named formulas of a file. Their variable is the index of the pixel.
class Recipe {
 public:
  explicit Recipe(std::string_view text) {
    _named["pixel"] = Formula::Unknown();
    // Defaults come first, so a file needs to name only what differs, and its formulas can build
    // on these, as in "cover = cover * x".
    for (const char* line : {"size=64", "variants=1", "cover=1", "shade=1", "height=0"}) Define(line);
    DefinePlaces();
    std::istringstream lines{std::string(text)};
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
      ++number;
      // The min is needed because erase throws if it gets npos, which find returns for a line
      // without a comment.
      line.erase(std::min(line.find("//"), line.size()));
      // Removing spaces first lets "size = 32" match the prefix "size=" below.
      std::erase_if(line, [](char letter) { return letter == ' ' || letter == '\r'; });
      try {
        // Anything that starts with "repeat" is read as a loop, so no formula's name may start
        // with it.
        line.starts_with(kRepeat) ? Repeat(line) : Define(line);
        // x, y and k were built from the earlier size and variants, so they are defined again.
        // Formulas on lines above keep the old places, which is why a file should set both at its
        // top.
        if (line.starts_with("size=") || line.starts_with("variants=")) DefinePlaces();
      } catch (const std::invalid_argument& error) {
        throw std::invalid_argument(Format("line {0}: {1}", number, error.what()));
      }
    }
  }
  const Formula& operator[](const char* name) const { return _named.at(name); }

 private:
  // Reads a line such as "repeat 3: u = x - i; cover = cover + u".
  void Repeat(std::string_view line) {
    // The line starts with "repeat", so a colon cannot come earlier and the second substr stays in
    // range. A missing or unreadable number becomes 0, which the next test rejects.
    const size_t colon = line.find(':');
    const int count = ParseNumber<int>(line.substr(0, colon).substr(kRepeat.size())).value_or(0);
    if (colon == line.npos || count < 1 || count > kMaxRounds) {
      throw std::invalid_argument(Format("repeat takes a number up to {0} and a colon", kMaxRounds));
    }
    for (int i = 0; i < count; ++i) {
      // Each round binds i anew before its parts are parsed. "repeat 3: cover = cover + x - i"
      // adds x - 0, x - 1 and x - 2.
      _named["i"] = static_cast<float>(i);
      std::istringstream parts{std::string(line.substr(colon + 1))};
      for (std::string part; std::getline(parts, part, ';');) Define(part);
    }
  }
  void Define(std::string_view line) {
    if (line.empty()) return;
    const size_t sign = line.find('=');
    if (sign == line.npos) throw std::invalid_argument("a line is a name, \"=\" and a formula");
    const Formula formula = Formula::Parse(line.substr(sign + 1), [this](std::string_view name) {
      const auto found = _named.find(name);
      return found != _named.end() ? &found->second : nullptr;
    });
    // Stored only after parsing, so a formula may use the previous meaning of its own name.
    _named[std::string(line.substr(0, sign))] = formula;
  }
  void DefinePlaces() {
    for (const auto& [name, most] : {std::pair("size", kMaxSize), std::pair("variants", kMaxVariants)}) {
      const float value = _named[name].At();
      if (value >= 1 && value <= most && value == std::floor(value)) continue;
      throw std::invalid_argument(Format("{0} is a whole number from 1 to {1}", name, most));
    }
    // The order matters: r and a use x and y. With size 64 and 2 variants, pixel 70 lies in the
    // top row, and k = 1, x = 6.5 / 64 * 2 - 1 = -0.797 and y = 1 - 0.5 / 64 * 2 = 0.984.
    for (const char* line : {"k=floor(pixel/size)%variants", "x=(pixel%size+0.5)/size*2-1",
                             "y=1-(floor(pixel/size/variants)+0.5)/size*2", "r=sqrt(x*x+y*y)", "a=atan(y,x)"}) {
      Define(line);
    }
  }

  std::map<std::string, Formula, std::less<>> _named;
};

std::unique_ptr<Asset> Read(const std::string& bytes, const std::string& file) {
  try {
    return std::make_unique<EffectTexture>(bytes);
  } catch (const std::invalid_argument& error) {
    Log::Error("[EffectTexture] {0}, {1}", file, error.what());
    return nullptr;
  }
}

// The variable exists only so that its initialiser registers the reader before any file is loaded.
[[maybe_unused]] const bool isRegistered =
    (Resources::RegisterReader(typeid(EffectTexture), {".picture"}, &Read), true);

}  // namespace

EffectTexture::EffectTexture(std::string_view text) {
  const Recipe recipe(text);
  const int size = RoundToInt(recipe["size"].At()), width = size * RoundToInt(recipe["variants"].At());
  struct Point {
    float cover, shade, height;
  };
  const auto at = [](const Formula& formula, int pixel) {
    const float value = formula.At(static_cast<float>(pixel));
    // A division by zero, for example, gives 0 here. Otherwise one infinite height would also
    // spoil the normals of its neighbours.
    return std::isfinite(value) ? value : 0;
  };
  const Formula &cover = recipe["cover"], &shade = recipe["shade"], &height = recipe["height"];
  std::vector<Point> points;
  for (int i = 0; i < width * size; ++i) points.push_back({at(cover, i), at(shade, i), at(height, i)});

  const auto heightAt = [&](int x, int y) {
    // Repeats the edge pixels outwards, so that the neighbours of a border pixel stay inside the
    // vector.
    return points[Clamp(y, 0, size - 1) * width + Clamp(x, 0, width - 1)].height;
  };
  std::vector<uint32_t> pixels;
  for (int i = 0; i < width * size; ++i) {
    const int x = i % width, y = i / width;
    // The two neighbours are 2 pixels apart, which is 4 / size where x runs from -1 to 1. With
    // size 64, a height that rises as fast as x differs by 0.0625, equal to z, so the normal leans
    // 45 degrees to the left. Rows count downwards, hence the swapped order for y.
    const Vec3 normal =
        Vec3{heightAt(x - 1, y) - heightAt(x + 1, y), heightAt(x, y + 1) - heightAt(x, y - 1), 4.0f / size}
            .Normalized();
    // Maps -1..1 to 0..1, so a flat pixel has 0.5 in red and green. The normal's z needs no
    // channel: it is always positive and follows from the other two.
    pixels.push_back(
        Color{normal.x / 2 + 0.5f, normal.y / 2 + 0.5f, Clamp01(points[i].shade), Clamp01(points[i].cover)}.ToBytes());
  }
  _texture = Texture::FromPixels(width, size, std::move(pixels));
}

}  // namespace engine
