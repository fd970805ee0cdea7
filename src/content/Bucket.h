#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/Hash128.h"

namespace Kas {

/// The encodings of a file in the content store. Encrypted files are passed on as they are, since there are no keys.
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
  /// Throws if anything in it is invalid. Names that a filter rejects are left out.
  static Bucket Parse(std::string_view text, const std::function<bool(std::string_view name)>& filter = {});

  /// Adds another bucket's files, which replace those of the same name.
  void Merge(const Bucket& other);
  const CfsFileInfo* Find(std::string_view name) const;
  const std::vector<CfsFileInfo>& GetFiles() const { return files_; }

 private:
  void Put(CfsFileInfo file);

  std::vector<CfsFileInfo> files_;
  std::unordered_map<std::string, size_t> indexes_;
};

}  // namespace Kas
