#include "app/InputScript.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <ranges>
#include <stdexcept>

#include "engine/Text.h"
#include "engine/async/Time.h"
#include "engine/graphics/Device.h"
#include "engine/graphics/GlyphMaker.h"
#include "engine/scene/Enum.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiSpace.h"

namespace Kas {

static std::vector<std::string> SplitWords(std::string_view text) {
  std::vector<std::string> words;
  for (size_t at = 0; (at = text.find_first_not_of(" \t\r", at)) != text.npos && text[at] != '#';) {
    bool isQuoted = text[at] == '"';
    auto end = text.find_first_of(isQuoted ? "\"" : " \t\r", at + 1);
    words.emplace_back(text.substr(at, end - at));
    at = std::min(end, text.size() - 1) + 1;
  }
  return words;
}

std::string InputScript::Line::GetText(size_t word) const {
  if (word >= Words.size()) throw std::invalid_argument("a word is missing");
  return Words[word].substr(IsQuoted(word));
}

static float GetNumber(const InputScript::Line& line, size_t word) {
  auto text = line.GetText(word);
  if (auto number = ToNumber<float>(text)) return *number;
  throw std::invalid_argument(fmt::format("'{}' is not a number", text));
}

/// Returns how long a line has run. Half a frame is added, so that rounding doesn't make a second last 61 frames.
static double GetSeconds(const InputScript::Line& line) { return Time::Unscaled - line.StartTime + 0.5 / 60; }

/// Whether a minute has passed both in the game's time and in real time. The game's is slower on a busy machine or with
/// a slow core, and much faster without a window.
static bool IsLate(const InputScript::Line& line) {
  using namespace std::chrono;
  return steady_clock::now() - line.RealStart > 1min && GetSeconds(line) > 60;
}

/// Returns how much of a duration has passed, from 0 to 1. The duration is a word of the line: "30" frames, or "0.5s"
/// of the game's time. It lasts at least `minFrames` frames, and exactly as many if the word is missing.
static float GetProgress(const InputScript::Line& line, size_t word, int minFrames = 0) {
  float progress = minFrames == 0 ? 1 : std::min(float(line.Frames) / float(minFrames), 1.f);
  if (word >= line.Words.size()) return progress;
  auto withoutUnit = line;
  bool isSeconds = withoutUnit.Words[word].ends_with('s');
  if (isSeconds) withoutUnit.Words[word].pop_back();
  double passed = isSeconds ? GetSeconds(line) : line.Frames, duration = GetNumber(withoutUnit, word);
  return passed < duration ? std::min(progress, float(passed / duration)) : progress;
}

// ---- what the player sees

static bool IsNamed(const Object& object, std::string_view path) {
  auto name = path.substr(path.rfind('/') + 1);
  if (object.Name != name && object.Name != fmt::format("{}(Clone)", name)) return false;
  if (name.size() == path.size()) return true;
  auto above = object.GetParent();
  return above && IsNamed(*above, path.substr(0, path.size() - name.size() - 1));
}

static bool ShowsText(const Object& object, std::string_view text) {
  auto label = object.Get<Label>();
  return label && label->Text.find(text) != std::string::npos;
}

static Ref<Object> FindShown(Object& object, const std::string& text, bool isQuoted) {
  if (!object.IsActiveInScene() || object.IsDestroyed()) return None;
  if (isQuoted ? ShowsText(object, text) : IsNamed(object, text)) return object;
  for (auto& child : object.GetChildren())
    if (auto found = FindShown(*child, text, isQuoted)) return found;
  return None;
}

static Ref<Object> FindShown(const InputScript::Line& line, size_t word) {
  return FindShown(Scene::GetRoot(), line.GetText(word), line.IsQuoted(word));
}

/// Converts a position between scripts, which count from the picture's top left corner as picture viewers do, and
/// input, which counts from the bottom left one.
static Vector2 FlipY(Vector2 position) { return {position.X, float(Device::GetHeight()) - position.Y}; }

static Vector2 GetPoint(const InputScript::Line& line, size_t word) {
  return FlipY({GetNumber(line, word), GetNumber(line, word + 1)});
}

// ---- commands

static void Push(EventType type, int64_t id, Vector2 position = {}) { InputQueue::Push({type, id, position, {}}); }

static bool Touch(InputScript::Line& line) {
  if (line.Frames > 0) return line.Frames > 1;
  bool isPoint = line.Words.size() > 2 && !line.IsQuoted(1);
  auto target = isPoint ? Ref<Object>() : FindShown(line, 1);
  if (!isPoint && !target) throw std::invalid_argument(fmt::format("'{}' isn't shown", line.GetText(1)));
  auto position = isPoint ? GetPoint(line, 1) : UiSpace::ToScreen(target->Get<Rect>()->GetWorldCenter());
  Push(EventType::MouseMoved, 0, position);
  Push(EventType::MouseDown, 0, position);
  Push(EventType::MouseUp, 0, position);
  return false;
}

static bool Drag(InputScript::Line& line) {
  auto from = GetPoint(line, 1), to = GetPoint(line, 3);
  bool hasArrived = line.IsOver;
  float progress = GetProgress(line, 5, 2);
  line.IsOver = progress == 1;
  if (line.Frames == 0) Push(EventType::MouseDown, 0, from);
  else if (!hasArrived) Push(EventType::MouseMoved, 0, from + (to - from) * progress);
  else Push(EventType::MouseUp, 0, to);
  return hasArrived;
}

static bool Press(InputScript::Line& line) {
  auto name = line.GetText(1);
  bool isPad = name.size() == 3 && name[0] == 'B';
  auto id = isPad ? int64_t(std::stoi(name.substr(1))) : int64_t(FastEnum<Key>::Parse(name));
  if (line.Words.size() > 3 && line.Words[2] == "until") {  // twice a second
    if (GetSeconds(line) * 4 < line.Repeats) return false;
    bool isDown = line.Repeats++ % 2 == 0;
    if (isDown && FindShown(line, 3)) return true;
    if (isDown) Push(isPad ? EventType::PadDown : EventType::KeyDown, id);
    else Push(isPad ? EventType::PadUp : EventType::KeyUp, id);
    return false;
  }
  if (line.IsOver) return true;
  line.IsOver = GetProgress(line, 2, 1) == 1;
  if (line.Frames == 0) Push(isPad ? EventType::PadDown : EventType::KeyDown, id);
  else if (line.IsOver) Push(isPad ? EventType::PadUp : EventType::KeyUp, id);
  return false;
}

/// Changes the picture's size, as if the player had resized the window.
static bool Resize(InputScript::Line& line) {
  Device::Resize(int(GetNumber(line, 1)), int(GetNumber(line, 2)));
  return true;
}

static bool Type(InputScript::Line& line) {
  InputQueue::Push({EventType::Typed, 0, {}, line.GetText(1)});
  return true;
}

static bool IsKey(const OutsideEvent& event) {
  return event.Type == EventType::KeyDown || event.Type == EventType::KeyUp;
}

/// Sends an event by its name, as recordings have it: MouseDown 0 640 360.
static bool Replay(InputScript::Line& line) {
  OutsideEvent event{FastEnum<EventType>::Parse(line.Words[0]), 0, {}, {}};
  if (event.Type == EventType::Typed) event.Text = line.GetText(1);
  else if (IsKey(event)) event.Id = int64_t(FastEnum<Key>::Parse(line.GetText(1)));
  else if (line.Words.size() > 1) event.Id = int64_t(GetNumber(line, 1));
  if (line.Words.size() > 3) event.Position = {GetNumber(line, 2), GetNumber(line, 3)};
  if (event.Type <= EventType::MouseUp) event.Position = FlipY(event.Position);
  InputQueue::Push(event);
  return true;
}

std::map<std::string, InputScript::Command, std::less<>>& InputScript::GetCommands() {
  static std::map<std::string, Command, std::less<>> commands{
      {"wait", [](Line& line) { return GetProgress(line, 1) == 1; }},
      {"until", [](Line& line) { return bool(FindShown(line, 1)); }},
      {"while", [](Line& line) { return !FindShown(line, 1); }},
      {"touch", Touch},
      {"drag", Drag},
      {"press", Press},
      {"type", Type},
      {"size", Resize},
  };
  return commands;
}

bool InputScript::AddCommand(std::string word, Command command) {
  GetCommands()[std::move(word)] = std::move(command);
  return true;
}

// ---- the text

InputScript::InputScript(std::string name, std::string_view text, std::filesystem::path pictures)
    : name_(std::move(name)), pictures_(std::move(pictures)) {
  for (int number = 1; !text.empty(); ++number) {
    auto end = std::min(text.find('\n'), text.size());
    auto words = SplitWords(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    if (!words.empty()) lines_.push_back({number, std::move(words)});
  }
}

void InputScript::Fail(const Line& line, std::string_view reason) const {
  throw std::runtime_error(fmt::format("{}:{}: {}: {}", name_, line.Number, fmt::join(line.Words, " "), reason));
}

bool InputScript::Do(Line& line) {
  if (line.Words[0] == "picture") return TakePicture(line);
  auto& commands = GetCommands();
  if (auto command = commands.find(line.Words[0]); command != commands.end()) return command->second(line);
  try {
    FastEnum<EventType>::Parse(line.Words[0]);
  } catch (const std::exception& error) {
    throw std::invalid_argument(fmt::format("{} picture {}", error.what(), fmt::join(std::views::keys(commands), " ")));
  }
  return Replay(line);
}

void InputScript::Advance() {
  while (next_ < lines_.size() && pictureName_.empty()) {
    auto& line = lines_[next_];
    if (line.Frames == 0) line.RealStart = std::chrono::steady_clock::now(), line.StartTime = Time::Unscaled;
    bool isDone = false;
    try {
      isDone = Do(line);
    } catch (const std::exception& error) {
      Fail(line, error.what());
    }
    ++line.Frames;
    if (!isDone && IsLate(line)) Fail(line, "it wasn't done within a minute");
    if (!isDone) return;
    ++next_;
  }
}

/// Waits for a second frame, since glyphs that are shown for the first time appear only then.
bool InputScript::TakePicture(const Line& line) {
  Scene::IsDrawn = true;
  if (line.Frames == 0) return false;
  GlyphMaker::WaitForGlyphs();
  pictureName_ = line.GetText(1);
  if (pictureName_.find('/') != std::string::npos) throw std::invalid_argument("a picture's name can't contain '/'");
  if (pictures_.empty()) throw std::invalid_argument("give a folder with --pictures FOLDER");
  return true;
}

void InputScript::SaveScreenshot() {
  if (pictureName_.empty()) return;
  Device::ReadScreen().Save(pictures_ / (pictureName_ + ".png"));
  pictureName_.clear();
}

// ---- recording

InputRecorder::InputRecorder(const std::filesystem::path& file) {
  auto stream = std::make_shared<std::ofstream>(file);
  if (!*stream) throw std::runtime_error(fmt::format("'{}' can't be written: {}", file.string(), std::strerror(errno)));
  InputQueue::Recorder = [stream, lastFrame = Time::Frame](const OutsideEvent& event) mutable {
    if (lastFrame != Time::Frame)
      *stream << fmt::format("wait {}\n", Time::Frame - std::exchange(lastFrame, Time::Frame));
    auto position = event.Type <= EventType::MouseUp ? FlipY(event.Position) : event.Position;
    auto type = FastEnum<EventType>::ToString(event.Type);
    if (event.Type == EventType::Typed) *stream << fmt::format("{} \"{}\"\n", type, event.Text);
    else if (IsKey(event)) *stream << fmt::format("{} {}\n", type, FastEnum<Key>::ToString(Key(event.Id)));
    else *stream << fmt::format("{} {} {} {}\n", type, event.Id, position.X, position.Y);
    stream->flush();
  };
}

}  // namespace Kas
