#include "Cache.h"

#include <fmt/ranges.h>
#include <spawn.h>
#include <sys/wait.h>

#include "engine/Text.h"
#include "engine/assets/Hash128.h"

namespace Kas {

bool Run(const std::vector<std::string>& command) {
  std::vector<char*> arguments;
  for (auto& argument : command) arguments.push_back(const_cast<char*>(argument.c_str()));
  arguments.push_back(nullptr);
  pid_t process;
  int status = posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ);
  if (status == 0) waitpid(process, &status, 0);
  return status == 0;
}

void WriteFile(const std::filesystem::path& file, std::string_view content) {
  if (!std::filesystem::exists(file) || ReadFile(file) != content) ReplaceFile(file, content);
}

void Output::Write() const {
  std::set<std::string> written;
  for (auto& [file, content] : files_) {
    WriteFile(file, content);
    written.insert(std::filesystem::weakly_canonical(file));
  }
  auto old = std::filesystem::exists(list_) ? ReadFile(list_) : "";
  for (auto file : SplitList(old, '\n'))
    if (!file.starts_with(folder_)) written.emplace(file);
    else if (!written.contains(std::string(file))) std::filesystem::remove(file);
  WriteFile(list_, fmt::format("{}\n", fmt::join(written, "\n")));
}

Cache::Cache(std::filesystem::path folder) : folder_(std::move(folder)) {
  std::filesystem::create_directories(folder_);
}

Cache::~Cache() {
  std::error_code error;
  for (auto& entry : std::filesystem::directory_iterator(folder_, error))
    if (!used_.contains(entry.path().filename())) std::filesystem::remove(entry.path(), error);
}

std::string Cache::Make(std::string_view input, std::vector<std::string> command, const Check& check) {
  std::string key(input);
  for (auto& argument : command)  // a needed file without its folder, so that clones can share what was made
    key += '\0' + std::filesystem::path(argument).filename().string();
  auto name = Md5(key).ToString();
  auto made = folder_ / name;
  auto temporary = made;  // another thread may be making the same
  {
    std::lock_guard lock(mutex_);
    temporary += fmt::format("-{}", ++count_);
    used_.insert(name);
  }
  if (std::filesystem::exists(made)) return ReadFile(made);

  auto in = temporary, out = temporary;
  in += ".in", out += ".out";
  std::filesystem::remove(out);  // left by an interrupted build; some tools ask before they overwrite
  WriteFile(in, input);
  for (auto& argument : command)
    argument = argument == "{in}" ? in.string() : argument == "{out}" ? out.string() : argument;
  if (!Run(command)) throw std::runtime_error(command[0] + " failed");
  std::filesystem::remove(in);
  auto content = ReadFile(out);
  if (check) check(content);
  std::filesystem::rename(out, made);
  return content;
}

void Cache::CheckOnce(std::string_view content, const Check& check) {
  auto name = Md5(content).ToString() + "-good";
  {
    std::lock_guard lock(mutex_);
    used_.insert(name);
  }
  if (std::filesystem::exists(folder_ / name)) return;
  check(content);
  std::lock_guard lock(mutex_);  // another file may hold the same
  WriteFile(folder_ / name, "");
}

}  // namespace Kas
