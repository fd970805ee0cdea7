#include "screens/pocketbook/BookLog.h"

#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "render/FontManager.h"

namespace Kas {

REGISTER(LogInfoParam);
REGISTER(BookLog);

// ---- a row

/// Most of the core's colours are pale, since they are meant for a dark background.
static bool IsPale(const Color& color) { return color.A * (3 - color.R - color.G - color.B) < 1.5f; }

void LogInfoParam::SetInfo(const LogLine& line) {
  Text->SetActive(line.Kind == LogLine::Text);
  Name->SetActive(line.Kind == LogLine::Name);
  Font->DestroyAll();
  if (line.Kind != LogLine::Text) return ShowName(line);
  std::vector<int32_t> word;
  auto& letters = line.Letters;
  for (size_t i = 0; i < letters.size(); ++i) {
    auto isBlank = [&](size_t at) { return letters[at].Code == ' ' || letters[at].Code == 0x3000; };
    word.push_back(letters[i].Code);
    bool goesOn = i + 1 < letters.size() && letters[i + 1].Type == letters[i].Type && !isBlank(i) && !isBlank(i + 1);
    if (goesOn) continue;
    AddWord(word, letters[i].Type, isBlank(i));
    word.clear();
  }
}

void LogInfoParam::AddWord(std::span<const int32_t> codes, int type, bool isBlank) {
  auto& label = *Font->Create().Get<Label>();
  label.Text = AppUtil::UnicodeToString(codes);
  auto& fonts = *FontManager::Instance;
  if (type >= 0 && size_t(type) < std::min(fonts.FontType.size(), fonts.FontTypeForFontLook.size())) {
    auto& look = fonts.FontType[size_t(type)];
    constexpr float size = 0.15625f;
    fonts.FontDecoration(label, look, fonts.FontTypeForFontLook[size_t(type)], label.Text, size, 1);
    label.OutlineWidth = FontManager::GetFontOutlineWidth(look.Waku);
    label.OutlineColor = FontManager::MakeFontOutlineColor(look.BCol, 1);
    if (IsPale(label.Color) && (label.OutlineWidth == 0 || IsPale(label.OutlineColor))) {
      label.OutlineWidth = FontManager::PaperOutlineWidth;
      label.OutlineColor = Ink;
    }
  }
  float blankWidth = GameSetting::Lang == Master::LangType::En ? BlankWidthEn : BlankWidth;
  label.GetRect().SetFullWidth(isBlank ? blankWidth : label.GetPreferredWidth());
}

void LogInfoParam::ShowName(const LogLine& line) {
  static constexpr Color colors[] = {{1, 190 / 255.f, 0, 1}, {0, 170 / 255.f, 1, 1},         {1, 190 / 255.f, 0, 1},
                                     {0, 170 / 255.f, 1, 1}, {150 / 255.f, 1, 5 / 255.f, 1}, {0, 0, 0, 1}};
  NameImage->Show(line.Chara);
  auto& color = NameImage->Image->Color;
  if (line.Color >= 0 && size_t(line.Color) < std::size(colors)) color = colors[line.Color];
  LightBackground->SetActive(!IsPale(color));
  if (Portrait) ShowPicture(*Portrait, Portraits, line.Chara);
  if (Newest) Newest->SetActive(line.IsNewest);
}

// ---- the list

Object& BookLog::CreateItem(const ScrollListBehaviour::ScrollItem& item) {
  auto& row = BaseLogItem->Create();
  row.Get<LogInfoParam>()->SetInfo(std::any_cast<const LogLine&>(item.Data));
  return row;
}
void BookLog::DeleteItem(const ScrollListBehaviour::ScrollItem& item) { BaseLogItem->Release(*item.Obj); }

/// The list gets the length of its rows only in the next frame.
Task BookLog::ShowEnd() {
  co_await NextFrame();
  LogScrollView->SetFraction({0, 0});
}

}  // namespace Kas
