/*
 * Parses the text of a sound recipe line by line. The first word of a line picks its reader: a
 * wave name builds layers, `use` brings in those of another file, and the rest set a field of the
 * recipe. The readers take their words from one Words cursor, which throws RecipeError for a
 * missing word or an unfit number, and ReadAll puts file name and line number in front. Layers
 * enter the recipe through PlayOptions::Add, which applies speed, shift, gain and repeats.
 */
#include <filesystem>
#include <sstream>

#include "engine/audio/Recipe.h"
#include "engine/base/Format.h"
#include "engine/base/Parse.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

using Layer = Recipe::Layer;

// Limits both the end of a layer, after speed and repeats are applied, and the length of a loop.
constexpr float kMaxSeconds = 120;
constexpr int kMaxDepth = 8;  // maximum nesting of recipes that use others

constexpr std::pair<std::string_view, Recipe::Wave> kWaves[] = {{"sine", Recipe::Wave::Sine},
                                                                {"triangle", Recipe::Wave::Triangle},
                                                                {"saw", Recipe::Wave::Saw},
                                                                {"square", Recipe::Wave::Square},
                                                                {"noise", Recipe::Wave::Noise}};
// Options followed by one number. The member pointers let ReadWave store it without a branch for
// each option.
constexpr std::pair<std::string_view, float Layer::*> kNumbers[] = {
    {"attack", &Layer::attack}, {"hold", &Layer::hold},   {"decay", &Layer::decay},
    {"glide", &Layer::glide},   {"drive", &Layer::drive}, {"resonance", &Layer::resonance}};
constexpr std::pair<std::string_view, Recipe::Sweep Layer::*> kFilters[] = {
    {"low", &Layer::low}, {"high", &Layer::high}, {"band", &Layer::band}};

// Returns a pointer into the table, or null if no row has the word.
template <class Table>
const auto* Find(const Table& table, std::string_view word) {
  const auto found = std::ranges::find_if(table, [&](const auto& row) { return row.first == word; });
  return found != std::end(table) ? &found->second : nullptr;
}

// Reads a pitch, such as "440", "A4" or "F#2".
std::optional<float> HertzOf(std::string_view word) {
  // The position of a letter is its number of semitones above C, and the spaces stand for the
  // sharps between: C is 0, E is 4, F is 5, A is 9. Words of one character are left to
  // ParseNumber, so "5" is a frequency.
  constexpr std::string_view kNoteNames = "C D EF G A B";
  const size_t note = word.size() < 2 ? std::string_view::npos : kNoteNames.find(word[0]);
  if (note == std::string_view::npos) return ParseNumber<float>(word);
  const bool isSharp = word[1] == '#';
  const std::optional<int> octave = ParseNumber<int>(word.substr(1 + isSharp));
  if (!octave) return std::nullopt;
  // A4 is 440 Hz, and each octave doubles it. For "F#2", note is 5 and the sharp adds 1, so the
  // exponent is (6 - 9) / 12 + (2 - 4) = -2.25, which gives about 92.5 Hz.
  return 440 * std::exp2((static_cast<float>(note + isSharp) - 9) / 12 + static_cast<float>(*octave - 4));
}

// A cursor over the words of one line, without its `//` comment. Peek leaves the position alone
// and gives an empty text at the end, while Take throws there.
class Words {
 public:
  explicit Words(const std::string& line) {
    std::istringstream stream(line.substr(0, line.find("//")));
    for (std::string word; stream >> word;) _words.push_back(word);
  }
  bool IsAtEnd() const { return _next == _words.size(); }
  std::string_view Peek() const { return IsAtEnd() ? std::string_view() : _words[_next]; }
  const std::string& Take() {
    // back() needs at least one word. ReadAll ensures that by skipping lines without words.
    if (IsAtEnd()) throw RecipeError(Format("something belongs after \"{0}\"", _words.back()));
    return _words[_next++];
  }
  bool Skip(std::string_view word) { return Peek() == word && ++_next; }

  float Number() { return Checked(ParseNumber<float>(Peek())); }
  Recipe::Sweep Sweep() {
    const float from = Checked(HertzOf(Peek()));
    // Without "to", both ends are equal and the frequency stays constant.
    return {from, Skip("to") ? Checked(HertzOf(Peek())) : from};
  }

