#include "app/RequestWatch.h"

#include <algorithm>
#include <stdexcept>

#include "core/Requests.h"
#include "protocol/FieldText.h"

namespace Kas {

RequestWatch::RequestWatch() {
  Requests::Watcher = [this](const AnyMessage& request) {
    written_.push_back(request);
    if (written_.size() > 10'000) written_.pop_front();
  };
  Hands::Teach("expect", [this](Hands::Line& line) { return Expect(line); });
}

RequestWatch::~RequestWatch() {
  Requests::Watcher = {};
  Hands::Teach("expect", {});
}

bool RequestWatch::Expect(const Hands::Line& line) {
  auto* type = MessageType::Find(line.GetText(1));
  if (!type) throw std::invalid_argument("there is no such request");
  auto fits = [&](const AnyMessage& request) {
    return &request.GetType() == type && std::all_of(line.Words.begin() + 2, line.Words.end(), [&](auto& word) {
      auto name = word.substr(0, word.find('='));
      return GetFieldText(*type, request.Get(), name) == word.substr(std::min(name.size() + 1, word.size()));
    });
  };
  auto found = std::find_if(written_.begin(), written_.end(), fits);
  if (found == written_.end()) return false;
  written_.erase(written_.begin(), found + 1);
  return true;
}

}  // namespace Kas
