#pragma once

#include <pugixml.hpp>
#include <stdexcept>
#include <string>

namespace Kas {

class XmlError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// An XML file, such as a template or a clip. Errors name the file and the line.
class XmlFile {
 public:
  explicit XmlFile(std::string path);  // throws if it doesn't exist or isn't XML

  pugi::xml_node GetRoot() const { return document_.document_element(); }
  [[noreturn]] void Fail(pugi::xml_node node, std::string_view reason) const;

 private:
  [[noreturn]] void FailAt(ptrdiff_t offset, std::string_view reason) const;

  std::string path_, text_;
  pugi::xml_document document_;
};

}  // namespace Kas
