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

/// The developers' menu: lists over every screen, each on top of the one that it came from. It knows nothing of the
/// game: whoever opens a tree brings the actions that its entries name.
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
  FIELD(Ref<Object>, Content);  // of the list
  FIELD(Ref<PoolBehaviour>, ButtonPool);
  FIELD(Ref<PoolBehaviour>, SeparatorPool);
  FIELD(Ref<PoolBehaviour>, ValueBoxPool);
  FIELD(Ref<PoolBehaviour>, SelectBoxPool);
  FIELD(Ref<Label>, Log);  // what screens log of their modes
  FIELD(Ref<Object>, FrameRate);

  SETTING(bool, EnableShortcutKey, true);

  METHOD(OnShowButtonClick);
  METHOD(OnHideButtonClick);
  METHOD(OnBackButtonClick);
  METHOD(OnActButtonClick);  // the core's confirm
  METHOD(OnButtonClick, Object& button);
  METHOD(OnArrowClick, Object& arrow);  // its id is the step
  METHOD(OnEndEditValue, Object& box);
  METHOD(OnSelectBoxTextClick, Object& box);

  /// A tree, with what was last run above its entries. Its shortcut keys work from now on.
  static void Open(Item menu, Actions listener, bool clear);
  static void Open(std::string title, std::vector<ViewItem> items, bool hasHistory = false);
  /// Resolved with the index of the first choice.
  static Promise<int> OpenAndSelect(const std::string& title, const std::vector<std::string>& choices);
  /// Paths such as "Chapter 1/Scene 2", as folders. Gets the index of each path that is chosen.
  static void OpenTree(const TextMarker& title, const std::vector<std::string>& paths,
                       std::function<void(int)> callback);
  /// Before anything that deletes: keys begin at "no".
  static void Ask(const TextMarker& question, std::function<void()> action);

  static void Show(bool isShown);
  static void Disable();  // for the rest of this run
  static void Flip(const Ref<Object>& object) { object->SetActive(!object->IsActive()); }
  void Close();     // one level; the first one only hides
  void CloseAll();  // down to the first one
  void Hide();

 private:
  struct Option {
    std::string Title;
    std::vector<ViewItem> Items;
    bool HasHistory = false;
    Vector2 Offset{};                // of the list, when another one was opened above it
    std::optional<size_t> Chosen{};  // the item that did so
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
  void GiveWay();
  void GoBack();

  std::vector<std::shared_ptr<Option>> menuStack_;  // the last one's rows are shown
  Node debugMenu_;                                  // the root of the last tree
  std::shared_ptr<const Actions> listener_;
  Ref<Object> focus_;  // the row where keys begin
  bool isNew_ = false;
  ScreenLocker::BackKeyHandler backKey_;
};

}  // namespace Kas
