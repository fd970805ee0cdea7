#pragma once

#include "screens/parts/Ka2Dialog.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Shows the notices and questions about saving that title 2's core sends. Some of them need a download first.
class Ka2SaveDialogView : public CoreModeView<&Game::UpdateFrame::Ka2SaveDialog> {
 public:
  FIELD(Ref<Ka2Dialog>, Dialog);

  SETTING(bool, LogEnabled, true);

  METHOD(OnButtonClick, Object& button);

 private:
  enum Mode {
    Closed = 0,
    Preparing = 1,
    Opening = 2,
    Asking = 10,
    Closing = 11,
    Downloading = 13
  };  // as the core numbers them

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || Dialog->IsShown(); }
  void Download();

  std::string text_;
  bool downloadRequired_ = false, downloadComplated_ = false;
  bool hasFailed_ = false;  // whether the download has failed since the last frame
  int select_ = 0;          // the answer chosen since the last request, or 0
};

}  // namespace Kas
