#include "Picture.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <tuple>

#include "Text.h"
#include "engine/assets/SpriteInfo.h"
#include "engine/graphics/Pixels.h"

namespace Kas {
namespace {

namespace fs = std::filesystem;

struct Language {
  std::string Suffix, Code;  // of a sprite's name, and for the drawing program
};
const std::array<Language, 3> Languages{{{"", "ja"}, {"En", "en"}, {"ZhTw", "zh"}}};

constexpr float Gap = 2;  // between the sprites of an atlas, so that none shows its neighbour's edge

/// An SVG file with everything that it includes.
class Drawing {
 public:
  Drawing(const fs::path& assets, const fs::path& file, std::string_view text)
      : pictures_(assets / "pictures"), file_(file) {
    Load(document_, file, text);
    for (auto& node : document_.select_nodes("//*[@id]"))
      byId_.emplace(node.node().attribute("id").value(), node.node());
  }

  pugi::xml_node GetRoot() const { return document_.document_element(); }

  std::string GetText() const {
    std::ostringstream text;
    document_.save(text, "", pugi::format_raw);
    return text.str();
  }

  /// Whether what is drawn depends on the language.
  bool HasWords(pugi::xml_node node) const {
    std::set<pugi::xml_node> seen;
    return HasWords(node, seen);
  }

  [[noreturn]] void Fail(std::string_view message) const {
    throw std::runtime_error(fmt::format("{}: {}", file_.string(), message));
  }

  /// The numbers of an attribute such as data-border; as many as are wanted, or one for all.
  template <size_t Count>
  std::array<float, Count> GetNumbers(pugi::xml_node node, const char* name, float fallback) const {
    std::array<float, Count> numbers;
    numbers.fill(fallback);
    std::string_view text = node.attribute(name).value();
    auto words = SplitList(text, ' ');
    bool isGood = words.size() <= 1 || words.size() == Count;
    for (size_t i = 0; i < words.size() && isGood; ++i) {
      if (words[i].ends_with("px")) words[i].remove_suffix(2);
      auto number = ToNumber<float>(words[i]);
      isGood = number.has_value();
      numbers[i] = number.value_or(0);
    }
    if (!isGood) Fail(fmt::format("{}=\"{}\" should hold {} numbers", name, text, Count));
    if (words.size() == 1) numbers.fill(numbers[0]);
    return numbers;
  }

 private:
  void Load(pugi::xml_document& document, const fs::path& file, std::string_view text) {
    auto result = document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata);
    if (!result)
      throw std::runtime_error(file.string() + ":" +
                               LineError(text, size_t(result.offset), result.description()).what());
    if (++depth_ > 20) Fail("it includes itself");
    for (auto& found : document.select_nodes("//*[local-name()='include']")) Include(found.node(), file);
    depth_--;
  }

  void Include(pugi::xml_node node, const fs::path& from) {
    fs::path name = node.attribute("href").value();
    for (auto& folder : {file_.parent_path(), from.parent_path(), pictures_}) {
      if (!fs::exists(folder / name)) continue;
      pugi::xml_document part;
      Load(part, folder / name, ReadFile(folder / name));
      node.parent().insert_copy_before(part.document_element(), node);
      node.parent().remove_child(node);
      return;
    }
    throw std::runtime_error(fmt::format("{}: there is no {} to include", from.string(), name.string()));
  }

  bool HasWords(pugi::xml_node node, std::set<pugi::xml_node>& seen) const {
    if (!seen.insert(node).second) return false;
    if (node.attribute("systemLanguage")) return true;
    std::string_view link =
        node.attribute("href") ? node.attribute("href").value() : node.attribute("xlink:href").value();
    if (link.starts_with('#'))
      if (auto target = byId_.find(link.substr(1)); target != byId_.end() && HasWords(target->second, seen))
        return true;
    return std::any_of(node.begin(), node.end(), [&](pugi::xml_node child) {
      return std::string_view(child.name()) != "defs" && HasWords(child, seen);
    });
  }