 private:
  float Checked(std::optional<float> number) {
    // The callers parse Peek() first, and the word is consumed here. At the end of the line, Take
    // throws its own message before the number is looked at.
    const std::string& word = Take();
    // Written as a negation so that NaN, for which both comparisons are false, is rejected too.
    // The upper limit also keeps the later conversions to integers in range.
    if (!number || !(*number >= 0 && *number < 1e5f)) throw RecipeError(Format("\"{0}\" is no fitting number", word));
    return *number;
  }

  std::vector<std::string> _words;
  size_t _next = 0;
};

// The options that change how the layers of a line are played.
struct PlayOptions {
  float at = 0, gain = 1, speed = 1;
  int times = 1;
  float every = 0, fade = 1;

  bool Read(std::string_view option, Words& words) {
    if (option == "at") {
      at = words.Number();
    } else if (option == "gain") {
      gain = words.Number();
    } else if (option == "speed") {
      // Add divides by the speed, so it must not be 0.
      speed = std::max(words.Number(), 0.1f);
    } else if (option == "fade") {
      fade = words.Number();
    } else if (option == "repeat") {
      // The count comes first, then the seconds between the starts of two repeats.
      times = std::min(static_cast<int>(words.Number()), 256);
      every = words.Number();
    } else {
      return false;
    }
    return true;
  }

  // Appends `times` changed copies of the layers. Speed acts as on a tape: 2 halves the times and
  // doubles the frequencies.
  void Add(const std::vector<Layer>& layers, Recipe& recipe) const {
    for (int i = 0; i < times; ++i) {
      for (Layer layer : layers) {
        for (float* time : {&layer.at, &layer.attack, &layer.hold, &layer.decay, &layer.glide}) *time /= speed;
        for (Recipe::Sweep* sweep : {&layer.pitch, &layer.low, &layer.high, &layer.band}) {
          *sweep = {sweep->from * speed, sweep->to * speed};
        }
        // Added after the division by speed, so `at` and `every` are in real seconds. A layer at
        // 0.4 with speed 2, `at` 1 and `every` 0.5 starts its third copy at 0.2 + 1 + 1 = 2.2.
        layer.at += at + every * static_cast<float>(i);
        layer.gain *= gain * std::pow(fade, static_cast<float>(i));
        if (layer.End() > kMaxSeconds) throw RecipeError("it takes too long");
        recipe.layers.push_back(layer);
      }
    }
  }
};

// Reads notes such as "STEP A3 . C4+E4 -" up to the end of the line. STEP is the time for each note in seconds. A dot
// is a rest, a dash holds the previous notes.
std::vector<Layer> Melody(const Layer& voice, Words& words) {
  // With "0.2 A3 . C4+E4 -", A3 starts at 0, the rest fills 0.2 to 0.4, C4 and E4 both start at
  // 0.4, and the dash adds 0.2 to their hold.
  const float step = words.Number();
  std::vector<Layer> layers;
  size_t chord = 0;  // index of the last chord's first layer
  for (float at = 0; !words.IsAtEnd(); at += step) {
    std::istringstream notes(words.Take());
    if (notes.str() == "-") {
      // After a rest, `chord` equals the number of layers, so a dash then only prolongs the
      // silence.
      for (size_t i = chord; i < layers.size(); ++i) layers[i].hold += step;
      continue;
    }
    chord = layers.size();
    for (std::string note; std::getline(notes, note, '+') && note != ".";) {
      // "x" plays the voice at its own pitch and keeps its slide. A named note replaces both ends
      // of the sweep.
      const std::optional<float> hertz = note == "x" ? voice.pitch.from : HertzOf(note);
      if (!hertz) throw RecipeError(Format("\"{0}\" is no note", note));
      Layer& layer = layers.emplace_back(voice);
      if (note != "x") layer.pitch = {*hertz, *hertz};
      layer.at = at;
    }
  }
  return layers;
}

void ReadWave(Recipe::Wave wave, Words& words, Recipe& recipe) {
  Layer layer{.wave = wave};
  // The pitch is optional. This only tests the next word; Sweep parses it again and consumes it.
  if (HertzOf(words.Peek())) layer.pitch = words.Sweep();
  PlayOptions playOptions;
  while (!words.IsAtEnd()) {
    const std::string option = words.Take();
    // Melody reads the rest of the line as notes, so the other options must stand before `notes`.
    if (option == "notes") return playOptions.Add(Melody(layer, words), recipe);
    if (const auto* number = Find(kNumbers, option)) {
      // Find returns a pointer to a member pointer: one star follows the former, and `.*` applies
      // the latter to the layer.
      layer.** number = words.Number();
    } else if (const auto* filter = Find(kFilters, option)) {
      layer.** filter = words.Sweep();
    } else if (option == "ring") {
      layer.ringRatio = words.Number();
      layer.ringDepth = words.Number();
    } else if (option == "shake") {
      layer.shakeRate = words.Number();
      layer.shakeDepth = words.Number();
    } else if (!playOptions.Read(option, words)) {
      throw RecipeError(Format("a wave knows no \"{0}\"", option));
    }
  }
  playOptions.Add({layer}, recipe);
}

