#include "Bundles.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <stdexcept>

#include "Text.h"
#include "engine/assets/PackWriter.h"
#include "engine/assets/SpriteInfo.h"
#include "media/MediaNames.h"

namespace Kas {
namespace {

struct Folder {
  std::string Name, Language;
};
const std::array<Folder, 3> LanguageFolders{{{"jp", ""}, {"us", "En"}, {"ch", "ZhTw"}}};

/// One line: `ka1/all/bgm/* = sounds/ka1/bgm/* needs ka1/all/common`.
struct Rule {
  std::string Bundle;
  std::vector<std::string> Files, Needs;
  bool IsAdditional = false;
};

/// Throws if the game never asks for bundles of such a name.
void CheckPlace(std::string_view bundle) {
  constexpr std::string_view titles[] = {"ka1", "ka2"}, folders[] = {"all", "data", "jp", "us", "ch", "lang"};
  auto parts = Split(bundle, '/');
  auto isOneOf = [](auto& known, std::string_view part) {
    return std::find(std::begin(known), std::end(known), part) != std::end(known);
  };
  if (parts.size() < 3 || !isOneOf(titles, parts[0]) || !isOneOf(folders, parts[1]))
    throw std::runtime_error(
        fmt::format("{}: bundles lie in {}/ of {}/", bundle, fmt::join(folders, "/, "), fmt::join(titles, "/ or ")));
}

/// Returns the bank of sounds to which a bundle belongs: 5 for "se5_000", its first variant; 0 for other bundles.
int FindBank(std::string_view name) {
  return name.starts_with("se") ? ToNumber<int>(Split(name.substr(2), '_')[0]).value_or(0) : 0;
}

/// Returns where the game looks for music, sounds, voices and movies, by the number in their name; empty for all else.
std::set<std::string> FindPlaces(std::string_view bundle) {
  auto parts = Split(bundle, '/');
  auto title = parts[0], folder = parts[parts.size() - 2], name = parts.back();
  int number = ToNumber<int>(name.substr(name.find_last_not_of("0123456789") + 1)).value_or(0);
  using namespace MediaNames;
  if (folder == "bgm") return {GetMusic(title, number)};
  if (folder == "se") return {GetSounds(title, FindBank(name), number)};
  std::set<std::string> places;
  for (auto& language : LanguageFolders) {
    if (folder == "voice") places.insert(GetVoice(title, language.Name, number));
    if (folder == "movie") places.insert(GetMovie(title, language.Name, number));
  }
  return places;
}

void CheckNumber(const std::string& bundle) {
  auto places = FindPlaces(bundle);
  if (!places.empty() && !places.contains(bundle))
    throw std::runtime_error(fmt::format("{}: the game would look for {}", bundle, fmt::join(places, ", ")));
}

Rule ParseRule(std::string_view line) {
  Rule rule;
  auto equals = line.find('=');
  if (equals == line.npos) throw std::runtime_error("a bundle needs '=' and its files");
  rule.Bundle = Trim(line.substr(0, equals));
  CheckPlace(rule.Bundle);
  auto* list = &rule.Files;
  for (auto word : SplitList(line.substr(equals + 1), ' '))
    if (word == "needs") list = &rule.Needs;
    else if (word == "additional") rule.IsAdditional = true;
    else list->emplace_back(word);
  if (rule.Files.empty()) throw std::runtime_error("a bundle needs files");
  if (rule.IsAdditional && rule.Bundle.starts_with("ka1/"))
    throw std::runtime_error("the first title has no additional data: it would never be fetched");
  return rule;
}

/// Returns what the star stands for, if the name fits. Extensions don't matter: the build may change them.
std::optional<std::string> Match(std::string_view pattern, std::string_view name) {
  name = name.substr(0, name.rfind('.'));
  auto star = pattern.find('*');
  if (star == pattern.npos) return name == pattern ? std::optional<std::string>("") : std::nullopt;
  auto before = pattern.substr(0, star), after = pattern.substr(star + 1);
  if (name.size() < before.size() + after.size() || !name.starts_with(before) || !name.ends_with(after))
    return std::nullopt;
  auto middle = name.substr(before.size(), name.size() - before.size() - after.size());
  return middle.find('/') == middle.npos ? std::optional(std::string(middle)) : std::nullopt;
}

std::string Replace(std::string text, std::string_view what, std::string_view with) {
  if (auto at = text.find(what); at != text.npos) text.replace(at, what.size(), with);
  return text;
}

/// Turns a path into a name within a bundle: its last component, without the mark of a language.
struct Naming {
  std::string_view Mark = "";
  std::string From = "", To = "";  // a name that becomes another one

