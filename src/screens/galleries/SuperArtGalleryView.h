#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/ScrollView.h"
#include "protocol/master/Master.h"
#include "screens/galleries/FullPicture.h"
#include "screens/parts/SequencePanel.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A row of the SuperArtGalleryView below.
class SuperArtGalleryItem : public Component {
 public:
  FIELD(Ref<SequenceInfoParam>, Row);
  FIELD(Ref<Label>, Price);

  int Id = 0;  // index in the table of pictures
  const Master::SuperArtGallery* Art = nullptr;
  std::string Name;
  bool IsBuy = false;

  /// Fills the row. A secret picture shows neither its name nor its price.
  void Init(int id, const Master::SuperArtGallery& art, bool isSecret);
  void UpdateInfo(bool isBuy);

 private:
  bool isSecret_ = false;
};

/// Title 1's gallery of the finest pictures, which are bought with beads. They are secret until the story has been
/// played to its end.
class SuperArtGalleryView : public CommonGameView {
 public:
  FIELD(Ref<Kas::Animator>, Animator);  // flag: "Open"
  FIELD(Ref<PoolBehaviour>, ListItemBase);
  FIELD(Ref<ScrollView>, Scroll);
  FIELD(Ref<Image>, Detail);  // the chosen picture, small
  FIELD(Ref<Label>, DetailName);
  FIELD(Ref<Label>, DetailAbout);
  FIELD(Ref<FullPicture>, Picture);
  FIELD(Ref<Label>, GrumboMedal);  // how many beads the player has
  SETTING(bool, LogEnabled, true);

  METHOD(OnClickItem, const Ref<SuperArtGalleryItem>& row);
  METHOD(OnViewClick);

  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  enum class Mode { None, Open, Select, FullScreen, Exit };

  Task Open();
  Task Exit();
  void GoBack();
  void BindBackButton();
  void BuildList();
  void Choose(const Ref<SuperArtGalleryItem>& row);
  void ShowAbout();
  void AskToBuy();
  void Buy(int id, int price);

  Mode mode_{};
  bool isStoryFinished_ = false;  // the story has been played to its end
  int grumboMedal_ = 0;
  std::vector<Ref<SuperArtGalleryItem>> galleryItems_;
  Ref<SuperArtGalleryItem> current_;
};

}  // namespace Kas