// Declared early because ReadUse and ReadAll call each other.
Recipe ReadAll(const std::string& text, const std::filesystem::path& file, int depth);

void ReadUse(Words& words, const std::filesystem::path& from, int depth, Recipe& recipe) {
  const std::string name = words.Take();
  const std::filesystem::path file = from.parent_path() / (name + ".sound");
  std::error_code ignored;
  // The overload with an error code does not throw a filesystem error, which ReadAll would not
  // catch and give a line number.
  if (name.find('/') != std::string::npos || !std::filesystem::exists(file, ignored)) {
    throw RecipeError(Format("there is no \"{0}\" beside it", name));
  }
  // Stops the endless recursion of a recipe that leads back to itself. A chain of different files
  // that goes this deep gets the same message.
  if (depth == kMaxDepth) throw RecipeError("it uses itself");
  PlayOptions playOptions;
  while (!words.IsAtEnd()) {
    const std::string option = words.Take();
    if (!playOptions.Read(option, words)) throw RecipeError(Format("use knows no \"{0}\"", option));
  }
  const Recipe used = ReadAll(ReadFile(file), file, depth + 1);
  // While there are no layers yet, the used recipe also supplies room, peak, loop, takes, range
  // and seed. This replaces settings from lines above; lines below can still change them. Its
  // layers are cleared because Add appends them with the options applied.
  if (recipe.layers.empty()) {
    recipe = used;
    recipe.layers.clear();
  }
  playOptions.Add(used.layers, recipe);
}

void ReadLine(Words& words, const std::filesystem::path& file, int depth, Recipe& recipe) {
  const std::string word = words.Take();
  // ReadWave and ReadUse consume the whole line, so they can return past the check for surplus
  // words.
  if (const Recipe::Wave* wave = Find(kWaves, word)) return ReadWave(*wave, words, recipe);
  if (word == "use") return ReadUse(words, file, depth, recipe);
  if (word == "room") {
    recipe.roomSeconds = std::min(words.Number(), 10.0f);
    recipe.roomShare = words.Number();
  } else if (word == "peak") {
    recipe.peak = std::min(words.Number(), 1.0f);
  } else if (word == "loop") {
    // 0 means no loop in the recipe, so "loop 0" becomes the shortest loop instead.
    recipe.loopSeconds = std::clamp(words.Number(), 0.01f, kMaxSeconds);
  } else if (word == "takes") {
    recipe.takes = static_cast<int>(std::clamp(words.Number(), 1.0f, 8.0f));
  } else if (word == "range") {
    recipe.range = words.Number();
  } else if (word == "seed") {
    recipe.seed = static_cast<uint32_t>(words.Number());
  } else {
    throw RecipeError(Format("no line begins with \"{0}\"", word));
  }
  if (!words.IsAtEnd()) throw RecipeError(Format("\"{0}\" is one word too many", words.Peek()));
}

Recipe ReadAll(const std::string& text, const std::filesystem::path& file, int depth) {
  Recipe recipe;
  std::istringstream lines(text);
  int number = 1;
  for (std::string line; std::getline(lines, line); ++number) {
    try {
      // Empty lines and lines with only a comment are skipped but still counted.
      if (Words words(line); !words.IsAtEnd()) ReadLine(words, file, depth, recipe);
    } catch (const RecipeError& error) {
      throw RecipeError(Format("{0}, line {1}: {2}", file.filename().string(), number, error.what()));
    }
  }
  return recipe;
}

}  // namespace

Recipe Recipe::Read(const std::string& text, const std::string& file) {
  Recipe recipe = ReadAll(text, file, 0);
  // Checked only for the outermost file, so a used file may consist of settings alone.
  if (recipe.layers.empty()) throw RecipeError(Format("{0} has nothing to hear", file));
  return recipe;
}

}  // namespace engine
