#include "ui/PageOption.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "engine/Text.h"

namespace Kas {

static constexpr std::string_view base = "pgx:///";

static std::string Decode(std::string_view text) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    unsigned char code = 0;
    if (text[i] == '%' && i + 2 < text.size() &&
        std::from_chars(&text[i + 1], &text[i] + 3, code, 16).ptr == &text[i] + 3) {
      result += char(code);
      i += 2;
    } else result += text[i];
  }
  return result;
}

static std::map<std::string, std::string> ParseQuery(std::string_view query) {
  std::map<std::string, std::string> values;
  while (!query.empty()) {
    auto piece = query.substr(0, query.find_first_of("?&"));
    query.remove_prefix(std::min(piece.size() + 1, query.size()));
    if (piece.empty()) continue;
    auto key = piece.substr(0, piece.find('='));
    auto value = piece.substr(std::min(key.size() + 1, piece.size()));
    if (!values.emplace(Decode(key), Decode(value.substr(0, value.find('=')))).second)
      throw std::invalid_argument("the address of a page has two values for " + std::string(key));
  }
  return values;
}

void PageOption::SetAddress(const std::string& address) {
  std::string_view path = address;
  path = path.substr(0, path.find('#'));
  if (path.starts_with(base)) path.remove_prefix(base.size());
  while (path.starts_with('/')) path.remove_prefix(1);
  auto query = path.find('?');
  UriParam = ParseQuery(query == path.npos ? "" : path.substr(query + 1));
  Uri = std::string(base) + std::string(path);
}

std::string PageOption::GetPath() const {
  auto path = std::string_view(Uri).substr(std::min(base.size(), Uri.size()));
  return Decode(path.substr(0, path.find('?')));
}

std::string PageOption::GetStringParam(const std::string& key, const std::string& fallback) const {
  auto found = UriParam.find(key);
  return found == UriParam.end() ? fallback : found->second;
}

template <class Number>
static Number Parse(const std::map<std::string, std::string>& values, const std::string& key, Number fallback) {
  auto found = values.find(key);
  return found == values.end() ? fallback : ToNumber<Number>(found->second).value_or(fallback);
}
int PageOption::GetIntParam(const std::string& key, int fallback) const { return Parse(UriParam, key, fallback); }
float PageOption::GetFloatParam(const std::string& key, float fallback) const { return Parse(UriParam, key, fallback); }

bool PageOption::GetBoolParam(const std::string& key, bool fallback) const {
  auto found = UriParam.find(key);
  if (found == UriParam.end()) return fallback;
  return !found->second.empty() && !IsSameWord(found->second, "false");
}

}  // namespace Kas
