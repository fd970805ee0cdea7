#pragma once

#include <atomic>
#include <memory>

#include "save/cabinet/Reader.h"
#include "save/cloud/CloudCabinetAccount.h"

namespace Kas::QuillonCabinet {

/// Mirrors a cabinet's log, the file savedata.qc, to a save server, and never reads it back. Its functions block, so
/// CloudSyncWorker calls them on a thread of its own.
///
/// The server takes POST requests below /api/u/ID, where ID is a number. Even JSON comes as application/octet-stream.
///   login   {"name": device, "secret": text}; returns {"sessionKey": text, "lastCommit": id of its last commit,
///           "lastCrc": its checksum}. The last two are numbers, or null before the first commit. The key has up to
///           4096 printable ASCII characters, no blanks. A login ends the account's earlier session. The first one
///           binds the id to the secret; later ones with another secret get the status 409, upon which the device
///           makes a new account.
///   commit  a log's header and the chunks that directly follow the server's last commit; it refuses others
///   dump    a log that replaces the one on the server, which keeps a copy of the old one
///   delete  no body; deletes the account's logs. The game doesn't send it.
/// All but the login carry the session in the header X-Qc-Session-Key, and are refused without it. LogFormat.h
/// defines the format of a log, with the positions of a commit's id and checksum.
///
/// A response needs a Content-Length, and may take five seconds (CloudSync.TimeoutMsec). Any status but 2xx refuses the
/// request. After a failure the device logs in again within a minute. What wasn't sent when the game ends follows at
/// its next start.
///
/// The debug menu uses two more addresses: GET /export_code/NUMBER returns the value of a save's record, under a number
/// that the server gave it, and /u/ID/latest is a page to be opened in a browser.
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
    /// Returns the response's body. Throws WebError.
    virtual std::string Post(const std::string& url, std::string body, const std::string& sessionKey) = 0;
    virtual void Cancel() {}  // from any thread: the current request and all later ones fail
  };

  CloudSync(std::string url, CloudCabinetAccount account, std::shared_ptr<INetworkAdaptor> adaptor);

  std::string UserName;  // sent with the login: the name of the device
  CloudCabinetAccount Account;
  std::atomic<bool> NeedsDump = false;  // the server has later commits than the log, and first needs a dump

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
    std::optional<uint32_t> Crc;  // not every server sends it
  };
  LastCommit Login();
  void CatchUp(const std::vector<Cabinet::Chunk>& chunks, const LastCommit& serverLast);
  void CheckSynchronized() const;
  std::string Post(const char* request, std::string body);

  const std::string url_;
  const std::shared_ptr<INetworkAdaptor> adaptor_;
  std::string sessionKey_;
  std::atomic<StatusType> status_ = StatusType::Initializing;
  bool awaitsDump_ = false;
};

}  // namespace Kas::QuillonCabinet
