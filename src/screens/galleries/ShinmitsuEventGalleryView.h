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

/// Title 1's gallery of evenings that the player spends with one person. They are unlocked as the friendship grows. A
/// strip of cloth next to the list shows the people. The core plays the evenings, and decides when the list is shown.
class ShinmitsuEventGalleryView : public BaseGameView<ShinmitsuMode> {
 public:
  FIELD(Ref<Kas::Animator>, Animator);  // flags: "Open", and "PlayScript" while an evening is played
  FIELD(Ref<PoolBehaviour>, ListItemBase);
  FIELD(Ref<ScrollView>, Scroll);
  FIELD(Ref<Kas::Animator>, FilmAnim);  // triggers: "ShakeUp" and "ShakeDown"
  FIELD(Ref<Image>, FilmTop);
  FIELD(Ref<Image>, FilmCenter);
  FIELD(Ref<Image>, FilmBottom);
  FIELD(Ref<Object>, BackGround);  // makes the back button visible on bright pictures while an evening is played
  SETTING(bool, LogEnabled, true);

  METHOD(OnClickGalleryItem, const Ref<SequenceInfoParam>& row);
  METHOD(OnPlayClick);

 private:
  struct Evening {
    const Master::ShinmitsuGallery* Person;
    int Slot;    // index of the person in the core's list of friendships
    int Number;  // index among the person's evenings
    int Id;      // index in the core's list of all evenings
    bool IsOpen;
    Ref<SequenceInfoParam> Row;
  };

  ShinmitsuMode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(ShinmitsuMode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(ShinmitsuMode mode, const Game::UpdateFrame& frame) override;
  void Process(ShinmitsuMode mode, const Game::UpdateFrame& frame) override;

  Task Open();
  Task Close();
  void BindBackButton();
  void GoBack();
  void BuildList(const Game::UpdateFrame& frame);
  void AddEvening(const Master::ShinmitsuGallery& person, int slot, int number, int id, const Game::UpdateFrame& frame);
  void SelectGalleryItem(size_t index);
  size_t FindNextPerson(size_t index, int step) const;
  void ShowOnFilm(Image& image, const Evening& evening);

  std::vector<Evening> evenings_;
  size_t current_ = 0;
  bool needsResetList_ = true;             // if false, the list keeps its position and selection
  std::map<int, Asset<Sprite>> pictures_;  // by the person's id
  TapPause pause_{0.8};
  ReplayExit replayExit_;
};

}  // namespace Kas
