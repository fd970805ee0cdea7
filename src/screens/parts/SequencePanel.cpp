#include "screens/parts/SequencePanel.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "engine/animation/Animator.h"

namespace Kas {

REGISTER(SequenceInfoParam);

void SequenceInfoParam::SetAvailable(bool isAvailable) {
  GetObject().Get<Animator>()->SetBool("Missing", !isAvailable);
}
bool SequenceInfoParam::IsAvailable() const { return !GetObject().Get<Animator>()->GetBool("Missing"); }

void SequenceInfoParam::ShowFlag(int flag) {
  constexpr struct { bool IsAvailable, IsNew; } looks[] = {{false, false}, {false, true}, {true, true}, {true, false}};
  if (Info) Info->Flag = flag;
  if (flag < 0 || size_t(flag) >= std::size(looks)) return;
  SetAvailable(looks[flag].IsAvailable);
  if (New) New->SetActive(looks[flag].IsNew);
}

void SequenceInfoParam::ShowChosen(const List& rows, const Ref<SequenceInfoParam>& chosen) {
  for (auto& row : rows) row->SelectBg->SetActive(row == chosen);
}

void SequencePanel::SendSelect(int id) {
  AppUtil::PlayCursorSe();
  SendSelectQuietly(id);
}
void SequencePanel::SendSelectQuietly(int id) {
  WriteMessage(Game::SequenceViewRequest{.Select = true, .SelectId = id});
}
void SequencePanel::SendEnter(int id) { WriteMessage(Game::SequenceViewRequest{.Enter = true, .SelectId = id}); }
void SequencePanel::SendBack() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack); }

}  // namespace Kas
