#pragma once

#include "core/FrameHooks.h"
#include "core/GameSetting.h"

/// The sounds of the screens.
namespace Kas::AppUtil {

inline void PlayNgSe() { FrameHooks::PlaySound(0, 0); }
inline void PlayDialogOkSe() { FrameHooks::PlaySound(0, 1); }
inline void PlayDialogCancelSe() { FrameHooks::PlaySound(0, 4); }
inline void PlayCursorSe() { FrameHooks::PlaySound(0, 5); }
inline void PlayMenuOpenSe() { FrameHooks::PlaySound(0, 8); }
inline void PlayMenuBackSe() { FrameHooks::PlaySound(0, 9); }
inline void PlayPageNextSe() { FrameHooks::PlaySound(0, 15); }
inline void PlayPagePrevSe() { FrameHooks::PlaySound(0, 16); }
inline void PlayTitleEnterSe() { FrameHooks::PlaySound(0, 35); }
inline void PlaySonnarSe() { GameSetting::IsKa1 ? FrameHooks::PlaySound(0, 126) : FrameHooks::PlaySound(1, 4); }

}  // namespace Kas::AppUtil
