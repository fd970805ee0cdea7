#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>

#include "core/Marker.h"
#include "core/Singleton.h"
#include "engine/async/Promise.h"
#include "engine/ui/Controls.h"
#include "ui/ScreenLocker.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The debug menu: a stack of lists over every screen. It doesn't know the game: the code that opens a tree of entries
/// also provides the actions that these name.
class DebugMenu : public MonoSingleton<DebugMenu> {
 public:
  /// An entry of a tree; one with children is a folder.
  struct Item {
    std::string Name{}, Action{};
    std::string Shortcut{};  // "F3", "Alpha2"
    std::vector<Item> Children{};
  };

  using Actions = std::map<std::string, std::function<void()>>;

  enum class ItemType { Button, ValueBox, SelectBox };
  /// A row of a list.
  struct ViewItem {
    using Callback = std::function<void(ViewItem&)>;
    ItemType Type = ItemType::Button;
    std::string Title;
    Callback OnClick{};
    int Value = 0, Min = 0, Max = 0;
    std::string StringValue{};
    std::vector<std::string> StringChoices{};

    static ViewItem Button(std::string title, Callback onClick);
    static ViewItem ValueBox(std::string title, int value, int min, int max, Callback onClick);
    static ViewItem SelectBox(std::string title, std::string value, std::vector<std::string> choices, Callback onClick);
  };

  FIELD(Ref<Object>, ShowButton);
  FIELD(Ref<Object>, MenuPanel);
  FIELD(Ref<Object>, BackButton);
  FIELD(Ref<Label>, TitleText);
  FIELD(Ref<ScrollView>, List);
  FIELD(Ref<Object>, Content);  // the parent of the list's rows
  FIELD(Ref<PoolBehaviour>, ButtonPool);
  FIELD(Ref<PoolBehaviour>, SeparatorPool);
  FIELD(Ref<PoolBehaviour>, ValueBoxPool);
  FIELD(Ref<PoolBehaviour>, SelectBoxPool);
  FIELD(Ref<Label>, Log);  // shows DebugLog::Text
  FIELD(Ref<Object>, FrameRate);

  SETTING(bool, EnableShortcutKey, true);

  METHOD(OnShowButtonClick);
  METHOD(OnHideButtonClick);
  METHOD(OnBackButtonClick);
  METHOD(OnActButtonClick);  // presses the core's confirm button
  METHOD(OnButtonClick, Object& button);
  METHOD(OnArrowClick, Object& arrow);  // its id is the step
  METHOD(OnEndEditValue, Object& box);
  METHOD(OnSelectBoxTextClick, Object& box);

  /// Opens a tree; the entries that were run most recently are repeated at its top. Its shortcut keys replace those of
  /// the last tree. `clear` closes all lists that are open.
  static void Open(Item menu, Actions listener, bool clear);
  static void Open(std::string title, std::vector<ViewItem> items, bool hasHistory = false);
  /// The promise is resolved with the index of the choice that is clicked first.
  static Promise<int> OpenAndSelect(const std::string& title, const std::vector<std::string>& choices);
  /// Shows paths such as "Chapter 1/Scene 2" as folders. The callback gets the index of each path that is chosen.
  static void OpenTree(const TextMarker& title, const std::vector<std::string>& paths,
                       std::function<void(int)> callback);
  /// Asks before an action that deletes something. "No" is selected at first.
  static void Ask(const TextMarker& question, std::function<void()> action);

  static void Show(bool isShown);
  static void Disable();  // for the rest of this run
  static void Flip(const Ref<Object>& object) { object->SetActive(!object->IsActive()); }
  void Close();     // closes the top list; if it is the only one, hides the menu
  void CloseAll();  // closes all lists but the first
  void Hide();

 private:
  struct Option {
    std::string Title;
    std::vector<ViewItem> Items;
    bool HasHistory = false;
    Vector2 Offset{};                // how far the list was scrolled when another one was opened on top of it
    std::optional<size_t> Chosen{};  // the item that opened the other list
  };
  using Node = std::shared_ptr<const Item>;

  void OnCreate() override;
  void Update() override;
  void LateUpdate() override;

  void OpenFolder(const Node& node);
  void RunEntry(const Node& entry);
  void RunAllNamed(const std::string& title);
  void RunShortcuts();
  bool HasAction(const std::string& action) const { return listener_->contains(action); }
  void RunAction(const std::string& action);
  std::string MakeMenuName(const Item& item) const;

  void Push(Option option);
  void Redraw();
  void AddHistory(const Option& option);
  Object& AddRow(const ViewItem& item, size_t index);
  ViewItem& GetItem(const Object& row, ItemType type) const;
  void ChangeValue(const Object& box, int value);

  void ShowPanel();
  void HideWhileCovered();
  void GoBack();

  std::vector<std::shared_ptr<Option>> menuStack_;  // the rows of the last menu are shown
  Node debugMenu_;                                  // the root of the last tree
  std::shared_ptr<const Actions> listener_;
  Ref<Object> focus_;  // the row at which the focus starts
  bool mustScroll_ = false;
  ScreenLocker::BackKeyHandler backKey_;
};

}  // namespace Kas
