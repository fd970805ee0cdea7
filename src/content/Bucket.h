#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/Hash128.h"

namespace Kas {

/// How the content store keeps a file. What is Crypted is passed on as it is: there are no keys.
enum ContentAttr : int32_t { ContentAttrNone = 0, ContentAttrCompressed = 1, ContentAttrCrypted = 2 };

/// One file of the content store. The second pair of hash and size is that of the decoded content.
struct CfsFileInfo {
  std::string Filename;
  int32_t Size = 0;
  Hash128 Hash;
  int32_t OrigSize = 0;
  Hash128 OrigHash;
  int32_t Attr = ContentAttrNone;
};

/// The index of a content store. A line has seven fields with tabs between them:
/// hash, name, size, (unused), content hash, content size, attributes.
class Bucket {
 public:
  /// Throws when anything is wrong. Names that a filter rejects are left out.
  static Bucket Parse(std::string_view text, const std::function<bool(std::string_view name)>& filter = {});

  /// Files of the other one win over those of the same name.
  void Merge(const Bucket& other);
  const CfsFileInfo* Find(std::string_view name) const;
  const std::vector<CfsFileInfo>& GetFiles() const { return files_; }

 private:
  void Put(CfsFileInfo file);

  std::vector<CfsFileInfo> files_;
  std::unordered_map<std::string, size_t> places_;
};

}  // namespace Kas
