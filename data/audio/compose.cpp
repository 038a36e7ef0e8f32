// Plays every sound and track of the game and writes them as OGG files. They are committed too, so that only
// who changes a sound needs this program (and sox):
//
//   clang++-16 -std=c++20 -O3 -ffast-math data/audio/compose.cpp -o build/compose
//   build/compose data/audio [NAME...]
//
// The music is in G major and the effects use only its five pentatonic notes, so that any effect fits over
// any bar.

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <map>
#include <numbers>
#include <random>
#include <set>
#include <sstream>
#include <string>
#include <vector>

namespace {

constexpr double kRate = 44100;
constexpr double kTurn = 2 * std::numbers::pi;

using Tone = std::vector<float>;  // one note, mono

// Rounds to the nearest sample: 0.12 s are 5292. The time must not be negative, or the unsigned
// result would be huge.
size_t Samples(double seconds) {
  return static_cast<size_t>(std::lround(seconds * kRate));
}
// A factor for amplitudes, not for powers: -20 gives 0.1 and -4 about 0.63.
double Decibels(double level) {
  return std::pow(10, level / 20);
}

// The notes or chords of a line. "|" is only for the eye.
std::vector<std::string> Words(std::string line) {
  // Bars become blanks before the split, so "D5 . | E5" gives three words, and a bar at the end of
  // one piece also parts it from the next when lines are joined.
  std::ranges::replace(line, '|', ' ');
  std::istringstream stream(line);
  std::vector<std::string> words;
  for (std::string word; stream >> word;) words.push_back(word);
  return words;
}

// "A4" is 440 Hz, "F#4" the black key above F4.
double Frequency(const std::string& note) {
  // Semitones from the A of the same octave; octaves begin at C, so most notes lie below their A.
  // F#4 is -4 + 1 = -3 steps, 440 * 2^(-3/12) = 370 Hz. Any other first letter, a "." too, makes
  // at() throw, so Play must leave out the rests.
  static const std::map<char, int> steps{{'C', -9}, {'D', -7}, {'E', -5}, {'F', -4},
                                         {'G', -2}, {'A', 0},  {'B', 2}};
  const int sharp = note[1] == '#';
  const int octave = note.back() - '4';
  return 440 * std::exp2(octave + (steps.at(note[0]) + sharp) / 12.0);
}

// ---------------------------------------------------------------- instruments

struct Partial {
  // The ratio is to the note's own frequency; the level is the amplitude at the moment of the
  // stroke.
  double ratio, level;
  double seconds;  // until it has faded by 60 dB, for an A4
};

// Raises the start along half a cosine, from 0 at the first sample to nearly 1 at the last
// softened one, since a sudden start would click. A tone shorter than the attack rises over its
// whole length.
void SoftenAttack(Tone& tone, double seconds) {
  const size_t count = std::min(Samples(seconds), tone.size());
  for (size_t i = 0; i < count; ++i) tone[i] *= 0.5 - 0.5 * std::cos(std::numbers::pi * i / count);
}

Tone Strike(double frequency, double attack, std::initializer_list<Partial> partials) {
  // At 110 Hz everything rings twice as long as at 440 Hz, at 880 Hz about 0.7 times as long.
  const double stretch = std::sqrt(440 / frequency);  // long bars ring longer
  Tone tone;
  for (const Partial& partial : partials) {
    const double seconds = partial.seconds * stretch;
    const double step = kTurn * frequency * partial.ratio / kRate;
    // The factor for one sample: multiplied over all samples of the partial's time it comes to
    // 0.001, which is -60 dB.
    const double fade = std::pow(0.001, 1 / (seconds * kRate));
    // Grows to the longest partial so far and never shrinks, so the order of partials does not
    // matter. The extra fifth lets each one sink to about -72 dB before it is cut off.
    tone.resize(std::max(tone.size(), Samples(seconds * 1.2)));
    double level = partial.level;
    for (size_t i = 0; i < Samples(seconds * 1.2); ++i, level *= fade) tone[i] += level * std::sin(step * i);
  }
  SoftenAttack(tone, attack);
  return tone;
}

// The upper partials are gone long before the lowest, 0.09 s against 1.3 s, so that the stroke is
// bright and the ring pure.
Tone Marimba(double f) {
  return Strike(f, 0.003, {{1, 1, 1.3}, {3.98, 0.22, 0.4}, {9.6, 0.05, 0.09}});
}
Tone Kalimba(double f) {
  return Strike(f, 0.002, {{1, 1, 1.7}, {2.01, 0.18, 0.9}, {5.4, 0.12, 0.2}});
}
// The shortest of the struck instruments: even its lowest partial has faded after 0.35 s at A4,
// which leaves more of a knock than a note.
Tone Felt(double f) {
  return Strike(f, 0.006, {{1, 1, 0.35}, {2.4, 0.25, 0.12}, {4.1, 0.08, 0.05}});
}
// Whole-number ratios melt into one pitch. At G2, 98 Hz, the stretch is about 2.1, so the lowest
// partial rings for some 2.3 s.
Tone Bass(double f) {
  return Strike(f, 0.012, {{1, 1, 1.1}, {2, 0.35, 0.7}, {3, 0.12, 0.4}});
}

// Each partial twice, a little apart: they beat like a real bell's.
Tone Bell(double f) {
  // At G5, 784 Hz, the first two partials lie about 1.6 Hz apart, so the note swells and sinks
  // about one and a half times a second.
  return Strike(f, 0.005,
                {{1, 0.6, 2.4}, {1.002, 0.4, 2.2}, {2, 0.25, 1.5}, {2.005, 0.12, 1.3}, {3.01, 0.1, 0.8}});
}

// A drop of water: the pitch runs up while it fades.
Tone Bubble(double f) {
  Tone tone(Samples(0.16));
  double phase = 0;
  for (size_t i = 0; i < tone.size(); ++i) {
    const double t = static_cast<double>(i) / tone.size();
    // The phase is summed sample by sample because the pitch changes; multiplying the current
    // pitch by the time would run up too far. Bubble(520) goes from 364 to 832 Hz.
    phase += kTurn * f * (0.7 + 0.9 * t * t) / kRate;
    tone[i] = std::sin(phase) * std::pow(1 - t, 2);
  }
  SoftenAttack(tone, 0.008);
  return tone;
}

// Holds a note for the given time and lets it fall for 1.4 s more, so that in PlayChords one chord
// fades out under the rise of the next.
Tone Pad(double frequency, double seconds) {
  constexpr double kRise = 0.9, kFall = 1.4;
  Tone tone(Samples(seconds + kFall));
  // Three voices a quarter of a percent apart drift against one another: at G3, 196 Hz, neighbours
  // beat about once in two seconds.
  for (const double detune : {0.9975, 1.0, 1.0025}) {
    for (int harmonic = 1; harmonic <= 5; ++harmonic) {
      const double step = kTurn * frequency * detune * harmonic / kRate;
      const double level = 0.33 / std::pow(harmonic, 2.2);
      // The added phase keeps the harmonics from all starting at zero together.
      for (size_t i = 0; i < tone.size(); ++i) tone[i] += level * std::sin(step * i + harmonic * detune * 40);
    }
  }
  for (size_t i = 0; i < tone.size(); ++i) {
    const double t = i / kRate;
    // Rises to 1 within 0.9 s, stays there until the held time is over and reaches 0 at the tone's
    // end. A pad held too briefly turns back before 1, as the smallest of the three counts. The
    // cosine below rounds the corners.
    const double open = std::min({1.0, t / kRise, (seconds + kFall - t) / kFall});
    tone[i] *= 0.5 - 0.5 * std::cos(std::numbers::pi * open);
  }
  return tone;
}

// Air that brushes past: noise through a band that moves from one frequency to the other.
Tone Swish(double seconds, double from, double to) {
  Tone tone(Samples(seconds));
  // The fixed seed gives the same noise in every run, so a sound that nobody changed is made again
  // from the same samples.
  std::minstd_rand random(7);
  std::uniform_real_distribution<double> noise(-1, 1);
  double low = 0, band = 0;
  for (size_t i = 0; i < tone.size(); ++i) {
    const double t = static_cast<double>(i) / tone.size();
    // The band moves by equal ratios, not equal steps: from 500 to 1600 Hz it is at about 894 Hz
    // halfway. The filter below is stable only while the band stays far below the sample rate; the
    // highest in use, 3600 Hz, gives a pull of about 0.5.
    const double pull = 2 * std::sin(std::numbers::pi * from * std::pow(to / from, t) / kRate);
    low += pull * band;
    // Uses the low part just updated in the line above. The 0.9 is the damping: with less of it
    // the band would narrow and begin to whistle.
    band += pull * (noise(random) - low - 0.9 * band);
    // The power of 0.6 brings the loudest moment forward to a little under a third of the time; at
    // both ends the noise is at or near zero, so nothing clicks.
    tone[i] = band * std::pow(std::sin(std::numbers::pi * std::pow(t, 0.6)), 2);
  }
  return tone;
}

Tone Shaker(double f) {
  return Swish(0.07, f, f * 0.8);
}

using Instrument = Tone (*)(double frequency);

// ---------------------------------------------------------------- the room and the mix

// Eight delay lines that feed one another; the left ear hears the even ones, the right ear the odd ones.
class Room {
 public:
  explicit Room(double seconds) {
    // Prime lengths, 25 to 52 ms, so that the echoes of different lines seldom fall together and
    // ring as a pitch.
    constexpr std::array<size_t, 8> kLengths{1123, 1289, 1447, 1613, 1777, 1949, 2129, 2311};
    for (size_t i = 0; i < m_lines.size(); ++i) {
      m_lines[i].resize(kLengths[i]);
      // A longer line is passed less often in the same time and so must lose more each time, for
      // all to fade by 60 dB within the given seconds. In a room of 0.7 s the shortest keeps about
      // 0.78 a pass, the longest about 0.60.
      m_fades[i] = std::pow(0.001, kLengths[i] / (seconds * kRate));
    }
  }

