#include "standin/games/Panels.h"

#include <algorithm>
#include <cmath>

namespace Kas::Standin {

static bool Holds(Area area, Place place) {
  return place.X >= area.X && place.X < area.X + area.Width && place.Y >= area.Y && place.Y < area.Y + area.Height;
}

/// The tray's order tells nothing: it's the names' order.
Panels::Panels(Menus& menus, const Line& line) : MiniGame(menus, line), aim_(session_) {
  for (auto& piece : line.Options) {
    bool isRight = piece.Arguments[0] == "right", isThere = piece.Arguments[0] == "say";
    for (auto picture : GetSubjects(piece)) {
      if (picture == "late" || picture == "lost") continue;
      if (isRight || isThere) panels_.push_back({std::string(picture), &piece, isRight});
      if (!isThere) patches_.emplace_back(picture);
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
  constexpr float still = 24;
  Place from;
  for (bool wasTouching = false, isCarried = false;;) {
    Frame();
    aim_.Follow();
    bool isTouching = IsTouching();
    if (isTouching && !wasTouching) {
      from = aim_.At;
      int carried = held_;
      Take();
      isCarried = carried >= 0 && held_ == carried;
    }
    bool isClick = std::hypot(aim_.At.X - from.X, aim_.At.Y - from.Y) < still;
    bool stays = !aim_.IsSteered() && isClick && !isCarried;  // in the hand, until the next click says where to
    over_ = held_ < 0 ? -1 : FindGap();
    if (!isTouching && wasTouching && held_ >= 0 && !stays) Drop();
    wasTouching = isTouching;
    Hold(held_ >= 0);
    SetReady(held_ < 0 && IsComplete());
    if (held_ >= 0 || !(IsJudgedAtOnce() || (IsComplete() && WantsToTell()))) continue;
    if (auto answer = Judge()) return *answer;
  }
}

int Panels::FindGap() const {
  int gap = -1;
  for (size_t i = 0; i < panels_.size(); ++i)
    if (panels_[i].IsMissing && (GetPlaced(i) < 0 || !IsJudgedAtOnce()) && Holds(GetPlace(i), aim_.At)) gap = int(i);
  return gap;
}

bool Panels::TouchByButton() {
  bool isHolding = held_ >= 0;
  return aim_.IsPressed() ? !isHolding : isHolding;
}

/// From the tray, or from where it was put before: there, one in the hand takes its place.
void Panels::Take() {
  bool isCarrying = held_ >= 0;
  for (size_t i = 0; i < patches_.size(); ++i)
    if (!IsPlaced(int(i)) && Holds(GetTray(i), aim_.At)) held_ = int(i);
  for (size_t i = 0; i < panels_.size() && !isCarrying; ++i)
    if (panels_[i].IsMissing && GetPlaced(i) >= 0 && Holds(GetPlace(i), aim_.At)) {
      held_ = GetPlaced(i);
      Set(GetName(i), 0);
    }
  if (held_ >= 0) session_.Sounds.Play(Sounds::Highlight);
}

void Panels::Drop() {
  if (over_ >= 0) Set(GetName(size_t(over_)), held_ + 1);
  session_.Sounds.Play(over_ >= 0 ? Sounds::Choice : Sounds::Press);
  held_ = over_ = -1;
}

/// What is wrong goes back to the tray. A picture that belongs nowhere has more to say than one in a wrong place.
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
  return Answer{.What = "pictures", .IsRight = true};
}

}  // namespace Kas::Standin
