#pragma once

#include <any>
#include <map>
#include <memory>
#include <string>

#include "engine/scene/Vector.h"

namespace Kas {

/// One entry of the page history: which page, and how it comes and goes.
struct PageOption {
  std::string Uri{};                              // "pgx:///SaveDataSelectPage?mode=save"
  std::map<std::string, std::string> UriParam{};  // the values in the address's query
  std::any Param{};                               // whatever the page needs beyond that

  bool ClearHistory = false;    // removes all earlier entries, so that there is no way back
  bool Fade = false;            // covers the screen with FadeColor during the switch
  Color FadeColor{0, 0, 0, 0};  // transparent means black
  bool NoFadein = false;        // with Fade: leaves the screen covered
  float DelayTime = 0;          // seconds before the old page closes
  Color BackgroundColor{0, 0, 0, 0};
  bool ShowBackButton = true;  // when there is a page to go back to
  bool ShowCurtain = false;

  // Set by the browser.
  bool IsBack = false;       // shown by going back
  std::any BackResult{};     // the value that the closed page passed to Browser::Back
  bool IsPushState = false;  // the page stays, and only its state changes (Browser::PushState)

  /// Darkens the game behind the page, but leaves it visible.
  void ShowBackground() { BackgroundColor = {0, 0, 0, 0.4f}; }
  void ShowBackgroundWithHeader() { BackgroundColor = {0, 0, 0, 0.9f}; }

  std::string GetStringParam(const std::string& key, const std::string& fallback = "") const;
  int GetIntParam(const std::string& key, int fallback = 0) const;
  float GetFloatParam(const std::string& key, float fallback = 0) const;
  bool GetBoolParam(const std::string& key, bool fallback = false) const;

  /// Sets the page and its parameters from an address: "SaveDataSelectPage?mode=save". Throws if a key occurs twice.
  void SetAddress(const std::string& address);
  /// Returns the address without its query and the leading "/".
  std::string GetPath() const;
};

}  // namespace Kas
