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

/// Up to four numbers, or one value that can't lie between two others.
struct ClipValue {
  std::array<float, 4> Numbers{};
  std::shared_ptr<const void> Whole;
  bool IsRotation = false;  // the numbers of a quaternion
};

/// How clips deal with a type of field.
struct Drivable {
  const Kas::Type* Type;
  int Count;  // of numbers; 0 for whole values
  ClipValue (*Read)(std::string_view text);
  ClipValue (*Get)(const void* field);
  void (*Set)(void* field, const ClipValue& value);
};

/// How values of objects change over time, from assets/clips/:
///
///   <clip length="0.28" loop="false">
///     <track of="Cloth/Rect.Size.Y" keys="0: 0; 0.28: 432" curve="CubicOut"/>
///     <track of="Title/Active" keys="0: false; 0.1: true"/>
///     <event at="0.28" call="SelectView.OnOpened"/>
///   </clip>
///
/// Paths start at the animated object. A track whose first key isn't at 0 starts from the value that it finds.
struct Clip {
  struct Key {
    double Time;
    ClipValue Value;
  };
  struct Track {
    std::string Name;                   // as written
    std::string Path;                   // of the object; empty for the animated one
    const Kas::Class* Class = nullptr;  // none: the object's own switch
    const Kas::Field* Field = nullptr;
    const Drivable* Values = nullptr;
    int Part = -1;  // of a vector or colour; -1: all of it
    Kas::Curve Curve = Curve::Linear;
    std::vector<Key> Keys;
  };
  struct Event {
    double At;
    std::string Call;  // "AnimatorExtension.OnFinishAnimation", as templates write it
  };

  std::string Name;
  double Length = 0;
  bool Loops = false;
  std::vector<Track> Tracks;
  std::vector<Event> Events;

  static Clip Load(const std::string& name);
  /// Takes a clip from an element that holds tracks and events. Throws when something in it is wrong.
  static Clip Read(const XmlFile& file, const pugi::xml_node& node);
};

}  // namespace Kas
