#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/scene/Class.h"

namespace pugi {
class xml_node;
}

namespace Kas {

class XmlFile;

enum class Curve { Linear, Step, Smooth, CubicOut, CubicInOut };

/// A value that clips read or write: up to four numbers, or something else, which can't be interpolated.
struct ClipValue {
  std::array<float, 4> Numbers{};
  std::shared_ptr<const void> Discrete;
  bool IsRotation = false;  // whether the numbers are a quaternion
};

/// The functions by which clips read and write fields of a type.
struct Animatable {
  const Kas::Type* Type;
  int Count;  // how many numbers a value has; 0 for strings and sprites
  ClipValue (*Read)(std::string_view text);
  ClipValue (*Get)(const void* field);
  void (*Set)(void* field, const ClipValue& value);
};

/// An animation: how values of objects change over time. A file in assets/clips/, or part of an animator's state:
///
///   <clip length="0.28" loop="false">
///     <track of="Cloth/Rect.Size.Y" keys="0: 0; 0.28: 432" curve="CubicOut"/>
///     <track of="Title/Active" keys="0: false; 0.1: true"/>
///     <event at="0.28" call="SelectView.OnOpened"/>
///   </clip>
///
/// Paths start at the animated object. A track whose first key isn't at 0 starts from the value that the object has.
struct Clip {
  struct Key {
    double Time;
    ClipValue Value;
  };
  struct Track {
    std::string Name;                   // as written in the file, such as "Cloth/Rect.Size.Y"
    std::string Path;                   // path of the object; empty for the animated object itself
    const Kas::Class* Class = nullptr;  // null: the track sets whether the object is active
    const Kas::Field* Field = nullptr;
    const Animatable* Values = nullptr;
    int Part = -1;  // index of the number to animate in a vector or colour; -1: all
    Kas::Curve Curve = Curve::Linear;
    std::vector<Key> Keys;
  };
  struct Event {
    double At;
    std::string Call;  // a call as templates write it, such as "AnimatorExtension.OnFinishAnimation"
  };

  std::string Name;
  double Length = 0;
  bool Loops = false;
  std::vector<Track> Tracks;
  std::vector<Event> Events;

  static Clip Load(const std::string& name);
  /// Reads a clip from an element with tracks and events. Throws if something in it is invalid.
  static Clip Read(const XmlFile& file, const pugi::xml_node& node);
};

}  // namespace Kas
