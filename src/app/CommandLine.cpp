#include "app/CommandLine.h"

#include <fmt/format.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/platform/Platform.h"

namespace Kas {

static std::string ReadText(const std::string& file) {
  std::ifstream stream(file);
  if (!stream) throw std::invalid_argument(fmt::format("'{}' can't be read: {}", file, std::strerror(errno)));
  std::ostringstream text;
  text << stream.rdbuf();
  return text.str();
}

static void ReadSize(AppOptions& options, const std::string& text) {
  char end = 0;
  bool isSize = std::sscanf(text.c_str(), "%dx%d%c", &options.Width, &options.Height, &end) == 2;
  if (!isSize || std::min(options.Width, options.Height) < 1 || std::max(options.Width, options.Height) > 8192)
    throw std::invalid_argument(fmt::format("'{}' isn't a size like 1280x720", text));
}

/// Warns of files that replace nothing, since their names are probably misspelt. Sounds are left out: they can also
/// replace those of the content.
static void MountAssets(const std::filesystem::path& folder) {
  if (!std::filesystem::is_directory(folder))
    throw std::invalid_argument(folder.string() + ": there is no such folder");
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    auto path = entry.path().lexically_relative(folder).string();
    if (entry.is_regular_file() && !path.starts_with("sounds/") && !Files::Find(path))
      Log::Warning("{}: the program has no file of this name that it could replace", entry.path().string());
  }
  Files::MountFolder(std::filesystem::absolute(folder));
}

namespace {
struct Option {
  const char* Name;
  const char* Value;  // none for a switch
  const char* Help;
  void (*Read)(AppOptions& options, const std::string& value);
};
}  // namespace

static const Option allOptions[] = {
    {"--size", "1280x720", "the size of the window, or of the pictures", ReadSize},
    {"--fullscreen", nullptr, "fills the screen; F11 switches back",
     [](auto& options, auto&) { options.IsFullScreen = true; }},
    {"--offscreen", nullptr, "runs without a window, as fast as possible",
     [](auto& options, auto&) { options.IsOffScreen = true; }},
    {"--paced", nullptr, "with --offscreen: runs at normal speed",
     [](auto& options, auto&) { options.IsPaced = true; }},
    {"--script", "FILE", "plays by this script; src/app/InputScript.h lists its commands",
     [](auto& options, auto& value) {
       options.Script = ReadText(value);
       options.ScriptName = value;
     }},
    {"--pictures", "FOLDER", "where the script saves its pictures",
     [](auto& options, auto& value) { options.Pictures = std::filesystem::absolute(value); }},
    {"--record", "FILE", "records what the player does as such a script",
     [](auto& options, auto& value) { options.Record = value; }},
    {"--assets", "FOLDER", "uses this folder's screens, animations and sounds, without packing them",
     [](auto&, auto& value) { MountAssets(value); }},
    {"--scene", "TEMPLATE", "starts with another scene, such as debug/Controls",
     [](auto& options, auto& value) { options.StartScene = value; }},
    {"--help", nullptr, "shows this", [](auto& options, auto&) { options.WantsHelp = true; }},
};

std::string GetHelp() {
  std::string help = "kasplayer [OPTIONS] [LINK]\n";
  for (auto& option : allOptions)
    help +=
        fmt::format("  {:22}{}\n", fmt::format("{} {}", option.Name, option.Value ? option.Value : ""), option.Help);
  help += fmt::format("  {:22}{}\n", "LINK", "begins at a page or chapter, such as 'kas:TitlePage?scene=1:17'");
  return help;
}

AppOptions ReadCommandLine(std::span<char*> arguments) {
  AppOptions result;
  for (size_t i = 0; i < arguments.size(); ++i) {
    std::string name = arguments[i];
    auto option =
        std::find_if(std::begin(allOptions), std::end(allOptions), [&](auto& each) { return each.Name == name; });
    if (option == std::end(allOptions)) {
      if (name.starts_with('-'))
        throw std::invalid_argument(fmt::format("There is no option '{}'.\n\n{}", name, GetHelp()));
      Platform::LaunchLink = name;
      continue;
    }
    if (option->Value && ++i == arguments.size())
      throw std::invalid_argument(fmt::format("'{0}' needs a value: {0} {1}", name, option->Value));
    option->Read(result, arguments[i]);
  }
  return result;
}

}  // namespace Kas
