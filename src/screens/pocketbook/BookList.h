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
  FIELD(Ref<Object>, SelectBg);      // marks the chosen row
  FIELD(Ref<UIPlayable>, Playable);  // "SelectCursorBlink" when it is selected, "SelectCursorFlash" when confirmed
  FIELD(Ref<Image>, Picture, None);
  FIELD(Ref<Label>, Count, None);
  FIELD(std::vector<Ref<Label>>, Numbers);  // show its id, in three digits
  FIELD(std::string, Pictures, "");         // an atlas, with a sprite for each id

  int Id = 0;
  int PictureId = 0;
  std::string Name;
  bool IsOwned = true;
  int OwnedCount = 0;  // how many of it the player has

  void Show(int id, const std::string& name, int pictureId);
  /// Shows how many the player has, unless `count` is below 0. A thing that isn't owned looks like an empty place.
  void ShowCount(bool isOwned, int count);
};

/// A list of entries, and a detail page about the chosen entry, which replaces the list when it opens. Both titles'
/// handbooks use this class, each with its own look.
class BookList : public Component {
 public:
  FIELD(Ref<PoolBehaviour>, BaseListItem);  // makes the rows
  FIELD(Ref<ScrollView>, ListView);
  FIELD(Ref<ClipAnimation>, ListWidget);  // both fade in and out with their clip "WidgetFadeIn"
  FIELD(Ref<ClipAnimation>, DetailWidget);
  // About the selected entry, next to the list and on the detail page
  FIELD(std::vector<Ref<Image>>, ChosenPictures);
  FIELD(std::string, LargePictures, "");  // the atlas of ChosenPictures; if empty, they use the rows' own
  FIELD(std::vector<Ref<Label>>, ChosenNames);
  FIELD(std::vector<Ref<Label>>, ChosenTexts);
  FIELD(Ref<ScrollView>, TextView, None);             // scrolls the text on the detail page
  FIELD(std::vector<Ref<Object>>, ShownWithEntries);  // shown while the list has entries
  FIELD(Ref<Object>, EmptyNotice, None);              // shown while it has none
  FIELD(Ref<Label>, Place, None);                     // which entry the detail page is about, such as "3 / 9"
  FIELD(std::vector<Ref<Object>>, DetailArrows);      // the arrows to other detail pages, shown if there are any

  static constexpr double FadeSeconds = 0.2;

  int SelectId = 0;  // of the chosen entry
  int ShownId = 0;   // id of the entry on the detail page, from which the arrows lead to others

  void Disabled() override;
  void Clear();
  /// Adds a row. The first one gets selected; while a detail page is open, only the row of that page's entry.
  BookRow& Add(int id, const std::string& name) { return Add(id, name, id); }
  BookRow& Add(int id, const std::string& name, int pictureId);
  const std::vector<Ref<BookRow>>& GetRows() const { return rows_; }
  Ref<BookRow> Find(int id) const;
  /// Returns the id of the row at this index, or ShownId if there is no such row.
  int GetIdAt(int index) const;

  /// Selects an entry, or none if no entry has this id. Returns false if it was already selected.
  bool Select(int id);
  /// Shows the core's text about an entry, and keeps it, since the core may send it only once. An id that isn't in the
  /// list means the entry that is shown. If `name` is empty, the entry keeps the name from its row.
  void SetText(int id, const std::string& text, const std::string& name = "");
  /// Keeps a text that arrives before its list. Only for pages that get its id with it, and have no secret texts.
  void PreloadText(int id, const std::string& text) {
    if (rows_.empty()) texts_[id] = text;
  }
  /// Lets the selected row flash, then calls `onDone`. If that is empty, the detail page opens instead.
  void Decide(std::function<void()> onDone = nullptr);
  void ScrollToTop() { ListView->SetFraction({0, 1}); }
  /// Scrolls to about where the entry with this index is, so that it isn't at the edge. An id will do if the ids count
  /// up like the rows.
  void ScrollNear(int index);
  /// Dims the list and the detail page while a question is in front of them. They then replace each other without
  /// fading.
  void Dim(bool isDimmed);

  // List and detail page replace each other. These may be called at any time, also during a fade: the last call wins.
  void OpenList();
  void OpenListIn(double seconds);  // opens it with a delay, while the page itself is still opening
  void Leave();                     // fades both out, while the page itself closes
  void ShowDetail();
  bool IsDetailOpen() const { return isDetailOpen_; }    // also if it is about to open
  void ResetToList();                                    // closes the detail page without fading
  void ShowList(std::function<void()> onShown = [] {});  // leads back from the detail page, then calls `onShown`

 private:
  void Choose(int id);
  void ShowEntry(int id);
  void ShowCount();
  void Fade(ClipAnimation& widget, double speed);
  void Schedule(double seconds, std::function<void()> step);
  void EndFading();

  Tween nextStep_;  // the next step of the change between list and detail page
  bool isDetailOpen_ = false;
  bool isDimmed_ = false;
  std::vector<Ref<BookRow>> rows_;
  std::map<int, std::string> texts_;  // what SetText and PreloadText have kept, by id
};

}  // namespace Kas
