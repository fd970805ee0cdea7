#pragma once

#include <mutex>

#include "engine/net/WebRequest.h"
#include "engine/scene/Members.h"
#include "save/cloud/CloudSync.h"

namespace Kas::QuillonCabinet {

class HttpNetworkAdaptor : public Listed, public CloudSync::INetworkAdaptor {
 public:
  SETTING(int, TimeoutMsec, 5000);  // a request fails after this long without a byte from the server

  std::string Post(const std::string& url, std::string body, const std::string& sessionKey) override;
  void Cancel() override;

 private:
  void SetCurrent(WebRequest* request);

  std::mutex lock_;
  WebRequest* current_ = nullptr;
  bool isCancelled_ = false;
};

}  // namespace Kas::QuillonCabinet
