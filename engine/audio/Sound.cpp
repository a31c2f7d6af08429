/*
 * Supplies the samples of a sound, decoded from a file in memory or synthesised from a recipe, and
 * uploads them to OpenAL. Samples makes those of a recipe at once, MakeInBackground makes them in
 * a background task, and both put them in `_samples`. DeviceBuffer uploads them and then empties
 * `_samples` if a recipe can make them again. A buffer counts only in the mixer session that
 * created it; in a later one, DeviceBuffer creates another.
 */
#include "engine/audio/Sound.h"

#include <AL/al.h>
#include <sndfile.h>

#include "engine/audio/Mixer.h"
#include "engine/audio/Recipe.h"
#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

// A faulty recipe throws RecipeError, whereas an unreadable recording gives null.
std::unique_ptr<Asset> ReadSound(const std::string& bytes, const std::string& file) {
  if (file.ends_with(".sound")) return std::make_unique<Sound>(Recipe::Read(bytes, file));
  return Sound::FromFile(bytes);
}

// The comma expression runs the registration while static variables are initialised; the value
// itself has no use.
[[maybe_unused]] const bool isRegistered =
    (Resources::RegisterReader(typeid(Sound), {".sound", ".ogg", ".wav", ".flac"}, &ReadSound), true);

// Lets libsndfile read a file from memory.
struct MemoryFile {
  // Only a reference, so the bytes must outlive the open file. In FromFile they do.
  const std::string& bytes;
  sf_count_t position = 0;

  static sf_count_t Length(void* file) { return static_cast<sf_count_t>(static_cast<MemoryFile*>(file)->bytes.size()); }
  static sf_count_t Seek(sf_count_t offset, int from, void* file) {
    MemoryFile& memoryFile = *static_cast<MemoryFile*>(file);
    const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? memoryFile.position : Length(file);
    // Keeps the position between 0 and the length, so that Read never computes a negative count.
    return memoryFile.position = std::clamp<sf_count_t>(start + offset, 0, Length(file));
  }
  static sf_count_t Read(void* to, sf_count_t count, void* file) {
    MemoryFile& memoryFile = *static_cast<MemoryFile*>(file);
    const sf_count_t taken = std::min(count, Length(file) - memoryFile.position);
    std::memcpy(to, memoryFile.bytes.data() + memoryFile.position, taken);
    memoryFile.position += taken;
    return taken;
  }
  static sf_count_t Tell(void* file) { return static_cast<MemoryFile*>(file)->position; }
};

}  // namespace

// `_samples` is declared first and thus initialised first, so `_seconds` can use its size after
// the move. 88200 samples at 44100 Hz last 2 seconds with one channel and 1 second with two.
Sound::Sound(std::vector<int16_t> samples, int rate, int channels)
    : _samples(std::move(samples)),
      _rate(rate),
      _channels(channels),
      _seconds(static_cast<float>(_samples.size()) / static_cast<float>(rate * channels)) {}

// `_recipe` is declared after `_seconds` and `_range`, so both are read before the recipe is moved
// away. Keep that order in the class.
Sound::Sound(Recipe recipe)
    : _rate(Recipe::kRate),
      _channels(1),
      _seconds(recipe.Seconds()),
      _range(recipe.range),
      _recipe(std::make_shared<Recipe>(std::move(recipe))) {
  // With `takes` 3, this adds variations 1 and 2; the sound itself is the remaining one.
  for (int take = 1; take < _recipe->takes; ++take) _otherTakes.push_back(std::make_unique<Sound>(_recipe->Take(take)));
  // Synthesises the sound in advance. Otherwise the first shot would delay its frame by milliseconds.
  if (Mixer::Session()) MakeInBackground();
}

Sound& Sound::NextTake() {
  // With two other takes, the calls return this sound, the first, the second, then this sound
  // again.
  const size_t take = _playings++ % (_otherTakes.size() + 1);
  return take == 0 ? *this : *_otherTakes[take - 1];
}

