#pragma once

#include "core/Singleton.h"
#include "engine/async/Promise.h"
#include "ui/Fader.h"
#include "ui/Page.h"

namespace Kas {

/// Is notified of page switches.
class IPageListener {
 public:
  virtual void BeforeChange(const PageOption& shown) = 0;  // the history is already up to date
  virtual void AfterLoadPage(const PageOption& shown) = 0;
  virtual void AfterActivate(const PageOption& shown) = 0;

 protected:
  ~IPageListener() = default;
};

/// Shows the program's own pages, such as the title page, one at a time, and remembers the way back.
///   Browser::GoTo("SaveDataSelectPage?mode=save");
/// The last part of the address names the page's template. One switch runs at a time; others wait for it.
class Browser : public MonoSingleton<Browser> {
 public:
  FIELD(Ref<IPageListener>, Listener);
  FIELD(Ref<Object>, PageRoot);
  FIELD(Ref<Object>, PageTop);  // holds what is drawn in front of every page
  FIELD(Ref<Kas::Fader>, Fader);

  SETTING(float, FadeSpeed, 1);

  /// Opens a page. The promise is resolved when the page is shown, and rejected if one of the page's hooks has failed;
  /// the page is shown all the same.
  static Promise<> GoTo(const std::string& path, PageOption option = {});
  /// Keeps the current page, but gives it another state, which gets its own entry in the history.
  static Promise<> PushState(const std::string& path, PageOption option = {});
  /// Goes back one page. The promise is resolved with false if there is none, or if the current page doesn't allow it
  /// (OnBackKeyPushed).
  static Promise<bool> Back(std::any result = {});
  /// Goes back to a page, and skips those in between. If the history doesn't have it, goes back to the first page.
  static Promise<bool> BackToPage(const std::string& path);

  static Promise<> FadeOut(float seconds, const Kas::Fader::Option& option = Kas::Fader::Option());
  static Promise<> FadeIn(float seconds);

  /// Whether the game is shown with nothing over it. Windows that open by themselves wait for that: over a page, they
  /// would close with it, and over another window, they would take its input.
  static bool IsInGame();
  const std::vector<Page::Option>& GetHistory() const { return history_; }  // the oldest first
  Ref<Page> GetCurrentWindow() const { return currentPage_ ? currentPage_->Get<Page>() : None; }
  void RemoveHistorySincePath(std::string path);

 private:
  struct Switch;
  using SwitchPtr = std::shared_ptr<Switch>;

  void OnCreate() override;
  bool MayGoBack();
  Task Navigate(Page::Option next, std::any result, Promise<bool> done);
  Task Leave(SwitchPtr pageSwitch);
  Task Enter(SwitchPtr pageSwitch);
  Task Finish(SwitchPtr pageSwitch);
  Task Await(Task task, SwitchPtr pageSwitch);

  std::vector<Page::Option> history_;
  Ref<Object> currentPage_;
  SwitchPtr latest_;
  bool isSwitching_ = false;  // until input is unlocked again
};

}  // namespace Kas
