#pragma once

#include "screens/parts/Ka2Dialog.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// What the second title's core has to say about saving. Before some of it, more data has to be there.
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
  };  // as the core counts

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || Dialog->IsShown(); }
  void Download();

  std::string text_;
  bool downloadRequired_ = false, downloadComplated_ = false;
  bool hasFailed_ = false;  // the download, since the last frame
  int select_ = 0;          // since the last request
};

}  // namespace Kas
