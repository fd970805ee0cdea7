#include "screens/menus/QuitPage.h"

#include "core/AppUtil.h"
#include "core/Marker.h"
#include "engine/platform/InputQueue.h"
#include "ui/Browser.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(QuitPage);

Promise<bool> QuitPage::Ask() {
  Popup::Option question{.Message = Marker::T("ゲームをやめますか？").Text(),
                         .FirstFocusYesButton = !AppUtil::CanLosePlace()};
  return Popup::Open(question).Then([](bool isYes) {
    if (isYes) InputQueue::Push({EventType::Quit, 0, {}, ""});
    return isYes;
  });
}

Task QuitPage::AfterActivate(Option) {
  Ask().Done([](bool isYes) {
    if (!isYes) Browser::Back();
  });
  return {};
}

}  // namespace Kas
