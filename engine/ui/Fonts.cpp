#include "engine/ui/Fonts.h"

#include <SDL_ttf.h>

#include <filesystem>
#include <numeric>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/text/Unicode.h"

namespace engine {

namespace {

// Letters are rendered at four times their size and scaled down. This positions them with a precision of a quarter
// pixel, which keeps the spacing of small text even.
constexpr int kSubpixels = 4;
constexpr int kMeasureSize = 256;  // font size at which letters are measured
// font size in pixels above which a quarter pixel makes no visible difference
constexpr float kLargeSize = 40;

constexpr const char* kFiles[] = {"RobotoCondensed-Medium.ttf", "RobotoCondensed-Bold.ttf",
                                  "RobotoCondensed-BoldItalic.ttf"};

// Fallback fonts for other scripts.
constexpr const char* kOtherScripts[] = {"wqy-microhei.ttc", "Loma.ttf", "Lohit-Devanagari.ttf"};

std::string& Folder() {
  std::error_code ignored;
  static std::string folder = std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path() / "fonts";
  return folder;
}

// A font file, opened at the last requested size.
class File {
 public:
  explicit File(const char* name) : _path(Folder() + "/" + name), _data(ReadFile(_path)) {
    if (!TTF_WasInit()) TTF_Init();
    _font = TTF_OpenFontRW(SDL_RWFromConstMem(_data.data(), static_cast<int>(_data.size())), 1, kMeasureSize);
    if (_font) {
      TTF_SetFontHinting(_font, TTF_HINTING_NONE);
    } else {
      Log::Error("[Fonts] {0} cannot be read: {1}", _path, TTF_GetError());
    }
  }
  const std::string& Path() const { return _path; }
  TTF_Font* At(int size) {
    if (_font && size != _size) TTF_SetFontSize(_font, size);
    _size = size;
    return _font;
  }
  bool Has(char32_t character) const { return _font && TTF_GlyphIsProvided32(_font, character); }

 private:
  std::string _path;
  // the file's content, because letters are loaded on first use and must not wait for the disk
  std::string _data;
  TTF_Font* _font = nullptr;  // never closed
  int _size = kMeasureSize;
};

struct Face {
  std::shared_ptr<File> file;
  bool isOwn = true;  // false if the file of another face is used
  Fonts::Metrics metrics;
  std::unordered_map<char32_t, float> advances;
  std::unordered_map<uint64_t, float> kernings;
};

struct FontsState {
  Face faces[std::size(kFiles)];
  std::vector<std::unique_ptr<File>> otherScripts;
  std::unordered_map<uint64_t, Fonts::Glyph> glyphs;
  int atlasGeneration = 0;

  std::string damage;

