// Sounds and music, synthesized from the notes in tables/sounds.txt and stored as WAV whatever their
// extension.
#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>

#include "sandbox/data/Makers.h"
#include "sandbox/data/TextTable.h"
#include "sandbox/data/Writing.h"

namespace {

using Wave = std::vector<double>;
constexpr int kRate = 32000;
constexpr double kTurn = 2 * std::numbers::pi;

struct Overtone {
  double times, strength, decaySeconds;  // multiple of the pitch; amplitude; seconds to decay to a third
};
struct Instrument {
  double attack, release;  // seconds
  bool rings;              // keeps ringing after the note's end
  double vibrato;          // a fraction of the pitch
  std::vector<Overtone> overtones;
};

const std::map<std::string, Instrument> kInstruments = {
    {"zither",
     {0.003,
      0.3,
      true,
      0,
      {{1, 1, 0.7}, {2, 0.5, 0.45}, {3, 0.3, 0.3}, {4, 0.14, 0.2}, {5, 0.08, 0.12}, {7, 0.04, 0.06}}}},
    {"flute", {0.07, 0.12, false, 0.005, {{1, 1, 4}, {2, 0.22, 3}, {3, 0.09, 2}, {4, 0.02, 1}}}},
    {"bell", {0.002, 0.1, true, 0, {{1, 1, 0.3}, {2, 0.3, 0.2}, {3.01, 0.15, 0.1}, {4.2, 0.08, 0.05}}}},
    {"wood", {0.001, 0.01, true, 0, {{1, 1, 0.018}, {2.57, 0.4, 0.008}, {4.1, 0.15, 0.004}}}},
};

size_t samplesIn(double seconds) { return static_cast<size_t>(std::lround(seconds * kRate)); }

void play(Wave& wave, const Instrument& instrument, double pitch, double start, double length,
          double loudness) {
  // A ringing instrument ignores the note's length: the zither sounds for 4 * 0.7 + 0.3 = 3.1
  // seconds. Four decay times leave about 2% of the first overtone, which the release then takes
  // to zero.
  const double seconds =
      (instrument.rings ? 4 * instrument.overtones[0].decaySeconds : length) + instrument.release;
  const size_t first = samplesIn(start), count = samplesIn(seconds);
  // The wave only grows here and the note is added to what it holds, so notes and voices may
  // overlap.
  wave.resize(std::max(wave.size(), first + count));
  for (const Overtone& overtone : instrument.overtones) {
    // Overtones above 14400 Hz are left out; past half the rate, 16000 Hz, they would come back as
    // false lower tones.
    if (pitch * overtone.times > kRate * 0.45) continue;
    // Multiplied in once per sample, this leaves 1/e, about 0.37, after decaySeconds.
    const double fade = std::exp(-1 / (overtone.decaySeconds * kRate));
    double strength = overtone.strength * loudness;
    for (size_t i = 0; i < count && strength > 1e-4; ++i, strength *= fade) {
      constexpr double kVibratoRate = 5.2;  // vibrato cycles per second; it fades in slowly
      const double t = static_cast<double>(i) / kRate;
      const double shake =
          instrument.vibrato == 0 ? 0 : std::min(t, 1.0) * std::sin(kTurn * kVibratoRate * t);
      // The phase is the integral of the pitch. Differentiated, the sine in `shake` becomes a
      // cosine with the factor `vibrato`, so once faded in, the flute's 0.005 sways a 440 Hz tone
      // by up to 2.2 Hz.
      const double phase = pitch * overtone.times * (kTurn * t + instrument.vibrato / kVibratoRate * shake);
      // Ramps up from zero and back down to it, as a sudden start or stop would click.
      const double edge = std::min({1.0, t / instrument.attack, (seconds - t) / instrument.release});
      wave[first + i] += strength * edge * std::sin(phase);
    }
  }
}

// "D5" is a note of one beat, "D5:2" of two, "r" a rest. Returns the time at which they end, in seconds.
double playNotes(Wave& wave, Line& line, double second) {
  const auto instrument = line.choice("voice", kInstruments);
  const double beat = line.number("beat") / 1000.0, loudness = line.number("loud") / 100.0;
  std::istringstream notes(line.text("notes"));
  for (std::string note; notes >> note;) {
    if (note == "|") continue;
    // The place in the string is the number of semitones above C: D is 2 and A is 9. For D5,
    // aboveA4 is 2 - 9 + 12 = 5, which gives 440 * 2^(5/12), about 587 Hz.
    const size_t colon = note.find(':'), step = std::string_view("C D EF G A B").find(note[0]);
    const double length = beat * (colon == std::string::npos ? 1 : std::stod(note.substr(colon + 1)));
    if (note[0] != 'r') {
      if (step == std::string::npos || note[1] < '1' || note[1] > '8') line.refuse("no note: " + note);
      const int aboveA4 = static_cast<int>(step) - 9 + 12 * (note[1] - '4');
      play(wave, instrument, 440 * std::exp2(aboveA4 / 12.0), second, length, loudness);
    }
    second += length;
  }
  return second;
}

// Adds echoes and wraps the sound past the end around to the start, so that the tune loops seamlessly.
Wave looped(const Wave& wave, size_t length) {
  constexpr struct {
    double seconds, strength;
  } kEchoes[] = {{0, 1},        {0.043, 0.16}, {0.097, 0.13}, {0.173, 0.11},
                 {0.311, 0.12}, {0.467, 0.07}, {0.701, 0.04}};
  Wave loop(length);
  for (const auto& echo : kEchoes) {
    const size_t later = samplesIn(echo.seconds);
    for (size_t i = 0; i < wave.size(); ++i) loop[(i + later) % length] += wave[i] * echo.strength;
  }
  return loop;
}

std::vector<uint8_t> wavOf(const Wave& wave) {
  using namespace std::string_view_literals;
  double peak = 0;
  for (const double sample : wave) peak = std::max(peak, std::abs(sample));
  // Half of full scale, so that sounds keep their relative loudness, or less if the peak would
  // pass 80%: a peak of 2 gives 0.4. Silence divides by zero, which yields infinity, and 0.5
  // remains.
  const double gain = 32767 * std::min(0.5, 0.8 / peak);
  std::vector<uint8_t> file;
  writing::append(file, "RIFF"sv);
  // The size of all that follows this field: 36 more bytes of headers and two for each sample.
  writing::put(file, 36 + 2 * wave.size(), 4);
  writing::append(file, "WAVEfmt "sv);
  writing::put(file, 16, 4);
  writing::putEach(file, 2, 1, 1);  // PCM, one channel
  writing::putEach(file, 4, kRate, 2 * kRate);
  writing::putEach(file, 2, 2, 16);
  writing::append(file, "data"sv);
  writing::put(file, 2 * wave.size(), 4);
  for (const double sample : wave) writing::put(file, std::lround(sample * gain), 2);
  return file;
}

}  // namespace

void addSounds(DataBundle& bundle, const std::filesystem::path& tables) {
  struct Sound {
    Wave wave;
    std::map<std::string, double> ends;  // of each voice, in seconds
    double end = 0;
  };
  std::map<std::string, Sound> sounds;
  readTable(tables / "sounds.txt", [&](Line& line) {
    Sound& sound = sounds[line.text("name")];
    // A further line for the same sound and voice goes on where the last one ended, as operator[]
    // starts `end` at 0 and then keeps it. Different voices each begin at 0 and so play together.
    double& end = sound.ends[line.text("voice")];
    end = playNotes(sound.wave, line, end);
    sound.end = std::max(sound.end, end);
  });
  for (const auto& [name, sound] : sounds) {
    const bool music = name.find("music/") != std::string::npos;
    // The loop ends with the longest voice, not with its ringing, which looped() carries over to
    // the start. Other sounds keep their ringing at the end.
    bundle.add(name, wavOf(music ? looped(sound.wave, samplesIn(sound.end)) : sound.wave));
  }
}
