#include "Model.h"

/// Reads any bytes as a model's file: a description up to the first 0, then the numbers and pictures.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  std::string_view text(data, size), bytes;
  if (auto end = text.find('\0'); end != text.npos) {
    bytes = text.substr(end + 1);
    text = text.substr(0, end);
  }
  auto addNumber = [](std::string& to, size_t number) { to.append(reinterpret_cast<const char*>(&number), 4); };
  std::string file("glTF\2\0\0\0", 8);
  auto roundUp = [](size_t length) { return (length + 3) / 4 * 4; };
  addNumber(file, 12 + 8 + roundUp(text.size()) + 8 + roundUp(bytes.size()));
  for (auto [name, part] : {std::pair("JSON", text), {"BIN\0", bytes}}) {
    addNumber(file, roundUp(part.size()));
    file.append(name, 4).append(part).append(roundUp(part.size()) - part.size(), ' ');
  }
  try {
    Kas::ConvertModel("rooms/any", file);
  } catch (const std::exception&) {
  }
  return 0;
}
