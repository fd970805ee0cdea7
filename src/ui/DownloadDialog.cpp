#include "ui/DownloadDialog.h"

#include "content/Downloader.h"
#include "content/InitializeDownloadPanel.h"
#include "content/ResourceCache.h"
#include "core/PromiseEx.h"
#include "core/Sounds.h"
#include "core/Util.h"
#include "engine/Log.h"
#include "engine/async/Finally.h"
#include "engine/platform/Platform.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(DownloadDialog);

static bool IsOnline() { return Platform::Get().IsOnline(); }

static Promise<bool> ShowFailure() {
  return Popup::Open({.Message = Marker::T("ダウンロードサーバーとの通信に失敗しました。").Text(),
                      .SingleButton = true,
                      .TargetResource = "PopupLarge",
                      .BackKeyEnabled = false});
}

// ---- From the first question to the mounted packs

Promise<bool> DownloadDialog::OpenIfNotDownloaded(Option option) {
  Promise<bool> done;
  PromiseEx::AsPromise(Fetch(std::move(option), done)).Catch([done](const std::exception& error) {
    Log::Warning("Download failed: {}", error.what());
    ShowFailure().Done([done](bool) { done.Resolve(false); });
  });
  return done;
}

Task DownloadDialog::Fetch(Option option, Promise<bool> done) {
  static bool isRunning = false;  // the running job may download the same set
  while (isRunning) co_await NextFrame();
  isRunning = true;
  Finally end([] { isRunning = false; });
  PackDownloadHelper packs(option.PackageType);
  if (packs.IsDownloaded()) {
    done.Resolve(true);
    co_return;
  }
  if (!IsOnline()) {
    auto answer = ShowFailure();
    co_await AsWait(answer);
    if (!answer.GetValue() || !IsOnline()) {
      done.Resolve(false);
      co_return;
    }
  }
  option.Downloader = packs.CreateDownloader();
  auto size = option.Downloader->Setup();
  // The server may take its time. Meanwhile, this window shows that something happens, and blocks further requests.
  auto window = ResourceCache::Create("system/AskingServer").GetValue();
  ScreenLocker::Modal(window);
  while (size.IsPending()) co_await NextFrame();
  if (!window) {  // it was closed with its page, so nothing waits for the set any more
    done.Resolve(false);
    co_return;
  }
  ScreenLocker::Unmodal(window);

  auto question = Marker::T("追加データをダウンロードします。\nWi-Fi環境でのダウンロードをおすすめします。\n({0}MB)");
  auto answer = Popup::Open({.Message = question.Format({size.GetValue()}).Text(),
                             .SingleButton = option.ForceDownload,
                             .TargetResource = "PopupLarge",
                             .BackKeyEnabled = !option.ForceDownload});
  co_await AsWait(answer);
  if (!answer.GetValue()) {
    done.Resolve(false);
    co_return;
  }

  auto dialog = ResourceCache::CreateAsComponent<DownloadDialog>("DownloadDialog");
  if (!dialog.IsResolved()) co_await AsWait(dialog);
  auto download = dialog.GetValue()->Open(option);
  co_await AsWait(download);
  if (!download.GetValue()) {
    done.Resolve(false);
    co_return;
  }
  ScreenLocker::Lock();
  Finally unlock(ScreenLocker::Unlock);
  co_await InitializeDownloadPanel::InitializeFileSystem();
  if (!packs.IsDownloaded()) throw std::runtime_error("the downloaded files can't be opened");
  done.Resolve(true);
}

// ---- The window

Promise<bool> DownloadDialog::Open(const Option& option) {
  opt_ = option;
  MessageText->Text = option.Message.Text();
  ShowProgress(0);
  return ScreenLocker::Modal(GetObject()).Then([job = job_](const ScreenLocker::ModalInfo&) {
    return job.IsPending() ? Resolved(false) : job.Then([] { return true; });
  });
}

void DownloadDialog::OnModalOpen() {
  if (Playable) Playable->Play("SystemDialogIn");
  Run(Download());
}

Task DownloadDialog::Download() {
  try {
    auto transfer = opt_.Downloader->Run([this](float progress) { ShowProgress(progress); });
    co_await transfer;
    job_.Resolve();
  } catch (...) {
    job_.Reject(std::current_exception());
  }
}

void DownloadDialog::OnModalClose() {
  Downloader::Interrupt = Downloader::DownloadInterrupt = false;  // nothing else would resume a paused transfer
  if (Playable) Playable->Play("SystemDialogOut");
}

void DownloadDialog::ShowProgress(float progress) {
  auto text = std::to_string(int(progress * 100)) + "%";
  if (ProgressText->Text == text) return;
  ProgressText->Text = text;
  Log::Info("Progress {}", text);
}

void DownloadDialog::Update() {
  if (!job_.IsPending()) {
    if (ScreenLocker::IsTop(GetObject())) ScreenLocker::Unmodal(GetObject());
    return;
  }
  if (!IsOnline() && !hasGivenUp_) Downloader::Interrupt = Downloader::DownloadInterrupt = true;
  if (Downloader::DownloadInterrupt && !std::exchange(openRetryDialog_, true)) AskToRetry();
}

void DownloadDialog::AskToRetry() {
  ShowFailure().Done([self = Ref<DownloadDialog>(*this)](bool) {
    if (self) self->OnRetry();
  });
}

/// If the device is still offline, resumes the transfer all the same, so that it fails and the dialog can close.
void DownloadDialog::OnRetry() {
  hasGivenUp_ = !IsOnline();
  Downloader::Interrupt = Downloader::DownloadInterrupt = false;
  openRetryDialog_ = false;
}

void DownloadDialog::OnButtonClick(Object& button) {
  Result = Util::GetStringId(button).value_or("").find("true") != std::string::npos;
  Result ? AppUtil::PlayDialogOkSe() : AppUtil::PlayDialogCancelSe();
  if (ScreenLocker::IsTop(GetObject())) ScreenLocker::Unmodal(GetObject());
}

}  // namespace Kas
