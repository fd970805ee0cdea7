#include "ui/AppBrowserState.h"

namespace Kas {

void AppBrowserState::Merge(const AppBrowserState& merging) {
  ShowBackButton.Merge(merging.ShowBackButton);
  BackButtonAlpha.Merge(merging.BackButtonAlpha);
  ShowMenuButton.Merge(merging.ShowMenuButton);
  ShowBacklogButton.Merge(merging.ShowBacklogButton);
  MenuButtonEnabled.Merge(merging.MenuButtonEnabled);
  BacklogButtonEnabled.Merge(merging.BacklogButtonEnabled);
  HangsMenuButton.Merge(merging.HangsMenuButton);
  StartOpensMenu.Merge(merging.StartOpensMenu);
  ShowCurtain.Merge(merging.ShowCurtain);
  ShowSurvivalCurtain.Merge(merging.ShowSurvivalCurtain);
  ShowLapetteCurtain.Merge(merging.ShowLapetteCurtain);
}

AppBrowserState AppBrowserState::GetDefault() {
  AppBrowserState state;
  state.BackButtonAlpha = 1.f;
  state.ShowMenuButton = state.ShowBacklogButton = state.HangsMenuButton = state.StartOpensMenu = false;
  state.MenuButtonEnabled = state.BacklogButtonEnabled = true;
  state.ShowCurtain = state.ShowSurvivalCurtain = state.ShowLapetteCurtain = false;
  return state;
}

}  // namespace Kas
