#include "screens/menus/Ka2SaveDialogView.h"

#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "ui/DownloadDialog.h"

namespace Kas {

REGISTER(Ka2SaveDialogView);

void Ka2SaveDialogView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  switch (mode) {
    case Preparing:
      text_ = AppUtil::UnicodeToString(frame.Ka2SaveDialog.Text);
      downloadRequired_ = frame.Ka2SaveDialog.DownloadRequired;
      downloadComplated_ = !downloadRequired_;
      return;
    case Opening:
      return Dialog->Activate(text_, true, true);
    case Asking:
      return Dialog->EnableAnswers();
    case Closed:
    case Closing:
      return Dialog->DeActivate();
    case Downloading:
      if (downloadRequired_) Download();
  }
}

void Ka2SaveDialogView::Download() {
  auto package = PackDownloadHelper::AdditionalPackageTypeFromLang(GameSetting::Lang);
  DownloadDialog::OpenIfNotDownloaded({.PackageType = package, .ForceDownload = true})
      .Done([self = Ref(*this)](bool isInstalled) {
        if (!self) return;
        self->downloadComplated_ = isInstalled;
        self->hasFailed_ = !isInstalled;
      });
}

/// The core waits for the download, so if it fails, the player is asked again.
void Ka2SaveDialogView::Process(int mode, const Game::UpdateFrame&) {
  if (std::exchange(hasFailed_, false) && mode == Downloading) Download();
  WriteMessage(GameKa2::Ka2UpdateSaveDialogRequest{.Select = mode == Asking ? select_ : 0,
                                                   .DownloadComplated = mode == Downloading && downloadComplated_});
  select_ = 0;
}

void Ka2SaveDialogView::OnButtonClick(Object& button) { select_ = Util::GetId(button); }

}  // namespace Kas
