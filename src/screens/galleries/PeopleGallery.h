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

/// A place for a portrait, in one of a gallery's pages.
class CharacterGalleryItem : public Component {
 public:
  FIELD(Ref<Kas::Image>, Image);
  FIELD(Ref<Kas::Image>, FocusImage);
  FIELD(Ref<Object>, Focus);  // stands in Image's place while it is chosen
  FIELD(Ref<Label>, Name, None);
  FIELD(Asset<Sprite>, SecretSprite);  // of somebody whom the player hasn't met
  FIELD(Asset<Sprite>, SecretFocusSprite);
  FIELD(Asset<Sprite>, EmptySprite, None);

  int Id = 0;             // the person's
  bool CantView = false;  // unknown, or nobody
  std::string CharacterName;

  void ShowNobody();
  void ShowSecret(int id);
  void Show(int id, const ResourceReference& portraits);
  void SetSelected(bool isSelected);

 private:
  void Show(int id, const Asset<Sprite>& portrait, const Asset<Sprite>& chosen, const std::string& name);
};

/// A picture in the list of those of one person.
class CharacterGalleryThumbnail : public Component {
 public:
  FIELD(Ref<Kas::Image>, Image);
  FIELD(Ref<Object>, Focus);
  std::string ImageName;
};

/// Something that one person says.
class CharacterGalleryVoice : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Ref<Object>, Cursor);
  std::string VoiceName;
};

/// People in pages of portraits. Those whom the player has met have pictures, to be seen as large as the screen, and a
/// voice. The core only opens the gallery; each title says when, and what happened so far.
class PeopleGallery : public ModelessGameView {
 public:
  FIELD(Ref<Kas::Animator>, Animator);        // "Open", "GallerySwitchOn" for one person, "ModeVoice"
  FIELD(Ref<Kas::Animator>, CharactersAnim);  // "SlideOut" and "SlideIn", to the "Left" or "Right"
  FIELD(Ref<Label>, DescText);                // who is chosen
  FIELD(Ref<Label>, AboutText);
  FIELD(Ref<Label>, PageText);
  FIELD(Ref<Object>, Pager);     // where there is more than one page
  FIELD(Ref<Toggle>, ImageTab);  // of one person: pictures or voices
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
  virtual bool IsWanted(const Game::UpdateFrame& frame) const = 0;
  virtual bool HasMet(const Game::UpdateFrame& frame, int chapter) const = 0;
  virtual void TellExit() = 0;
  virtual int GetLastPage(int total, int size) const = 0;  // where it starts
  virtual bool BeginsAtLast() const = 0;                   // of those who can be looked at, when a page is turned
  virtual bool HasBroadLetters() const = 0;                // so that few fit into a line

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
  int GetPageBefore() const;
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
  ResourceReference portraits_, thumbnails_;  // held while it is open
  TapPause backPause_;
};

}  // namespace Kas
