#pragma once

#include <optional>

#include "core/Singleton.h"

namespace Kas {

/// Fits the core's screen and the UI onto the device's screen, and does so again when its size changes.
class CamScaler : public MonoSingleton<CamScaler> {
 public:
  /// Measurements of one screen: in UI units where the name begins with Ui, otherwise in pixels.
  struct ResolutionInfo {
    static constexpr int UiNativeWidth = 1906, UiNativeHeight = 1080;  // the core's picture

    int OriginalWidth = 0, OriginalHeight = 0;
    int Width = 0, Height = 0;              // the same, but for rounding errors
    int UiWidth = 1908, UiHeight = 1080;    // the size that screens are laid out for
    int UiViewWidth = 0, UiViewHeight = 0;  // for layouts that fill the screen
    int UiFullWidth = 0, UiFullHeight = 0;  // the whole screen
    float UiScale = 1;                      // pixels for each UI unit
    float FieldOfView = 1;                  // factor for the cameras' field of view, above 1 if taller than 16:9
    float AspectRatio = 0;                  // height to width
    float NativeToEngineScale = 1;          // pixels for each unit of a 480 x 272 screen
    int UiNotchSize = 0, UiRoundBezelNotchSize = 0;
  };
  static inline std::optional<ResolutionInfo> CurrentScreenInfo;  // none before the first ResetAspect

  SETTING(int, EmulatedNotchSize, 0);  // in pixels; 0 asks the device
  enum class DevicePlatform { Own, Ios };
  SETTING(DevicePlatform, EmulatedPlatform, DevicePlatform::Own);  // Ios: as if the screen had round corners, for tests

  static ResolutionInfo CalcResolution(int width, int height);
  static void ResetAspect();
  static void SendScreenSize();  // reports the size of the device's screen to the core

  struct CoreScreen {
    int Width = 0, Height = 0;
  };
  /// The size of the visible area in the core's units. Also sets AppUtil::GScreenOverFlowX and GScreenOverFlowY.
  static CoreScreen MeasureCoreScreen();

  void Start() override { ResetAspect(); }
  void Update() override;
};

}  // namespace Kas
