#include "screens/pocketbook/BookLog.h"

#include <cmath>

#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "engine/ui/UiSpace.h"
#include "render/FontManager.h"
#include "screens/pocketbook/BookList.h"
#include "ui/FoldsUpright.h"

namespace Kas {

REGISTER(LogInfoParam);
REGISTER(BookLog);

// ---- a row

void LogInfoParam::SetInfo(const LogLine& line) {
  Text->SetActive(line.Kind == LogLine::Text);
  Name->SetActive(line.Kind == LogLine::Name);
  Font->ReleaseAll();
  if (line.Kind != LogLine::Text) return ShowName(line);
  for (auto& word : Split(line)) AddWord(word);
}

std::vector<LogInfoParam::Word> LogInfoParam::Split(const LogLine& line) {
  std::vector<Word> words;
  std::vector<int32_t> codes;
  auto& letters = line.Letters;
  for (size_t i = 0; i < letters.size(); ++i) {
    auto isBlank = [&](size_t at) { return letters[at].Code == ' ' || letters[at].Code == 0x3000; };
    codes.push_back(letters[i].Code);
    bool goesOn = i + 1 < letters.size() && letters[i + 1].Type == letters[i].Type && !isBlank(i) && !isBlank(i + 1);
    if (goesOn) continue;
    words.push_back({AppUtil::UnicodeToString(codes), letters[i].Type, isBlank(i)});
    codes.clear();
  }
  return words;
}

float LogInfoParam::GetWidth(const LogLine& line) const {
  auto& label = *Font->GetObject().Get<Label>();
  float width = -Text->Get<Rect>()->Size.X;
  for (auto& word : Split(line)) width += word.IsBlank ? GetBlankWidth() : label.GetWidth(word.Text);
  return width;
}

float LogInfoParam::GetBlankWidth() const {
  return GameSetting::Lang == Master::LangType::En ? BlankWidthEn : BlankWidth;
}

void LogInfoParam::AddWord(const Word& word) {
  auto& label = *Font->Create().Get<Label>();
  label.Text = word.Text;
  auto& fonts = *FontManager::Instance;
  int type = word.Type;
  if (type >= 0 && size_t(type) < std::min(fonts.FontType.size(), fonts.FontTypeForFontLook.size())) {
    auto& look = fonts.FontType[size_t(type)];
    constexpr float size = 0.15625f;
    fonts.FontDecoration(label, look, fonts.FontTypeForFontLook[size_t(type)], label.Text, size, 1);
    label.OutlineWidth = FontManager::GetFontOutlineWidth(look.Waku);
    label.OutlineColor = FontManager::MakeFontOutlineColor(look.BCol, 1);
  }
  label.GetRect().SetFullWidth(word.IsBlank ? GetBlankWidth() : label.GetPreferredWidth());
}

void LogInfoParam::ShowName(const LogLine& line) {
  static constexpr Color colors[] = {{1, 190 / 255.f, 0, 1}, {0, 170 / 255.f, 1, 1},         {1, 190 / 255.f, 0, 1},
                                     {0, 170 / 255.f, 1, 1}, {150 / 255.f, 1, 5 / 255.f, 1}, {0, 0, 0, 1}};
  NameImage->Show(line.Chara);
  if (line.Color >= 0 && size_t(line.Color) < std::size(colors)) NameImage->Image->Color = colors[line.Color];
  if (Portrait) ShowPicture(*Portrait, Portraits, line.Chara);
  if (Newest) Newest->SetActive(line.IsNewest);
}

// ---- the list

Object& BookLog::CreateItem(const ScrollListBehaviour::ScrollItem& item) {
  auto& row = BaseLogItem->Create();
  row.Get<Rect>()->SetFullWidth(LogScrollView->GetRect().GetFullSize().X);
  row.Get<LogInfoParam>()->SetInfo(std::any_cast<const LogLine&>(item.Data));
  return row;
}
void BookLog::DeleteItem(const ScrollListBehaviour::ScrollItem& item) { BaseLogItem->Release(*item.Obj); }

float BookLog::FindWidest(const std::vector<LogLine>& lines) const {
  auto& item = *BaseLogItem->GetObject().Get<LogInfoParam>();
  float widest = 1;
  for (auto& line : lines) widest = std::max(widest, item.GetWidth(line));
  return widest;
}

/// On a screen held upright, as far as the lines have room beside them.
void BookLog::Grow() {
  auto& view = LogScrollView->GetRect();
  if (!size_) size_ = view.Size, position_ = view.Position;
  screen_ = UiSpace::GetScreenSize();
  auto size = *size_;
  if (auto sheet = GetObject().GetAbove<FoldsUpright>()) size.Y += sheet->GetMoreHeight();
  float largest = std::clamp(size.X / widest_, 1.f, UiSpace::GetGainOfTurning());
  float row = float(ScrollList->ItemHeight), rows = std::ceil(size.Y / (row * largest) - 0.01f);
  float scale = size.Y / (row * rows);  // the first line isn't cut
  view.Scale = {scale, scale};
  view.Size = size * (1 / scale);
  view.Position.X = position_->X - SpeakersAt * (scale - 1);
}

/// The screen may be turned meanwhile.
void BookLog::Update() {
  if (!size_ || screen_ == UiSpace::GetScreenSize()) return;
  Grow();
  ScrollList->RedrawAll();
}

/// The list is as long as its rows from the next frame on.
Task BookLog::ShowEnd() {
  co_await NextFrame();
  LogScrollView->SetPart({0, 0});
}

}  // namespace Kas
