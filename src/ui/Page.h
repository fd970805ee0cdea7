#pragma once

#include "engine/scene/Component.h"
#include "ui/PageOption.h"

namespace Kas {

/// The base of a page, in the order in which the browser calls it. A hook that gives a task is waited for.
class Page : public Component {
 public:
  using Option = std::shared_ptr<PageOption>;  // the entry in the history, so what a page writes there stays

  // Before the page is switched on.
  virtual Task OnLoadPage(Option option);  // one frame
  virtual void OnStartPage(const Option&) {}
  virtual void OnChangeState(const Option&) {}  // also when only the state changes
  // It is switched on now.
  virtual void OnActivatePage(const Option&) {}
  // The screen is uncovered, and input is free.
  virtual Task AfterActivate(Option) { return {}; }
  virtual Task OnFinishGoTo(Option) { return {}; }

  virtual bool OnBackKeyPushed(const Option&) { return true; }  // whether the player may go back
  virtual Task OnDeactivatePage();                              // a page with a UIPlayable plays "Close"
  virtual void OnSaveState(const Option&) {}

 private:
  Task PlayClose();
};

/// Shows nothing: for leaving all pages.
class EmptyPage : public Page {};

}  // namespace Kas