  // Takes one dry sample for each ear and adds the echo to it in place. The dry values also feed
  // the lines, so they must not change before the second loop is through.
  void Process(float& left, float& right, double wet) {
    std::array<double, 8> heard;
    double sum = 0;
    for (size_t i = 0; i < heard.size(); ++i) {
      // The slot still holds what was written one line length ago, so it must be read before the
      // loop below overwrites it. One counter serves all lines, each taking it modulo its own
      // length. Following only 0.45 of the way dulls the echo more with each pass, as walls do.
      m_dull[i] += 0.45 * (m_lines[i][m_now % m_lines[i].size()] - m_dull[i]);
      heard[i] = m_dull[i] * m_fades[i];
      sum += heard[i];
    }
    for (size_t i = 0; i < heard.size(); ++i) {
      // Taking a quarter of the sum from each of eight lines is a reflection: it spreads the sound
      // over all of them but keeps its energy. Only the fades and the dulling take some away, so
      // the echo cannot grow. With another number of lines the 4 must become half that number.
      m_lines[i][m_now % m_lines[i].size()] = heard[i] - sum / 4 + (i % 2 ? right : left);
    }
    ++m_now;
    left += wet * (heard[0] - heard[2] + heard[4] - heard[6]);
    right += wet * (heard[1] - heard[3] + heard[5] - heard[7]);
  }

