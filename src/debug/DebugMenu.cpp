#include "debug/DebugMenu.h"

#include <algorithm>

#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Util.h"
#include "debug/HistoryInfo.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EventSystem.h"
#include "input/Hid.h"
#include "input/VirtualInputManager.h"
#include "ui/DebugLog.h"

namespace Kas {

REGISTER(DebugMenu);

using ViewItem = DebugMenu::ViewItem;

ViewItem ViewItem::Button(std::string title, Callback onClick) {
  return {.Title = std::move(title), .OnClick = std::move(onClick)};
}
ViewItem ViewItem::ValueBox(std::string title, int value, int min, int max, Callback onClick) {
  return {.Type = ItemType::ValueBox,
          .Title = std::move(title),
          .OnClick = std::move(onClick),
          .Value = value,
          .Min = min,
          .Max = max};
}
ViewItem ViewItem::SelectBox(std::string title, std::string value, std::vector<std::string> choices, Callback onClick) {
  return {.Type = ItemType::SelectBox,
          .Title = std::move(title),
          .OnClick = std::move(onClick),
          .StringValue = std::move(value),
          .StringChoices = std::move(choices)};
}

void DebugMenu::OnCreate() {
  MonoSingleton::OnCreate();
  MenuPanel->SetActive(false);
}

// ---- A tree of entries

void DebugMenu::Open(Item menu, Actions listener, bool clear) {
  if (!HasInstance()) return;
  auto& self = *Instance;
  if (clear) self.menuStack_.clear();
  self.debugMenu_ = std::make_shared<const Item>(std::move(menu));
  self.listener_ = std::make_shared<const Actions>(std::move(listener));
  self.OpenFolder(self.debugMenu_);
}

void DebugMenu::OpenFolder(const Node& node) {
  std::vector<ViewItem> items;
  if (node == debugMenu_) {
    for (auto& item : HistoryInfo::Load(node->Name))
      items.push_back(ViewItem::Button(item.Title, [this](ViewItem& row) { RunAllNamed(row.Title); }));
    items.push_back(ViewItem::Button("----", nullptr));
  }
  for (auto& child : node->Children) {
    Node entry(node, &child);
    items.push_back(ViewItem::Button(MakeMenuName(child), [this, entry](ViewItem&) { RunEntry(entry); }));
  }
  Open(node->Name, std::move(items));
}

std::string DebugMenu::MakeMenuName(const Item& item) const {
  auto name = item.Name, key = item.Shortcut;
  if (auto at = key.find("Alpha"); at != key.npos) key.erase(at, 5);
  if (!key.empty()) name += "[" + key + "]";
  if (!item.Action.empty() && !HasAction(item.Action)) name += Marker::D("(未実装)").Text();
  return name;
}

void DebugMenu::RunEntry(const Node& entry) {
  if (!entry->Children.empty()) return OpenFolder(entry);
  if (!HasAction(entry->Action)) return;
  HistoryInfo::Save(debugMenu_->Name, entry->Name);
  RunAction(entry->Action);
}

/// Calls a function for each entry of a tree, and for a folder before its entries.
template <class Call>
static void ForEachEntry(const DebugMenu::Item& item, const Call& call) {
  call(item);
  for (auto& child : item.Children) ForEachEntry(child, call);
}

void DebugMenu::RunAllNamed(const std::string& title) {
  auto menu = debugMenu_;  // an action may open another tree
  ForEachEntry(*menu, [&](const Item& item) {
    if (item.Name != title || !HasAction(item.Action)) return;
    Log::Info("{}", item.Action);
    HistoryInfo::Save(menu->Name, item.Name);
    RunAction(item.Action);
  });
}

void DebugMenu::RunAction(const std::string& action) {
  auto listener = listener_;  // the action may replace it
  if (auto found = listener->find(action); found != listener->end()) Scene::Guard(*this, action, found->second);
}

void DebugMenu::RunShortcuts() {
  static constexpr auto keys = [] {
    std::array<std::pair<Key, int>, 22> all{};
    for (int i = 0; i < 12; ++i) all[size_t(i)] = {Key(int(Key::F1) + i), i + 1};
    for (int i = 0; i < 10; ++i) all[size_t(12 + i)] = {Key(int(Key::D0) + (i + 1) % 10), (i + 1) % 10};
    return all;
  }();
  auto menu = debugMenu_;
  if (!EnableShortcutKey || !menu) return;
  for (auto [key, number] : keys) {
    if (!Input::Now().IsPressed(key) || !Hid::IsKeyHeld(key)) continue;
    auto name = fmt::format("{}{}", key < Key::F1 ? "Alpha" : "F", number);
    ForEachEntry(*menu, [&](const Item& item) {
      if (item.Shortcut != name) return;
      Log::Info("{}", Marker::D("ショートカット実行 {0}").Format({item.Name}).Text());
      RunAction(item.Action);
    });
  }
}

// ---- Lists

void DebugMenu::Open(std::string title, std::vector<ViewItem> items, bool hasHistory) {
  if (HasInstance()) Instance->Push({.Title = std::move(title), .Items = std::move(items), .HasHistory = hasHistory});
}

Promise<int> DebugMenu::OpenAndSelect(const std::string& title, const std::vector<std::string>& choices) {
  constexpr size_t longList = 10;
  Promise<int> chosen;
  std::vector<ViewItem> items;
  for (auto& choice : choices)
    items.push_back(ViewItem::Button(choice, [chosen, i = int(items.size())](ViewItem&) { chosen.Resolve(i); }));
  Open(title, std::move(items), choices.size() > longList);
  return chosen;
}

namespace {
struct MenuNode {
  int Index = 0;
  std::string Name;
  std::vector<std::shared_ptr<MenuNode>> Children{};
  bool IsLeaf = false;
};
}  // namespace

static std::shared_ptr<const MenuNode> ParsePaths(const std::string& title, const std::vector<std::string>& paths) {
  auto root = std::make_shared<MenuNode>(MenuNode{0, title});
  for (int i = 0; i < int(paths.size()); ++i) {
    auto node = root;
    auto parts = Split(paths[size_t(i)], '/');
    for (size_t k = 0; k < parts.size(); ++k) {
      bool isLeaf = k + 1 == parts.size();
      auto& list = node->Children;
      auto found = std::find_if(list.begin(), list.end(), [&](auto& child) { return child->Name == parts[k]; });
      if (isLeaf || found == list.end() || (*found)->IsLeaf)
        found = list.insert(list.end(), std::make_shared<MenuNode>(MenuNode{i, std::string(parts[k]), {}, isLeaf}));
      node = *found;
    }
  }
  return root;
}

static void ShowNode(const std::shared_ptr<const MenuNode>& node, const std::function<void(int)>& callback) {
  std::vector<ViewItem> items;
  for (auto& child : node->Children)
    items.push_back(ViewItem::Button(child->Name, [child, callback](ViewItem&) {
      if (child->IsLeaf) callback(child->Index);
      else ShowNode(child, callback);
    }));
  DebugMenu::Open(node->Name, std::move(items));
}

void DebugMenu::OpenTree(const TextMarker& title, const std::vector<std::string>& paths,
                         std::function<void(int)> callback) {
  ShowNode(ParsePaths(title.Text(), paths), callback);
}

void DebugMenu::Ask(const TextMarker& question, std::function<void()> action) {
  if (!HasInstance()) return;
  Open(question.Text(), {ViewItem::Button(Marker::T("いいえ").Text(), [](ViewItem&) { Instance->Close(); }),
                         ViewItem::Button(Marker::T("はい").Text(), [action](ViewItem&) {
                           Instance->Close();
                           action();
                         })});
  Instance->ShowPanel();  // it may be hidden, since shortcuts can ask, too
}

void DebugMenu::Push(Option option) {
  if (!menuStack_.empty() && !mustScroll_) menuStack_.back()->Offset = List->GetOffset();
  menuStack_.push_back(std::make_shared<Option>(std::move(option)));
  Redraw();
}

void DebugMenu::Close() {
  if (menuStack_.size() < 2) return Hide();
  menuStack_.pop_back();
  Redraw();
}

void DebugMenu::CloseAll() {
  while (menuStack_.size() > 1) Close();
}

void DebugMenu::Redraw() {
  for (auto& pool : {ButtonPool, SeparatorPool, ValueBoxPool, SelectBoxPool}) pool->ReleaseAll();
  auto& option = *menuStack_.back();
  TitleText->Text = option.Title;
  BackButton->SetActive(menuStack_.size() >= 2);
  mustScroll_ = true;
  focus_ = None;
  if (option.HasHistory) AddHistory(option);
  for (size_t i = 0; i < option.Items.size(); ++i)
    if (auto& row = AddRow(option.Items[i], i); option.Chosen == i) focus_ = row;
  if (MenuPanel->IsActive()) EventSystem::MoveFocus(focus_);
}

void DebugMenu::AddHistory(const Option& option) {
  auto addSeparator = [this](const char* text) {
    SeparatorPool->Create(*Content).GetDescendant("Text").Get<Label>()->Text = Marker::D(text).Text();
  };
  auto history = HistoryInfo::Load(option.Title);
  addSeparator("ヒストリー");
  for (size_t i = 0; i < option.Items.size(); ++i) {
    auto isSame = [&](auto& item) { return item.Title == option.Items[i].Title; };
    if (std::any_of(history.begin(), history.end(), isSame))
      AddRow(option.Items[i], i).GetDescendant("Text").Get<Label>()->Color = {0, 0, 0.3f, 1};
  }
  addSeparator("メニュー");
}

Object& DebugMenu::AddRow(const ViewItem& item, size_t index) {
  auto add = [&](PoolBehaviour& pool, const char* kind, const char* title) -> Object& {
    auto& row = pool.Create(*Content);
    row.Name = fmt::format("{}:{}", kind, index);
    row.GetDescendant(title).Get<Label>()->Text = item.Title;
    return row;
  };
  if (item.Type == ItemType::ValueBox) {
    auto& row = add(*ValueBoxPool, "ValueBox", "TitleText");
    row.GetDescendant("Value").Get<InputField>()->Text = std::to_string(item.Value);
    return row;
  }
  if (item.Type == ItemType::SelectBox) {
    auto& row = add(*SelectBoxPool, "SelectBox", "TitleText");
    row.GetDescendant("ValueText").Get<Label>()->Text = item.StringValue;
    return row;
  }
  auto& row = add(*ButtonPool, "Button", "Text");
  row.GetDescendant("Text").Get<Label>()->Color = {0, 0, 0, 1};
  if (!focus_) focus_ = row;
  return row;
}

// ---- What the player does with them

void DebugMenu::OnButtonClick(Object& button) {
  auto option = menuStack_.back();  // the click may open another one
  option->Chosen = size_t(Util::GetId(button));
  auto& item = option->Items.at(*option->Chosen);
  if (option->HasHistory) HistoryInfo::Save(option->Title, item.Title);
  if (item.OnClick) item.OnClick(item);
  if (!EventSystem::IsNavigating()) EventSystem::Select(None);
}

DebugMenu::ViewItem& DebugMenu::GetItem(const Object& row, ItemType type) const {
  auto& item = menuStack_.back()->Items.at(size_t(Util::GetId(row)));
  if (item.Type != type) throw std::logic_error("invalid ItemType");
  return item;
}

void DebugMenu::ChangeValue(const Object& box, int value) {
  auto option = menuStack_.back();
  auto& item = GetItem(box, ItemType::ValueBox);
  item.Value = std::clamp(value, item.Min, item.Max);
  box.GetDescendant("Value").Get<InputField>()->Text = std::to_string(item.Value);
  if (item.OnClick) item.OnClick(item);
}

void DebugMenu::OnArrowClick(Object& arrow) {
  auto& box = *arrow.GetParent();
  ChangeValue(box, GetItem(box, ItemType::ValueBox).Value + Util::GetId(arrow));
}

void DebugMenu::OnEndEditValue(Object& box) {
  auto text = Trim(box.GetDescendant("Value").Get<InputField>()->Text);
  ChangeValue(box, ToNumber<int>(text).value_or(GetItem(box, ItemType::ValueBox).Value));
}

void DebugMenu::OnSelectBoxTextClick(Object& box) {
  auto option = menuStack_.back();  // keeps the item alive if its list is closed before the answer
  auto& item = GetItem(box, ItemType::SelectBox);
  option->Chosen = size_t(Util::GetId(box));
  OpenAndSelect(item.Title, item.StringChoices).Done([option, &item](int chosen) {
    item.Value = chosen;
    item.StringValue = item.StringChoices.at(size_t(chosen));  // visible once its list is shown again
    if (item.OnClick) item.OnClick(item);
  });
}

void DebugMenu::OnActButtonClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

// ---- The panel

void DebugMenu::Show(bool isShown) {
  if (!HasInstance()) return;
  if (!isShown) Instance->Hide();
  Instance->GetObject().SetActive(isShown);
}

void DebugMenu::Disable() {
  GameSetting::DebugMenuEnabled = false;
  Show(false);
}

void DebugMenu::OnShowButtonClick() { ShowPanel(); }
void DebugMenu::OnHideButtonClick() { Hide(); }
void DebugMenu::OnBackButtonClick() { Close(); }

void DebugMenu::ShowPanel() {
  if (!GameSetting::DebugMenuEnabled || MenuPanel->IsActive()) return;
  MenuPanel->SetActive(true);
  ShowButton->SetActive(false);
  EventSystem::OpenWindow(MenuPanel);
  EventSystem::MoveFocus(focus_);
}

void DebugMenu::Hide() {
  if (!MenuPanel->IsActive()) return;
  MenuPanel->SetActive(false);
  ShowButton->SetActive(true);
  if (backKey_) ScreenLocker::PopBackKeyHandler(std::exchange(backKey_, nullptr));
}

void DebugMenu::GoBack() {
  if (BackButton->IsActive()) Close();
  else Hide();
}

void DebugMenu::Update() {
  if (!GameSetting::DebugMenuEnabled) return;
  RunShortcuts();
  Log->Text = DebugLog::Text;
  bool isTabPressed = Input::Now().IsPressed(Key::Tab) && Hid::IsKeyHeld(Key::Tab);
  if (MenuPanel->IsActive()) {
    isTabPressed ? Hide() : HideWhileCovered();
  } else if (isTabPressed || Hid::DebugMenu()) {
    ShowPanel();
    EventSystem::Highlight(focus_);
  }
}

/// Scrolls a new list. This has to wait until its rows have their positions.
void DebugMenu::LateUpdate() {
  if (MenuPanel->IsActive() && std::exchange(mustScroll_, false)) List->SetOffset(menuStack_.back()->Offset);
}

/// Hides the menu while a window that was opened after it is open. Windows that were open before are behind it.
void DebugMenu::HideWhileCovered() {
  bool isCovered = !EventSystem::IsInScope(*MenuPanel);
  auto group = MenuPanel->Get<CanvasGroup>();
  group->Alpha = isCovered ? 0 : 1;
  group->BlocksPointers = !isCovered;
  if (isCovered) return;
  if (!ScreenLocker::HasInstance()) {
    if (VirtualInputManager::IsPressed(VirtualInputManager::UiButton::Back)) GoBack();
  } else if (!backKey_) {
    backKey_ = ScreenLocker::PushBackKeyHandler([this] { GoBack(); });
  }
}

}  // namespace Kas
