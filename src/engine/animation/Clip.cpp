#include "engine/animation/Clip.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/assets/XmlFile.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Quaternion.h"

namespace Kas {

template <class T>
static Animatable Number() {
  return {&TypeOf(static_cast<const T*>(nullptr)), 1,
          [](std::string_view text) {
            return ClipValue{{float(ReadAs<T>(text))}, nullptr};
          },
          [](const void* field) {
            return ClipValue{{float(*static_cast<const T*>(field))}, nullptr};
          },
          [](void* field, const ClipValue& value) { *static_cast<T*>(field) = T(value.Numbers[0]); }};
}

template <class T>
static Animatable Numbers() {
  return {&TypeOf(static_cast<const T*>(nullptr)), sizeof(T) / sizeof(float),
          [](std::string_view text) {
            auto value = ReadAs<T>(text);
            ClipValue result{{}, nullptr, std::is_same_v<T, Quaternion>};
            std::copy_n(reinterpret_cast<const float*>(&value), sizeof(T) / sizeof(float), result.Numbers.begin());
            return result;
          },
          [](const void* field) {
            ClipValue value{{}, nullptr, std::is_same_v<T, Quaternion>};
            std::copy_n(static_cast<const float*>(field), sizeof(T) / sizeof(float), value.Numbers.begin());
            return value;
          },
          [](void* field, const ClipValue& value) {
            std::copy_n(value.Numbers.begin(), sizeof(T) / sizeof(float), static_cast<float*>(field));
          }};
}

template <class T>
static Animatable Discrete() {
  return {&TypeOf(static_cast<const T*>(nullptr)), 0,
          [](std::string_view text) {
            return ClipValue{{}, std::make_shared<const T>(ReadAs<T>(text))};
          },
          [](const void* field) {
            return ClipValue{{}, std::make_shared<const T>(*static_cast<const T*>(field))};
          },
          [](void* field, const ClipValue& value) {
            *static_cast<T*>(field) = *static_cast<const T*>(value.Discrete.get());
          }};
}

static const Animatable& FindAnimatable(const Type& type) {
  static const Animatable all[] = {
      Number<bool>(),     Number<int>(),         Number<float>(),  Number<double>(),        Numbers<Vector2>(),
      Numbers<Vector3>(), Numbers<Quaternion>(), Numbers<Color>(), Discrete<std::string>(), Discrete<Asset<Sprite>>()};
  for (auto& each : all)
    if (each.Type == &type) return each;
  throw std::invalid_argument(fmt::format("a clip can't drive a {}", type.Name));
}

/// Reads a name like "Cloth/Rect.Size.Y" (the object's path, a class, its field and a part of that) or "Cloth/Active".
static void ReadName(Clip::Track& track) {
  auto name = std::string_view(track.Name);
  if (auto slash = name.rfind('/'); slash != name.npos) {
    track.Path = name.substr(0, slash);
    name.remove_prefix(slash + 1);
  }
  if (name == "Active") {
    track.Values = &FindAnimatable(TypeOf(static_cast<const bool*>(nullptr)));
    return;
  }
  auto words = SplitList(name, '.');
  if (words.size() < 2) throw std::invalid_argument(fmt::format("'{}' isn't like 'Title/Label.Color'", track.Name));
  track.Class = ClassEntry::Find(words[0]);
  if (!track.Class) throw std::invalid_argument(fmt::format("there is no class '{}'", words[0]));
  track.Field = &track.Class->FindField(words[1]);
  track.Values = &FindAnimatable(*track.Field->Type);
  if (words.size() == 2) return;
  auto letters = std::string_view(track.Field->Type == &TypeOf(static_cast<const Color*>(nullptr)) ? "RGBA" : "XYZ");
  track.Part = track.Field->Type == &TypeOf(static_cast<const Quaternion*>(nullptr)) ? -1 : int(letters.find(words[2]));
  if (track.Part < 0 || track.Part >= track.Values->Count)
    throw std::invalid_argument(fmt::format("'{}' has no part '{}'", words[1], words[2]));
}

static Clip::Track ReadTrack(const pugi::xml_node& node) {
  Clip::Track track;
  track.Name = node.attribute("of").value();
  ReadName(track);
  if (auto curve = node.attribute("curve")) track.Curve = ReadAs<Curve>(curve.value());
  bool isDiscrete = track.Values->Count == 0 || track.Values->Type == &TypeOf(static_cast<const bool*>(nullptr));
  if (isDiscrete) track.Curve = Curve::Step;
  for (auto entry : SplitList(node.attribute("keys").value(), ';')) {
    auto colon = entry.find(':');
    if (colon == entry.npos) throw std::invalid_argument(fmt::format("'{}' isn't like '0.5: 100'", entry));
    auto text = Trim(entry.substr(colon + 1));
    auto& key = track.Keys.emplace_back(Clip::Key{ReadAs<double>(entry.substr(0, colon)), {}});
    if (track.Part < 0) key.Value = track.Values->Read(text);
    else key.Value.Numbers[size_t(track.Part)] = ReadAs<float>(text);
    if (!std::isfinite(key.Time)) throw std::invalid_argument(fmt::format("'{}' has no time", entry));
    if (track.Keys.size() > 1 && track.Keys.end()[-2].Time > key.Time)
      throw std::invalid_argument(fmt::format("the keys of '{}' aren't in the order of their times", track.Name));
  }
  if (track.Keys.empty()) throw std::invalid_argument(fmt::format("'{}' has no keys", track.Name));
  return track;
}

Clip Clip::Read(const XmlFile& file, const pugi::xml_node& node) try {
  Clip clip;
  clip.Loops = node.attribute("loop").as_bool();
  for (auto track : node.children("track")) try {
      clip.Tracks.push_back(ReadTrack(track));
    } catch (const std::exception& error) {
      file.Fail(track, error.what());
    }
  for (auto event : node.children("event"))
    clip.Events.push_back({ReadAs<double>(event.attribute("at").as_string("0")), event.attribute("call").value()});
  for (auto& track : clip.Tracks) clip.Length = std::max(clip.Length, track.Keys.back().Time);
  if (auto length = node.attribute("length")) clip.Length = ReadAs<double>(length.value());
  return clip;
} catch (const std::invalid_argument& error) {
  file.Fail(node, error.what());
}

Clip Clip::Load(const std::string& name) {
  XmlFile file("clips/" + name + ".xml");
  auto clip = Read(file, file.GetRoot());
  clip.Name = name;
  return clip;
}

}  // namespace Kas
