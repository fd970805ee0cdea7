#pragma once

#include <optional>

#include "ui/Page.h"

namespace Kas {

/// The first page. It shows nothing itself, but makes the core open its title menu. Its address can ask for more:
///   TitlePage?scene=2:3              chapter 2, scene 3, in place of the menu
///   TitlePage?import=https://...     imports a save from elsewhere, after asking
class TitlePage : public Page {
 public:
  /// Passed as the page's parameter when a link from elsewhere opens it: nothing is replaced before the player agrees.
  struct FromLink {};

  Task OnFinishGoTo(Option option) override;
  bool IsWaiting() const { return isWaiting_; }  // true until the core is running

  static void GotoScene(int chapter, int scene, int subscene);
  static void Close();

  /// Whether this is a save with something in it. Decoding isn't enough: a web page, for example, can decode as an
  /// empty record.
  static bool IsRecord(const std::string& record);
  /// Stores a save that came from elsewhere. Throws if it isn't one.
  static void StoreImported(int slot, const std::string& record);

 private:
  struct Place {
    int Chapter = 0, Scene = 0, Subscene = 0;
  };
  static std::optional<Place> ReadPlace(const std::string& text);
  static Task AskToJump(Place place);
  static Task ImportSaveData(std::string url);

  bool isWaiting_ = true;
};

/// A page address that was stored for the next start, and is used only once.
class UrlSchemeReceiver {
 public:
  static bool HasUrlScheme() { return !Get().empty(); }
  static std::string PeekUrlScheme() { return Get(); }
  static std::string GetUrlScheme() { return std::exchange(Get(), ""); }
  static void SetUrlScheme(std::string value) { Get() = std::move(value); }

 private:
  static std::string& Get();
};

}  // namespace Kas
