#pragma once

#include <cmath>
#include <cstring>
#include <random>

#include "protocol/MessageType.h"

namespace Kas {

/// Fills messages of any class with random values.
class RandomMessage {
 public:
  explicit RandomMessage(unsigned seed) : random_(seed) {}

  void Fill(const MessageType& type, void* message) {
    for (auto& field : type.Fields)
      if (field.IsList) FillList(field, field.GetPointer(message));
      else FillValue(field, field.GetPointer(message));
  }

 private:
  size_t Below(size_t end) { return random_() % end; }
  int64_t MakeNumber() {
    int64_t numbers[] = {0, 1, -1, int64_t(Below(100)), int64_t(Below(20000)), int32_t(random_()), INT32_MIN};
    return numbers[Below(std::size(numbers))];
  }
  float MakeFloat() { return Below(10) ? float(MakeNumber()) / 8 : NAN; }

  void FillValue(const MessageField& field, void* value) {
    switch (field.Kind) {
      case FieldKind::Int32: {
        auto number = int32_t(MakeNumber());
        std::memcpy(value, &number, sizeof number);  // it may be of any enumeration
        break;
      }
      case FieldKind::Int64:
        *static_cast<int64_t*>(value) = MakeNumber() << Below(32);
        break;
      case FieldKind::Float:
        *static_cast<float*>(value) = MakeFloat();
        break;
      case FieldKind::Bool:
        *static_cast<bool*>(value) = Below(2);
        break;
      case FieldKind::Text:
        *static_cast<std::string*>(value) = std::string(Below(20), char(random_()));
        break;
      case FieldKind::Message:
        Fill(*field.Type, value);
        break;
    }
  }

  void FillList(const MessageField& field, void* list) {
    constexpr size_t longest = 3;
    for (size_t i = Below(longest + 1); i > 0; --i) {
      if (field.Kind == FieldKind::Int32) static_cast<std::vector<int32_t>*>(list)->push_back(int32_t(MakeNumber()));
      else if (field.Kind == FieldKind::Float) static_cast<std::vector<float>*>(list)->push_back(MakeFloat());
      else if (field.Kind == FieldKind::Bool) static_cast<std::vector<bool>*>(list)->push_back(Below(2));
      else Fill(*field.Type, field.List->Append(list));
    }
  }

  std::mt19937 random_;
};

}  // namespace Kas
