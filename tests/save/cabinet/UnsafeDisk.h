#pragma once

#include <fmt/format.h>

#include <map>
#include <set>
#include <stdexcept>

#include "engine/assets/NativeFileSystem.h"
#include "save/cabinet/ByteSpan.h"

namespace Kas::QuillonCabinet {

/// A disk in memory that fails, or loses power, at a chosen call. What wasn't flushed may be there afterwards or not.
class UnsafeDisk : public NativeFileSystem {
 public:
  struct PowerCut : std::runtime_error {
    PowerCut() : runtime_error("power cut") {}
  };
  enum class Fate { Lost, Kept, Torn, Zeroed, OnlyNames, OnlyData };  // what a power failure does to unflushed data
  static constexpr Fate Fates[] = {Fate::Lost, Fate::Kept, Fate::Torn, Fate::Zeroed, Fate::OnlyNames, Fate::OnlyData};

  int Calls = 0;        // so far
  int FirstFault = -1;  // the first call that fails
  int LastFault = -1;   // the last call that fails
  bool CutsPower = false;
  size_t Capacity = 1 << 30;  // for all files together

  /// Leaves on the disk what the next start would find, and ends the chosen faults.
  void Restart(Fate fate) {
    FirstFault = LastFault = -1;
    if (fate == Fate::Lost || fate == Fate::OnlyData) names_ = flushedNames_;
    for (auto& [name, file] : names_) {
      auto& [now, flushed] = *file;
      auto common = std::min(now.size(), flushed.size());
      if (fate == Fate::Lost || fate == Fate::OnlyNames) now = flushed;
      if (fate == Fate::Torn) now.resize(common + (now.size() - common) / 2);
      if (fate == Fate::Zeroed) std::fill(now.begin() + ptrdiff_t(common), now.end(), uint8_t{0});
      flushed = now;
    }
    flushedNames_ = names_;
    lock_.reset();
  }

  Bytes& operator[](const std::string& path) {
    auto& file = names_[path];
    if (!file) file = std::make_shared<Content>();
    return file->Now;
  }

  bool Exists(const std::string& path) override { return names_.contains(path); }

  Identity GetIdentity(const std::string& path) override {
    Call();
    return Exists(path) ? names_[path]->GetIdentity() : Identity();
  }

  std::unique_ptr<File> Open(const std::string& path, Mode mode) override {
    Call();
    if (mode == Mode::Read && !Exists(path)) Fail(std::errc::no_such_file_or_directory);
    auto& bytes = (*this)[path];
    if (mode == Mode::Truncate) bytes.clear();
    return std::make_unique<OpenFile>(*this, names_[path]);
  }

  std::unique_ptr<File> Append(const std::string& path, std::span<const uint8_t> bytes) override {
    auto file = Open(path, Mode::Write);
    file->Write(file->GetIdentity().Length, bytes);
    return file;
  }

  void Delete(const std::string& path) override {
    Call();
    names_.erase(path);
  }

  void Move(const std::string& from, const std::string& to) override {
    Call();
    names_[to] = names_.at(from);
    names_.erase(from);
  }

  void Link(const std::string& from, const std::string& to) override {
    Call();
    if (Exists(to)) Fail(std::errc::file_exists);
    names_[to] = names_.at(from);
  }

  void FlushFolder(const std::string&) override {
    Call();
    flushedNames_ = names_;
  }

  std::shared_ptr<FolderLock> TryLockFolder(const std::string&) override {
    Call();
    if (!lock_.expired()) return nullptr;
    auto lock = std::make_shared<Lock>();
    lock_ = lock;
    return lock;
  }

  uint64_t GetFreeSpace(const std::string&) override {
    std::set<Content*> files;  // some have several names
    for (auto& [name, file] : names_) files.insert(file.get());
    size_t used = 0;
    for (auto* file : files) used += file->Now.size();
    return Capacity - std::min(Capacity, used);
  }

 private:
  struct Content {
    Bytes Now;
    Bytes Flushed;
    Identity GetIdentity() const { return {1, reinterpret_cast<uintptr_t>(this), Now.size()}; }
  };

  struct Lock : FolderLock {
    bool IsValid() override { return true; }
  };

  class OpenFile : public File {
   public:
    OpenFile(UnsafeDisk& disk, std::shared_ptr<Content> content) : disk_(disk), content_(std::move(content)) {}

    Identity GetIdentity() override { return content_->GetIdentity(); }
    Bytes ReadAll() override {
      disk_.Call();
      return content_->Now;
    }
    void Write(size_t position, std::span<const uint8_t> bytes) override {
      auto isFaulty = disk_.IsNextFaulty();
      if (isFaulty && !disk_.isOff_) Put(position, bytes.first(bytes.size() / 2));  // a full disk still takes half
      disk_.Call();
      auto& now = content_->Now;
      if (position + bytes.size() > now.size() + disk_.GetFreeSpace("")) Fail(std::errc::no_space_on_device);
      Put(position, bytes);
    }
    void Truncate(size_t length) override {
      disk_.Call();
      content_->Now.resize(length);
    }
    void Flush() override {
      disk_.Call();
      content_->Flushed = content_->Now;
    }

   private:
    void Put(size_t position, std::span<const uint8_t> bytes) {
      auto& now = content_->Now;
      now.resize(std::max(now.size(), position + bytes.size()));
      std::ranges::copy(bytes, now.begin() + ptrdiff_t(position));
    }

    UnsafeDisk& disk_;
    std::shared_ptr<Content> content_;
  };

  [[noreturn]] static void Fail(std::errc code) { throw std::system_error(std::make_error_code(code), "disk"); }

  bool IsNextFaulty() const { return FirstFault >= 0 && Calls >= FirstFault && (CutsPower || Calls <= LastFault); }

  void Call() {
    auto isFaulty = IsNextFaulty();
    Calls++;
    isOff_ = isFaulty && CutsPower;
    if (isOff_) throw PowerCut();
    if (isFaulty) Fail(std::errc::no_space_on_device);
  }

  std::map<std::string, std::shared_ptr<Content>> names_, flushedNames_;
  std::weak_ptr<Lock> lock_;
  bool isOff_ = false;
};

}  // namespace Kas::QuillonCabinet
