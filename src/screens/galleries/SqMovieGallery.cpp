#include "screens/galleries/SqMovieGallery.h"

#include "screens/story/MoviePlayerView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(SqMovieGallery);

void SqMovieGallery::AddListItem(const SequenceInfo& info) {
  constexpr int unlisted = 28;
  if (info.Id != unlisted) SqGallery::AddListItem(info);
}

void SqMovieGallery::ShowMode(int mode) {
  enum { Starting = 2, Playing = 3 };
  auto player = GameViews::Find<MoviePlayerView>();
  bool isOver = afterFilm_.IsOver() && !(player && player->Contents->IsActive());
  if (mode == Playing) {
    afterFilm_.Begin();
    GetWishes().ShowCurtain = true;
    ShowList(false, false);
  } else if (isOver && mode <= Starting) {
    ShowList(true, mode == Choosing || mode == Starting);
  }
  Contents->Get<CanvasGroup>()->Interactable = mode != Starting;
}

}  // namespace Kas
