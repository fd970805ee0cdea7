#include "app/RequestWatch.h"

#include <algorithm>
#include <stdexcept>

#include "core/Requests.h"
#include "protocol/FieldText.h"

namespace Kas {

RequestWatch::RequestWatch() {
  Requests::Watcher = [this](const AnyMessage& request) {
    requests_.push_back(request);
    if (requests_.size() > 10'000) requests_.pop_front();
  };
  InputScript::AddCommand("expect", [this](InputScript::Line& line) { return Expect(line); });
}

RequestWatch::~RequestWatch() {
  Requests::Watcher = {};
  InputScript::AddCommand("expect", {});
}

bool RequestWatch::Expect(const InputScript::Line& line) {
  auto* type = MessageType::Find(line.GetText(1));
  if (!type) throw std::invalid_argument("there is no such request");
  auto matches = [&](const AnyMessage& request) {
    return &request.GetType() == type && std::all_of(line.Words.begin() + 2, line.Words.end(), [&](auto& word) {
      auto name = word.substr(0, word.find('='));
      return GetFieldText(*type, request.Get(), name) == word.substr(std::min(name.size() + 1, word.size()));
    });
  };
  auto found = std::find_if(requests_.begin(), requests_.end(), matches);
  if (found == requests_.end()) return false;
  requests_.erase(requests_.begin(), found + 1);
  return true;
}

}  // namespace Kas
