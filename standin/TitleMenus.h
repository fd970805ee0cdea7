#pragma once

#include "standin/Menus.h"

namespace Kas::Standin {

/// What the ways into both titles' stories share.
class TitleMenus {
 public:
 protected:
  explicit TitleMenus(Menus& menus);

  /// The lines that begin a chapter's parts, as far as they were reached.
  std::vector<size_t> GetParts(int chapter) const;
  [[noreturn]] void Begin(int chapter, int part);  // which count from 1
  void Play(std::string_view page);                // that the story opens, too: "open drum"
  bool HasSave() const { return session_.Kept.Get("saved"); }

  static constexpr float turning = 0.4f;  // seconds

  Menus& menus_;
  Session& session_;
  Frames& frames_;
  Game::UpdateFrame& state_;
};

}  // namespace Kas::Standin
