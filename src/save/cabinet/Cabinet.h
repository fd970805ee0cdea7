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

/// What opening a damaged log found.
struct RecoveryInfo {
  int CommitId = 0;  // the last one kept
  std::string Message;
  size_t LastValidCommitPosition = 0;
};

/// An ordered map from 64-bit keys to bytes, whose changes are written to its storage commit by commit.
/// It and its storage belong to one thread.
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
  class Walk;

  static constexpr int Version = 1;

  /// Reads what the storage holds.
  explicit Cabinet(std::shared_ptr<IStorage> storage);
  explicit Cabinet(size_t size);
  explicit Cabinet(ByteArray buffer);
  Cabinet(const Cabinet&) = delete;

  ByteSpan Get(CabinetKey key) const;
  void Put(CabinetKey key, const ByteSpan& data);
  bool Delete(CabinetKey key);
  bool Exist(CabinetKey key) const;
  /// Writes all changes as one. When that fails they stay, and the next commit writes them again.
  void Commit();
  /// Takes back all changes since the last commit.
  void Revert();

  /// Lazy walks in key order. Changing and deleting records meanwhile is allowed; a new key ends a walk over all
  /// records with an error.
  Walk<KeyValuePair> All() const;
  Walk<uint64_t> Keys() const;
  Walk<KeyValuePair> GetPrefixed(CabinetKey prefix) const;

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
    bool IsDeleted = false;  // since the last commit, which removes it
  };

  const Record* Find(uint64_t key) const;
  Record& Insert(uint64_t key, const ByteSpan& data);
  void Remove(uint64_t key);
  void SetDirty(uint64_t key);
  void ClearAllRecords();

  std::map<uint64_t, Record> records_;
  std::vector<uint64_t> dirty_;                         // in the order of their first change
  std::map<uint64_t, std::optional<ByteSpan>> former_;  // what those were before it; none: they weren't there
  int commitId_ = 0;
  int version_ = 0;  // counts new and removed keys
  std::optional<RecoveryInfo> recoveryInfo_;
  std::shared_ptr<IStorage> storage_;
};

/// Where a cabinet keeps its log.
class Cabinet::IStorage {
 public:
  virtual ~IStorage() = default;
  /// Binds it to the cabinet, once, and reads the existing log into it.
  virtual void Connect(Cabinet& cabinet) = 0;
  virtual void Commit() = 0;
};

struct Cabinet::KeyValuePair {
  uint64_t Key;
  ByteSpan Data;
};

/// The live records in key order, looked up step by step.
template <class Item>
class Cabinet::Walk {
 public:
  class Iterator {
   public:
    Item operator*() const {
      if constexpr (std::is_same_v<Item, uint64_t>) return at_->first;
      else return {at_->first, at_->second.Data};
    }
    Iterator& operator++();
    bool operator==(std::default_sentinel_t) const { return isOver_; }

   private:
    friend class Walk;
    Iterator(const Walk& walk, uint64_t first);
    void SkipDeleted();

    const Walk& walk_;
    std::map<uint64_t, Record>::const_iterator at_;
    uint64_t key_;
    int version_;
    bool isOver_ = false;
  };

  Iterator begin() const { return {*this, first_}; }
  std::default_sentinel_t end() const { return {}; }

 private:
  friend class Cabinet;
  Walk(const Cabinet& cabinet, uint64_t first, uint64_t last, bool isChecked)
      : cabinet_(cabinet), first_(first), last_(last), isChecked_(isChecked) {}

  const Cabinet& cabinet_;
  uint64_t first_;
  uint64_t last_;
  bool isChecked_;  // ends with an error when keys come or go
};

}  // namespace Kas::QuillonCabinet
