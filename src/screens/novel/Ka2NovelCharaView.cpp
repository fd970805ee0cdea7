#include "screens/novel/Ka2NovelCharaView.h"

#include "core/AppUtil.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2NovelCharaView);

void Ka2NovelCharaView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::ENovelCharaStateLoading) {
    std::vector<MenuItemData> people;
    for (auto& item : frame.Ka2NovelChara.Items)
      people.push_back({.Id = item.Id, .Purchased = true, .Name = AppUtil::UnicodeToString(item.Name)});
    List->CreateItemObjects(people);
    gameViewState_.AppBrowserState.ShowCurtain = true;
  }
  if (mode == Mode::ENovelCharaStateFrameIn) List->PlayOpen();
  if (mode == Mode::ENovelCharaStateMain) ShowBackButton();
  if (mode == Mode::ENovelCharaStateFrameOut) List->PlayClose();
}

void Ka2NovelCharaView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::ENovelCharaStateMain) HideBackButton();
}

void Ka2NovelCharaView::Process(Mode mode, const Game::UpdateFrame&) {
  int select = mode == Mode::ENovelCharaStateMain ? List->SelectId : 0;
  WriteMessage(GameKa2::Ka2UpdateNovelCharaRequest{.Select = select});
}

}  // namespace Kas
