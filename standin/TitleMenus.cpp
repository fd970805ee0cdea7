#include "standin/TitleMenus.h"

#include <fmt/format.h>

#include <algorithm>

#include "standin/games/MiniGame.h"

namespace Kas::Standin {

TitleMenus::TitleMenus(Menus& menus)
    : menus_(menus), session_(menus.GetSession()), frames_(session_.Frames), state_(session_.Frames.State) {}

std::vector<size_t> TitleMenus::GetParts(int chapter) const {
  std::vector<size_t> parts;
  auto& lines = session_.Script.Lines;
  for (size_t i = 0; i < lines.size(); ++i)
    if (lines[i].Command == "chapter" && lines[i].GetNumber(0, 0) == float(chapter) &&
        session_.Kept.Get(fmt::format("reached {} {}", chapter, lines[i].Get(1))))
      parts.push_back(i);
  return parts;
}

void TitleMenus::Begin(int chapter, int part) {
  auto parts = GetParts(chapter);
  menus_.LeaveTitle();
  throw Turn{parts.empty() ? 0 : parts[size_t(std::clamp(part, 1, int(parts.size()))) - 1]};
}

void TitleMenus::Play(std::string_view page) {
  auto* line = session_.Script.FindNamed("open", page);
  if (line) MiniGame::Create(menus_, *line)->Play();
}

}  // namespace Kas::Standin
