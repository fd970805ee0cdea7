#pragma once

#include "core/Singleton.h"
#include "engine/async/Promise.h"
#include "ui/Fader.h"
#include "ui/Page.h"

namespace Kas {

/// Is told of page switches.
class IPageListener {
 public:
  virtual void BeforeChange(const PageOption& shown) = 0;  // the history is up to date
  virtual void AfterLoadPage(const PageOption& shown) = 0;
  virtual void AfterActivate(const PageOption& shown) = 0;

 protected:
  ~IPageListener() = default;
};

/// Shows the program's own pages, such as the title page, one at a time, and remembers the way back.
///   Browser::GoTo("SaveDataSelectPage?mode=save");
/// The page's template has the address's last part as its name. One switch runs at a time; others wait for it.
class Browser : public MonoSingleton<Browser> {
 public:
  FIELD(Ref<IPageListener>, Listener);
  FIELD(Ref<Object>, PageRoot);
  FIELD(Ref<Object>, PageTop);  // for what lies above every page
  FIELD(Ref<Kas::Fader>, Fader);

  SETTING(float, FadeSpeed, 1);

  /// Resolved when the page is there. A failure in one of its hooks rejects it; the page is shown all the same.
  static Promise<> GoTo(const std::string& path, PageOption option = {});
  /// The same page with another state.
  static Promise<> PushState(const std::string& path, PageOption option = {});
  /// Whether there was a page to go back to, and the present one let go.
  static Promise<bool> Back(std::any result = {});
  /// Forgets the pages between. Without such a page it goes back to the first.
  static Promise<bool> BackToPage(const std::string& path);

  static Promise<> FadeOut(float seconds, const Kas::Fader::Option& option = Kas::Fader::Option());
  static Promise<> FadeIn(float seconds);

  /// Whether the game itself is there, and nothing over it. What comes up by itself waits for that: pages come and go,
  /// and windows with them, and a window has keys, pad and fingers for itself.
  static bool IsInGame();
  const std::vector<Page::Option>& GetHistory() const { return history_; }  // the oldest first
  Ref<Page> GetCurrentWindow() const { return currentPage_ ? currentPage_->Get<Page>() : None; }
  void RemoveHistorySincePath(std::string path);

 private:
  struct Switch;
  using Switching = std::shared_ptr<Switch>;

  void OnCreate() override;
  bool MayGoBack();
  Task Navigate(Page::Option next, std::any result, Promise<bool> done);
  Task Leave(Switching way);
  Task Enter(Switching way);
  Task Finish(Switching way);
  Task Await(Task task, Switching way);

  std::vector<Page::Option> history_;
  Ref<Object> currentPage_;
  Switching latest_;
  bool isSwitching_ = false;  // until input is free again
};

}  // namespace Kas
