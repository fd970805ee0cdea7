#include "app/Hands.h"

#include <fmt/ranges.h>

#include <algorithm>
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

std::string Hands::Line::GetText(size_t word) const {
  if (word >= Words.size()) throw std::invalid_argument("something is missing");
  return Words[word].substr(IsQuoted(word));
}

static float GetNumber(const Hands::Line& line, size_t word) {
  auto text = line.GetText(word);
  if (auto number = ToNumber<float>(text)) return *number;
  throw std::invalid_argument(fmt::format("'{}' is no number", text));
}

/// Since it began; half a frame more, so that sixty frames are a second.
static double GetSeconds(const Hands::Line& line) { return Time::Unscaled - line.From + 0.5 / 60; }

/// A minute has passed for the game as well as outside: on a busy machine, or with a slow core, its time takes longer,
/// and without a window it flies.
static bool IsLate(const Hands::Line& line) {
  using namespace std::chrono;
  return steady_clock::now() - line.Begin > 1min && GetSeconds(line) > 60;
}

/// How much is over of the time that a word tells, up to 1: of "30" frames, or of "0.5s", which are longer where frames
/// are few. It lasts at least some frames; without a word, these.
static float GetShare(const Hands::Line& line, size_t word, int fewest = 0) {
  float share = fewest == 0 ? 1 : std::min(float(line.Frames) / float(fewest), 1.f);
  if (word >= line.Words.size()) return share;
  auto plain = line;
  bool isSeconds = plain.Words[word].ends_with('s');
  if (isSeconds) plain.Words[word].pop_back();
  double passed = isSeconds ? GetSeconds(line) : line.Frames, lasts = GetNumber(plain, word);
  return passed < lasts ? std::min(share, float(passed / lasts)) : share;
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

static Ref<Object> FindShown(const Hands::Line& line, size_t word) {
  return FindShown(Scene::GetRoot(), line.GetText(word), line.IsQuoted(word));
}

/// From the picture's top left corner, as a picture viewer shows it, to input's lower left one, and back.
static Vector2 TurnOver(Vector2 position) { return {position.X, float(Device::GetHeight()) - position.Y}; }

static Vector2 GetPoint(const Hands::Line& line, size_t word) {
  return TurnOver({GetNumber(line, word), GetNumber(line, word + 1)});
}

// ---- deeds

static void Push(Happening what, int64_t id, Vector2 position = {}) { EventDoor::Push({what, id, position, {}}); }

static bool Touch(Hands::Line& line) {
  if (line.Frames > 0) return line.Frames > 1;
  bool isPoint = line.Words.size() > 2 && !line.IsQuoted(1);
  auto target = isPoint ? Ref<Object>() : FindShown(line, 1);
  if (!isPoint && !target) throw std::invalid_argument(fmt::format("'{}' isn't shown", line.GetText(1)));
  auto position = isPoint ? GetPoint(line, 1) : UiSpace::ToScreen(target->Get<Rect>()->GetWorldCenter());
  Push(Happening::MouseMoved, 0, position);
  Push(Happening::MouseDown, 0, position);
  Push(Happening::MouseUp, 0, position);
  return false;
}

static bool Drag(Hands::Line& line) {
  auto from = GetPoint(line, 1), to = GetPoint(line, 3);
  bool hasArrived = line.IsOver;
  float share = GetShare(line, 5, 2);
  line.IsOver = share == 1;
  if (line.Frames == 0) Push(Happening::MouseDown, 0, from);
  else if (!hasArrived) Push(Happening::MouseMoved, 0, from + (to - from) * share);
  else Push(Happening::MouseUp, 0, to);
  return hasArrived;
}

static bool Press(Hands::Line& line) {
  auto name = line.GetText(1);
  bool isPad = name.size() == 3 && name[0] == 'B';
  auto id = isPad ? int64_t(std::stoi(name.substr(1))) : int64_t(FastEnum<Key>::Parse(name));
  if (line.Words.size() > 3 && line.Words[2] == "until") {  // twice a second
    if (GetSeconds(line) * 4 < line.Deeds) return false;
    bool isDown = line.Deeds++ % 2 == 0;
    if (isDown && FindShown(line, 3)) return true;
    if (isDown) Push(isPad ? Happening::PadDown : Happening::KeyDown, id);
    else Push(isPad ? Happening::PadUp : Happening::KeyUp, id);
    return false;
  }
  if (line.IsOver) return true;
  line.IsOver = GetShare(line, 2, 1) == 1;
  if (line.Frames == 0) Push(isPad ? Happening::PadDown : Happening::KeyDown, id);
  else if (line.IsOver) Push(isPad ? Happening::PadUp : Happening::KeyUp, id);
  return false;
}

/// As if the player pulled at the window's edge.
static bool Resize(Hands::Line& line) {
  Device::Resize(int(GetNumber(line, 1)), int(GetNumber(line, 2)));
  return true;
}

static bool Type(Hands::Line& line) {
  EventDoor::Push({Happening::Typed, 0, {}, line.GetText(1)});
  return true;
}

static bool IsKey(const OutsideEvent& event) {
  return event.What == Happening::KeyDown || event.What == Happening::KeyUp;
}

/// Any happening by its name, as recordings have them: MouseDown 0 640 360.
static bool Repeat(Hands::Line& line) {
  OutsideEvent event{FastEnum<Happening>::Parse(line.Words[0]), 0, {}, {}};
  if (event.What == Happening::Typed) event.Text = line.GetText(1);
  else if (IsKey(event)) event.Id = int64_t(FastEnum<Key>::Parse(line.GetText(1)));
  else if (line.Words.size() > 1) event.Id = int64_t(GetNumber(line, 1));
  if (line.Words.size() > 3) event.Position = {GetNumber(line, 2), GetNumber(line, 3)};
  if (event.What <= Happening::MouseUp) event.Position = TurnOver(event.Position);
  EventDoor::Push(event);
  return true;
}

std::map<std::string, Hands::Deed, std::less<>>& Hands::GetDeeds() {
  static std::map<std::string, Deed, std::less<>> deeds{
      {"wait", [](Line& line) { return GetShare(line, 1) == 1; }},
      {"until", [](Line& line) { return bool(FindShown(line, 1)); }},
      {"while", [](Line& line) { return !FindShown(line, 1); }},
      {"touch", Touch},
      {"drag", Drag},
      {"press", Press},
      {"type", Type},
      {"size", Resize},
  };
  return deeds;
}

bool Hands::Teach(std::string word, Deed deed) {
  GetDeeds()[std::move(word)] = std::move(deed);
  return true;
}

// ---- the text

Hands::Hands(std::string name, std::string_view text, std::filesystem::path pictures)
    : name_(std::move(name)), pictures_(std::move(pictures)) {
  for (int number = 1; !text.empty(); ++number) {
    auto end = std::min(text.find('\n'), text.size());
    auto words = SplitWords(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    if (!words.empty()) lines_.push_back({number, std::move(words)});
  }
}

void Hands::Refuse(const Line& line, std::string_view reason) const {
  throw std::runtime_error(fmt::format("{}:{}: {}: {}", name_, line.Number, fmt::join(line.Words, " "), reason));
}

bool Hands::Do(Line& line) {
  if (line.Words[0] == "picture") return TakePicture(line);
  auto& deeds = GetDeeds();
  if (auto deed = deeds.find(line.Words[0]); deed != deeds.end()) return deed->second(line);
  try {
    FastEnum<Happening>::Parse(line.Words[0]);
  } catch (const std::exception& error) {
    throw std::invalid_argument(fmt::format("{} picture {}", error.what(), fmt::join(std::views::keys(deeds), " ")));
  }
  return Repeat(line);
}

void Hands::Act() {
  while (next_ < lines_.size() && pictureName_.empty()) {
    auto& line = lines_[next_];
    if (line.Frames == 0) line.Begin = std::chrono::steady_clock::now(), line.From = Time::Unscaled;
    bool isDone = false;
    try {
      isDone = Do(line);
    } catch (const std::exception& error) {
      Refuse(line, error.what());
    }
    ++line.Frames;
    if (!isDone && IsLate(line)) Refuse(line, "it didn't come within a minute");
    if (!isDone) return;
    ++next_;
  }
}

/// Glyphs seen for the first time are ready only for the second frame.
bool Hands::TakePicture(const Line& line) {
  Scene::IsDrawn = true;
  if (line.Frames == 0) return false;
  GlyphMaker::Finish();
  pictureName_ = line.GetText(1);
  if (pictureName_.find('/') != std::string::npos) throw std::invalid_argument("a picture's name has no '/'");
  if (pictures_.empty()) throw std::invalid_argument("--pictures tells no folder for it");
  return true;
}

void Hands::Look() {
  if (pictureName_.empty()) return;
  Device::ReadScreen().Save(pictures_ / (pictureName_ + ".png"));
  pictureName_.clear();
}

// ---- recording

HandsRecorder::HandsRecorder(const std::filesystem::path& file) {
  auto stream = std::make_shared<std::ofstream>(file);
  if (!*stream) throw std::runtime_error(file.string() + ": can't be written");
  EventDoor::Recorder = [stream, last = Time::Frame](const OutsideEvent& event) mutable {
    if (last != Time::Frame) *stream << fmt::format("wait {}\n", Time::Frame - std::exchange(last, Time::Frame));
    auto position = event.What <= Happening::MouseUp ? TurnOver(event.Position) : event.Position;
    auto what = FastEnum<Happening>::ToString(event.What);
    if (event.What == Happening::Typed) *stream << fmt::format("{} \"{}\"\n", what, event.Text);
    else if (IsKey(event)) *stream << fmt::format("{} {}\n", what, FastEnum<Key>::ToString(Key(event.Id)));
    else *stream << fmt::format("{} {} {} {}\n", what, event.Id, position.X, position.Y);
    stream->flush();
  };
}

}  // namespace Kas