 private:
  std::array<std::vector<double>, 8> m_lines;
  std::array<double, 8> m_fades{}, m_dull{};
  size_t m_now = 0;
};

// Both channels must keep the same length, as the methods count over the left one and index the
// right one with it.
struct Mix {
  Tone left, right;
  bool loops;

  Mix(double seconds, bool loops) : left(Samples(seconds)), right(Samples(seconds)), loops(loops) {}

  // In a loop, what rings past the end is heard at the start.
  void Add(double time, const Tone& tone, double gain = 1, double pan = 0) {
    const size_t start = Samples(time);
    // Pan runs from -1, left only, to 1, right only. Cosine and sine keep the total power equal on
    // the way: in the middle each ear gets about 0.71.
    const double angle = (1 + pan) * std::numbers::pi / 4;
    for (size_t i = 0; i < tone.size(); ++i) {
      if (!loops && start + i >= left.size()) return;
      // In a loop a tone may go round more than once. The mix must not be empty then, as its
      // length is the divisor.
      const size_t at = (start + i) % left.size();
      left[at] += gain * std::cos(angle) * tone[i];
      right[at] += gain * std::sin(angle) * tone[i];
    }
  }

  // Notes one step apart; "." lets the last one ring. The first of each four steps is played a little louder,
  // and no two notes are quite alike.
  void Play(Instrument instrument, const std::string& notes, double step, double gain = 1, double pan = 0) {
    // Seeded by the length of the text, so a line gets the same touches in every run. Equally long
    // lines share their sequence, of which rests draw nothing.
    std::minstd_rand random(static_cast<unsigned>(notes.size()));
    std::uniform_real_distribution<double> touch(0.85, 1);
    int steps = 0;
    for (const std::string& note : Words(notes)) {
      const double accent = steps % 4 == 0 ? 1 : 0.85;
      // With a step of 0.05, the G5 of "D5 . G5" starts at 0.1 s. A new note does not stop the one
      // before; each rings as long as its instrument lets it.
      if (note != ".") Add(steps * step, instrument(Frequency(note)), gain * accent * touch(random), pan);
      ++steps;
    }
  }

  // A loop goes through the room twice, so that its start already holds the echo of its end.
  void AddEcho(double seconds, double wet) {
    Room room(seconds);
    if (loops) {
      for (size_t i = 0; i < left.size(); ++i) {
        // The first round works on copies and drops them: it is there only to fill the room's
        // lines. Written back, it would put the echo into the mix twice.
        float l = left[i], r = right[i];
        room.Process(l, r, wet);
      }
    }
    for (size_t i = 0; i < left.size(); ++i) room.Process(left[i], right[i], wet);
  }

  // The loudest moment (or, in music, the whole) as a phone's small speaker gives it: without the bass.
  double Loudness() const {
    // An effect is judged by its loudest 0.12 s, so that the silence around it does not count. One
    // shorter than that is taken as if silence followed, and so as quieter.
    const size_t window = loops ? left.size() : Samples(0.12);
    // The share by which the bass follows the signal at each sample, about 0.042 for a limit of
    // 300 Hz. What is left after taking it away is the part above that.
    const double pull = 1 - std::exp(-kTurn * 300 / kRate);
    double bassLeft = 0, bassRight = 0, sum = 0, loudest = 0;
    std::vector<double> powers(left.size());
    for (size_t i = 0; i < left.size(); ++i) {
      bassLeft += pull * (left[i] - bassLeft);
      bassRight += pull * (right[i] - bassRight);
      powers[i] = (std::pow(left[i] - bassLeft, 2) + std::pow(right[i] - bassRight, 2)) / 2;
      // The sum slides along: the newest power comes in and the one that leaves the window goes
      // out, so a long window takes no more work than a short one.
      sum += powers[i] - (i >= window ? powers[i - window] : 0);
      loudest = std::max(loudest, sum);
    }
    return std::sqrt(loudest / window);
  }

