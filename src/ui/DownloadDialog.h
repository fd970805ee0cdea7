#pragma once

#include "content/PackDownloadHelper.h"
#include "core/Marker.h"
#include "engine/animation/UIPlayable.h"
#include "engine/ui/Label.h"
#include "ui/ScreenLocker.h"

namespace Kas {

/// Fetches a set of packs when the player first needs it, and shows how far it is. When the device is offline, it asks
/// the player to look into it, and gives up if it still is when they answer.
class DownloadDialog : public Component, public ScreenLocker::IModalEventHandler {
 public:
  struct Option {
    TextMarker Message = Marker::T("追加データをダウンロードしています。");
    PackDownloadHelper::PackageType PackageType = PackDownloadHelper::PackageType::Initialpack;
    bool ForceDownload = false;  // the player can't decline
    std::shared_ptr<CfsDownloader> Downloader{};
  };
  FIELD(Ref<Label>, MessageText);
  FIELD(Ref<Label>, ProgressText);
  FIELD(Ref<UIPlayable>, Playable, None);

  METHOD(OnButtonClick, Object& button);

  /// Whether the set is there: at once, or after the download. False when the player declined or the server failed.
  static Promise<bool> OpenIfNotDownloaded(Option option);

  bool Result = false;

  void OnModalOpen() override;
  void OnModalClose() override;
  void Update() override;

 private:
  static Task Fetch(Option option, Promise<bool> done);
  /// Resolved when the download has ended; an error of it rejects. False when it went with its page before.
  Promise<bool> Open(const Option& option);
  Task Download();
  void ShowProgress(float progress);
  void AskToRetry();
  void OnRetry();

  Option opt_;
  Promise<> job_;
  bool openRetryDialog_ = false, hasGivenUp_ = false;
};

}  // namespace Kas
