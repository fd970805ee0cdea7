#include "engine/assets/XmlFile.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/assets/Files.h"

namespace Kas {

XmlFile::XmlFile(std::string path) : path_(std::move(path)), text_(Files::Read(path_)) {
  auto result = document_.load_buffer(text_.data(), text_.size());
  if (!result) FailAt(result.offset, result.description());
}

void XmlFile::Fail(pugi::xml_node node, std::string_view reason) const { FailAt(node.offset_debug(), reason); }

void XmlFile::FailAt(ptrdiff_t offset, std::string_view reason) const {
  auto line = 1 + std::count(text_.begin(), text_.begin() + std::max<ptrdiff_t>(offset, 0), '\n');
  throw XmlError(fmt::format("{}:{}: {}", path_, line, reason));
}

}  // namespace Kas