  double Peak() const {
    double peak = 0;
    for (size_t i = 0; i < left.size(); ++i)
      peak = std::max<double>({peak, std::abs(left[i]), std::abs(right[i])});
    return peak;
  }

  void Scale(double gain) {
    for (float& sample : left) sample *= gain;
    for (float& sample : right) sample *= gain;
  }

  // Ends where nothing more is heard, without a click.
  void Trim() {
    // Measured against the peak, at about 1/316 of it, so a quiet mix is not cut sooner than a
    // loud one. Only the left channel is searched for the end, which is why PlayEffect makes both
    // alike first.
    const double silence = Peak() * Decibels(-50);
    size_t end = left.size();
    while (end > 0 && std::abs(left[end - 1]) < silence) --end;
    left.resize(end);
    right.resize(end);
    const size_t fade = std::min(Samples(0.2), end);
    for (size_t i = 0; i < fade; ++i) {
      // Counts backwards from the end: the very last sample becomes 0, and the one 0.2 s earlier
      // is nearly untouched. A shorter sound fades over its whole length.
      const double open = 0.5 - 0.5 * std::cos(std::numbers::pi * i / fade);
      left[end - 1 - i] *= open;
      right[end - 1 - i] *= open;
    }
  }

  void Write(const std::string& path, int channels, int quality) const {
    // The samples go to sox as raw floats without a header, so the command must tell their format.
    // The 44100 has to agree with kRate, or everything would come out at another pitch and speed.
    // No dither and the repeatable mode keep the output the same from run to run.
    const std::string encode = "sox -R -D -t f32 -r 44100 -c " + std::to_string(channels) + " - -C " +
                               std::to_string(quality) + " --comment '' '" + path + "'";
    FILE* encoder = popen(encode.c_str(), "w");
    for (size_t i = 0; i < left.size(); ++i) {
      const std::array<float, 2> frame{left[i], right[i]};
      // Writes the first one or two floats of the frame, so a file with one channel gets the left
      // one.
      fwrite(frame.data(), sizeof(float), channels, encoder);
    }
    // Closing the pipe waits for sox to finish, and only then is its exit status known.
    if (pclose(encoder) != 0) fprintf(stderr, "Cannot write %s\n", path.c_str());
  }
};

// ---------------------------------------------------------------- effects

struct Effect {
  // Both the file's name without its ending and what the command line accepts.
  const char* name;
  void (*play)(Mix&);
};

// Each entry plays into an empty mix of 1.5 s. PlayEffect sets the final loudness, so the gains
// here only weigh an effect's layers against each other. For a single note the step has no
// meaning, as it starts at 0 in any case.
const Effect kEffects[] = {
    // The plate: one note higher for each letter, home on the tonic when the word is right.
    {"Sound_Letter_1", [](Mix& mix) { mix.Play(Marimba, "G4", 1); }},
    {"Sound_Letter_2", [](Mix& mix) { mix.Play(Marimba, "A4", 1); }},
    {"Sound_Letter_3", [](Mix& mix) { mix.Play(Marimba, "B4", 1); }},
    {"Sound_Letter_4", [](Mix& mix) { mix.Play(Marimba, "D5", 1); }},
    {"Sound_Letter_5", [](Mix& mix) { mix.Play(Marimba, "E5", 1); }},
    {"Sound_Letter_6", [](Mix& mix) { mix.Play(Marimba, "G5", 1); }},
    {"Sound_Letter_7", [](Mix& mix) { mix.Play(Marimba, "A5", 1); }},
    {"Sound_Letter_8", [](Mix& mix) { mix.Play(Marimba, "B5", 1); }},
    {"Sound_WordRight",
     [](Mix& mix) {
       mix.Play(Marimba, "D5 G5 B5", 0.07);
       // The two rests bring the bell in at 0.14 s, together with the marimba's B5.
       mix.Play(Bell, ". . G5", 0.07, 0.5);
     }},
    {"Sound_WordWrong",
     [](Mix& mix) {
       mix.Play(Felt, "E4 . D4", 0.06);
       mix.Play(Marimba, "E4 . D4", 0.06, 0.3);
     }},
    {"Sound_WordKnown",
     [](Mix& mix) {
       // Built like the wrong word, with two strokes 0.12 s apart, but the note stays where it is
       // instead of falling.
       mix.Play(Felt, "A4 . A4", 0.06);
       mix.Play(Marimba, "A4 . A4", 0.06, 0.3);
     }},
    {"Sound_Shuffle",
     [](Mix& mix) {
       mix.Add(0, Swish(0.4, 500, 1400), 0.5);
       mix.Play(Felt, "D5 G4 B4 E5 A4 D5", 0.045);
     }},
    {"Sound_Reroll",
     [](Mix& mix) {
       mix.Add(0, Swish(0.55, 400, 1800), 0.5);
       mix.Play(Kalimba, "G4 A4 B4 D5 E5 G5 A5 B5", 0.05, 0.8);
     }},

    // Levels.
    {"Sound_Hint", [](Mix& mix) { mix.Play(Bell, "B4 . E5 . G5", 0.055); }},
    {"Sound_Combo",
     [](Mix& mix) {
       mix.Play(Kalimba, "G5 D5", 0.045);
       mix.Play(Bell, ". G5", 0.045, 0.6);
     }},
    {"Sound_Star_1", [](Mix& mix) { mix.Play(Bell, "G4 D5", 0.06); }},
    {"Sound_Star_2", [](Mix& mix) { mix.Play(Bell, "B4 G5", 0.06); }},
    {"Sound_Star_3", [](Mix& mix) { mix.Play(Bell, "D5 B5", 0.06); }},
    {"Sound_Complete_1", [](Mix& mix) { mix.Play(Marimba, "G4 . B4 . D5", 0.07); }},
    {"Sound_Complete_2",
     [](Mix& mix) {
       mix.Play(Marimba, "G4 . B4 . D5 . G5", 0.06);
       mix.Play(Bell, ". . . . . . D5", 0.06, 0.6);
     }},
    {"Sound_Complete_3",
     [](Mix& mix) {
       mix.Play(Marimba, "G4 B4 D5 G5 . D5 G5 B5", 0.065);
       mix.Play(Bell, "G4 . . . . . . G5", 0.065, 0.7);
       // A line holds one note a step, so the closing chord needs a line for each of its notes: at
       // step 7, 0.455 s, this D5 meets the bell's G5 and the marimba's B5.
       mix.Play(Bell, ". . . . . . . D5", 0.065, 0.5);
     }},

    // What sits on letters and slots.
    {"Sound_Key",
     [](Mix& mix) {
       mix.Play(Felt, "D5 . G5", 0.05);
       mix.Play(Bell, ". . . . D5 G5", 0.05, 0.8);
     }},
    {"Sound_Coin", [](Mix& mix) { mix.Play(Kalimba, "D5 A5", 0.05); }},
    {"Sound_Gift", [](Mix& mix) { mix.Play(Kalimba, "G4 D5 B4 G5", 0.06); }},
    {"Sound_Armor",
     [](Mix& mix) {
       mix.Play(Felt, "A4", 1);
       // Both strokes start at 0, so this is a chord of two notes, the upper one softer.
       mix.Play(Felt, "E5", 1, 0.6);
     }},
    {"Sound_Balloon",
     [](Mix& mix) {
       mix.Add(0, Bubble(420));
       mix.Play(Kalimba, ". D5 G5", 0.06, 0.6);
     }},
    {"Sound_Gate",
     [](Mix& mix) {
       mix.Add(0, Swish(0.3, 900, 300), 0.7);
       // G3 and G4 fall together at 0.18 s, while the sinking swish is still heard.
       mix.Play(Felt, ". . . G3", 0.06);
       mix.Play(Marimba, ". . . G4", 0.06, 0.7);
     }},
    {"Sound_Crate",
     [](Mix& mix) {
       mix.Play(Felt, "D4 G4", 0.07);
       // The steps of the two lines differ: the felt strikes at 0 and 0.07 s, the kalimba answers
       // at 0.18 and 0.24 s.
       mix.Play(Kalimba, ". . . B4 E5", 0.06, 0.6);
     }},
    {"Sound_Multiplier", [](Mix& mix) { mix.Play(Marimba, "G4 G4 D5 D5 G5", 0.05); }},
    {"Sound_Sweep",
     [](Mix& mix) {
       mix.Add(0, Swish(0.25, 500, 1600), 0.8);
       mix.Play(Marimba, ". . D5", 0.06, 0.7);
     }},
    {"Sound_Meter", [](Mix& mix) { mix.Play(Marimba, "E4 B4 E5", 0.05); }},

    // What the player gets.
    {"Sound_Objective", [](Mix& mix) { mix.Play(Kalimba, "B4 D5 G5", 0.055); }},
    {"Sound_Trophy",
     [](Mix& mix) {
       mix.Play(Marimba, "D4 G4 B4 . D5 . G5", 0.07);
       mix.Play(Bell, ". . . . . . B4", 0.07, 0.7);
     }},
    {"Sound_Scratch",
     [](Mix& mix) {
       // Strokes of 0.07 s start 0.06 s apart and so overlap a little. Even ones rise and odd ones
       // fall, like a hand going to and fro.
       for (int stroke = 0; stroke < 5; ++stroke)
         mix.Add(0.06 * stroke, stroke % 2 ? Swish(0.07, 3000, 1900) : Swish(0.07, 1700, 2800), 0.7);
       mix.Play(Kalimba, ". . . . . D5", 0.06, 0.45);
     }},
    {"Sound_Letterbox",
     [](Mix& mix) {
       mix.Add(0, Swish(0.22, 1300, 700), 0.5);
       mix.Play(Kalimba, ". . D5 . B4 G5", 0.055);
     }},
    {"Sound_Purchase",
     [](Mix& mix) {
       mix.Play(Kalimba, "G4 D5 G5 . B5", 0.07);
       mix.Play(Bell, "G4 . . . D5", 0.07, 0.6);
     }},
    // Many land at once: short, and in key however they are shifted.
    {"Sound_Land",
     [](Mix& mix) {
       mix.Play(Felt, "G5", 1);
       mix.Play(Felt, "D6", 1, 0.4);
     }},

    // Screens, dialogs, buttons.
    {"Sound_Button",
     [](Mix& mix) {
       mix.Play(Felt, "D5", 1);
       mix.Play(Felt, "G4", 1, 0.5);
     }},
    {"Sound_DialogShow",
     [](Mix& mix) {
       mix.Add(0, Swish(0.28, 400, 1100), 0.4);
       mix.Play(Marimba, "D4 . G4", 0.045);
     }},
    {"Sound_DialogClose",
     [](Mix& mix) {
       // The dialog's opening backwards: the swish sinks and the two notes change places.
       mix.Add(0, Swish(0.25, 1000, 400), 0.4);
       mix.Play(Marimba, "G4 . D4", 0.045);
     }},
    {"Sound_Page",
     [](Mix& mix) {
       mix.Add(0, Swish(0.24, 600, 1300), 0.6);
       mix.Play(Felt, ". . B4", 0.05, 0.7);
     }},
    {"Sound_Locked", [](Mix& mix) { mix.Play(Felt, "G4 . E4 D4", 0.05); }},
    {"Sound_Unlock",
     [](Mix& mix) {
       mix.Play(Felt, "D4 G4", 0.06);
       mix.Play(Bell, ". . . G4 B4 D5 G5", 0.055, 0.8);
     }},
    {"Sound_Toast", [](Mix& mix) { mix.Play(Marimba, "B4 . E5", 0.06); }},
    {"Sound_Bubble", [](Mix& mix) { mix.Add(0, Bubble(520)); }},
};

void PlayEffect(const Effect& effect, const std::string& folder) {
  Mix mix(1.5, false);
  effect.play(mix);
  // The echo comes before Trim, so that its tail counts as part of the sound.
  mix.AddEcho(0.7, 0.1);
  // The file has one channel, the left one. With the right one a copy of it, Loudness and Peak
  // measure just what is written.
  mix.right = mix.left;
  mix.Trim();
  // Loudness is brought to -18 dB unless the peak would then pass -4 dB. With a loudness of 0.05
  // and a peak of 0.3 the gains would be about 2.5 and 2.1, and the smaller one wins.
  mix.Scale(std::min(Decibels(-18) / mix.Loudness(), Decibels(-4) / mix.Peak()));
  mix.Write(folder + "/" + effect.name + ".ogg", 1, 5);
}

// ---------------------------------------------------------------- music

// One chord a bar. The first note is the bass, the others are held above it.
const std::map<std::string, std::vector<std::string>> kChords{
    {"G", {"G2", "G3", "B3", "D4"}},  {"G/B", {"B2", "G3", "D4", "G4"}}, {"C", {"C3", "G3", "B3", "E4"}},
    {"D", {"D3", "A3", "D4", "F#4"}}, {"D4", {"D3", "G3", "A3", "D4"}},  {"Em", {"E3", "G3", "B3", "D4"}},
    {"Am", {"A2", "G3", "C4", "E4"}},
};

// Everything a track plays, eight steps a bar.
struct Score {
  double bar;  // seconds
  // The number of chords sets the length of the track. The tunes need eight steps for each chord;
  // any steps beyond that would wrap round onto the start.
  std::string chords, tune, second;
  Instrument lead, partner;
  double ripple;  // level of the broken chords
  // Also changes the rhythm of the bass in PlayChords.
  bool drums = false;
};

void PlayChords(Mix& mix, const Score& score) {
  // Places in a chord, where 0 is the bass and is left out. Every chord therefore needs at least
  // four notes. G gives G B D B G D B D.
  constexpr std::array<size_t, 8> kOrder{1, 2, 3, 2, 1, 3, 2, 3};
  double time = 0;
  for (const std::string& name : Words(score.chords)) {
    const auto& chord = kChords.at(name);
    for (size_t i = 1; i < chord.size(); ++i) {
      // Spreads the three held notes over the room: -0.6, 0 and 0.6.
      mix.Add(time, Pad(Frequency(chord[i]), score.bar), 0.09, 0.6 * (static_cast<double>(i) - 2));
    }
    const double step = score.bar / 8;
    for (size_t i = 0; i < kOrder.size(); ++i) {
      // One octave above the held notes, so that the broken chord stands clear of the pad.
      const double frequency = 2 * Frequency(chord[kOrder[i]]);
      mix.Add(time + i * step, Kalimba(frequency), score.ripple * (i % 4 ? 0.7 : 1), i % 2 ? 0.5 : -0.5);
    }
    const double bass = Frequency(chord[0]);
    mix.Add(time, Bass(bass), 0.16);
    if (score.drums) {
      mix.Add(time + 3 * step, Bass(bass), 0.1);
      // Three halves of the frequency is a fifth above the bass note.
      mix.Add(time + 6 * step, Bass(bass * 1.5), 0.1);
    } else {
      mix.Add(time + 5 * step, Bass(bass), 0.07);
    }
    time += score.bar;
  }
}

void PlayDrums(Mix& mix, const Score& score) {
  const double step = score.bar / 8;
  // The mix was rounded to whole samples, so the division may miss a whole number by a hair;
  // rounding finds the right count, 192 for 24 bars.
  const int steps = static_cast<int>(std::lround(mix.left.size() / kRate / step));
  for (int i = 0; i < steps; ++i) {
    // Low strokes fall on steps 0 and 4 of a bar, higher ones on 2 and 6. 392 Hz is G4, so even
    // the drum is in key.
    if (i % 4 == 0) mix.Add(i * step, Felt(72), 0.25);
    if (i % 4 == 2) mix.Add(i * step, Felt(392), 0.16, 0.2);
    mix.Add(i * step, Shaker(3600), i % 2 ? 0.1 : 0.05, -0.35);
  }
}

// The blank at the end matters: chord lines are joined as they are, and without it "D" and "C"
// would become "DC", which kChords does not have.
const std::string kThemeChords = "G Em C D G Em Am D ";
const std::string kTheme =
    "D5 . . B4 . . D5 . | E5 . . . D5 . B4 . | G4 . . A4 . . B4 . | A4 . . . . . . . |"
    "D5 . . B4 . . D5 . | G5 . . . E5 . D5 . | E5 . . C5 . . B4 . | A4 . . . . . . . |";
// Moves mostly while the tune holds a note, so that the two answer each other.
const std::string kThemeSecond =
    ". . . . G4 . . . | . . G4 . . . . . | E4 . . . . . D4 . | . . D4 . F#4 . A4 . |"
    ". . . . G4 . . . | . . B4 . . . . . | C4 . . . . . E4 . | . . F#4 . A4 . D5 . |";

const std::string kAnswerChords = "C G/B Am Em C G/B Am D ";
const std::string kAnswer =
    "E5 . G5 . . . E5 . | D5 . . . B4 . D5 . | C5 . E5 . . . C5 . | B4 . . . . . G4 . |"
    "E5 . G5 . . . A5 . | G5 . . D5 . . B4 . | C5 . . B4 . . A4 . | D5 . . . . . . . |";
const std::string kAnswerSecond =
    "G4 . . . . . . . | . . G4 . . . . . | E4 . . . A4 . . . | . . E4 . G4 . . . |"
    "G4 . . . . . C5 . | B4 . . . G4 . . . | E4 . . . . . . . | . . A4 . F#4 . A4 . |";

// 74 seconds are 36 bars of the timed run: its 60 seconds and the 14 that its music may run on. With 24 bars
// of intro and 16 of outro, the run then enters the intro exactly where its tune begins.
constexpr double kTimedBar = 74.0 / 36;

struct Track {
  const char* name;
  Score score;
};

// A bar is four beats at the given number a minute: 60 * 4 / 76.0 is about 3.16 s, so the 24
// chords of the first track last about 76 s.
const Track kTracks[] = {
    {"Music_Main",
     {.bar = 60 * 4 / 76.0,
      .chords = kThemeChords + kAnswerChords + "G Em C D C G/B Am G",
      .tune = kTheme + kAnswer +
              "D5 . . B4 . . D5 . | E5 . . . D5 . B4 . | G4 . . A4 . . B4 . | A4 . . . B4 . D5 . |"
              "E5 . . G5 . . E5 . | D5 . . . B4 . G4 . | A4 . . B4 . . A4 . | G4 . . . . . . .",
      .second = kThemeSecond + kAnswerSecond +
                "B4 . . G4 . . B4 . | G4 . . . G4 . G4 . | E4 . . E4 . . G4 . | F#4 . . . G4 . A4 . |"
                "C5 . . E5 . . C5 . | B4 . . . G4 . D4 . | E4 . . G4 . . E4 . | D4 . . . B3 . D4 .",
      .lead = Bell,
      .partner = Marimba,
      .ripple = 0.07}},
    {"Music_LevelPlay",
     {.bar = 60 * 4 / 72.0,
      .chords = "C C G/B G/B Am Am D4 D Em Em C C G G D4 D4 C G/B Am Em C G/B D4 D4",
      .tune = "E5 . . . . . D5 . | B4 . . . . . . . | . . D5 . . . G5 . | D5 . . . . . . . |"
              "C5 . . . E5 . . . | G5 . . . E5 . . . | D5 . . . . . . . | . . . . A4 . . . |"
              "B4 . . . E5 . . . | D5 . . . . . B4 . | G4 . . . . . . . | . . . . B4 . . . |"
              "D5 . . . B4 . . . | G5 . . . . . . . | A5 . . . G5 . . . | D5 . . . . . . . |"
              "E5 . . . G5 . . . | D5 . . . . . . . | C5 . . . E5 . . . | B4 . . . . . . . |"
              "E5 . . . D5 . . . | B4 . . . G4 . . . | A4 . . . . . . . | . . . . . . . .",
      .second = ". . . . . . . . | . . . . G4 . E4 . | G4 . . . . . . . | . . . . B4 . D4 . |"
                "E4 . . . . . . . | . . . . . . C4 . | . . . . G4 . A4 . | D4 . . . . . F#4 . |"
                "G4 . . . . . . . | . . . . . . . . | . . E4 . . . G4 . | E4 . . . . . . . |"
                "G4 . . . . . . . | . . . . D4 . B3 . | . . . . . . . . | . . . . G4 . A4 . |"
                "G4 . . . . . . . | . . . . G4 . B4 . | E4 . . . . . . . | . . . . G4 . E4 . |"
                "G4 . . . . . . . | . . . . . . D4 . | . . . . G4 . . . | A4 . . . D4 . . .",
      .lead = Kalimba,
      .partner = Marimba,
      .ripple = 0.035}},
    {"Music_TimedLevelIntro",
     {.bar = kTimedBar,
      .chords = "G Em C D " + kThemeChords + kAnswerChords + "G Em C D",
      .tune = "G4 . D5 . . B4 . . | G4 . D5 . . B4 . . | G4 . E5 . . B4 . . | A4 . D5 . . A4 . . |" + kTheme +
              kAnswer + "D5 . . B4 . . D5 . | E5 . . . G5 . . . | A5 . . G5 . . E5 . | D5 . . A4 . . D5 .",
      .second = ". . . . . . . . | . . . . . . . . | . . . . . . . . | . . D4 . F#4 . A4 . |" + kThemeSecond +
                kAnswerSecond +
                "B4 . . G4 . . B4 . | G4 . . . B4 . . . | E5 . . C5 . . G4 . | F#4 . . D4 . . F#4 .",
      .lead = Marimba,
      .partner = Kalimba,
      .ripple = 0.07,
      .drums = true}},
    {"Music_TimedLevelOutro",
     {.bar = kTimedBar,
      .chords = kThemeChords + "C G/B Am Em C D Am D",
      .tune = "D5 D5 . B4 . B4 D5 . | E5 . E5 . D5 . B4 . | G4 G4 . A4 . A4 B4 . | A4 . D5 . A4 . D5 . |"
              "D5 D5 . B4 . B4 D5 . | G5 . G5 . E5 . D5 . | E5 E5 . C5 . C5 B4 . | A4 . D5 . E5 . G5 . |"
              "E5 . G5 . E5 . G5 . | D5 . G5 . B4 . D5 . | C5 . E5 . C5 . E5 . | B4 . E5 . G4 . B4 . |"
              "E5 . G5 . E5 . G5 . | A5 . F#5 . D5 . A5 . | A5 . . G5 . . E5 . | D5 . . A4 . . D5 .",
      .second = kThemeSecond +
                "G4 . . C5 . . G4 . | G4 . . B4 . . G4 . | E4 . . A4 . . E4 . | G4 . . E4 . . G4 . |"
                "G4 . . C5 . . G4 . | F#4 . . A4 . . D5 . | E5 . . C5 . . G4 . | F#4 . . D4 . . F#4 .",
      .lead = Marimba,
      .partner = Kalimba,
      .ripple = 0.09,
      .drums = true}},
};

void PlayTrack(const Track& track, const std::string& folder) {
  const Score& score = track.score;
  // Made as a loop, so what rings past the last bar is laid over the first. Trim must not be used
  // here, as it would shorten the loop and fade its end.
  Mix mix(score.bar * Words(score.chords).size(), true);
  PlayChords(mix, score);
  mix.Play(score.lead, score.tune, score.bar / 8, 0.27, 0.15);
  mix.Play(score.partner, score.second, score.bar / 8, 0.17, -0.3);
  if (score.drums) PlayDrums(mix, score);
  mix.AddEcho(1.6, 0.12);
  // 11 dB below the effects, which are meant to stand out over the music; the whole track is
  // measured here, not its loudest moment.
  mix.Scale(std::min(Decibels(-29) / mix.Loudness(), Decibels(-4) / mix.Peak()));
  mix.Write(folder + "/" + track.name + ".ogg", 2, 2);
}

}  // namespace

int main(int count, char** words) {
  if (count < 2) {
    fprintf(stderr, "Usage: %s FOLDER [NAME...]\n", words[0]);
    return 1;
  }
  const std::string folder = words[1];
  // With only a folder given, the range is empty and so is the set, which below means every sound.
  const std::set<std::string> wanted(words + 2, words + count);
  std::set<std::string> unknown = wanted;
  for (const Effect& effect : kEffects) unknown.erase(effect.name);
  for (const Track& track : kTracks) unknown.erase(track.name);
  for (const std::string& name : unknown) fprintf(stderr, "There is no sound named %s.\n", name.c_str());
  // Ends before anything is written, so one mistyped name does not leave half of the wanted files
  // renewed.
  if (!unknown.empty()) return 1;

  for (const Effect& effect : kEffects) {
    if (wanted.empty() || wanted.contains(effect.name)) PlayEffect(effect, folder);
  }
  for (const Track& track : kTracks) {
    if (wanted.empty() || wanted.contains(track.name)) PlayTrack(track, folder);
  }
}
