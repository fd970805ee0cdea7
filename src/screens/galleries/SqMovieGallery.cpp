#include "screens/galleries/SqMovieGallery.h"

#include "screens/story/MoviePlayerView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(SqMovieGallery);

void SqMovieGallery::AddListItem(const SequenceInfo& info) {
  constexpr int unlisted = 28;
  if (info.Id != unlisted) SqGallery::AddListItem(info);
}

void SqMovieGallery::ShowMode() {
  enum { Starting = 2, Playing = 3 };
  auto player = GameViews::Find<MoviePlayerView>();
  bool isOver = filmPause_.IsOver() && !(player && player->Contents->IsActive());
  if (mode_ == Playing) {
    filmPause_.Begin();
    GetBrowserState().ShowCurtain = true;
    ShowList(false, false);
  } else if (isOver && mode_ <= Starting) {
    ShowList(true, mode_ == Choosing || mode_ == Starting);
  }
  Contents->Get<CanvasGroup>()->Interactable = mode_ != Starting;
}

}  // namespace Kas
