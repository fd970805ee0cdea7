#pragma once

#include <algorithm>
#include <span>

#include "screens/parts/PersonName.h"
#include "ui/widgets/PoolBehaviour.h"
#include "ui/widgets/ScrollListBehaviour.h"

namespace Kas {

/// An entry of the core's log: a line of text, or the name of the person who says the next lines.
struct LogLine {
  struct Letter {
    int32_t Code;  // a UTF-16 unit
    int Type;      // index of one of the core's font types
  };
  enum { Text, Name };
  int Kind = Text;
  std::vector<Letter> Letters{};
  int Color = 0;  // index of the name's colour
  int Chara = 0;
  bool IsNewest = false;  // whether it is the last name in the log
};

/// A row of the log.
class LogInfoParam : public Component {
 public:
  FIELD(Ref<Object>, Text);         // places its words side by side
  FIELD(Ref<PoolBehaviour>, Font);  // creates a label for each word
  FIELD(Ref<Object>, Name);
  FIELD(Ref<Object>, LightBackground);  // behind a dark name
  FIELD(Ref<PersonName>, NameImage);
  FIELD(Ref<Image>, Portrait, None);
  FIELD(std::string, Portraits, "");
  FIELD(Ref<Object>, Newest, None);  // marks who spoke last
  FIELD(float, BlankWidth, 40);
  FIELD(float, BlankWidthEn, 20);
  FIELD(Color, Ink);  // outlines glyphs that would be too pale on the paper

  void SetInfo(const LogLine& line);

 private:
  void ShowName(const LogLine& line);
  void AddWord(std::span<const int32_t> codes, int type, bool isBlank);
};

/// The log of everything that was said. It opens at its end. Both titles' handbooks use it.
class BookLog : public Component, public ScrollListBehaviour::IScrollListOwner {
 public:
  FIELD(Ref<PoolBehaviour>, BaseLogItem);
  FIELD(Ref<ScrollView>, LogScrollView);
  FIELD(Ref<ScrollListBehaviour>, ScrollList);  // names this object as its owner

  /// Shows the lines from either title's message.
  template <class Infos>
  void SetLines(const Infos& infos) {
    std::vector<LogLine> lines;
    for (auto& info : infos) {
      auto& line = lines.emplace_back(LogLine{.Kind = info.Kind, .Color = info.Color, .Chara = info.Chara});
      for (auto& letter : info.Fonts)
        if (letter.Code >= 0 && letter.Code <= 0xFFFF) line.Letters.push_back({letter.Code, letter.Type});
    }
    auto newest = std::find_if(lines.rbegin(), lines.rend(), [](auto& line) { return line.Kind == LogLine::Name; });
    if (newest != lines.rend()) newest->IsNewest = true;
    ScrollList->SetItems(lines);
    Run(ShowEnd());
  }

  void Enabled() override { Run(ShowEnd()); }
  Object& CreateItem(const ScrollListBehaviour::ScrollItem& item) override;
  void DeleteItem(const ScrollListBehaviour::ScrollItem& item) override;

 private:
  Task ShowEnd();
};

}  // namespace Kas
