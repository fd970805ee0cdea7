#include "engine/assets/ValueFile.h"

#include <nlohmann/json.hpp>
#include <thread>
#include <utility>

#include "engine/Text.h"
#include "engine/async/ConcurrentQueue.h"

namespace Kas {

static constexpr size_t maxSize = 1 << 20;  // bytes; a longer file is rewritten

/// A thread that flushes what was written to the device.
struct ValueFile::Flusher {
  ConcurrentQueue<std::unique_ptr<NativeFileSystem::File>> Files;
  std::thread Thread{[this] {
    while (auto file = Files.Dequeue()) try {
        file->Flush();
      } catch (const std::exception&) {
        // the file is written all the same, and the system sends it to the device later
      }
  }};
  ~Flusher() {
    Files.Enqueue(nullptr);
    Thread.join();
  }
};

ValueFile::ValueFile(std::string path, NativeFileSystem& files)
    : path_(std::move(path)),
      files_(files),
      values_(std::make_unique<Json>(Json::object())),
      changes_(std::make_unique<Json>(Json::object())) {
  try {
    Read();
  } catch (const std::system_error& error) {
    problem_ = error.what();
  }
}

ValueFile::~ValueFile() = default;

std::optional<int> ValueFile::GetInt(const std::string& name) const {
  auto found = values_->find(name);
  return found != values_->end() && found->is_number_integer() ? std::optional(found->get<int>()) : std::nullopt;
}

const std::string* ValueFile::FindText(const std::string& name) const {
  auto found = values_->find(name);
  return found != values_->end() ? found->get_ptr<const std::string*>() : nullptr;
}

void ValueFile::Set(const std::string& name, int value) { Change(name, value); }
void ValueFile::Set(const std::string& name, std::string value) { Change(name, std::move(value)); }
void ValueFile::Delete(const std::string& name) { Change(name, nullptr); }

void ValueFile::Change(const std::string& name, const Json& value) {
  auto found = values_->find(name);
  bool isChanged = found == values_->end() ? !value.is_null() : *found != value;
  if (isChanged) {
    (*changes_)[name] = value;
    values_->merge_patch(*changes_);
  }
  isDue_ = !changes_->empty();
}

static std::span<const uint8_t> AsBytes(const std::string& text) {
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

static std::string MakeLine(const nlohmann::json& values) {
  return values.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace) + "\n";
}

void ValueFile::Write() {
  if (!std::exchange(isDue_, false)) return;
  if (!path_.empty()) {
    if (!mustRewrite_ && files_.Exists(path_)) {
      mustRewrite_ = true;  // stays true if writing fails, which may cut off the line
      Append(MakeLine(*changes_));
      mustRewrite_ = false;
    } else {
      Read();  // another copy of the program may have written since
      files_.WriteAtomically(path_, AsBytes(MakeLine(*values_)));
      mustRewrite_ = false;
    }
  }
  changes_->clear();
}

void ValueFile::Append(const std::string& line) {
  auto file = files_.Append(path_, AsBytes(line));
  if (!flusher_) flusher_ = std::make_unique<Flusher>();
  flusher_->Files.Clear();  // this one flushes earlier lines, too; on a slow disk, open files would pile up
  flusher_->Files.Enqueue(std::move(file));
}

/// Reads all lines. An incomplete line isn't valid JSON, and is skipped. Earlier versions wrote a single JSON object
/// over several lines.
void ValueFile::Read() {
  if (path_.empty() || !files_.Exists(path_)) return;
  auto bytes = files_.ReadAll(path_);
  std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  auto values = Json::object();
  auto merge = [&](std::string_view part) {
    auto change = Json::parse(part, nullptr, false);
    if (change.is_object()) values.merge_patch(change);
    return change.is_object();
  };
  bool isOldFormat = merge(text) && text.find('\n') + 1 < text.size(), isComplete = true;
  if (values.empty())
    for (auto line : Split(text, '\n')) isComplete &= line.empty() || merge(line);
  if (!isComplete) problem_ = path_ + ": damaged lines are ignored";
  mustRewrite_ = isOldFormat || !isComplete || !text.ends_with('\n') || text.size() > maxSize;
  values.merge_patch(*changes_);
  *values_ = std::move(values);
}

}  // namespace Kas