  FontsState() {
    for (size_t i = 0; i < std::size(kFiles); ++i) {
      faces[i].file = std::make_shared<File>(kFiles[i]);
      faces[i].isOwn = faces[i].file->Has(U'A');
      if (!faces[i].isOwn) damage += Format("The font {0} is missing or damaged.\n", faces[i].file->Path());
    }
    const Face* const sound = std::ranges::find(faces, true, &Face::isOwn);
    for (Face& face : faces) {
      if (!face.isOwn && sound != std::end(faces)) face.file = sound->file;
      TTF_Font* font = face.file->At(kMeasureSize);
      if (!font) continue;
      face.metrics.ascent = static_cast<float>(TTF_FontAscent(font)) / kMeasureSize;
      face.metrics.descent = -static_cast<float>(TTF_FontDescent(font)) / kMeasureSize;
    }
  }
  File& FileWith(FontFace face, char32_t character) {
    File& own = *faces[static_cast<size_t>(face)].file;
    if (own.Has(character)) return own;
    if (otherScripts.empty()) {
      for (const char* name : kOtherScripts) otherScripts.push_back(std::make_unique<File>(name));
    }
    for (const auto& file : otherScripts) {
      if (file->Has(character)) return *file;
    }
    return own;
  }
};
FontsState& TheFonts() {
  static FontsState& state = *new FontsState;
  return state;
}

Fonts::Glyph Render(TTF_Font* font, char32_t character, int fraction) {
  int minX = 0, maxX = 0, minY = 0, maxY = 0, advance = 0;
  if (!font || TTF_GlyphMetrics32(font, character, &minX, &maxX, &minY, &maxY, &advance) != 0) return {};
  SDL_Surface* picture =
      TTF_RenderGlyph32_Shaded(font, character, {255, 255, 255, 255}, {0, 0, 0, 255});  // one byte for each pixel
  if (!picture) return {};
  // The pen position and the baseline in the rendered image.
  const int penX = std::max(0, -minX), baseline = std::max(TTF_FontAscent(font), maxY);
  const auto down = [](int v) { return v >= 0 ? v / kSubpixels : -((kSubpixels - 1 - v) / kSubpixels); };
  const int left = down(minX + fraction), right = down(maxX + fraction) + 1;
  const int bottom = down(minY), top = down(maxY) + 1;
  const int width = right - left, height = top - bottom;
  // The upper left corner of the letter in the rendered image; it may lie outside.
  const int firstColumn = penX + left * kSubpixels - fraction, firstRow = baseline - top * kSubpixels;
  const int fromColumn = std::max(0, firstColumn), toColumn = std::min(picture->w, firstColumn + width * kSubpixels);
  std::vector<uint8_t> coverage(static_cast<size_t>(width) * height);
  // For each column, the sum of the rows that become one row of the letter (kSubpixels rows).
  std::vector<uint16_t> sums(static_cast<size_t>(width) * kSubpixels);
  for (int y = 0; y < height; ++y) {
    std::ranges::fill(sums, 0);
    const int fromRow = firstRow + y * kSubpixels;
    for (int row = std::max(0, fromRow); row < std::min(picture->h, fromRow + kSubpixels); ++row) {
      const uint8_t* const line = static_cast<const uint8_t*>(picture->pixels) + ptrdiff_t{row} * picture->pitch;
      for (int column = fromColumn; column < toColumn; ++column) sums[column - firstColumn] += line[column];
    }
    for (int x = 0; x < width; ++x) {
      const uint16_t* const columns = &sums[static_cast<size_t>(x) * kSubpixels];
      coverage[static_cast<size_t>(y) * width + x] =
          static_cast<uint8_t>(std::accumulate(columns, columns + kSubpixels, 0) / (kSubpixels * kSubpixels));
    }
  }
  SDL_FreeSurface(picture);
  return {Atlas::Add(width, height, coverage), left, top};
}

}  // namespace

void Fonts::SetFolder(std::string folder) {
  Folder() = std::move(folder);
}

std::string Fonts::FileOf(FontFace face) {
  const Face& known = TheFonts().faces[static_cast<size_t>(face)];
  return known.isOwn ? known.file->Path() : std::string();
}

const std::string& Fonts::Damage() {
  return TheFonts().damage;
}

const Fonts::Metrics& Fonts::Of(FontFace face) {
  return TheFonts().faces[static_cast<size_t>(face)].metrics;
}

float Fonts::Advance(FontFace face, char32_t character) {
  FontsState& state = TheFonts();
  const auto [found, isNew] = state.faces[static_cast<size_t>(face)].advances.try_emplace(character);
  if (isNew) {
    TTF_Font* font = state.FileWith(face, character).At(kMeasureSize);
    int advance = 0;
    if (font) TTF_GlyphMetrics32(font, character, nullptr, nullptr, nullptr, nullptr, &advance);
    found->second = static_cast<float>(advance) / kMeasureSize;
  }
  return found->second;
}

float Fonts::Kerning(FontFace face, char32_t left, char32_t right) {
  FontsState& state = TheFonts();
  const uint64_t key = static_cast<uint64_t>(left) << 32 | right;
  const auto [found, isNew] = state.faces[static_cast<size_t>(face)].kernings.try_emplace(key);
  if (isNew) {
    // The library only measures whole texts, so the kerning is the difference between the widths with and without it.
    TTF_Font* font = state.faces[static_cast<size_t>(face)].file->At(kMeasureSize);
    const std::string pair = ToUtf8(std::u32string{left, right});
    if (font) {
      int with = 0, without = 0;
      TTF_SizeUTF8(font, pair.c_str(), &with, nullptr);
      TTF_SetFontKerning(font, 0);
      TTF_SizeUTF8(font, pair.c_str(), &without, nullptr);
      TTF_SetFontKerning(font, 1);
      found->second = static_cast<float>(with - without) / kMeasureSize;
    }
  }
  return found->second;
}

const Fonts::Glyph& Fonts::Find(FontFace face, char32_t character, float pixelSize, float fraction) {
  FontsState& state = TheFonts();
  if (state.atlasGeneration != Atlas::Generation()) state.glyphs.clear();
  state.atlasGeneration = Atlas::Generation();
  const bool isLarge = pixelSize > kLargeSize;
  const int size = Clamp(RoundToInt(pixelSize * kSubpixels), kSubpixels, 4000);
  const int step = isLarge ? 0 : Clamp(static_cast<int>(fraction * kSubpixels), 0, kSubpixels - 1);
  const uint64_t key = static_cast<uint64_t>(character) << 32 | static_cast<uint64_t>(size) << 8 |
                       static_cast<uint64_t>(step) << 4 | static_cast<uint64_t>(face);
  const auto [found, isNew] = state.glyphs.try_emplace(key);
  if (isNew) found->second = Render(state.FileWith(face, character).At(size), character, step);
  return found->second;
}

}  // namespace engine
