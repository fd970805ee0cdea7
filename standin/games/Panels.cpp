#include "standin/games/Panels.h"

#include <algorithm>
#include <cmath>

namespace Kas::Standin {

static bool Contains(Area area, Point point) {
  return point.X >= area.X && point.X < area.X + area.Width && point.Y >= area.Y && point.Y < area.Y + area.Height;
}

/// The tray is sorted by name, so that its order gives nothing away.
Panels::Panels(Menus& menus, const Line& line) : MiniGame(menus, line), aim_(session_) {
  for (auto& piece : line.Options) {
    bool isRight = piece.Arguments[0] == "right", isInPlace = piece.Arguments[0] == "say";
    for (auto picture : GetSubjects(piece)) {
      if (picture == "late" || picture == "lost") continue;
      if (isRight || isInPlace) panels_.push_back({std::string(picture), &piece, isRight});
      if (!isInPlace) patches_.emplace_back(picture);
    }
  }
  std::sort(patches_.begin(), patches_.end());
}

bool Panels::IsPlaced(int patch) const {
  for (size_t i = 0; i < panels_.size(); ++i)
    if (panels_[i].IsMissing && GetPlaced(i) == patch) return true;
  return false;
}

bool Panels::IsComplete() const {
  for (size_t i = 0; i < panels_.size(); ++i)
    if (panels_[i].IsMissing && GetPlaced(i) < 0) return false;
  return true;
}

MiniGame::Answer Panels::Ask() {
  constexpr float clickRadius = 24;
  Point from;
  for (bool wasTouching = false, isStillHeld = false;;) {
    RunFrame();
    aim_.Update();
    bool isTouching = UpdateTouch();
    if (isTouching && !wasTouching) {
      from = aim_.Position;
      int heldBefore = held_;
      Take();
      isStillHeld = heldBefore >= 0 && held_ == heldBefore;
    }
    bool isClick = std::hypot(aim_.Position.X - from.X, aim_.Position.Y - from.Y) < clickRadius;
    bool staysInHand = !aim_.UsesKeys() && isClick && !isStillHeld;  // until the next click puts it down
    targetPanel_ = held_ < 0 ? -1 : FindGap();
    if (!isTouching && wasTouching && held_ >= 0 && !staysInHand) Drop();
    wasTouching = isTouching;
    ReportHolding(held_ >= 0);
    SetReady(held_ < 0 && IsComplete());
    if (held_ >= 0 || !(IsJudgedAtOnce() || (IsComplete() && WantsToTell()))) continue;
    if (auto answer = Judge()) return *answer;
  }
}

int Panels::FindGap() const {
  int gap = -1;
  for (size_t i = 0; i < panels_.size(); ++i)
    if (panels_[i].IsMissing && (GetPlaced(i) < 0 || !IsJudgedAtOnce()) && Contains(GetPlace(i), aim_.Position))
      gap = int(i);
  return gap;
}

bool Panels::TouchByButton() {
  bool isHolding = held_ >= 0;
  return aim_.IsPressed() ? !isHolding : isHolding;
}

/// Takes a picture from the tray, or from the place where it was put before. If the player already holds one, the
/// picture in a place stays there, and Drop replaces it.
void Panels::Take() {
  bool isCarrying = held_ >= 0;
  for (size_t i = 0; i < patches_.size(); ++i)
    if (!IsPlaced(int(i)) && Contains(GetTray(i), aim_.Position)) held_ = int(i);
  for (size_t i = 0; i < panels_.size() && !isCarrying; ++i)
    if (panels_[i].IsMissing && GetPlaced(i) >= 0 && Contains(GetPlace(i), aim_.Position)) {
      held_ = GetPlaced(i);
      Set(GetName(i), 0);
    }
  if (held_ >= 0) session_.Sounds.Play(Sounds::Highlight);
}

void Panels::Drop() {
  if (targetPanel_ >= 0) Set(GetName(size_t(targetPanel_)), held_ + 1);
  session_.Sounds.Play(targetPanel_ >= 0 ? Sounds::Choice : Sounds::Press);
  held_ = targetPanel_ = -1;
}

/// Returns wrong pictures to the tray. If there are several, the answer is about one that belongs nowhere, since the
/// story has more to say about it than about one in a wrong place.
std::optional<MiniGame::Answer> Panels::Judge() {
  Answer wrong;
  bool isRight = true;
  for (size_t i = 0; i < panels_.size(); ++i) {
    if (!panels_[i].IsMissing || GetPlaced(i) < 0) continue;
    auto& patch = patches_[size_t(GetPlaced(i))];
    if (patch == panels_[i].Picture) continue;
    bool belongs = std::any_of(panels_.begin(), panels_.end(), [&](auto& panel) { return panel.Picture == patch; });
    if (isRight || !belongs) wrong = Find(belongs ? "" : patch);
    isRight = false;
    Set(GetName(i), 0);
  }
  if (!isRight) return wrong;
  if (!IsComplete()) return {};
  return Answer{.Name = "pictures", .IsRight = true};
}

}  // namespace Kas::Standin