void Sound::MakeInBackground() {
  // DeviceBuffer may ask again while the task is running; only the first request starts one.
  if (std::exchange(_isBeingMade, true)) return;
  const auto made = std::make_shared<std::vector<int16_t>>();
  const auto take = [this, made] {
    _isBeingMade = false;
    // DeviceBuffer may have synthesised and uploaded the samples in the meantime. The result is
    // then dropped instead of taking up memory.
    if (!HasDeviceBuffer()) _samples = std::move(*made);
  };
  // The task holds the recipe and the result through shared pointers and does not touch the sound,
  // which may be destroyed meanwhile. `take` has the sound as its owner and has no effect after
  // that.
  TaskQueue::RunInBackground([made, recipe = _recipe] { *made = recipe->Make(); }, {this, take});
}

Sound::~Sound() {
  Mixer::DropBuffer(_buffer, _deviceSession);
}

std::unique_ptr<Sound> Sound::FromFile(const std::string& bytes) {
  constexpr sf_count_t kMaxFrames = 48000 * 60 * 15;  // 15 minutes at 48 kHz; a damaged file may claim any length
  MemoryFile memoryFile{bytes};
  SF_VIRTUAL_IO access{&MemoryFile::Length, &MemoryFile::Seek, &MemoryFile::Read, nullptr, &MemoryFile::Tell};
  SF_INFO info{};
  SNDFILE* const file = sf_open_virtual(&access, SFM_READ, &info, &memoryFile);
  if (!file || info.channels < 1 || info.channels > 2 || info.frames < 1 || info.frames > kMaxFrames) {
    Log::Error("[Sound] Not a readable sound: {0}", file ? "its length or its channels" : sf_strerror(nullptr));
    sf_close(file);
    return nullptr;
  }
  std::vector<int16_t> samples(static_cast<size_t>(info.frames) * info.channels);
  // libsndfile returns the number of frames it really decoded. If the file ends early, the vector
  // shrinks to them, which also keeps the duration right.
  samples.resize(static_cast<size_t>(sf_readf_short(file, samples.data(), info.frames)) * info.channels);
  sf_close(file);
  return std::make_unique<Sound>(std::move(samples), info.samplerate, info.channels);
}

// Synthesises on the calling thread if the samples are absent. The reference is to `_samples`
// itself, which DeviceBuffer empties for a recipe.
const std::vector<int16_t>& Sound::Samples() {
  if (_samples.empty() && _recipe) _samples = _recipe->Make();
  return _samples;
}

bool Sound::HasDeviceBuffer() const {
  return _buffer && _deviceSession == Mixer::Session();
}

unsigned Sound::DeviceBuffer() {
  constexpr float kLongSeconds = 3;  // synthesising longer sounds takes too long for one frame
  if (HasDeviceBuffer()) return _buffer;
  if (_samples.empty() && _recipe && _seconds > kLongSeconds) {
    MakeInBackground();
    return 0;
  }
  Samples();
  _deviceSession = Mixer::Session();
  alGenBuffers(1, &_buffer);
  alBufferData(_buffer, _channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, _samples.data(),
               static_cast<int>(_samples.size() * sizeof(int16_t)), _rate);
  // OpenAL has copied the data by now. clear() would keep the capacity allocated.
  if (_recipe) _samples = std::vector<int16_t>();  // frees the memory; the recipe can create the samples again
  return _buffer;
}

std::string Sound::ToWav() {
  const auto size = static_cast<uint32_t>(Samples().size() * sizeof(int16_t));
  std::string wav;
  // Appends the bytes of the number as they are in memory, so the argument's type sets the width
  // of the field.
  const auto add = [&](auto number) { wav.append(reinterpret_cast<const char*>(&number), sizeof number); };
  wav += "RIFF";
  // The RIFF size leaves out its own first 8 bytes: 44 bytes of header - 8 = 36, plus the samples.
  add(size + 36);
  wav += "WAVEfmt ";
  add(uint32_t{16});
  add(uint16_t{1});  // format: PCM
  add(static_cast<uint16_t>(_channels));
  add(_rate);
  add(_rate * _channels * 2);
  add(static_cast<uint16_t>(_channels * 2));
  add(uint16_t{16});
  wav += "data";
  add(size);
  return wav.append(reinterpret_cast<const char*>(Samples().data()), size);
}

}  // namespace engine
