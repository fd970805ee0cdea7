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
  std::map<std::string, std::string> UriParam{};  // its query
  std::any Param{};                               // whatever the page needs beyond that

  bool ClearHistory = false;    // nothing to go back to
  bool Fade = false;            // covers the screen during the switch
  Color FadeColor{0, 0, 0, 0};  // clear: black
  bool NoFadein = false;        // leaves it covered
  float DelayTime = 0;          // seconds before the old page goes
  Color BackgroundColor{0, 0, 0, 0};
  bool ShowBackButton = true;  // when there is a page to go back to
  bool ShowCurtain = false;

  // Set by the browser.
  bool IsBack = false;       // shown by going back
  std::any BackResult{};     // what the page above gave
  bool IsPushState = false;  // the page stays, and only gets another state

  /// Behind the page the game shines through a little.
  void ShowBackground() { BackgroundColor = {0, 0, 0, 0.4f}; }
  void ShowBackgroundWithHeader() { BackgroundColor = {0, 0, 0, 0.9f}; }

  std::string GetStringParam(const std::string& key, const std::string& fallback = "") const;
  int GetIntParam(const std::string& key, int fallback = 0) const;
  float GetFloatParam(const std::string& key, float fallback = 0) const;
  bool GetBoolParam(const std::string& key, bool fallback = false) const;

  /// Takes an address as code and the core write it: "SaveDataSelectPage?mode=save". Throws when a key occurs twice.
  void SetAddress(const std::string& address);
  /// Without the leading "/".
  std::string GetPath() const;
};

}  // namespace Kas
