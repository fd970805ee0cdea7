#pragma once

#include <map>

#include "engine/animation/ClipAnimation.h"
#include "engine/animation/UIPlayable.h"
#include "engine/async/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "ui/widgets/ImageWidgets.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A row of a list in a handbook.
class BookRow : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Ref<Object>, SelectBg);      // marks the chosen one
  FIELD(Ref<UIPlayable>, Playable);  // "SelectCursorBlink" when it is chosen, "SelectCursorFlash" when it is decided
  FIELD(Ref<Image>, Picture, None);
  FIELD(Ref<Label>, Count, None);
  FIELD(std::vector<Ref<Label>>, Numbers);  // show its id, in three digits
  FIELD(std::string, Pictures, "");         // an atlas, with a sprite for each id

  int Id = 0;
  int PictureId = 0;
  std::string Name;
  bool IsOwned = true;
  int Held = 0;  // how many of it

  void Show(int id, const std::string& name, int pictureId);
  /// What the player doesn't have looks like an empty place. Below 0 there is nothing to count.
  void ShowCount(bool isOwned, int count);
};

/// A list of entries that gives way to a leaf about one of them: what is known, what can be given. Both titles'
/// handbooks use it, each with its look.
class BookList : public Component {
 public:
  FIELD(Ref<PoolBehaviour>, BaseListItem);  // makes the rows
  FIELD(Ref<ScrollView>, ListView);
  FIELD(Ref<ClipAnimation>, ListWidget);  // both come and go by their clip "WidgetFadeIn"
  FIELD(Ref<ClipAnimation>, DetailWidget);
  // Beside the list and on the leaf
  FIELD(std::vector<Ref<Image>>, ChosenPictures);
  FIELD(std::string, LargePictures, "");  // their atlas; empty: the rows' own
  FIELD(std::vector<Ref<Label>>, ChosenNames);
  FIELD(std::vector<Ref<Label>>, ChosenTexts);
  FIELD(Ref<ScrollView>, TextView, None);        // of the leaf's
  FIELD(std::vector<Ref<Object>>, AboutChosen);  // shown while there is something to choose
  FIELD(Ref<Object>, Nothing, None);             // shown while there isn't
  FIELD(Ref<Label>, Place, None);                // "3 / 9": which one the leaf is about
  FIELD(std::vector<Ref<Object>>, Turners);      // lead to the next leaf, if there is one

  static constexpr double FadeSeconds = 0.2;

  int SelectId = 0;  // of the chosen entry
  int ShownId = 0;   // of the one that the leaf is about: the arrows on it lead on

  void Disabled() override;
  void Clear();
  /// The first one is chosen at once. While a leaf is open, it's the one that the leaf is about.
  BookRow& Add(int id, const std::string& name) { return Add(id, name, id); }
  BookRow& Add(int id, const std::string& name, int pictureId);
  const std::vector<Ref<BookRow>>& GetRows() const { return rows_; }
  Ref<BookRow> Find(int id) const;
  /// Of the row at this place; the shown one's where there is none.
  int GetIdAt(int place) const;

  /// False when it was chosen before. Without such an entry none is chosen.
  bool Select(int id);
  /// What the core says of an entry when that is chosen, or opened, and perhaps only once. One that isn't in the list
  /// stands for the shown one. Without a name, it has its row's.
  void Tell(int id, const std::string& text, const std::string& name = "");
  /// The same of an entry whose list has yet to come. Only for pages that know its number and have no secrets.
  void Foretell(int id, const std::string& text) {
    if (rows_.empty()) texts_[id] = text;
  }
  /// The chosen row flashes. Then this is called; none: the leaf comes.
  void Decide(std::function<void()> decided = nullptr);
  void ScrollToTop() { ListView->SetPart({0, 1}); }
  /// The entry of this number, or the row at this place, is seen, and not at the edge.
  void ScrollNear(int number);
  /// Behind a question list and leaf are dim, and change without fading.
  void Dim(bool isDimmed);

  // Whichever was wanted last comes, list or leaf, however fast they are wanted.
  void OpenList();
  void OpenListIn(double seconds);  // while its page comes
  void Leave();                     // while it goes
  void ShowDetail();
  bool IsLeafOpen() const { return isLeafOpen_; }      // or about to be
  void ResetToList();                                  // at once
  void ShowList(std::function<void()> shown = [] {});  // back from the leaf

 private:
  void Choose(int id);
  void ShowEntry(int id);
  void ShowCount();
  void Fade(ClipAnimation& widget, double speed);
  void Next(double seconds, std::function<void()> step);
  void EndFading();

  Tween next_;  // step on the way to what is wanted
  bool isLeafOpen_ = false;
  bool isDimmed_ = false;
  std::vector<Ref<BookRow>> rows_;
  std::map<int, std::string> texts_;  // as far as the core has told them
};

}  // namespace Kas