  std::string operator()(std::string_view name) const {
    name = name.substr(name.rfind('/') + 1);
    auto dot = std::min(name.rfind('.'), name.size());
    auto stem = name.substr(0, dot);
    if (!Mark.empty() && stem.ends_with(Mark)) stem.remove_suffix(Mark.size());
    return (stem == From ? To : std::string(stem)) + std::string(name.substr(dot));
  }
};

std::string ShortenSprites(std::string_view text, const Naming& naming) {
  std::string lines;
  for (auto& sprite : SpriteInfo::Parse(text)) {
    sprite.Name = naming(sprite.Name);
    sprite.Picture = naming(sprite.Picture);
    lines += sprite.ToLine();
  }
  return lines;
}

/// Returns a file's name within its bundle. Files that share an extension in assets/ get an extension that says what
/// they are.
std::string GetEntryName(const Product& product, const Naming& naming) {
  constexpr std::pair<std::string_view, std::string_view> extensions[] = {
      {"templates/", ".template"}, {"clips/", ".clip"}, {"animators/", ".animator"}, {"materials/", ".material"}};
  auto name = naming(product.Name);
  for (auto& [folder, extension] : extensions)
    if (product.Name.starts_with(folder)) name.replace(std::min(name.rfind('.'), name.size()), name.npos, extension);
  return name;
}

/// Lists the contents of a core's pack: a line for each element, with its clip if one follows.
std::string ListPackLines(const std::vector<const Source*>& sources) {
  std::string list;
  for (auto source : sources) {
    if (!source) throw std::runtime_error("a .pak bundle can't have empty places");
    for (auto& element : source->PackLines) list += element + "\n";
    if (!source->PackLines.empty()) continue;
    auto name = Naming()(source->Name);
    name = name.substr(0, name.rfind('.'));
    if (source->Name.starts_with("clips/")) list.insert(list.size() - 1, " " + name);
    else list += name + "\n";
  }
  return list;
}

bool HasName(const std::vector<Product>& bundles, std::string_view name) {
  return std::any_of(bundles.begin(), bundles.end(), [&](auto& bundle) { return bundle.Name == name; });
}

/// Names a bundle's only file like the bundle, since the game asks for it by that name. Music and sounds keep their own
/// names, so that files from --assets can replace them.
Naming NameOnlyFile(const std::vector<const Source*>& sources, const std::string& bundle) {
  bool keepsName = bundle.find("/bgm/") != bundle.npos || bundle.find("/se/") != bundle.npos;
  if (keepsName || sources.size() > 1 || !sources[0] || !sources[0]->PackLines.empty()) return {};
  auto name = Naming()(sources[0]->Name);
  return {"", name.substr(0, name.rfind('.')), Naming()(bundle)};
}

/// Makes a bundle. If `list` isn't empty, the bundle is a pack of the core, with a list of that name. Only other
/// bundles may have empty places.
std::string MakeBundle(const std::vector<const Source*>& sources, const std::string& list, Naming naming,
                       const std::string* language) {
  PackWriter bundle;
  if (!list.empty()) bundle.Add(list, ListPackLines(sources));
  std::set<const Source*> added;
  for (int place = 0; auto source : sources) {
    auto number = fmt::format("{}", place++);
    if (!source) {
      bundle.Add(number + ".gap", "");
      continue;
    }
    auto prefix = added.insert(source).second ? "" : number + "-";
    auto& products = source->Products;
    bool hasWords =
        language && std::any_of(products.begin(), products.end(), [&](auto& p) { return p.Language == *language; });
    for (auto& product : products) {
      if (language && product.Language != (hasWords ? *language : "")) continue;
      naming.Mark = language ? std::string_view(product.Language) : "";
      bundle.Add(prefix + GetEntryName(product, naming),
                 product.Name.ends_with(".sprites") ? ShortenSprites(product.Content, naming) : product.Content);
    }
  }
  return bundle.GetBytes();
}

}  // namespace

std::vector<Product> MakeBundles(std::string_view list, std::vector<Source>& sources, std::string& dependencies,
                                 Mistakes& mistakes) {
  // Reads the rules twice, since a bundle may need another that a later line makes. Mistakes are only reported once.
  std::map<std::string_view, Rule> rules;  // by their lines
  std::vector<Product> bundles;
  std::set<std::string> bundled;
  auto forEachLine = [&](auto call) {
    try {
      ForEachLine("bundles.txt", list, call);
    } catch (const std::exception& error) {
      mistakes.Add(error.what());
    }
  };
  forEachLine([&](std::string_view line) {
    auto rule = ParseRule(line);
    std::map<std::string, std::vector<const Source*>> found;  // by bundle
    for (auto& pattern : rule.Files) {
      if (pattern.starts_with('-')) {
        constexpr int maxPlaces = 10'000;
        auto& members = found[ToLower(rule.Bundle)];
        int places = ToNumber<int>(std::string_view(pattern).substr(1)).value_or(0);
        if (places <= 0 || places > maxPlaces)
          throw std::runtime_error(fmt::format("'{}' must leave 1 to {} empty places", pattern, maxPlaces));
        members.resize(members.size() + size_t(places));
        continue;
      }
      bool hasMatch = false;
      for (auto& source : sources) {
        auto star = Match(pattern, source.Name);
        if (!star) continue;
        found[ToLower(Replace(rule.Bundle, "*", *star))].push_back(&source);  // the game asks in lower case
        bundled.insert(source.Name);
        hasMatch = true;
      }
      if (!hasMatch) throw std::runtime_error(fmt::format("no file matches '{}'", pattern));
    }

    for (auto& [fullName, members] : found) {
      bool isPack = fullName.ends_with(".pak");
      auto name = fullName.substr(0, fullName.size() - (isPack ? 4 : 0));
      auto pack = isPack ? Naming()(fullName) : "";
      auto naming = isPack ? Naming() : NameOnlyFile(members, name);
      auto add = [&](const std::string& bundle, const std::string* language) {
        CheckNumber(bundle);
        if (HasName(bundles, bundle)) throw std::runtime_error(bundle + ": there are two of this name");
        bundles.push_back({bundle, MakeBundle(members, pack, naming, language), {}, rule.IsAdditional});
        if (!rule.Needs.empty()) dependencies += fmt::format("{}.ab={}.ab\n", bundle, fmt::join(rule.Needs, ".ab,"));
      };
      if (name.find("/lang/") == name.npos) add(name, nullptr);
      else
        for (auto& folder : LanguageFolders) add(Replace(name, "/lang/", "/" + folder.Name + "/"), &folder.Language);
    }
    rules[line] = std::move(rule);
  });
  forEachLine([&](std::string_view line) {
    for (auto& needed : rules[line].Needs)
      if (!HasName(bundles, needed)) throw std::runtime_error(fmt::format("there is no bundle {}", needed));
  });
  std::erase_if(sources, [&](auto& source) { return bundled.contains(source.Name); });
  return bundles;
}

}  // namespace Kas
