#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/ScrollView.h"
#include "protocol/master/Master.h"
#include "screens/galleries/Evenings.h"
#include "screens/galleries/FullPicture.h"
#include "screens/parts/SequencePanel.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

enum class ShinmitsuMode { None, Select, Play, Exit };

/// Title 1's evenings with one person, which open as a friendship grows, beside a strip with the people. The core plays
/// them, and decides when the list is seen.
class ShinmitsuEventGalleryView : public BaseGameView<ShinmitsuMode> {
 public:
  FIELD(Ref<Kas::Animator>, Animator);  // "Open"; "PlayScript" while an evening is played
  FIELD(Ref<PoolBehaviour>, ListItemBase);
  FIELD(Ref<ScrollView>, Scroll);
  FIELD(Ref<Kas::Animator>, FilmAnim);  // "ShakeUp" and "ShakeDown", when another person is in the middle
  FIELD(Ref<Image>, FilmTop);
  FIELD(Ref<Image>, FilmCenter);
  FIELD(Ref<Image>, FilmBottom);
  FIELD(Ref<Object>, BackGround);  // under the back button while an evening is played, which may be bright
  SETTING(bool, LogEnabled, true);

  METHOD(OnClickGalleryItem, const Ref<SequenceInfoParam>& row);
  METHOD(OnPlayClick);

 private:
  struct Evening {
    const Master::ShinmitsuGallery* Person;
    int Slot;    // of the friendship, in the core's list
    int Number;  // of the person's evenings, from 0
    int Id;      // in the core's list of all evenings
    bool IsOpen;
    Ref<SequenceInfoParam> Row;
  };

  ShinmitsuMode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(ShinmitsuMode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(ShinmitsuMode mode, const Game::UpdateFrame& frame) override;
  void Process(ShinmitsuMode mode, const Game::UpdateFrame& frame) override;

  Task Open();
  Task Close();
  void OfferBack();
  void GoBack();
  void BuildList(const Game::UpdateFrame& frame);
  void AddEvening(const Master::ShinmitsuGallery& person, int slot, int number, int id, const Game::UpdateFrame& frame);
  void SelectGalleryItem(size_t index);
  size_t FindNextPerson(size_t index, int step) const;
  void ShowOnFilm(Image& image, const Evening& evening);

  std::vector<Evening> evenings_;
  size_t current_ = 0;
  bool needsResetList_ = true;             // off: the list comes back as it was
  std::map<int, Asset<Sprite>> pictures_;  // by the person
  TapPause pause_{0.8};
  WayOutOfEvening wayOut_;
};

}  // namespace Kas
