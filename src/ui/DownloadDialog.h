#pragma once

#include "content/PackDownloadHelper.h"
#include "core/Marker.h"
#include "engine/animation/UIPlayable.h"
#include "engine/ui/Label.h"
#include "ui/ScreenLocker.h"

namespace Kas {

/// Downloads a set of packs when the player first needs it, and shows the progress. When the device is offline, it
/// shows a notice, and gives up if the device is still offline once that is closed.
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

  /// Downloads a set unless it is already there. The promise is resolved with true once the set is there, and with
  /// false if the player has declined or the download has failed.
  static Promise<bool> OpenIfNotDownloaded(Option option);

  bool Result = false;

  void OnModalOpen() override;
  void OnModalClose() override;
  void Update() override;

 private:
  static Task Fetch(Option option, Promise<bool> done);
  /// Shows the progress of a download. The promise is resolved with true when the download is complete, and rejected if
  /// it has failed. It is resolved with false if the dialog was closed before that, together with its page.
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
