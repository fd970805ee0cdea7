#include "standin/Fields.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>

#include "engine/Text.h"
#include "standin/Text.h"

namespace Kas::Standin {

namespace {

template <class... Arguments>
[[noreturn]] void Fail(fmt::format_string<Arguments...> text, Arguments&&... arguments) {
  throw std::runtime_error(fmt::format(text, std::forward<Arguments>(arguments)...));
}

uint32_t ReadHex(std::string_view text) {
  uint32_t number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, 16);
  if (error != std::errc() || end != text.data() + text.size()) Fail("'0x{}' is not a number", text);
  return number;
}

template <class Number>
Number Read(std::string_view text) {
  if constexpr (std::is_same_v<Number, int32_t>)
    if (text.starts_with("0x")) return int32_t(ReadHex(text.substr(2)));
  auto number = ToNumber<Number>(text);
  if (!number) Fail("'{}' is not a number", text);
  return *number;
}

bool ReadBool(std::string_view text) {
  if (text != "true" && text != "false") Fail("'{}' is not true or false", text);
  return text == "true";
}

struct Step {
  std::string_view Name;
  int Index = -1;  // none
};

Step TakeStep(std::string_view& path) {
  auto text = path.substr(0, path.find('.'));
  path.remove_prefix(std::min(path.size(), text.size() + 1));
  auto bracket = text.find('[');
  if (bracket == text.npos) return {text};
  if (text.back() != ']') Fail("'{}' lacks a bracket", text);
  int index = Read<int>(text.substr(bracket + 1, text.size() - bracket - 2));
  if (index < 0 || index > 1000) Fail("{} is not an index from 0 to 1000", index);
  return {text.substr(0, bracket), index};
}

template <class T>
void SetItem(void* list, int index, T value) {
  auto& items = *static_cast<std::vector<T>*>(list);
  if (items.size() <= size_t(index)) items.resize(size_t(index) + 1);
  items[size_t(index)] = value;
}

void SetNumber(FieldKind kind, void* list, int index, std::string_view text) {
  if (kind == FieldKind::Int32) SetItem(list, index, Read<int32_t>(text));
  else if (kind == FieldKind::Float) SetItem(list, index, Read<float>(text));
  else if (kind == FieldKind::Bool) SetItem(list, index, ReadBool(text));
  else Fail("this list can't be written as text");
}

bool IsNumber(std::string_view text) {
  return text.starts_with("0x") || (!text.empty() && text.find_first_not_of("-.0123456789, ") == text.npos);
}

void SetList(const MessageField& field, void* list, std::string_view text) {
  int index = 0;
  if (field.Kind == FieldKind::Int32 && !IsNumber(text)) {
    for (auto unit : ToUtf16(text)) SetItem(list, index++, int32_t(unit));
    return;
  }
  for (auto item : Split(text, ',')) SetNumber(field.Kind, list, index++, item);
}

// ---- as text

void DescribeFields(const MessageType& type, const void* message, const std::string& path, std::string& text);

std::string ToText(FieldKind kind, const void* value) {
  switch (kind) {
    case FieldKind::Int32:
      return fmt::to_string(*static_cast<const int32_t*>(value));
    case FieldKind::Int64:
      return fmt::to_string(*static_cast<const int64_t*>(value));
    case FieldKind::Float:
      return fmt::to_string(*static_cast<const float*>(value));
    case FieldKind::Bool:
      return *static_cast<const bool*>(value) ? "true" : "false";
    case FieldKind::Text: {
      auto& bytes = *static_cast<const std::string*>(value);
      constexpr std::string_view unprintable("\n\r\0", 3);
      bool isPlain = bytes.size() < 200 && bytes.find_first_of(unprintable) == bytes.npos;
      return isPlain ? bytes : fmt::format("<{} bytes>", bytes.size());
    }
    case FieldKind::Message:
      break;
  }
  return {};
}

template <class T>
void AddItems(const void* list, std::string& text) {
  for (T item : *static_cast<const std::vector<T>*>(list)) text += fmt::format("{}{}", text.empty() ? "" : ",", item);
}

/// Lists the indexes of the flags that are set.
void AddFlags(const void* list, std::string& text) {
  auto& flags = *static_cast<const std::vector<bool>*>(list);
  for (size_t i = 0; i < flags.size(); ++i)
    if (flags[i]) text += fmt::format("{}{}", text.empty() ? "" : ",", i);
}

std::string ListToText(const MessageField& field, const void* list) {
  std::string text;
  if (field.Kind == FieldKind::Int32) AddItems<int32_t>(list, text);
  else if (field.Kind == FieldKind::Float) AddItems<float>(list, text);
  else if (field.Kind == FieldKind::Bool) AddFlags(list, text);
  return text;
}

void DescribeField(const MessageField& field, const void* value, const std::string& path, std::string& text) {
  if (field.Kind != FieldKind::Message) {
    auto valueText = field.IsList ? ListToText(field, value) : ToText(field.Kind, value);
    if (!valueText.empty() && valueText != "0" && valueText != "false") text += " " + path + "=" + valueText;
  } else if (!field.IsList) {
    DescribeFields(*field.Type, value, path + ".", text);
  } else {
    for (size_t i = 0; i < field.List->Count(value); ++i)
      DescribeFields(*field.Type, field.List->Data(value) + i * field.Type->Size, fmt::format("{}[{}].", path, i),
                     text);
  }
}

void DescribeFields(const MessageType& type, const void* message, const std::string& path, std::string& text) {
  for (auto& field : type.Fields) DescribeField(field, field.GetPointer(message), path + std::string(field.Name), text);
}

}  // namespace

void SetValue(FieldKind kind, void* value, std::string_view text) {
  switch (kind) {
    case FieldKind::Int32:
      *static_cast<int32_t*>(value) = Read<int32_t>(text);
      break;
    case FieldKind::Int64:
      *static_cast<int64_t*>(value) = Read<int64_t>(text);
      break;
    case FieldKind::Float:
      *static_cast<float*>(value) = Read<float>(text);
      break;
    case FieldKind::Bool:
      *static_cast<bool*>(value) = ReadBool(text);
      break;
    case FieldKind::Text:
      *static_cast<std::string*>(value) = text;
      break;
    case FieldKind::Message:
      Fail("it holds fields of its own: name one");
  }
}

void SetField(const MessageType& type, void* message, std::string_view path, std::string_view text) {
  auto step = TakeStep(path);
  auto* field = type.FindField(step.Name);
  if (!field) Fail("{} has no field '{}'", type.Name, step.Name);
  if (step.Index >= 0 && !field->IsList) Fail("'{}' is not a list", step.Name);
  auto* value = field->GetPointer(message);

  if (field->Kind == FieldKind::Message) {
    if (field->IsList) {
      while (field->List->Count(value) <= size_t(std::max(step.Index, 0))) field->List->Append(value);
      value = const_cast<char*>(field->List->Data(value)) + size_t(std::max(step.Index, 0)) * field->Type->Size;
    }
    if (path.empty()) Fail("'{}' holds fields of its own: name one", step.Name);
    return SetField(*field->Type, value, path, text);
  }
  if (!path.empty()) Fail("'{}' has no fields", step.Name);
  if (!field->IsList) SetValue(field->Kind, value, text);
  else if (step.Index >= 0) SetNumber(field->Kind, value, step.Index, text);
  else SetList(*field, value, text);
}

std::string Describe(const AnyMessage& message) {
  std::string text = message.GetType().Name;
  DescribeFields(message.GetType(), message.Get(), "", text);
  return text;
}

}  // namespace Kas::Standin
