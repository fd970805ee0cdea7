#pragma once

#include <vector>

#include "content/G.h"
#include "core/Marker.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/PackWriter.h"
#include "protocol/Codec.h"

namespace Kas {

/// Master data for a test: MasterTables().Add(people).Add(names).Load(). If no table is added, there is no master data.
class MasterTables {
 public:
  template <class Row>
  MasterTables& Add(const std::vector<Row>& rows) {
    std::string table("C\0", 2);
    for (auto& row : rows) {
      auto bytes = Dump(row);
      table += {char(bytes.size()), char(bytes.size() >> 8), 0, 0};
      table += bytes;
    }
    auto type = std::string(Row::GetMessageType().Name).substr(sizeof("Master.") - 1);
    if (!rows.empty()) AddFile("a_" + type + ".pb", table);
    return *this;
  }
  void AddFile(std::string path, std::string content) {
    files_.Add(std::move(path), std::move(content));
    isEmpty_ = false;
  }
  void Load() {
    auto pack = std::make_shared<PackFileSystem>(PackFileSystem::FromMemory(files_.GetBytes()));
    G::FileSystem = std::make_shared<UnionFileSystem>(UnionFileSystem::Members{pack});
    G::LoadAll();
    // Even without content, the program would find its own texts. The test gets their ids instead.
    if (isEmpty_) TextMarker::Resolve.Set([](const std::string& id, const std::string&) { return id; });
  }

 private:
  PackWriter files_;
  bool isEmpty_ = true;
};

}  // namespace Kas
