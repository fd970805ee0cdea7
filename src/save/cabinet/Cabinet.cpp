#include "save/cabinet/Cabinet.h"

#include <limits>
#include <utility>

#include "save/cabinet/Errors.h"
#include "save/cabinet/MemoryStorage.h"
#include "save/cabinet/Reader.h"

namespace Kas::QuillonCabinet {

static constexpr size_t MaxInitialSize = 0x2000000;
static constexpr uint64_t LastKey = std::numeric_limits<uint64_t>::max();

Cabinet::Cabinet(std::shared_ptr<IStorage> storage) : storage_(std::move(storage)) { storage_->Connect(*this); }

Cabinet::Cabinet(size_t size) : Cabinet(std::make_shared<MemoryStorage>(size, MaxInitialSize)) {}

Cabinet::Cabinet(ByteArray buffer)
    : Cabinet(std::make_shared<MemoryStorage>(1024, MaxInitialSize, std::move(buffer))) {}

ByteSpan Cabinet::Get(CabinetKey key) const {
  auto* record = Find(key);
  return record ? record->Data : ByteSpan();
}

void Cabinet::Put(CabinetKey key, const ByteSpan& data) {
  SetDirty(key);
  Insert(key, data.Freeze()).IsDeleted = false;
}

bool Cabinet::Delete(CabinetKey key) {
  auto found = records_.find(key);
  if (found == records_.end()) return false;
  SetDirty(key);
  found->second = {.Data = {}, .IsDeleted = true};
  return true;
}

bool Cabinet::Exist(CabinetKey key) const {
  auto* record = Find(key);
  return record && !record->IsDeleted;
}

void Cabinet::Commit() {
  if (dirty_.empty()) return;
  storage_->Commit();
  for (auto key : dirty_)
    if (records_.at(key).IsDeleted) Remove(key);
  dirty_.clear();
  previousValues_.clear();
}

void Cabinet::Revert() {
  for (auto& [key, data] : previousValues_)
    if (data) Insert(key, *data).IsDeleted = false;
    else Remove(key);
  dirty_.clear();
  previousValues_.clear();
}

Cabinet::Range<Cabinet::KeyValuePair> Cabinet::All() const { return {*this, 0, LastKey, true}; }

Cabinet::Range<uint64_t> Cabinet::Keys() const { return {*this, 0, LastKey, true}; }

Cabinet::Range<Cabinet::KeyValuePair> Cabinet::GetPrefixed(CabinetKey prefix) const {
  if (prefix.Position == 0) return All();
  return {*this, prefix.Value, prefix.EndOfPrefix() - 1, false};
}

size_t Cabinet::Count() const {
  size_t count = 0;
  for (auto& [key, record] : records_) count += !record.IsDeleted;
  return count;
}

std::vector<Cabinet::Chunk> Cabinet::SplitChunks(const ByteArray& bufferWithHeader) {
  return Reader(nullptr, bufferWithHeader).SplitChunk();
}

const Cabinet::Record* Cabinet::Find(uint64_t key) const {
  auto found = records_.find(key);
  return found == records_.end() ? nullptr : &found->second;
}

Cabinet::Record& Cabinet::Insert(uint64_t key, const ByteSpan& data) {
  auto [entry, isNew] = records_.try_emplace(key);
  if (isNew) version_++;
  entry->second.Data = data;
  return entry->second;
}

void Cabinet::Remove(uint64_t key) { version_ += int(records_.erase(key)); }

/// Call this before a record changes.
void Cabinet::SetDirty(uint64_t key) {
  auto* record = Find(key);
  bool isFirst = previousValues_.try_emplace(key, record ? std::optional(record->Data) : std::nullopt).second;
  if (isFirst) dirty_.push_back(key);
}

void Cabinet::ClearAllRecords() {
  commitId_ = 0;
  version_++;
  records_.clear();
  dirty_.clear();
  previousValues_.clear();
}

template <class Item>
Cabinet::Range<Item>::Iterator::Iterator(const Range& range, uint64_t first)
    : range_(range), it_(range.cabinet_.records_.lower_bound(first)), key_(first), version_(range.cabinet_.version_) {
  SkipDeleted();
}

template <class Item>
typename Cabinet::Range<Item>::Iterator& Cabinet::Range<Item>::Iterator::operator++() {
  if (range_.throwsIfModified_ && version_ != range_.cabinet_.version_)
    throw InvalidOperation("Collection was modified after the enumerator was instantiated.");
  it_ = range_.cabinet_.records_.upper_bound(key_);  // by key, since a commit may have removed the record
  SkipDeleted();
  return *this;
}

template <class Item>
void Cabinet::Range<Item>::Iterator::SkipDeleted() {
  auto end = range_.cabinet_.records_.end();
  while (it_ != end && it_->second.IsDeleted) ++it_;
  isAtEnd_ = it_ == end || it_->first > range_.last_;
  if (!isAtEnd_) key_ = it_->first;
}

template class Cabinet::Range<Cabinet::KeyValuePair>;
template class Cabinet::Range<uint64_t>;

}  // namespace Kas::QuillonCabinet
