#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <iostream>
#include <map>
#include <numbers>
#include <sstream>

#include "Instruments.h"
#include "engine/Text.h"

using namespace Kas;

namespace {

/// A piece that goes round: what rings beyond its end is heard at its start.
struct Piece {
  double Beat = 1;  // seconds
  Sound Left, Right;
  std::map<std::string, Sound> Known;  // notes that were played before

  void Mix(const Sound& sound, double at, float volume, float pan) {
    float angle = (pan + 1) * float(std::numbers::pi) / 4;
    float left = volume * std::cos(angle), right = volume * std::sin(angle);
    auto start = size_t(std::lround(at * SampleRate));
    for (size_t i = 0; i < sound.size(); i++) {
      auto place = (start + i) % Left.size();
      Left[place] += sound[i] * left;
      Right[place] += sound[i] * right;
    }
  }
};

/// Returns the frequency of a note such as "A4" or "C#5".
double GetFrequency(const std::string& note) {
  constexpr std::string_view names = "C D EF G A B";
  auto key = note.empty() ? names.npos : names.find(note[0]);
  bool isSharp = note.size() > 1 && note[1] == '#';
  if (key == names.npos || note.size() != 2u + isSharp || !isdigit(note.back()))
    throw std::runtime_error("'" + note + "' is not a note like A4 or C#5");
  int semitones = int(key) + isSharp + 12 * (note.back() - '4') - 9;
  return 440 * std::pow(2, semitones / 12.0);
}

/// `pluck 0.5 -0.3 16 D3+A3:2 -:1 F4:1`: instrument, volume, pan, the beats at which the line starts, then notes.
/// "16,48" plays it twice.
void PlayLine(Piece& piece, const std::string& line) {
  if (auto comma = line.find(','); comma != line.npos) {
    auto start = line.rfind(' ', comma) + 1, end = line.find(' ', comma);
    PlayLine(piece, line.substr(0, comma) + (end == line.npos ? "" : line.substr(end)));
    return PlayLine(piece, line.substr(0, start) + line.substr(comma + 1));
  }
  std::istringstream words(line);
  std::string instrument, word;
  float volume = 0, pan = 0;
  double beat = 0;
  if (!(words >> instrument >> volume >> pan >> beat))
    throw std::runtime_error("'" + line + "' is not a line like 'pluck 0.5 -0.3 16 D3+A3:2'");
  if (IsAmbience(instrument)) return piece.Mix(PlayAmbience(instrument, piece.Left.size()), 0, volume, pan);
  for (int count = 0; words >> word; count++) {
    auto colon = word.find(':');
    auto beats = colon == word.npos ? 1.0 : ToNumber<double>(word.substr(colon + 1));
    if (!beats) throw std::runtime_error("'" + word + "' has no length like D3:2");
    std::istringstream notes(word.substr(0, colon));
    double delay = 0;
    for (std::string note; std::getline(notes, note, '+'); delay += 0.02) {
      if (note == "-") continue;
      auto& sound = piece.Known[fmt::format("{} {} {}", instrument, note, *beats)];
      if (sound.empty()) sound = PlayNote(instrument, GetFrequency(note), *beats * piece.Beat);
      // Nobody plays each note alike.
      double variation = std::sin(beat * 12.9898 + count * 78.233) * 0.5 + 0.5;
      piece.Mix(sound, beat * piece.Beat + delay + variation * 0.012, volume * float(0.82 + 0.18 * variation), pan);
    }
    beat += *beats;
  }
}

/// Adds the echo of a small room. The sound passes it twice, so that its start has the echo of its end.
void AddReverb(Sound& sound, float amount, size_t spread) {
  struct Echo {
    Sound Line;
    size_t At = 0;
    float Dull = 0;
  };
  std::array<Echo, 4> echoes;
  for (size_t i = 0; i < echoes.size(); i++) echoes[i].Line.resize(std::array{1687, 1931, 2203, 2473}[i] + spread);
  Sound wet(sound.size());
  for (int pass = 0; pass < 2; pass++)
    for (size_t i = 0; i < sound.size(); i++) {
      float sum = 0;
      for (auto& echo : echoes) {
        float delayed = echo.Line[echo.At];
        echo.Dull += 0.45f * (delayed - echo.Dull);
        echo.Line[echo.At] = sound[i] + echo.Dull * 0.8f;
        echo.At = (echo.At + 1) % echo.Line.size();
        sum += delayed;
      }
      wet[i] = sum / float(echoes.size());
    }
  for (size_t i = 0; i < sound.size(); i++) sound[i] += wet[i] * amount;
}

void Write(const Piece& piece, float peak) {
  float loudest = 1e-6f;
  for (auto* side : {&piece.Left, &piece.Right})
    for (float sample : *side) loudest = std::max(loudest, std::abs(sample));
  std::string bytes;
  for (size_t i = 0; i < piece.Left.size(); i++)
    for (auto* side : {&piece.Left, &piece.Right}) {
      auto value = int(std::lround((*side)[i] / loudest * peak * 32767));
      bytes += char(value & 255), bytes += char(value >> 8);
    }
  std::cout.write(bytes.data(), std::streamsize(bytes.size()));
}

}  // namespace

/// Reads a score: `piece TEMPO BEATS PEAK ROOM`, then lines of notes. See assets/sounds/ka1/river.ogg.sh.
int main() try {
  Piece piece;
  double tempo = 0, beats = 0, decibel = 0;
  float room = 0;
  std::string word, line;
  if (!(std::cin >> word >> tempo >> beats >> decibel >> room) || tempo <= 0 || beats <= 0)
    throw std::runtime_error("a score starts with: piece TEMPO BEATS PEAK ROOM");
  piece.Beat = 60 / tempo;
  piece.Left.resize(size_t(beats * piece.Beat * SampleRate));
  piece.Right.resize(piece.Left.size());
  while (std::getline(std::cin, line))
    if (!line.empty() && line[0] != '#') PlayLine(piece, line);
  AddReverb(piece.Left, room, 0);
  AddReverb(piece.Right, room, 37);
  Write(piece, float(std::pow(10, decibel / 20)));
} catch (const std::exception& error) {
  fmt::print(stderr, "kassynth: {}\n", error.what());
  return 1;
}
