#include "engine/audio/Sound.h"

#include <AL/al.h>
#include <sndfile.h>

#include "engine/audio/Mixer.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

[[maybe_unused]] const bool isRegistered =
    (Resources::RegisterReader(
         typeid(Sound), {".ogg", ".wav", ".flac"},
         [](const std::string& bytes, const std::string&) -> std::unique_ptr<Asset> { return Sound::FromFile(bytes); }),
     true);

// A file in memory, as the library wants to read it.
struct Reading {
  const std::string& bytes;
  sf_count_t position = 0;

  static sf_count_t Length(void* file) { return static_cast<sf_count_t>(static_cast<Reading*>(file)->bytes.size()); }
  static sf_count_t Seek(sf_count_t offset, int from, void* file) {
    Reading& reading = *static_cast<Reading*>(file);
    const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? reading.position : Length(file);
    return reading.position = std::clamp<sf_count_t>(start + offset, 0, Length(file));
  }
  static sf_count_t Read(void* to, sf_count_t count, void* file) {
    Reading& reading = *static_cast<Reading*>(file);
    const sf_count_t taken = std::min(count, Length(file) - reading.position);
    std::memcpy(to, reading.bytes.data() + reading.position, taken);
    reading.position += taken;
    return taken;
  }
  static sf_count_t Tell(void* file) { return static_cast<Reading*>(file)->position; }
};

// `wave` gives -1..1 for a time in seconds.
template <class Wave>
Sound& Synthesise(float seconds, Wave wave) {
  constexpr int kRate = 44100;
  std::vector<int16_t> samples(static_cast<size_t>(seconds * kRate));
  for (size_t i = 0; i < samples.size(); ++i) {
    const float at = static_cast<float>(i) / kRate;
    const float fade = std::min(1.0f, (seconds - at) * 200);  // no click at the end
    samples[i] = static_cast<int16_t>(Clamp(wave(at) * fade, -1.0f, 1.0f) * 32767);
  }
  return *new Sound(std::move(samples), kRate);
}

float Tone(float frequency, float at) {
  return std::sin(2 * kPi * frequency * at);
}

}  // namespace

Sound::Sound(std::vector<int16_t> samples, int rate, int channels)
    : _samples(std::move(samples)), _rate(rate), _channels(channels) {}

Sound::~Sound() {
  Mixer::DropBuffer(_buffer, _deviceSession);
}

std::unique_ptr<Sound> Sound::FromFile(const std::string& bytes) {
  constexpr sf_count_t kLongest = 48000 * 60 * 15;  // samples a channel: a damaged file may claim any length
  Reading reading{bytes};
  SF_VIRTUAL_IO access{&Reading::Length, &Reading::Seek, &Reading::Read, nullptr, &Reading::Tell};
  SF_INFO info{};
  SNDFILE* const file = sf_open_virtual(&access, SFM_READ, &info, &reading);
  if (!file || info.channels < 1 || info.channels > 2 || info.frames < 1 || info.frames > kLongest) {
    Log::Error("[Sound] Not a readable sound: {0}", file ? "its length or its channels" : sf_strerror(nullptr));
    sf_close(file);
    return nullptr;
  }
  std::vector<int16_t> samples(static_cast<size_t>(info.frames) * info.channels);
  samples.resize(static_cast<size_t>(sf_readf_short(file, samples.data(), info.frames)) * info.channels);
  sf_close(file);
  return std::make_unique<Sound>(std::move(samples), info.samplerate, info.channels);
}

Sound& Sound::Click() {
  static Sound& click = Synthesise(0.05f, [](float t) {
    return 0.5f * Tone(1900, t) * std::exp(-t * 160) + 0.35f * Tone(640, t) * std::exp(-t * 90);
  });
  return click;
}

Sound& Sound::Confirm() {
  static Sound& confirm = Synthesise(0.45f, [](float t) {
    const auto bell = [&](float frequency, float from) {
      const float since = t - from;
      return since < 0 ? 0 : (Tone(frequency, since) + 0.3f * Tone(frequency * 2, since)) * std::exp(-since * 11);
    };
    return 0.3f * (bell(659.3f, 0) + bell(987.8f, 0.09f));
  });
  return confirm;
}

Sound& Sound::Shot() {
  static Sound& shot = Synthesise(0.6f, [seed = uint32_t{1}, low = 0.0f](float t) mutable {
    seed = seed * 1664525 + 1013904223;
    const float noise = static_cast<float>(seed >> 16) / 32768 - 1;
    low += (noise - low) * (0.08f + 0.5f * std::exp(-t * 30));  // the crack is bright, its echo dull
    const float thump = Tone(95 - 60 * std::min(t * 6, 1.0f), t) * std::exp(-t * 22);
    return noise * std::exp(-t * 90) * 0.8f + low * std::exp(-t * 9) * 1.1f + thump * 0.8f;
  });
  return shot;
}

unsigned Sound::OnDevice() {
  if (_deviceSession != Mixer::Session()) {
    _deviceSession = Mixer::Session();
    alGenBuffers(1, &_buffer);
    alBufferData(_buffer, _channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, _samples.data(),
                 static_cast<int>(_samples.size() * sizeof(int16_t)), _rate);
  }
  return _buffer;
}

}  // namespace engine
