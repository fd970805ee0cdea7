#include "content/Bucket.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/Text.h"

namespace Kas {

static std::string_view TakeField(std::string_view& text, char end) {
  auto length = text.find(end);
  if (length == text.npos) throw std::runtime_error("bucket: a line is cut short");
  auto field = text.substr(0, length);
  text.remove_prefix(length + 1);
  return field;
}

static int32_t ReadNumber(std::string_view text) {
  auto number = ToNumber<int32_t>(text).value_or(-1);
  if (number < 0) throw std::runtime_error(fmt::format("bucket: '{}' is not a valid number", text));
  return number;
}

Bucket Bucket::Parse(std::string_view text, const std::function<bool(std::string_view)>& filter) {
  Bucket bucket;
  while (!text.empty()) {
    CfsFileInfo file;
    file.Hash = Hash128::FromBytes(TakeField(text, '\t'));
    file.Filename = TakeField(text, '\t');
    if (filter && !filter(file.Filename)) {
      TakeField(text, '\n');
      continue;
    }
    file.Size = ReadNumber(TakeField(text, '\t'));
    TakeField(text, '\t');
    file.OrigHash = Hash128::FromBytes(TakeField(text, '\t'));
    file.OrigSize = ReadNumber(TakeField(text, '\t'));
    file.Attr = ReadNumber(Trim(TakeField(text, '\n')));
    bucket.Put(std::move(file));
  }
  return bucket;
}

void Bucket::Put(CfsFileInfo file) {
  auto [entry, isNew] = indexes_.try_emplace(file.Filename, files_.size());
  if (isNew) files_.push_back(std::move(file));
  else files_[entry->second] = std::move(file);
}

void Bucket::Merge(const Bucket& other) {
  for (auto& file : other.files_) Put(file);
}

const CfsFileInfo* Bucket::Find(std::string_view name) const {
  auto entry = indexes_.find(std::string(name));
  return entry == indexes_.end() ? nullptr : &files_[entry->second];
}

}  // namespace Kas
