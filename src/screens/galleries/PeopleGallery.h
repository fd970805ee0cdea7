#pragma once

#include "content/Resource.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "protocol/master/Master.h"
#include "screens/galleries/FullPicture.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A slot for a portrait. A gallery fills its slots again for each page.
class CharacterGalleryItem : public Component {
 public:
  FIELD(Ref<Kas::Image>, Image);
  FIELD(Ref<Kas::Image>, FocusImage);
  FIELD(Ref<Object>, Focus);  // shown instead of Image while the portrait is selected
  FIELD(Ref<Label>, Name, None);
  FIELD(Asset<Sprite>, SecretSprite);  // for people whom the player hasn't met
  FIELD(Asset<Sprite>, SecretFocusSprite);
  FIELD(Asset<Sprite>, EmptySprite, None);

  int Id = 0;             // of the person
  bool CantView = false;  // the player hasn't met the person, or the slot is empty
  std::string CharacterName;

  void ShowNobody();
  void ShowSecret(int id);
  void Show(int id, const ResourceReference& portraits);
  void SetSelected(bool isSelected);

 private:
  void Show(int id, const Asset<Sprite>& portrait, const Asset<Sprite>& chosen, const std::string& name);
};

/// A picture in the list of one person's pictures.
class CharacterGalleryThumbnail : public Component {
 public:
  FIELD(Ref<Kas::Image>, Image);
  FIELD(Ref<Object>, Focus);
  std::string ImageName;
};

/// A row in the list of one person's voice clips.
class CharacterGalleryVoice : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Ref<Object>, Cursor);
  std::string VoiceName;
};

/// A gallery of people, with pages of portraits. For each person whom the player has met, there are pictures, which can
/// be viewed full-screen, and voice clips. The core only opens the gallery. Each title has a derived class, which knows
/// when the core does so, and whom the player has met.
class PeopleGallery : public CommonGameView {
 public:
  FIELD(Ref<Kas::Animator>, Animator);        // flags: "Open", "GallerySwitchOn" for one person, "ModeVoice" for voices
  FIELD(Ref<Kas::Animator>, CharactersAnim);  // triggers: "SlideOut" and "SlideIn", each followed by "Left" or "Right"
  FIELD(Ref<Label>, DescText);                // the name of the selected person
  FIELD(Ref<Label>, AboutText);
  FIELD(Ref<Label>, PageText);
  FIELD(Ref<Object>, Pager);     // shown if there is more than one page
  FIELD(Ref<Toggle>, ImageTab);  // shows one person's pictures; the other tab shows the voice clips
  FIELD(Ref<ScrollView>, ImageViewScroll);
  FIELD(Ref<ScrollView>, VoiceScroll);
  FIELD(Ref<PoolBehaviour>, ThumbnailBase);
  FIELD(Ref<PoolBehaviour>, VoiceBase);
  FIELD(Ref<Image>, ImageDetail);  // the chosen picture
  FIELD(Ref<Label>, DetailName);
  FIELD(Ref<FullPicture>, Picture);
  SETTING(bool, LogEnabled, true);

  METHOD(OnCharacterClick, const Ref<CharacterGalleryItem>& slot);
  METHOD(OnScrollLeftClick) { TurnPage(true); }
  METHOD(OnScrollRightClick) { TurnPage(false); }
  METHOD(OnGoDetailClick);
  METHOD(OnImageTabClick) { ShowTab(Mode::ImageList); }
  METHOD(OnVoiceTabClick) { ShowTab(Mode::VoiceList); }
  METHOD(OnImageDetailClick, const Ref<CharacterGalleryThumbnail>& thumbnail);
  METHOD(OnVoiceClick, const Ref<CharacterGalleryVoice>& voice);
  METHOD(OnPlayClick);
  METHOD(OnViewClick);

  void Created() override;
  void UpdateView(const Game::UpdateFrame& frame) override;

 protected:
  virtual bool IsOpenInCore(const Game::UpdateFrame& frame) const = 0;
  virtual bool HasMet(const Game::UpdateFrame& frame, int chapter) const = 0;
  virtual void SendExit() = 0;
  virtual int GetLastPageStart(int total, int size) const = 0;  // returns the index of the last page's first person
  virtual bool SelectsLastPerson() const = 0;                   // whether FindViewable prefers the last person
  virtual bool HasFullWidthText() const = 0;  // whether glyphs are wide, so that fewer fit into a line

 private:
  enum class Mode { None, CharacterList, ImageList, VoiceList, FullScreen, Exit, Open };
  struct Person {
    int Id;
    bool IsKnown;
  };

  void FindPeople(const Game::UpdateFrame& frame);
  Task Open();
  Task Exit();
  void GoBack();

  int GetPageSize() const { return int(slots_.size()); }
  void ShowPage(int start);
  int GetPreviousPageStart() const;
  void TurnPage(bool isLeft);
  Task Slide(bool isLeft);
  void Select(const Ref<CharacterGalleryItem>& slot);
  Ref<CharacterGalleryItem> FindViewable() const;

  void ShowPerson(int id);
  void AddPicture(const std::string& name);
  void AddVoice(const std::string& name, int messageId);
  void Choose(const Ref<CharacterGalleryThumbnail>& thumbnail);
  void Choose(const Ref<CharacterGalleryVoice>& voice);
  void ShowTab(Mode tab);
  void ClosePerson();

  Mode mode_{};
  std::vector<Person> people_;
  std::vector<Ref<CharacterGalleryItem>> slots_;
  int pageStart_ = 0;
  bool scrolling_ = false;
  Ref<CharacterGalleryItem> current_;
  Ref<CharacterGalleryThumbnail> thumbnail_;
  Ref<CharacterGalleryVoice> voice_;
  ResourceReference portraits_, thumbnails_;  // kept loaded while the gallery is open
  TapPause backPause_;
};

}  // namespace Kas