  const fs::path pictures_, file_;
  pugi::xml_document document_;
  std::map<std::string, pugi::xml_node, std::less<>> byId_;
  int depth_ = 0;
};

/// The pictures of an atlas, its own and those of a list that it includes.
std::vector<pugi::xml_node> FindSprites(const Drawing& drawing) {
  std::vector<pugi::xml_node> sprites;
  for (auto& found : drawing.GetRoot().select_nodes("svg[@id] | svg[not(@id)]/svg[@id]"))
    sprites.push_back(found.node());
  return sprites;
}

std::string Draw(const Drawing& drawing, const Language& language, float scale, Cache& cache) {
  return cache.Make(drawing.GetText(), {"rsvg-convert", "--unlimited", "--accept-language", language.Code, "--zoom",
                                        fmt::format("{}", scale), "--output", "{out}", "{in}"});
}

SpriteInfo Describe(const Drawing& drawing, pugi::xml_node node, float scale) {
  SpriteInfo sprite;
  auto border = drawing.GetNumbers<4>(node, "data-border", 0);
  auto pivot = drawing.GetNumbers<2>(node, "data-pivot", 0.5f);
  sprite.Left = border[0] * scale, sprite.Bottom = border[1] * scale, sprite.Right = border[2] * scale,
  sprite.Top = border[3] * scale;
  sprite.PivotX = pivot[0], sprite.PivotY = pivot[1];
  sprite.PixelsPerUnit = scale;
  return sprite;
}

Product DescribeWhole(SpriteInfo sprite, const Product& picture) {
  auto stem = picture.Name.substr(0, picture.Name.rfind('.'));
  if (stem.find(' ') != stem.npos) throw std::runtime_error("a picture's name has no spaces");
  auto size = Pixels::Measure(picture.Content);
  sprite.Name = fs::path(stem).filename();
  sprite.Picture = picture.Name;
  sprite.Width = float(size.Width), sprite.Height = float(size.Height);
  return {stem + ".sprites", sprite.ToLine(), picture.Language};
}

std::vector<Product> DrawWhole(const Drawing& drawing, const std::string& name, float scale, Cache& cache) {
  std::vector<Product> products;
  for (auto& language : Languages) {
    if (!language.Suffix.empty() && !drawing.HasWords(drawing.GetRoot())) break;
    products.push_back({name + language.Suffix + ".png", Draw(drawing, language, scale, cache), language.Suffix});
    products.push_back(DescribeWhole(Describe(drawing, drawing.GetRoot(), scale), products.back()));
  }
  return products;
}

/// Arranges the sprites in rows, the highest first, and returns the size of the whole atlas.
std::pair<float, float> Arrange(std::vector<std::pair<pugi::xml_node, SpriteInfo>>& sprites) {
  std::vector<SpriteInfo*> order;
  float area = 0, widest = 0;
  for (auto& [node, sprite] : sprites) {
    order.push_back(&sprite);
    area += (sprite.Width + Gap) * (sprite.Height + Gap);
    widest = std::max(widest, sprite.Width);
  }
  std::stable_sort(order.begin(), order.end(), [](auto a, auto b) { return a->Height > b->Height; });
  float limit = std::max(widest + 2 * Gap, std::ceil(std::sqrt(area) * 1.1f)), x = Gap, y = Gap, rowHeight = 0,
        width = 0;
  for (auto sprite : order) {
    if (x + sprite->Width + Gap > limit) x = Gap, y += rowHeight + Gap, rowHeight = 0;
    sprite->X = x, sprite->Y = y;
    x += sprite->Width + Gap;
    width = std::max(width, x);
    rowHeight = std::max(rowHeight, sprite->Height);
  }
  return {width, y + rowHeight + Gap};
}

template <class Value>
void Set(pugi::xml_node node, const char* attribute, Value value) {
  node.remove_attribute(attribute);
  node.append_attribute(attribute).set_value(value);
}

std::pair<float, float> GetSize(const Drawing& drawing, pugi::xml_node sprite) {
  auto get = [&](const char* side) { return std::ceil(drawing.GetNumbers<1>(sprite, side, 0)[0]); };
  std::pair size(get("width"), get("height"));
  if (!*sprite.attribute("id").value() || size.first <= 0 || size.second <= 0)
    drawing.Fail("each sprite of an atlas needs a name, a width and a height");
  return size;
}

/// Sets the drawing's size, whatever a drawing program has written there.
void Resize(pugi::xml_node root, float width, float height) {
  Set(root, "width", width), Set(root, "height", height);
  root.remove_attribute("viewBox");
}

std::vector<Product> DrawAtlas(Drawing& drawing, const std::string& name, float scale, Cache& cache) {
  std::vector<Product> products;
  std::string lines;
  auto root = drawing.GetRoot();
  for (auto& language : Languages) {
    std::vector<std::pair<pugi::xml_node, SpriteInfo>> sprites;
    for (auto node : FindSprites(drawing)) {
      if (!language.Suffix.empty() && !drawing.HasWords(node)) {
        Set(node, "display", "none");
        continue;
      }
      auto sprite = Describe(drawing, node, scale);
      sprite.Name = node.attribute("id").value() + language.Suffix;
      sprite.Picture = name + language.Suffix + ".png";
      std::tie(sprite.Width, sprite.Height) = GetSize(drawing, node);
      sprites.emplace_back(node, sprite);
    }
    if (sprites.empty()) continue;
    auto [width, height] = Arrange(sprites);
    if (std::max(width, height) * scale > 4096) drawing.Fail("the atlas grows beyond 4096 pixels: make two of it");
    Resize(root, width, height);
    for (auto& [node, sprite] : sprites) {
      Set(node, "x", sprite.X), Set(node, "y", sprite.Y);
      sprite.Y = height - sprite.Y - sprite.Height;
      for (auto number : {&SpriteInfo::X, &SpriteInfo::Y, &SpriteInfo::Width, &SpriteInfo::Height})
        sprite.*number *= scale;
      lines += sprite.ToLine();
    }
    products.push_back({name + language.Suffix + ".png", Draw(drawing, language, scale, cache)});
  }
  products.push_back({name + ".sprites", lines});
  return products;
}

/// Each picture becomes a file of its own, in a folder named like the drawing.
std::vector<Product> DrawFiles(Drawing& drawing, const std::string& name, float scale, Cache& cache) {
  std::vector<Product> products;
  auto pictures = FindSprites(drawing);
  for (auto node : pictures) Set(node, "display", "none"), Set(node, "x", 0), Set(node, "y", 0);
  for (auto node : pictures) {
    auto [width, height] = GetSize(drawing, node);
    Resize(drawing.GetRoot(), width, height);
    Set(node, "display", "inline");
    products.push_back({name + "/" + node.attribute("id").value() + ".png", Draw(drawing, Languages[0], scale, cache)});
    Set(node, "display", "none");
  }
  return products;
}

}  // namespace

Product DescribePicture(const Product& picture) { return DescribeWhole({}, picture); }

std::vector<Product> DrawPicture(const fs::path& assets, const std::string& file, std::string_view text, Cache& cache) {
  Drawing drawing(assets, assets / file, text);
  auto name = file.substr(0, file.rfind('.'));
  float scale = drawing.GetNumbers<1>(drawing.GetRoot(), "data-scale", 1)[0];
  bool isAtlas = !FindSprites(drawing).empty();
  if (isAtlas && file.starts_with("static/")) return DrawFiles(drawing, name, scale, cache);
  return isAtlas ? DrawAtlas(drawing, name, scale, cache) : DrawWhole(drawing, name, scale, cache);
}

}  // namespace Kas
