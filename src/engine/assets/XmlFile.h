#pragma once

#include <pugixml.hpp>
#include <stdexcept>
#include <string>

namespace Kas {

class XmlError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// A file of the program's own, such as a template or a clip. What is wrong in it is told with file and line.
class XmlFile {
 public:
  explicit XmlFile(std::string path);  // throws when there is none, or when it is no XML

  pugi::xml_node GetRoot() const { return document_.document_element(); }
  [[noreturn]] void Refuse(pugi::xml_node node, std::string_view reason) const;

 private:
  [[noreturn]] void RefuseAt(ptrdiff_t offset, std::string_view reason) const;

  std::string path_, text_;
  pugi::xml_document document_;
};

}  // namespace Kas
