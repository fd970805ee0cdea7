#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"
#include "protocol/game/Pocketbook.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// Leads to saving, loading, the options and the title. The core decides on each.
class PbSystem : public PocketbookViewChild<enum Game::Ka1PbSystem::Mode> {
 public:
  FIELD(Ref<Button>, SaveButton);
  FIELD(Ref<Button>, LoadButton);
  FIELD(Ref<Button>, TitleButton);
  FIELD(Ref<UIPlayable>, Playable);  // the page's; "Close" ends with Cllose

  METHOD(OnSaveButtonClick);
  METHOD(OnLoadButtonClick);
  METHOD(OnOptionButtonClick);
  METHOD(OnTitleButtonClick);
  METHOD(Cllose);

  /// Where the player goes from the options, once this page is back: the button's name.
  void ChooseNext(const std::string& button) { next_ = button; }
  static bool CanSave(const Game::UpdateFrame& frame);  // and load
  bool IsClosing() const { return Playable->GetCurrentStateName() == "Close"; }

  void Disabled() override { next_.clear(); }
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  using Mode = enum Game::Ka1PbSystem::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka1PbSystem.Mode; }
  void EnterFrameOut() override { Playable->Play("Close"); }
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
  void Press(const std::string& name);

  TapPause pause_{0.2};
  bool wantsToLoad_ = false;  // until the next frame
  std::string next_;
};

}  // namespace Kas
