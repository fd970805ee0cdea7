#include "core/CamScaler.h"

#include <algorithm>
#include <cmath>

#include "core/AppUtil.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Screen.h"
#include "protocol/game/Link.h"

namespace Kas {

REGISTER(CamScaler);

CamScaler::ResolutionInfo CamScaler::CalcResolution(int width, int height) {
  float aspect = float(height) / float(width);
  ResolutionInfo info{.OriginalWidth = width, .OriginalHeight = height, .AspectRatio = aspect};
  if (aspect <= 0.56675065f) {
    info.Height = height;
    info.Width = int(std::ceil(float(height) / aspect));
    info.UiViewHeight = info.UiFullHeight = info.UiHeight;
    info.UiFullWidth = int(std::ceil(float(info.UiHeight) / aspect));
    info.UiViewWidth = aspect <= 0.42816365f ? 2522 : info.UiFullWidth;  // layouts end at about 21:9
    info.NativeToEngineScale = float(info.Height) / 272;
  } else {
    info.Width = width;
    info.Height = int(std::ceil(aspect * float(width)));
    info.UiViewWidth = info.UiFullWidth = info.UiWidth;
    info.UiViewHeight = info.UiFullHeight = int(std::ceil(aspect * float(info.UiWidth)));
    info.FieldOfView = float(info.UiViewHeight) / float(info.UiHeight);
    info.NativeToEngineScale = float(info.Width) / 480;
  }
  info.UiScale = std::min(float(width) / float(info.UiWidth), float(height) / float(info.UiHeight));

  auto edges = Platform::Get().GetUnsafeEdges();
  int inset = EmulatedNotchSize ? EmulatedNotchSize : std::max(edges.Left, edges.Right);
  info.UiNotchSize = int(float(std::max(0, inset - 30)) / info.UiScale);
  bool hasRoundCorners = EmulatedPlatform == DevicePlatform::Ios && info.UiNotchSize != 0 && aspect < 0.5625f;
  if (hasRoundCorners) info.UiRoundBezelNotchSize = int(40 / info.UiScale);
  return info;
}

void CamScaler::ResetAspect() { CurrentScreenInfo = CalcResolution(Screen::Width, Screen::Height); }

void CamScaler::SendScreenSize() {
  WriteMessage(Game::DeviceInfo{.ScreenWidth = Screen::Width, .ScreenHeight = Screen::Height});
}

/// Converts a size from UI units to the core's.
static int ToCoreUnits(int size, int coreSize, int uiSize) {
  return int(std::ceil(float(size) * float(coreSize) / float(uiSize)));
}

CamScaler::CoreScreen CamScaler::MeasureCoreScreen() {
  if (!CurrentScreenInfo) ResetAspect();
  CoreScreen screen{ToCoreUnits(CurrentScreenInfo->UiFullWidth, 968, 1920),  // a little more than the core's own 960
                    ToCoreUnits(CurrentScreenInfo->UiFullHeight, 544, 1080)};
  AppUtil::GScreenOverFlowX = float((screen.Width - AppUtil::NativeWidth) / 2);
  AppUtil::GScreenOverFlowY = float((screen.Height - AppUtil::NativeHeight) / 2);
  return screen;
}

void CamScaler::Update() {
  if (CurrentScreenInfo && CurrentScreenInfo->OriginalWidth == Screen::Width &&
      CurrentScreenInfo->OriginalHeight == Screen::Height)
    return;
  Log::Info("Resolution changed!");
  ResetAspect();
  MeasureCoreScreen();
  SendScreenSize();
}

}  // namespace Kas
