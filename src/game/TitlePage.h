#pragma once

#include <optional>

#include "ui/Page.h"

namespace Kas {

/// The first page: shows nothing itself, but has the core open its title, unless its address asks for something else.
///   TitlePage?scene=2:3              chapter 2, scene 3
///   TitlePage?import=https://...     a save from elsewhere, after asking
class TitlePage : public Page {
 public:
  /// The page's parameter when a link from elsewhere has opened it: then nothing is replaced before the player agrees.
  struct FromLink {};

  Task OnFinishGoTo(Option option) override;
  bool IsWaiting() const { return isWaiting_; }  // for a core that can be asked

  static void GotoScene(int chapter, int scene, int subscene);
  static void Close();

  /// Much decodes as a record, an empty one: a web page, for example.
  static bool IsRecord(const std::string& record);
  /// Keeps a record that came from elsewhere. Throws when it is none.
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

/// A page address that was left for the next start; it serves once.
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
