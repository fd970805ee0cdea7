#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "engine/ui/CanvasGroup.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game/UpdateFrame.h"
#include "tests/engine/ui/UiTest.h"
#include "ui/KaCursor.h"
#include "ui/widgets/ChoiceButton.h"
#include "ui/widgets/ImageWidgets.h"
#include "ui/widgets/PoolBehaviour.h"
#include "ui/widgets/ScrollListBehaviour.h"
#include "ui/widgets/ScrollingText.h"
#include "ui/widgets/StaysChosen.h"
#include "ui/widgets/UiButtonViewOffController.h"

namespace Kas {

class WidgetsTest : public UiTest {
 protected:
  Object& root = Scene::GetRoot().AddChild("Root");
  PoolBehaviour& MakePool() {
    auto& row = root.AddChild("Row");
    row.Add<Rect>().Size = {400, 100};
    row.Add<Button>();
    return row.Add<PoolBehaviour>();
  }
};

TEST_F(WidgetsTest, APoolHandsOutTheLatestFirst) {
  auto& pool = MakePool();
  EXPECT_FALSE(pool.GetObject().IsActive());
  auto &first = pool.Create(), &second = pool.Create();
  EXPECT_TRUE(first.IsActiveInScene());
  EXPECT_EQ(first.GetParent(), Ref<Object>(root));
  pool.ReleaseAll();
  EXPECT_FALSE(first.IsActiveInScene());
  EXPECT_EQ(&pool.Create(), &second);
  EXPECT_EQ(&pool.Create(), &first);
  EXPECT_NE(&pool.Create(), &first);
}

TEST_F(WidgetsTest, KeysChooseWhatTheyReachAndOpenItByAPress) {
  std::string events;
  auto& list = Add<CanvasGroup>(root, {}, {400, 400});
  std::vector<Ref<StaysChosen>> rows;
  for (int i = 0; i < 3; ++i) {
    auto& object = Add<Button>(list.GetObject(), {0, float(100 - i * 100)}, {400, 90}).GetObject();
    rows.push_back(object.Add<StaysChosen>());
    auto& mark = object.AddChild("Mark");
    mark.SetActive(i == 0);
    rows[size_t(i)]->Mark = mark;
    rows[size_t(i)]->Chosen.Add([&events, &rows, i] {
      events += fmt::format("{} ", i);
      for (auto& row : rows) row->Mark->SetActive(row == rows[size_t(i)]);
    });
    rows[size_t(i)]->Opened.Add([&events, i] { events += fmt::format("!{} ", i); });
  }
  Tap({0, 0});
  Tap({0, 0});
  EXPECT_EQ(std::exchange(events, ""), "1 1 ") << "a tap only chooses a row";
  EventSystem::Highlight(rows[1]->GetObject());
  for (int i = 0; i < 2; ++i) EventSystem::SendSubmit();
  EventSystem::SendMove({0, -1});
  EventSystem::SendSubmit();
  EXPECT_EQ(std::exchange(events, ""), "!1 !1 2 !2 ");

  list.Interactable = false;
  EventSystem::Select(rows[0]->GetObject());
  Step(100);
  EXPECT_EQ(events, "") << "nothing is chosen while the page takes no input";
  list.Interactable = true;
  Step(100);
  EXPECT_EQ(events, "0 ");
}

TEST_F(WidgetsTest, TheCursorGlidesToWhateverIsChosen) {
  auto& object = root.AddChild("Cursor");
  object.Add<Rect>();
  auto& cursor = object.Add<KaCursor>();
  auto& place = root.AddChild("Place");
  place.Add<Rect>().Position = {300, -40};
  place.Get<Rect>()->Size = {90, 60};
  auto& bare = place.AddChild("Bare");
  for (auto* target : {&bare, &place}) {
    cursor.GetRect().SetWorldPosition({});
    cursor.Move(*target, 0.2);
    Step(30);
    EXPECT_EQ(cursor.GetRect().GetWorldPosition(), (Vector2{300, -40}));
    EXPECT_EQ(cursor.GetRect().GetFullSize(), target == &place ? Vector2(90, 60) : Vector2());
  }
}

class NumberList : public Component, public ScrollListBehaviour::IScrollListOwner {
 public:
  Ref<PoolBehaviour> Pool;
  int Made = 0;
  Object& CreateItem(const ScrollListBehaviour::ScrollItem& item) override {
    ++Made;
    auto& row = Pool->Create();
    row.Name = "Item:" + std::to_string(std::any_cast<int>(item.Data));
    return row;
  }
  void DeleteItem(const ScrollListBehaviour::ScrollItem& item) override { Pool->Release(*item.Obj); }
};
REGISTER(NumberList);

TEST_F(WidgetsTest, AListMakesOnlyTheVisibleRows) {
  auto& view = Add<ScrollView>(root, {}, {400, 300});
  auto& content = view.GetObject().AddChild("Content").Add<Rect>();
  content.AnchorMin = {0, 1};
  content.AnchorMax = {1, 1};
  content.Pivot = {0.5f, 1};
  view.Content = content;
  auto& owner = root.Add<NumberList>();
  owner.Pool = MakePool();
  auto& list = Scene::GetRoot().AddChild("List").Add<ScrollListBehaviour>();
  list.Owner = root;
  list.ScrollView = view;
  list.ItemHeight = 100;
  list.Created();  // now that it has an owner

  std::vector<int> numbers(50);
  for (int i = 0; i < 50; ++i) numbers[size_t(i)] = i;
  list.SetItems(numbers);
  Step(2);
  EXPECT_EQ(owner.Made, 3);
  EXPECT_EQ(content.GetFullSize().Y, 5000);
  EXPECT_EQ(list.GetItemPosition(2), Vector2(0, -250));

  view.SetOffset({0, 1000});
  Step();
  EXPECT_EQ(owner.Made, 6);
  EXPECT_TRUE(list.GetItems()[10].Obj);
  EXPECT_FALSE(list.GetItems()[0].Obj);

  // Keys go from row to row as long as there is a row beyond the edge.
  EventSystem::OpenPage(Scene::GetRoot());
  list.Margin = 24;
  list.ItemExtent = 124;
  list.SetItems(numbers);
  view.SetOffset({0, 0});
  Step();
  for (int i = 0; i < 9; ++i) {
    Press(Key::Down);
    Step(30);
  }
  EXPECT_EQ(EventSystem::GetSelected()->Name, "Item:8");
}

TEST_F(WidgetsTest, ATextScrollsOnAndOn) {
  auto& rect = root.AddChild("Text").Add<Rect>();
  rect.Size = {100, 20};
  rect.Position = {0, 7};
  auto& text = rect.GetObject().Add<ScrollingText>();
  text.Direction = ScrollingText::ScrollDirection::Left;
  text.Speed = 0.5f;
  for (float x : {-50, -100, 0, -50}) {
    Step();
    EXPECT_EQ(rect.Position, Vector2(x, 7));
  }
}

TEST_F(WidgetsTest, LongAnswersAreCut) {
  root.AddChild("Button").Add<Button>();
  auto& choice = root.Add<ChoiceButton>();
  choice.Text = root.AddChild("Text").Add<Label>();
  struct Case {
    Master::LangType Lang;
    const char *Text, *Shown;
  };
  const Case cases[] = {{Master::LangType::En, "seventeen letters", "seventeen letters"},
                        {Master::LangType::En, "eighteen letters!!", "eighteen letters!…"},
                        {Master::LangType::Ja, "一二三四五六七八", "一二三四五六七八"},
                        {Master::LangType::Ja, "一二三四五六七八九", "一二三四五六七八…"},
                        {Master::LangType::Ja, "一二三四五六七𠮷九", "一二三四五六七…"}};  // 𠮷 counts twice
  for (auto& [lang, text, shown] : cases) {
    Set(GameSetting::Lang, lang);
    choice.SetText("choice:1", text, false);
    EXPECT_EQ(choice.Text->Text, shown);
  }
}

TEST_F(WidgetsTest, APictureReachesItsParentsNearerEdges) {
  auto& frame = root.AddChild("Frame").Add<Rect>();
  auto& picture = frame.GetObject().AddChild("Picture").Add<Image>();
  picture.GetObject().Add<Rect>();
  auto& fit = picture.GetObject().Add<ImageFit>();
  for (auto [size, parent, fitted] : {std::tuple(Vector2(1920, 1080), Vector2(1000, 1000), Vector2(1000, 562.5f)),
                                      {{1000, 1}, {500, 500}, {500, 0.5f}},
                                      {{3, 4}, {90, 40}, {30, 40}},
                                      {{3, 4}, {-1, 40}, {0, 0}}}) {
    auto sprite = std::make_shared<Sprite>();
    sprite->Rectangle = {0, 0, size.X, size.Y};
    picture.Sprite = Asset<Sprite>(std::move(sprite));
    frame.SetFullSize(parent);
    fit.Fit();
    EXPECT_NEAR(fit.GetRect().GetFullSize().X, fitted.X, 0.01f);
    EXPECT_NEAR(fit.GetRect().GetFullSize().Y, fitted.Y, 0.01f);
  }
}

TEST_F(WidgetsTest, NumbersHideOnlyLeadingZeros) {
  auto& number = root.Add<ImageNumber>();
  number.HideZero = true;
  for (int i = 0; i < 10; ++i) {
    auto sprite = std::make_shared<Sprite>();
    sprite->Name = std::to_string(i);
    number.NumberImages.emplace_back(std::move(sprite));
  }
  for (int i = 0; i < 4; ++i) number.Images.push_back(root.AddChild("Digit").Add<Image>());
  for (auto& [value, shown] : {std::pair{105, "105"}, {7, "7"}, {0, "0"}, {17358, "7358"}}) {
    number.SetImageNumberAll(value);
    std::string digits;
    for (auto& image : number.Images)
      if (image->GetObject().IsActive()) digits = image->Sprite->Name + digits;
    EXPECT_EQ(digits, shown);
  }
}

TEST_F(WidgetsTest, AButtonsPictureIsHiddenWithTheMessageWindow) {
  Set(GameSetting::IsKa1, true);
  auto& image = root.Add<Image>();
  root.Add<UiButtonViewOffController>();
  for (bool isHidden : {true, false}) {
    auto frame = std::make_shared<Game::UpdateFrame>();
    frame->ScriptData.Status = {isHidden << Game::SCDATA_STATUS_WINDOW_OFF};
    CoreFrame::LastUpdateFrame = frame;
    Scene::Step(0.1);
    EXPECT_EQ(image.Color.A, isHidden ? 0 : 1);
  }
}

}  // namespace Kas
