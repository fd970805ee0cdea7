#pragma once

#include "engine/ui/InputField.h"
#include "ui/Page.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// Finds voices, music and sound effects of the current title by a part of their name, and plays them.
class SoundTestPage : public Page {
 public:
  FIELD(Ref<PoolBehaviour>, PlayButton);
  FIELD(Ref<PoolBehaviour>, HistoryButton);
  FIELD(Ref<InputField>, SearchText);

  METHOD(Search);
  METHOD(ReSearch, Object& button);
  METHOD(PlaySound, Object& button);  // the button's name says which one
  METHOD(BgmStop);

  Task OnLoadPage(Option option) override;

 private:
  struct Sound {
    std::string Name, PlayCode;  // clip, place in its bank, kind and name, with colons between them
  };
  void Add(const std::string& name, const std::string& code);
  void AddFiles(const std::string& folder, char separator, int kind);
  void ShowMatches(const std::string& text);

  std::vector<Sound> audioList_;
  std::vector<std::string> searches_;
};

}  // namespace Kas
