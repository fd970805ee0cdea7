#pragma once

#include "engine/scene/Component.h"
#include "ui/PageOption.h"

namespace Kas {

/// The base of a page, with its hooks in the order in which the browser calls them. If a hook returns a task, the
/// browser waits for it.
class Page : public Component {
 public:
  using Option = std::shared_ptr<PageOption>;  // shared with the history, which keeps what a page changes in it

  // Called before the page is active.
  virtual Task OnLoadPage(Option option);  // waits one frame unless overridden
  virtual void OnStartPage(const Option&) {}
  virtual void OnChangeState(const Option&) {}  // also called when only the state changes
  // Called once the page is active.
  virtual void OnActivatePage(const Option&) {}
  // Called once the screen is uncovered and input is unlocked.
  virtual Task AfterActivate(Option) { return {}; }
  virtual Task OnFinishGoTo(Option) { return {}; }

  virtual bool OnBackKeyPushed(const Option&) { return true; }  // whether the player may go back
  virtual Task OnDeactivatePage();                              // plays "Close" if the page has a UIPlayable
  virtual void OnSaveState(const Option&) {}

 private:
  Task PlayClose();
};

/// A page that shows nothing. Opening it closes the last page and leaves only the game.
class EmptyPage : public Page {};

}  // namespace Kas
