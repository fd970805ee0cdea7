#pragma once

#include <iterator>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "save/cabinet/ByteSpan.h"
#include "save/cabinet/CabinetKey.h"

namespace Kas::QuillonCabinet {

/// The result of opening a damaged log.
struct RecoveryInfo {
  int CommitId = 0;  // the last commit that could be kept
  std::string Message;
  size_t LastValidCommitPosition = 0;
};

/// An ordered map from 64-bit keys to bytes, whose changes are written to its storage commit by commit. Only one thread
/// may use a cabinet and its storage.
class Cabinet {
 public:
  class IStorage;
  class FileStorage;
  class MemoryStorage;
  class Writer;
  class Reader;
  struct Chunk;
  struct KeyValuePair;
  template <class Item>
  class Range;

  static constexpr int Version = 1;

  /// Reads what the storage holds.
  explicit Cabinet(std::shared_ptr<IStorage> storage);
  explicit Cabinet(size_t size);       // in memory only, with this initial capacity in bytes
  explicit Cabinet(ByteArray buffer);  // in memory only, read from a log
  Cabinet(const Cabinet&) = delete;

  ByteSpan Get(CabinetKey key) const;
  void Put(CabinetKey key, const ByteSpan& data);
  bool Delete(CabinetKey key);
  bool Exist(CabinetKey key) const;
  /// Writes all changes as one. When that fails they stay, and the next commit writes them again.
  void Commit();
  /// Undoes all changes since the last commit.
  void Revert();

  /// Iterate over records in key order, looking up each one when it is reached. Records may be changed and deleted
  /// meanwhile, but a new key ends an iteration over all records with an error.
  Range<KeyValuePair> All() const;
  Range<uint64_t> Keys() const;
  Range<KeyValuePair> GetPrefixed(CabinetKey prefix) const;

  size_t Count() const;
  size_t DirtyCount() const { return dirty_.size(); }
  int CommitId() const { return commitId_; }
  IStorage& Storage() const { return *storage_; }
  const std::optional<RecoveryInfo>& GetRecoveryInfo() const { return recoveryInfo_; }
  bool IsRecovered() const { return recoveryInfo_.has_value(); }

  static std::vector<Chunk> SplitChunks(const ByteArray& bufferWithHeader);

 private:
  struct Record {
    ByteSpan Data;
    bool IsDeleted = false;  // deleted since the last commit; the next one removes it
  };

  const Record* Find(uint64_t key) const;
  Record& Insert(uint64_t key, const ByteSpan& data);
  void Remove(uint64_t key);
  void SetDirty(uint64_t key);
  void ClearAllRecords();

  std::map<uint64_t, Record> records_;
  std::vector<uint64_t> dirty_;                                 // changed keys, in the order of their first change
  std::map<uint64_t, std::optional<ByteSpan>> previousValues_;  // their values before that change; none for new keys
  int commitId_ = 0;
  int version_ = 0;  // counts new and removed keys
  std::optional<RecoveryInfo> recoveryInfo_;
  std::shared_ptr<IStorage> storage_;
};

/// The storage of a cabinet's log.
class Cabinet::IStorage {
 public:
  virtual ~IStorage() = default;
  /// Connects it to the cabinet, once, and reads the existing log into the cabinet.
  virtual void Connect(Cabinet& cabinet) = 0;
  virtual void Commit() = 0;
};

struct Cabinet::KeyValuePair {
  uint64_t Key;
  ByteSpan Data;
};

/// The live records in key order, looked up step by step.
template <class Item>
class Cabinet::Range {
 public:
  class Iterator {
   public:
    Item operator*() const {
      if constexpr (std::is_same_v<Item, uint64_t>) return it_->first;
      else return {it_->first, it_->second.Data};
    }
    Iterator& operator++();
    bool operator==(std::default_sentinel_t) const { return isAtEnd_; }

   private:
    friend class Range;
    Iterator(const Range& range, uint64_t first);
    void SkipDeleted();

    const Range& range_;
    std::map<uint64_t, Record>::const_iterator it_;
    uint64_t key_;
    int version_;
    bool isAtEnd_ = false;
  };

  Iterator begin() const { return {*this, first_}; }
  std::default_sentinel_t end() const { return {}; }

 private:
  friend class Cabinet;
  Range(const Cabinet& cabinet, uint64_t first, uint64_t last, bool throwsIfModified)
      : cabinet_(cabinet), first_(first), last_(last), throwsIfModified_(throwsIfModified) {}

  const Cabinet& cabinet_;
  uint64_t first_;
  uint64_t last_;
  bool throwsIfModified_;  // that is, if keys were added or removed meanwhile
};

}  // namespace Kas::QuillonCabinet
