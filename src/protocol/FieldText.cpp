#include "protocol/FieldText.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/Text.h"

namespace Kas {

template <class T>
static std::optional<std::string> GetText(const void* value, std::optional<size_t> index) {
  if (!index) return fmt::format("{}", *static_cast<const T*>(value));
  auto& list = *static_cast<const std::vector<T>*>(value);
  if (*index >= list.size()) return std::nullopt;
  return fmt::format("{}", T(list[*index]));
}

std::optional<std::string> GetFieldText(const MessageType& type, const void* message, std::string_view path) {
  auto takePart = [&] {
    auto part = path.substr(0, path.find('.'));
    path.remove_prefix(std::min(part.size() + 1, path.size()));
    return part;
  };
  auto name = takePart();
  auto* field = type.FindField(name);
  if (!field) throw std::invalid_argument(fmt::format("{} has no field '{}'", type.Name, name));
  auto* value = field->GetPointer(message);

  std::optional<size_t> index;
  if (field->IsList) {
    auto number = takePart();
    index = ToNumber<size_t>(number);
    if (!index)
      throw std::invalid_argument(fmt::format("{}.{} is a list: '{}' is not an index", type.Name, name, number));
  }
  switch (field->Kind) {
    case FieldKind::Int32:
      return GetText<int32_t>(value, index);
    case FieldKind::Int64:
      return GetText<int64_t>(value, index);
    case FieldKind::Float:
      return GetText<float>(value, index);
    case FieldKind::Bool:
      return GetText<bool>(value, index);
    case FieldKind::Text:
      return GetText<std::string>(value, index);
    case FieldKind::Message:
      break;
  }
  if (index) {
    if (*index >= field->List->Count(value)) return std::nullopt;
    value = field->List->Data(value) + *index * field->Type->Size;
  }
  return GetFieldText(*field->Type, value, path);
}

}  // namespace Kas
