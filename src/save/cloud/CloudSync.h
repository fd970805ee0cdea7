#pragma once

#include <atomic>
#include <memory>

#include "save/cabinet/Reader.h"
#include "save/cloud/CloudCabinetAccount.h"

namespace Kas::QuillonCabinet {

/// Mirrors a cabinet's log to a save server, and never reads anything back. It blocks; CloudSyncWorker gives it a
/// thread.
///
/// The server takes POST requests below /api/u/ID:
///   login   {"name": device, "secret": text}; answers {"sessionKey": text, "lastCommit": id of the last one it has,
///           "lastCrc": its checksum}. The key has up to 4096 letters, digits and signs of ASCII, no blanks. The
///           session before it ends. The first login binds the id to the secret. Later ones with another secret get the
///           status 409.
///   commit  a log's header and the chunks that follow on what the server has. It refuses others.
///   dump    a log that takes the place of what the server has; it keeps the older one aside
///   delete  nothing; ends the account's history
/// All but the login carry the session in the header X-Qc-Session-Key, and are refused without it. LogFormat.h tells
/// what a log looks like, and where a commit's id and checksum stand.
///
/// An answer needs a Content-Length, and may take five seconds (CloudSync.TimeoutMsec). After a failure the device logs
/// in again within a minute. What wasn't sent when the game ends follows at its next start.
///
/// The developers' menu asks for more: GET /export_code/NUMBER answers a save's record as it stands in a log, and
/// /u/ID/latest is a page for people.
class CloudSync {
 public:
  enum class StatusType { Initializing, Synchronized, Disconnected };

  struct WebError : std::runtime_error {
    WebError(const std::string& text, int status = 0) : runtime_error(text), Status(status) {}
    int Status;
  };
  struct IdIsTaken : std::runtime_error {
    IdIsTaken() : runtime_error("the account's id belongs to somebody else") {}
  };

  class INetworkAdaptor {
   public:
    virtual ~INetworkAdaptor() = default;
    /// Returns the answer's body. Throws WebError.
    virtual std::string Post(const std::string& url, std::string body, const std::string& sessionKey) = 0;
    virtual void Cancel() {}  // from any thread: the current request and all later ones fail
  };

  CloudSync(std::string url, CloudCabinetAccount account, std::shared_ptr<INetworkAdaptor> adaptor);

  std::string UserName;  // of the device
  CloudCabinetAccount Account;
  std::atomic<bool> WishesDump = false;  // the server has more than the log, and can't follow before it gets a dump

  StatusType GetStatus() const { return status_; }
  /// Logs in, and uploads what the server lacks of the log.
  void StartSync(const ByteArray& log);
  void Sync(std::span<const uint8_t> chunks);
  void SyncDump(const ByteArray& log);
  void StopSync() { status_ = StatusType::Disconnected; }
  void DeleteHistory();

 private:
  struct LastCommit {
    int Id;
    std::optional<uint32_t> Crc;  // not every server tells it
  };
  LastCommit Login();
  void CatchUp(const std::vector<Cabinet::Chunk>& chunks, const LastCommit& last);
  void CheckSynchronized() const;
  std::string Post(const char* request, std::string body);

  const std::string url_;
  const std::shared_ptr<INetworkAdaptor> adaptor_;
  std::string sessionKey_;
  std::atomic<StatusType> status_ = StatusType::Initializing;
  bool awaitsDump_ = false;
};

}  // namespace Kas::QuillonCabinet
