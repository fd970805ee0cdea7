#include "MasterData.h"

#include <algorithm>
#include <set>

#include "Text.h"
#include "content/PbFile.h"
#include "protocol/Codec.h"
#include "protocol/master/Master.h"

namespace Kas {
namespace {

/// Splits a row into its cells, which have bars between them. \n is a line break, \r the character that some systems
/// put before it, and \| a bar.
std::vector<std::string> SplitCells(std::string_view line) {
  std::vector<std::string> cells(1);
  for (size_t i = 0; i < line.size(); i++) {
    bool isEscape = line[i] == '\\' && i + 1 < line.size();
    if (isEscape) cells.back() += line[++i] == 'n' ? '\n' : line[i] == 'r' ? '\r' : line[i];
    else if (line[i] == '|') cells.emplace_back();
    else cells.back() += line[i];
  }
  for (auto& cell : cells) cell = Trim(cell);
  return cells;
}

int32_t ReadNumber(std::string_view text) {
  if (auto number = ToNumber<int32_t>(text)) return *number;
  throw std::runtime_error(fmt::format("'{}' is not a whole number, or is too large", text));
}

bool ReadYesOrNo(std::string_view text) {
  if (text != "yes" && text != "no") throw std::runtime_error(fmt::format("'{}' is neither yes nor no", text));
  return text == "yes";
}

void SetField(const MessageField& field, void* row, std::string_view text) {
  if (text.empty()) return;
  if (field.Kind == FieldKind::Text && !field.IsList) *static_cast<std::string*>(field.GetPointer(row)) = text;
  else if (field.Kind == FieldKind::Bool && !field.IsList)
    *static_cast<bool*>(field.GetPointer(row)) = ReadYesOrNo(text);
  else if (field.Kind == FieldKind::Int32 && !field.IsList)
    *static_cast<int32_t*>(field.GetPointer(row)) = ReadNumber(text);
  else if (field.Kind == FieldKind::Int32)
    for (auto part : Split(text, ','))
      static_cast<std::vector<int32_t>*>(field.GetPointer(row))->push_back(ReadNumber(Trim(part)));
  else throw std::runtime_error(fmt::format("{} can't be set from a table", field.Name));
}

class Writer {
 public:
  void Add(const MessageType& type, const void* row) {
    auto record = Encode(type, row);
    for (int shift = 0; shift < 32; shift += 8) bytes_ += char(record.size() >> shift);
    bytes_ += record;
  }
  void Add(const Master::I18nMessage& text) { Add(Master::I18nMessage::GetMessageType(), &text); }
  std::string Take() { return std::move(bytes_); }

 private:
  std::string bytes_{"\x43\0", 2};  // with an empty header
};

/// Adds a message for each language of a text. The table has a column for each language.
void AddTexts(Writer& writer, const std::vector<std::string>& columns, const std::vector<std::string>& cells) {
  Master::I18nMessage message;
  message.Tag = "T";
  std::string texts[3];  // by language
  for (size_t i = 0; i < cells.size(); i++) {
    if (columns[i] == "Id") message.Id = cells[i];
    else if (columns[i] == "Variant") message.Variant = cells[i];
    else if (columns[i] == "Ja") texts[0] = cells[i];
    else if (columns[i] == "ZhTw") texts[1] = cells[i];
    else if (columns[i] == "En") texts[2] = cells[i];
  }
  if (texts[0].empty()) texts[0] = message.Id;  // the id is often the Japanese text itself
  for (int language = 0; language < 3; language++) {
    if (texts[language].empty()) continue;
    message.Lang = Master::LangType(language);
    message.Text = texts[language];
    writer.Add(message);
  }
}

void AddRow(Writer& writer, const MessageType& type, const std::vector<std::string>& columns,
            const std::vector<std::string>& cells) {
  auto row = type.Create();
  for (size_t i = 0; i < cells.size(); i++) SetField(*type.FindField(columns[i]), row.get(), cells[i]);
  writer.Add(type, row.get());
}

void CheckColumn(const MessageType& type, const std::string& column) {
  constexpr std::string_view textColumns[] = {"Id", "Variant", "Ja", "ZhTw", "En"};
  bool exists = &type == &Master::I18nMessage::GetMessageType()
                    ? std::find(std::begin(textColumns), std::end(textColumns), column) != std::end(textColumns)
                    : type.FindField(column) != nullptr;
  if (!exists) throw std::runtime_error(fmt::format("{} has no column {}", type.Name, column));
}

}  // namespace

std::string MakeMasterData(std::string_view file, std::string_view table) {
  auto name = file.substr(file.rfind('_') + 1);
  auto type = MessageType::Find("Master." + std::string(name.substr(0, name.find('.'))));
  if (!type)
    throw std::runtime_error(
        fmt::format("{}: the name must end in _ and a type of master data, as in ui_I18nMessage.txt", file));

  Writer writer;
  std::vector<std::string> columns;
  bool areColumnsValid = false;  // after a mistake in the columns, the rows aren't checked
  ForEachLine(file, table, [&](std::string_view line) {
    auto cells = SplitCells(line);
    if (columns.empty()) {
      columns = cells;
      for (auto& column : columns) CheckColumn(*type, column);
      areColumnsValid = true;
    }
    if (!areColumnsValid || cells == columns) return;
    if (cells.size() > columns.size()) throw std::runtime_error("there are more cells than columns");
    if (type == &Master::I18nMessage::GetMessageType()) AddTexts(writer, columns, cells);
    else AddRow(writer, *type, columns, cells);
  });
  return writer.Take();
}

std::string MergeTexts(const std::vector<std::string>& ofTitle, const std::vector<std::string>& common) {
  if (ofTitle.empty() && common.empty()) return "";
  Writer writer;
  std::set<std::pair<std::string, Master::LangType>> known;
  std::vector<Master::I18nMessage> texts, others;
  for (auto& file : ofTitle) PbFile::ReadPbList(file, texts);
  for (auto& file : common) PbFile::ReadPbList(file, others);
  for (auto& text : texts) {
    if (text.Variant.empty()) known.emplace(text.Id, text.Lang);
    writer.Add(text);
  }
  for (auto& text : others)
    if (!known.contains({text.Id, text.Lang})) writer.Add(text);
  return writer.Take();
}

}  // namespace Kas
